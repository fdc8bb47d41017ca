#pragma once

#include <QVariant>

namespace storage {

// Where answers belong: one activity or one test, in one class.
struct Attempt
{
    int courseId = 0;
    int workId = 0; // the activity's id, or the test's
    int classroomId = 0;
};

struct Answer
{
    int score = 0; // correct answers of the attempt so far, this one included
    QString answer;
    bool isCorrect = false;
    QString questionId;
    int questionIndex = 0; // from 1
};

// Answers of earlier sittings to one activity, each with ID, Answer and IsCorrect (a text or not), in the
// form in which the service hands them out.
struct SavedAnswers
{
    int activityId = 0;
    QVariantList answers;
};

// The task set by the teacher for which the attempt was made, if any.
struct Task
{
    int taskId = 0;
    bool isTask = false;
};

struct TestSize
{
    int questionsPerActivity = 0;
    int totalQuestions = 0;
};

} // namespace storage
