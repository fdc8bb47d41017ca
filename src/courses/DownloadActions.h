#pragma once

#include "app/communication/util/ActionType.h"
#include "courses/GenericCourse.h"

// Actions of the download queue, and of the pictures behind the student area.
namespace courses::DownloadActions {

using app::ActionType;
using app::Default;
using app::Optional;

// To the queue.
inline constexpr ActionType<void(int activityId, QString cultureCode)> DOWNLOAD_SINGLE_ACTIVITY{
    "DOWNLOAD_SINGLE_ACTIVITY"};
// The activities that follow the topic's own row, up to the next topic.
inline constexpr ActionType<void(CourseNodes rows, int topicRowIndex)> DOWNLOAD_TOPIC_LIST{
    "DOWNLOAD_TOPIC_LIST"};
// Keys of activity records.
inline constexpr ActionType<void(QStringList keys)> DOWNLOAD_TESTCOLLECTION_LIST{
    "DOWNLOAD_TESTCOLLECTION_LIST"};
inline constexpr ActionType<void(CourseNodes rows)> DOWNLOAD_FULL_LIST{"DOWNLOAD_FULL_LIST"};
inline constexpr ActionType<void()> SHOW_DOWNLOAD_STATUS{"SHOW_DOWNLOAD_STATUS"};
inline constexpr ActionType<void()> CANCEL_DOWNLOAD_ACTIVITY{"CANCEL_DOWNLOAD_ACTIVITY"};
inline constexpr ActionType<void()> REFRESH_DOWNLOADING_ITEMS{"REFRESH_DOWNLOADING_ITEMS"};

// From the queue to the update view: a value of DownloadAllStatusEnum.
inline constexpr ActionType<void(QString status)> ENABLE_DOWNLOAD_ALL_BUTTON{"ENABLE_DOWNLOAD_ALL_BUTTON"};

// To the chooser of the background.
inline constexpr ActionType<void()> DOWNLOAD_SKY_ASSETS{"DOWNLOAD_SKY_ASSETS"};
inline constexpr ActionType<void(Default<-1> themeId, Optional<QString> themeList)>
    DOWNLOAD_BACKGROUND_ASSETS{"DOWNLOAD_BACKGROUND_ASSETS"};

} // namespace courses::DownloadActions

// What the button for downloading everything shows.
namespace courses::DownloadAllStatusEnum {

inline const QString DOWNLOADING_ALL = QStringLiteral("DOWNLOADING_ALL");
inline const QString COMPLETED_ALL = QStringLiteral("COMPLETED_ALL");
inline const QString HAS_REMAINING = QStringLiteral("HAS_REMAINING");
inline const QString DOWNLOADING_HAS_REMAINING = QStringLiteral("DOWNLOADING_HAS_REMAINING");

} // namespace courses::DownloadAllStatusEnum
