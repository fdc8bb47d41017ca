#pragma once

#include "app/communication/util/ComponentBaseClass.h"
#include "platform/sound/Player.h"

#include <QPointer>

namespace shell {

// Plays the short sounds of the interface, which are named by a declaration of the style sheet and one of its
// properties.
class AudioManager : public app::ComponentBaseClass
{
public:
    explicit AudioManager(sound::Player& player);

    void cleanUp() override;

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    void stopPlaySound(const QString& styleName, const QString& soundProperty);
    void playSound(const QString& styleName, const QString& soundProperty);
    void stopSound();

    sound::Player& m_player;
    QPointer<sound::Playback> m_current; // the one started last
};

} // namespace shell
