#pragma once

#include "app/Orvendel/Curriculum.h"
#include "app/models/HtmlFrameworkVersion.h"
#include "storage/Attempt.h"

namespace player {

using VideoList = QList<std::shared_ptr<app::wire::ActivityItemVideo>>;

// Where an attempt belongs: what the course views hand over when work is opened.
struct UserTaskInfoModel
{
    bool isTask = false; // set by the teacher
    int taskId = 0;
    int classId = 0;
    int courseId = 0;
    int unitId = 0;
    QString topicName;

    storage::Task task() const { return {taskId, isTask}; }
};

struct ActivityInfoModel : UserTaskInfoModel
{
    int activityId = 0;
    int versionNumber = 0;
    QString locale; // of the question files
    VideoList videos;
    bool isHtml = false;
    app::HtmlFrameworkVersion htmlVersion;
};

// A test: several activities, one after the other. Theirs is only what tells the package.
struct TestInfoModel : UserTaskInfoModel
{
    int testCollectionId = 0;
    QList<ActivityInfoModel> activities;
};

} // namespace player
