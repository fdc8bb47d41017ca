#pragma once

#include <QString>

// What a row of the course lists can do now, and so what a press on it does.
namespace courseviews::DownloadStatusEnum {

inline const QString TOPIC = QStringLiteral("topic");           // holds other rows
inline const QString ASSESSMENT = QStringLiteral("assessment"); // can be taken now
inline const QString GROUP = QStringLiteral("group");
inline const QString DOWNLOADING = QStringLiteral("downloading");
inline const QString MISSINGCONTENT = QStringLiteral("missingcontent"); // a press asks for the download
inline const QString ACTIVATED = QStringLiteral("activated");           // can be played
inline const QString DISABLE = QStringLiteral("disable");               // never on this device

// Rows that a press does nothing on.
inline bool isIdle(const QString& status)
{
    return status.isEmpty() || status == DISABLE || status == DOWNLOADING;
}

} // namespace courseviews::DownloadStatusEnum

// From which score on the bar of a row changes its colour.
namespace courseviews::MedalEnum {

inline constexpr int GOLDSCORE = 85;
inline constexpr int SILVERSCORE = 50;

} // namespace courseviews::MedalEnum
