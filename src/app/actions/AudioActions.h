#pragma once

#include <QString>

// Actions of the interface sounds.
namespace app::AudioActions {

// styleName: text, soundProperty: text
inline const QString PLAY_SOUND = QStringLiteral("PLAY_SOUND");
inline const QString STOP_SOUND = QStringLiteral("STOP_SOUND");
// styleName: text, soundProperty: text
inline const QString STOP_PLAY_SOUND = QStringLiteral("STOP_PLAY_SOUND");

} // namespace app::AudioActions
