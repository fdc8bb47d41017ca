#pragma once

#include "courses/GenericCourse.h"
#include "courses/StudentCourseActions.h"

#include <QHash>
#include <QMap>

namespace courses {

using ActivityPointer = std::shared_ptr<ActivityDataMergeInfo>;
using TopicPointer = std::shared_ptr<TopicDataMergeInfo>;
using GroupPointer = std::shared_ptr<GroupDataMergeInfo>;

// What one class shows of its course: the rows, and the records by which they are found.
class CourseIndex
{
public:
    struct TaskCounts
    {
        int inCourse = 0;   // set on something that the course holds
        int mobile = 0;     // of those, the ones that can be played on the device
        int downloaded = 0; // of these, the ones whose package is there
    };

    CourseIndex() = default;
    // Gives the nodes of the tree their records, and the topics their marks of exclusion.
    CourseIndex(const GenericCourse& course, int classId, const QVariantList& excludedUnitIds);

    ActivityPointer activity(int activityId, const QString& cultureCode) const;
    QList<ActivityPointer> activitiesOf(int activityId) const;

    // Each topic and what stands below it, row by row: a test collection is one row, the other groups are
    // lists of activities.
    CourseNodes shownRows;
    CourseNodes hiddenRows; // of excluded topics
    // By key. An activity whose package is another culture's is found under that culture too, unless the
    // course has the activity in that culture itself.
    QMap<QString, ActivityPointer> activities;
    QHash<int, TopicPointer> topics;
    QHash<int, GroupPointer> groups;  // test collections
    QHash<int, QStringList> cultures; // of an activity, in the order of the course

    // Which activities can be played on the device, and from which package.
    void setMobileActivities(const MobileActivities& mobileActivities);
    // Every activity record once, in the order of the course.
    const QList<ActivityPointer>& records() const { return m_records; }
    // The packages that the class as a whole still needs.
    int missingPackages() const;

    // Replaces the marks of all tasks.
    TaskCounts markTasks(const Tasks& tasks);

    void showResult(const std::shared_ptr<app::wire::StudentActivityResult>& result);
    void showResult(const std::shared_ptr<app::wire::StudentTestResult>& result);

private:
    template <typename Info>
    std::shared_ptr<Info> makeInfo(const GenericCourse& node, const GenericCourse& parent) const;
    void addUnit(const CourseNode& unit, const GenericCourse& course);
    void addGroup(const CourseNode& group, const GenericCourse& unit);
    void addActivity(const CourseNode& item, const GenericCourse& parent, const GenericCourse& unit);
    void setMobileActivity(const app::wire::MobileActivity& mobileActivity);
    void markDuplicates();

    QList<ActivityPointer> m_records;
    int m_classId = 0;
    int m_courseId = 0;
};

} // namespace courses
