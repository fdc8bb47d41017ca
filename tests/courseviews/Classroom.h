/*
 * Builds a course tree, tasks and assessments in memory and feeds them to a real model over its
 * command bus, in place of the services. A test first fills tasks, assessments and notMobile, then
 * calls load(), which sends tasks, course, activity records and assessments in that order.
 * refresh() resets the class data and repeats only the tasks and assessments, with a callback in
 * the gaps between. Class 7, course 31 and one course address are used throughout, so the messages
 * belong together.
 */
#pragma once

#include "app/Orvendel/Records.h"
#include "app/actions/StudentAreaActions.h"
#include "courses/StudentAssetActions.h"
#include "courses/WrenfoldModel.h"

// A class with a small course, or any other, in the central model; without services and files. What the
// device lacks is said of the single activities.
class Classroom
{
public:
    using Node = courses::CourseNode;
    using Nodes = courses::CourseNodes;

    // Makes one node and points its children back at it. A node has one parent, so one that is
    // handed to a second call moves to the new parent. An information of 0 leaves the field at its
    // default.
    static Node node(int type, int id, const QString& name, const Nodes& children = {}, int information = 0)
    {
        auto made = std::make_shared<courses::GenericCourse>();
        made->objectType = type;
        made->objectId = id;
        made->objectName = name;
        made->children = children;
        made->CultureCode = "en_GB";
        if (information != 0)
            made->objectInformation = information;
        for (const Node& child : children)
            child->parent = made;
        return made;
    }
    static Node topic(int id, const QString& name, const Nodes& children)
    {
        return node(courses::GenericCourse::Unit, id, name, children);
    }
    static Node group(int id, const QString& name, int type, const Nodes& children)
    {
        return node(courses::GenericCourse::Group, id, name, children, type);
    }
    static Node activity(int id, const QString& name) { return node(courses::GenericCourse::Item, id, name); }

    // Activity 101 occurs four times, each time as a node of its own with its own parent. They
    // share the id and culture, and so the key under which record() looks them up.
    static Nodes smallCourse()
    {
        namespace Type = courses::GroupType;
        return {
            topic(1, "Adding",
                  {group(12, "Are you ready?", Type::AreYouReady, {activity(101, "Adding tens")}),
                   activity(101, "Adding tens"), activity(102, "Mental add"), activity(103, "Ladder"),
                   activity(104, "3+4 and (more)"),
                   group(11, "Test", Type::Test, {activity(101, "Adding tens"), activity(102, "Mental add")}),
                   group(13, "Something easier", Type::SomethingEasier, {activity(105, "Counting beads")}),
                   group(14, "Something harder", Type::SomethingHarder, {activity(106, "Adding hundreds")})}),
            topic(2, "Shapes", {activity(201, "Circles"), activity(101, "Adding tens")}),
            topic(3, "Hidden", {activity(301, "Add in secret")}),
        };
    }

    explicit Classroom(const Nodes& topics = smallCourse())
        : m_topics(topics)
    {
        app::wire::registerRecords();
        config->hasInternet = true;
        config->authToken = "token";
        model.setServiceConfig(config);
    }

    // Brings the class's data to the model, as after a sign-in or a refresh.
    void load()
    {
        using namespace courses::StudentCourseActions;
        // Tasks go first and the course second, so the model already knows class, address and
        // course id when the tree arrives. Each load makes a new root, to which the same topic
        // nodes are attached again.
        bringTasks();
        bus.run(courses::StudentAssetActions::LOAD_COURSE_ACTION,
                node(courses::GenericCourse::AmfCourse, 31, "Numbers", m_topics), m_url, 31);
        // The braces make a list with the single entry 3, which in the small course is the id of
        // the topic "Hidden". The course view is expected to leave it out.
        bus.run(UPDATE_CURRENT_CLASS_DATA, 7, QVariantList{3}, mobileActivities(), courses::ActivityResults(),
                courses::TestResults(), tasks);
        bus.run(UPDATE_ASSESSMENTS, assessments);
    }

