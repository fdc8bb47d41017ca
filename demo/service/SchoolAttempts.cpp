/*
 * Follows an attempt from its first saved answers to its result. Answers in progress are kept per
 * activity or test and handed back when a device asks for the questions again. Completing an
 * attempt drops them and runs through finish(), which writes the register line, marks the task as
 * finished, updates the scores and adds the credits to the weekly points. A synchronisation sends
 * its items down the same paths, so attempts made offline and online count alike.
 */
#include "demo/service/Packages.h"
#include "demo/service/Readable.h"
#include "demo/service/School.h"

#include <QJsonArray>

// The part of the school that hears about attempts at activities and tests.
namespace service {

// Given once per attempt that beats the high score; finish() adds the same number to the weekly
// points.
static constexpr int HIGH_SCORE_CREDIT = 10;

template <typename Answers>
static QList<QVariant> savedAnswers(const Answers& answers)
{
    QList<QVariant> saved;
    // The names of the map differ from the record's: QuestionIndex goes out as "Index" and
    // QuestionID as "ID".
    for (const auto& answer : answers)
        saved << QVariantMap{{"Index", answer->QuestionIndex},
                             {"ID", answer->QuestionID},
                             {"Answer", answer->Answer},
                             {"IsCorrect", answer->IsCorrect}};
    return saved;
}

static wire::List<std::shared_ptr<wire::ActivityItemVideo>> videosOf(const QJsonObject& data, int activityId)
{
    wire::List<std::shared_ptr<wire::ActivityItemVideo>> videos;
    // JSON has text as keys, so the id is looked up as a string. An activity without an entry gets
    // an empty list.
    for (const QJsonValue& video : data["videos"][QString::number(activityId)].toArray())
        videos << recordOf<wire::ActivityItemVideo>(video.toObject());
    return videos;
}

// Puts a finished attempt into the results of its activity or test and gives the credits that it earns.
template <typename Results, typename Answers>
static int addAttempt(Results& results, const Answers& answers)
{
    const auto correct =
        std::count_if(answers.begin(), answers.end(), [](const auto& one) { return one->IsCorrect; });
    // Whole percent, cut and not rounded: 2 of 3 gives 200 / 3 = 66. An attempt without answers
    // scores 0, which also avoids a division by zero.
    const int percentage = answers.isEmpty() ? 0 : int(correct * 100 / answers.size());
    // These three are set once, by the number of attempts so far, and later attempts leave them
    // alone. The check has to come before the count goes up.
    if (results.Attempts == 0)
        results.FirstAttemptScore = percentage;
    else if (results.Attempts == 1)
        results.SecondAttemptScore = percentage;
    else if (results.Attempts == 2)
        results.ThirdAttemptScore = percentage;
    ++results.Attempts;
    // Moved from the oldest on, so that no score is overwritten before it is passed along. After
    // 40, 60 and 80, an attempt with 100 leaves 60, 80 and 100.
    results.ThirdMostRecentAttemptScore = results.SecondMostRecentAttemptScore;
    results.SecondMostRecentAttemptScore = results.MostRecentAttemptScore;
    results.MostRecentAttemptScore = percentage;
    // An equal score earns nothing: with a high score of 80, another 80 gives 0 credits and keeps
    // the date, while 90 gives 10 and renews it.
    if (percentage <= results.HighScore)
        return 0;
    results.HighScore = percentage;
    results.HighScoreDate = QDateTime::currentDateTimeUtc().toString(Qt::ISODate);
    return HIGH_SCORE_CREDIT;
}

std::shared_ptr<wire::ActivityInfoResponse> School::activityInfo(const wire::ActivityInfoRequest& request)
{
    auto response = std::make_shared<wire::ActivityInfoResponse>();
    response->ActivityID = request.ActivityID;
    response->MappedCultureCode = request.CultureName;
    // The data lists the exceptions, so an activity that it does not name is adaptive.
    const bool isAdaptive = !m_data["notAdaptive"].toArray().contains(request.ActivityID);
    response->ActivityOptions = isAdaptive ? QList<QString>{"isadaptive"} : QList<QString>();
    response->QuestionList = packages::questions(m_packages, request.ActivityID, request.CultureName);
    response->IsMobile = true;
    // An activity with nothing saved gets an empty entry here, which reads as no answers.
    response->QuestionSaveList = savedAnswers(studentOf(request).openActivities[request.ActivityID]);
    response->Videos = videosOf(m_data, request.ActivityID);
    return response;
}

std::shared_ptr<wire::TestInfoResponse> School::testActivityInfo(const wire::TestActivityInfo& activity,
                                                                 const TestAnswers& answers) const
{
    auto info = std::make_shared<wire::TestInfoResponse>();
    info->ActivityID = activity.ActivityID;
    info->MappedCultureCode = activity.CultureName;
    info->ActivityOptions = QList<QString>();
    info->IsMobile = true;
    info->QuestionList = packages::questions(m_packages, activity.ActivityID, activity.CultureName);
    TestAnswers own;
    // A test keeps the answers to its activities in one list; each activity is sent just its own.
    for (const auto& answer : answers) {
        if (answer->ActivityID == activity.ActivityID)
            own << answer;
    }
    info->QuestionSaveList = savedAnswers(own);
    info->Videos = videosOf(m_data, activity.ActivityID);
    return info;
}

int School::questionsPerActivity(qsizetype activities) const
{
    for (const QJsonValue& rule : m_data["common"]["MaxQuestionsRules"].toArray()) {
        // The first rule that fits wins, and both ends belong to its range: a rule from 2 to 4
        // covers 4 activities. Without a fitting rule it is one question each.
        if (activities >= rule["ActivitiesCountFrom"].toInt() &&
            activities <= rule["ActivitiesCountTo"].toInt())
            return rule["MaxQuestionsPerActivity"].toInt();
    }
    return 1;
}

std::shared_ptr<wire::TestCollectionInfoResponse>
School::testCollectionInfo(const wire::TestCollectionInfoRequest& request)
{
    auto response = std::make_shared<wire::TestCollectionInfoResponse>();
    response->TestCollectionID = request.TestCollectionID;
    response->MaxQuestionsPerActivity = questionsPerActivity(request.ActivityList.size());
    const TestAnswers answers = studentOf(request).openTests[request.TestCollectionID];
    for (const auto& activity : request.ActivityList)
        response->TestInfoResponseList << testActivityInfo(*activity, answers);
    return response;
}

std::shared_ptr<wire::ServiceResponseBase>
School::submitActivityAnswer(const wire::ActivityAnswerRequest& request)
{
    // Replaces the saved list as a whole, so answers that this request leaves out are gone.
    studentOf(request).openActivities[request.ActivityID] = request.ActivityAnswerList;
    return std::make_shared<wire::ServiceResponseBase>();
}

std::shared_ptr<wire::ServiceResponseBase>
School::submitTestCollectionAnswer(const wire::TestCollectionAnswerRequest& request)
{
    studentOf(request).openTests[request.TestCollectionID] = request.TestAnswerList;
    return std::make_shared<wire::ServiceResponseBase>();
}

template <typename Attempt>
int School::finishActivity(Student& student, const Attempt& attempt)
{
    // The saved answers go with the completion, so that the next attempt starts empty.
    student.openActivities.erase(attempt.ActivityID);
    auto& results = student.activityResults[attempt.ActivityID];
    // A first attempt finds a null pointer in its new map entry. Later ones go on with the same
    // record, which holds the count and the scores so far.
    if (!results)
        results = std::make_shared<wire::StudentActivityResult>();
    results->ActivityID = attempt.ActivityID;
    return finish(student, *results, attempt, attempt.ActivityID, attempt.ActivityAnswerList);
}

template <typename Attempt>
int School::finishTest(Student& student, const Attempt& attempt)
{
    student.openTests.erase(attempt.TestCollectionID);
    auto& results = student.testResults[attempt.TestCollectionID];
    if (!results)
        results = std::make_shared<wire::StudentTestResult>();
    results->ID = attempt.TestCollectionID;
    return finish(student, *results, attempt, attempt.TestCollectionID, attempt.TestAnswerList);
}

// Takes a direct request as well as a synchronised item, as long as it has ClassroomID, CourseID
// and TaskID.
template <typename Results, typename Attempt, typename Answers>
int School::finish(Student& student, Results& results, const Attempt& attempt, int id, const Answers& answers)
{
    QString marks;
    for (const auto& answer : answers)
        marks += answer->IsCorrect ? '+' : '-';
    m_register << QString("%1: %2 of class %3, course %4: %5")
                      .arg(student.data["Username"].toString())
                      .arg(id)
                      .arg(attempt.ClassroomID)
                      .arg(attempt.CourseID)
                      .arg(marks);
    // fillClassData() leaves out the tasks in this list. An id that is added twice does no harm,
    // since the list is only searched.
    student.finishedTasks << attempt.TaskID;
    const int credits = addAttempt(results, answers);
    student.weeklyPoints += credits;
    return credits;
}

std::shared_ptr<wire::CompleteActivityResponse>
School::completeActivity(const wire::CompleteActivityRequest& request)
{
    Student& student = studentOf(request);
    auto response = std::make_shared<wire::CompleteActivityResponse>();
    // Has to run before the summary is taken, since it creates the record on a first attempt and
    // brings its scores up to date.
    response->ShopCredits = finishActivity(student, request);
    response->Summary = student.activityResults[request.ActivityID];
    return response;
}

std::shared_ptr<wire::CompleteTestCollectionResponse>
School::completeTestCollection(const wire::CompleteTestCollectionRequest& request)
{
    Student& student = studentOf(request);
    auto response = std::make_shared<wire::CompleteTestCollectionResponse>();
    // Creates or updates the test's results, which are read again below for the summary.
    response->ShopCredits = finishTest(student, request);
    response->Summary = std::make_shared<wire::TestSummary>();
    response->Summary->CourseID = request.CourseID;
    response->Summary->TestCollectionID = request.TestCollectionID;
    // The summary has the members of the test's results.
    const auto& results = *student.testResults[request.TestCollectionID];
    for (const QString& name : results.memberNames())
        response->Summary->setMember(name, results.member(name));
    return response;
}

std::shared_ptr<wire::SynchronizeOfflineMobileActivitiesResponse>
School::synchronize(const wire::SynchronizeOfflineMobileActivitiesRequest& request)
{
    Student& student = studentOf(request);
    auto response = std::make_shared<wire::SynchronizeOfflineMobileActivitiesResponse>();
    response->ShopCreditDetais = std::make_shared<wire::ShopCredit>();
    // Taking the list empties it, so the items are put off once and accepted when they come again.
    // The hours stay as they were set.
    response->ItemsToRetry = std::exchange(m_itemsToRetry, {});
    response->HoursToRetryAfter = m_hoursToRetryAfter;
    // Refers into the answer itself, so both loops add to the total that is sent.
    int& credits = response->ShopCreditDetais->HighScoreCredit;
    // A device that missed the answer sends its completed attempts again.
    const auto isRepeated = [&](const wire::SyncItem& item) {
        // Asks and notes in one step, so a second call with the same id gives true. Activities and
        // tests share the set of ids.
        const bool isKnown = student.countedItems.contains(item.SyncItemID);
        student.countedItems << item.SyncItemID;
        return isKnown;
    };
    for (const auto& item : request.Activities) {
        // Comes before the id is noted. Otherwise an item that was put off would look known when
        // it is sent again, and its attempt would be lost.
        if (response->ItemsToRetry.contains(item->SyncItemID))
            continue;
        const auto completed = std::dynamic_pointer_cast<wire::CompletedActivity>(item);
        // Ids of unfinished attempts are not noted, so one of them can still be completed later
        // under the same id.
        if (completed && isRepeated(*item))
            continue;
        // An attempt that is complete is scored; for any other, its answers are saved to go on
        // with.
        if (completed)
            credits += finishActivity(student, *completed);
        else
            student.openActivities[item->ActivityID] = item->ActivityAnswerList;
    }
    for (const auto& item : request.Tests) {
        if (response->ItemsToRetry.contains(item->SyncItemID))
            continue;
        const auto completed = std::dynamic_pointer_cast<wire::CompletedTest>(item);
        if (completed && isRepeated(*item))
            continue;
        if (completed)
            credits += finishTest(student, *completed);
        else
            student.openTests[item->TestCollectionID] = item->TestAnswerList;
    }
    return response;
}

} // namespace service
