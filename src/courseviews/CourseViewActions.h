#pragma once

#include "app/communication/util/ActionType.h"
#include "courses/GenericCourse.h"

// What the pages of the course tell the controller of the course view.
namespace courseviews::CourseViewActions {

using app::ActionType;
using app::Default;

// The status is the row's, of DownloadStatusEnum.
inline constexpr ActionType<void(courses::CourseNode node, QString status)> CLICK_ON_ITEM{"CLICK_ON_ITEM"};
// Another page is shown: a GroupType, or nothing for the core of a topic.
inline constexpr ActionType<void(Default<0> groupType)> ACTIVITY_LIST_TYPE{"ACTIVITY_LIST_TYPE"};

} // namespace courseviews::CourseViewActions
