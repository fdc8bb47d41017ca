/*
 * Flattens a course tree into rows for display and into records that can be looked up by activity,
 * culture, group and topic. The constructor creates the records and hangs them on the nodes, so
 * rows and lookups share the same objects. setMobileActivities then adds what is known of the
 * packages and picks one record for each; it belongs before missingPackages and markTasks, which
 * read those values. Tasks and results are written into the same records later.
 */
#include "courses/CourseIndex.h"

#include "courses/TaskTypeEnum.h"

namespace courses {

CourseIndex::CourseIndex(const GenericCourse& course, int classId, const QVariantList& excludedUnitIds)
    : m_classId(classId)
    , m_courseId(course.objectId)
{
    QSet<int> excluded;
    for (const QVariant& id : excludedUnitIds)
        excluded.insert(amf::toInt(id));
    for (const CourseNode& unit : course.children) {
        unit->isExcluded = excluded.contains(unit->objectId);
        addUnit(unit, course);
    }
}

template <typename Info>
std::shared_ptr<Info> CourseIndex::makeInfo(const GenericCourse& node, const GenericCourse& parent) const
{
    auto info = std::make_shared<Info>();
    info->objectId = node.objectId;
    info->objectName = node.objectName;
    info->objectType = node.objectType;
    info->parentType = parent.objectType;
    info->classId = m_classId;
    info->courseId = m_courseId;
    return info;
}

template <typename Info>
static void setTopic(Info& info, const GenericCourse& unit)
{
    info.topicID = unit.objectId;
    info.topicName = unit.objectName;
    info.topicIndex = unit.index;
}

// The topic is entered before the children are visited, because addActivity writes to it.
void CourseIndex::addUnit(const CourseNode& unit, const GenericCourse& course)
{
    const auto topic = makeInfo<TopicDataMergeInfo>(*unit, course);
    topics[unit->objectId] = topic;
    unit->data = topic;

    CourseNodes& rows = unit->isExcluded ? hiddenRows : shownRows;
    rows << unit;
    for (const CourseNode& child : unit->children) {
        if (child->objectType == GenericCourse::Item) {
            addActivity(child, *unit, *unit);
            rows << child;
            continue;
        }
        // The items of any group are indexed, but only a test collection gets a row and a record
        // of its own. Another group dissolves: its items stand as rows directly under the unit.
        for (const CourseNode& item : child->children)
            addActivity(item, *child, *unit);
        if (!child->isTestCollection()) {
            rows << child->children;
            continue;
        }
        // Comes after the items were added, since the group collects the records that addActivity
        // left on them.
        addGroup(child, *unit);
        rows << child;
    }
}

void CourseIndex::addGroup(const CourseNode& group, const GenericCourse& unit)
{
    const auto info = makeInfo<GroupDataMergeInfo>(*group, unit);
    info->objectSubType = group->objectInformation.toInt();
    info->isHidden = unit.isExcluded;
    setTopic(*info, unit);
    for (const CourseNode& item : group->children)
        info->activities << item->dataAs<ActivityDataMergeInfo>();
    groups[group->objectId] = info;
    group->data = info;
}

// The same activity in the same culture can occur in several places of a course; all of them share
// one record, whose name and topic come from the first.
void CourseIndex::addActivity(const CourseNode& item, const GenericCourse& parent, const GenericCourse& unit)
{
    QStringList& codes = cultures[item->objectId];
    // The codes stay in course order, which decides the record that markTasks takes. A null
    // culture is not listed, so activitiesOf does not find such a record.
    if (!item->CultureCode.isNull() && !codes.contains(item->CultureCode))
        codes << item->CultureCode;

    ActivityPointer& info = activities[ActivityDataMergeInfo::keyOf(item->objectId, item->CultureCode)];
    if (!info) {
        info = makeInfo<ActivityDataMergeInfo>(*item, parent);
        info->cultureCode = item->CultureCode;
        setTopic(*info, unit);
        m_records << info;
    }
    item->data = info;
    // Must run before isHidden is updated, as it needs the old value. A record still hidden after
    // excluded unit 7 moves to 9 when met in shown unit 9, and a later unit 11 leaves it there.
    if (info->includedTopicIDList.isEmpty() || (info->isHidden && !unit.isExcluded))
        info->listedTopicID = unit.objectId;
    // Can only turn from hidden to shown: one unit that the class shows is enough, whatever the
    // order of the units.
    info->isHidden = info->isHidden && unit.isExcluded;
    if (parent.isTestCollection())
        info->includedGroupIDList << parent.objectId;
    // An activity that occurs twice within a unit is listed only once in its topic.
    if (!info->includedTopicIDList.contains(unit.objectId)) {
        info->includedTopicIDList << unit.objectId;
        topics[unit.objectId]->activities << info;
    }
}

ActivityPointer CourseIndex::activity(int activityId, const QString& cultureCode) const
{
    return activities.value(ActivityDataMergeInfo::keyOf(activityId, cultureCode));
}

QList<ActivityPointer> CourseIndex::activitiesOf(int activityId) const
{
    QList<ActivityPointer> found;
    for (const QString& cultureCode : cultures.value(activityId))
        found << activity(activityId, cultureCode);
    return found;
}

// Duplicates can be judged only when all mappings are in, because records are compared by their
// mapped cultures.
void CourseIndex::setMobileActivities(const MobileActivities& mobileActivities)
{
    for (const auto& mobileActivity : mobileActivities) {
        if (mobileActivity && mobileActivity->IsMobile)
            setMobileActivity(*mobileActivity);
    }
    markDuplicates();
}

void CourseIndex::setMobileActivity(const app::wire::MobileActivity& mobileActivity)
{
    for (const auto& mapping : mobileActivity.MappedCultureCodeList) {
        // Only cultures that occur in the course pass. Each of them got its record in addActivity,
        // so the lookup below cannot yield null.
        const bool isUsed = mapping && !mapping->MappedCultureCode.isEmpty() &&
                            cultures.value(mobileActivity.ActivityID).contains(mapping->DesiredCultureCode);
        if (!isUsed)
            continue;
        ActivityDataMergeInfo& info = *activity(mobileActivity.ActivityID, mapping->DesiredCultureCode);
        info.mappedCultureCode = mapping->MappedCultureCode;
        info.IsMobile = true;
        info.IsNewFramework = mobileActivity.IsNewFramework;
        info.IsHtml = mobileActivity.IsHtml;
        info.Version = mobileActivity.MobileVersion;
        info.htmlVersioning = {.common = mobileActivity.CommonFrameworkVersion,
                               .vendor = mobileActivity.VendorFrameworkVersion};
    }
}

// Of the records that one package serves, one stands for all: best one that the class shows, and best the one
// whose own culture it is. The download queue works with the packages' cultures, so that the record must be
// found by that one, too.
void CourseIndex::markDuplicates()
{
    // Shown counts 2 and own culture 1, so a shown record with a foreign culture (2) still beats a
    // hidden one with its own (1).
    const auto rank = [](const ActivityDataMergeInfo& info) {
        return (info.isHidden ? 0 : 2) + (info.cultureCode == info.mappedCultureCode ? 1 : 0);
    };
    QHash<QString, ActivityPointer> chosen;
    for (const ActivityPointer& info : m_records) {
        if (!info->IsMobile)
            continue;
        ActivityPointer& best = chosen[ActivityDataMergeInfo::keyOf(info->objectId, info->mappedCultureCode)];
        // On equal rank the record that came first in the course stays.
        if (!best || rank(*info) > rank(*best))
            best = info;
    }
    // If en-GB and en-AU are both served by en-US and the course has no en-US, the chosen record
    // is entered under en-US as well. An existing entry is left alone.
    for (auto package = chosen.constBegin(); package != chosen.constEnd(); ++package) {
        if (!activities.contains(package.key()))
            activities.insert(package.key(), package.value());
    }
    for (const ActivityPointer& info : m_records) {
        const QString package = ActivityDataMergeInfo::keyOf(info->objectId, info->mappedCultureCode);
        // With en-GB and en-US both shown and served by en-US, en-US ranks 3 against 2 and en-GB
        // becomes the duplicate. Records without a mobile package are never duplicates.
        info->isDuplicate = info->IsMobile && chosen.value(package) != info;
    }
}

// Leaving out duplicates counts a package once, however many cultures it serves. As shown records
// outrank hidden ones, a package that any shown record uses is represented by a shown one.
int CourseIndex::missingPackages() const
{
    return int(std::count_if(m_records.begin(), m_records.end(), [](const ActivityPointer& info) {
        return info->requireUpdate && !info->isHidden && !info->isDuplicate;
    }));
}

CourseIndex::TaskCounts CourseIndex::markTasks(const Tasks& tasks)
{
    // Everything is reset first, so a new list of tasks replaces the old one instead of adding to
    // it.
    for (const ActivityPointer& info : m_records)
        info->taskID = 0;
    for (const GroupPointer& group : groups)
        group->taskID = 0;
    for (const TopicPointer& topic : topics)
        topic->taskCount = 0;

    TaskCounts counts;
    // Mobile and downloaded tasks are counted even when their topic is unknown; inCourse counts
    // only those with a topic. Two tasks for one activity both count, but the record keeps the
    // later id.
    const auto mark = [&](auto& info, int taskId, bool isMobile, bool requireUpdate) {
        info.taskID = taskId;
        counts.mobile += isMobile;
        counts.downloaded += isMobile && !requireUpdate;
        if (const TopicPointer topic = topics.value(info.topicID)) {
            ++topic->taskCount;
            ++counts.inCourse;
        }
    };
    for (const auto& task : tasks) {
        if (!task)
            continue;
        // The type decides what the code refers to: an activity's id, or for the other types a
        // group's id. Tasks for which nothing is found are not counted.
        if (task->TaskTypeEnum != TaskTypeEnum::ACTIVITY) {
            if (const GroupPointer group = groups.value(task->TaskTypeCode))
                mark(*group, task->StudentTaskID, group->IsMobile(), group->requireUpdate());
            continue;
        }
        // A task names no culture, so the first one in course order stands for the activity and
        // the task is not counted once per culture.
        const QList<ActivityPointer> found = activitiesOf(task->TaskTypeCode);
        if (!found.isEmpty())
            mark(*found.first(), task->StudentTaskID, found.first()->IsMobile, found.first()->requireUpdate);
    }
    return counts;
}

// A result names no culture either, so each culture's record of the activity receives it.
void CourseIndex::showResult(const std::shared_ptr<app::wire::StudentActivityResult>& result)
{
    for (const ActivityPointer& info : activitiesOf(result->ActivityID))
        info->setReportItem(result);
}

void CourseIndex::showResult(const std::shared_ptr<app::wire::StudentTestResult>& result)
{
    // A result for a group outside this course is ignored.
    const GroupPointer group = groups.value(result->ID);
    if (!group)
        return;
    group->setReportItem(result);
    // The test is the result of its whole topic.
    if (const TopicPointer topic = topics.value(group->topicID);
        topic && group->objectSubType == GroupType::Test)
        topic->setReportItem(result);
}

} // namespace courses
