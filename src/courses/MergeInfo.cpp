/*
 * Builds the keys of activity records and counts a group's or topic's downloads from its
 * activities at each call, so no stored count needs updating when a record changes.
 */
#include "courses/MergeInfo.h"

#include <algorithm>

namespace courses {

QString ActivityDataMergeInfo::keyOf(int activityId, const QString& cultureCode)
{
    // Null and empty cultures stay apart: activity 12 gives "12_null" and "12_".
    return QString::number(activityId) + '_' + (cultureCode.isNull() ? QStringLiteral("null") : cultureCode);
}

static bool isMobile(const std::shared_ptr<const ActivityDataMergeInfo>& activity)
{
    return activity->IsMobile;
}

static bool isMissing(const std::shared_ptr<const ActivityDataMergeInfo>& activity)
{
    return activity->IsMobile && activity->requireUpdate;
}

int IGroupDataMergeInfo::mobileActCount() const
{
    return int(std::count_if(activities.begin(), activities.end(), isMobile));
}

int IGroupDataMergeInfo::downloadActCount() const
{
    return int(std::count_if(activities.begin(), activities.end(), isMissing));
}

int IGroupDataMergeInfo::duplicatedDownloadActCount() const
{
    // An activity missing in topics 5 and 9 with listedTopicID 5 counts here for 9 only, unless
    // isDuplicate is set.
    return int(std::count_if(activities.begin(), activities.end(), [this](const auto& activity) {
        return isMissing(activity) && (activity->isDuplicate || !isListedHere(*activity));
    }));
}

bool GroupDataMergeInfo::IsMobile() const
{
    // all_of is true for an empty list, hence the first test.
    return !activities.isEmpty() && std::all_of(activities.begin(), activities.end(), isMobile);
}

bool GroupDataMergeInfo::downloading() const
{
    return requireUpdate() && downloadList().isEmpty();
}

QStringList GroupDataMergeInfo::missing(bool downloading) const
{
    QStringList keys;
    for (const auto& activity : activities) {
        if (isMissing(activity) && activity->downloading == downloading)
            keys << activity->key();
    }
    // An activity that stands twice in the group has two entries but one key.
    keys.removeDuplicates();
    return keys;
}

} // namespace courses