    // As after each activity: tasks and assessments come again, one after the other.
    void refresh(const std::function<void()>& meanwhile)
    {
        // The callback sees two halfway states: after the reset, and with tasks but without the
        // assessments that follow them.
        bus.run(app::StudentAreaActions::RESET_CLASS_DATA);
        meanwhile();
        bringTasks();
        meanwhile();
        bus.run(courses::StudentCourseActions::UPDATE_ASSESSMENTS, assessments);
    }

    // For activities that load() has already brought to the model, since the entry is dereferenced
    // directly. A change reaches the rows once the view is shown again.
    courses::ActivityDataMergeInfo& record(int activityId)
    {
        return *model.currentClassActivityDic()[courses::ActivityDataMergeInfo::keyOf(activityId, "en_GB")];
    }

    // Adds a task and replaces none; the model hears of it at the next load() or refresh(). In the
    // tests type 1 goes with an activity id as code, such as 102, and type 2 with a group id, such
    // as 11.
    void setTask(int taskId, int type, int code)
    {
        auto task = std::make_shared<app::wire::StudentTaskInformation>();
        task->StudentTaskID = taskId;
        task->CourseID = 31;
        task->ClassroomID = 7;
        task->TaskTypeEnum = type;
        task->TaskTypeCode = code;
        tasks.append(task);
    }
    void addAssessment(const QString& name, const QDateTime& end, bool isReady)
    {
        auto assessment = std::make_shared<app::wire::EmberwingScheduledChallengeInfo>();
        // The id follows from the length of the list: the first is 700, the second 701. They stay
        // distinct as long as the list only grows.
        assessment->ScheduledChallengeId = 700 + int(assessments.size());
        assessment->Description = name;
        assessment->AvailableToUTC = end;
        assessment->IsHtmlReady = isReady;
        assessments.append(assessment);
    }

    app::Commander bus;
    std::shared_ptr<app::CourseServiceConfigs> config = std::make_shared<app::CourseServiceConfigs>();
    // Declared after the bus, which its initialiser needs.
    courses::WrenfoldModel model{bus, nullptr};
    courses::Tasks tasks;
    courses::Assessments assessments;
    QSet<int> notMobile;

private:
    void bringTasks()
    {
        bus.run(courses::StudentCourseActions::GET_REFRESH_DATA, 7, m_url, 31, QVariantList(),
                courses::WeeklyStatisticsPointer(), courses::ActivityResults(), courses::TestResults(),
                tasks);
    }

    courses::MobileActivities mobileActivities() const
    {
        courses::MobileActivities activities;
        // A std::function, because the lambda calls itself by name. Children are visited before
        // the type is checked, so activities inside topics and groups are found although those
        // nodes add no entry of their own.
        const std::function<void(const Nodes&)> collect = [&](const Nodes& nodes) {
            for (const Node& child : nodes) {
                collect(child->children);
                if (child->objectType != courses::GenericCourse::Item || notMobile.contains(child->objectId))
                    continue;
                auto mapping = std::make_shared<app::wire::ActivityCultureCodeMapping>();
                // Asked for en_GB, the activity is delivered as en_AU in version 4. That is why
                // the tests expect "4 en_AU" when one is opened, but en_GB when one is downloaded.
                mapping->DesiredCultureCode = "en_GB";
                mapping->MappedCultureCode = "en_AU";
                auto mobile = std::make_shared<app::wire::MobileActivity>();
                mobile->ActivityID = child->objectId;
                mobile->IsMobile = true;
                mobile->MobileVersion = 4;
                mobile->MappedCultureCodeList.append(mapping);
                activities.append(mobile);
            }
        };
        collect(m_topics);
        return activities;
    }

    Nodes m_topics;
    const QString m_url = "small.course";
};
