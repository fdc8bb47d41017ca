/*
 * Stands between the player and the results service: it passes answers and completions on to be
 * stored, logs what fails, and tells the rest of the application through the commander. A
 * completion gets an id here, is stored under it, and is deleted by that same id once it has been
 * accepted. Activities and tests take parallel paths that differ in their tables and in the size a
 * test needs.
 */
#include "storage/OfflineMobileDataController.h"

#include "app/actions/ActivityCommanderEnum.h"
#include "app/logging/Log.h"
#include "storage/Schema.h"
#include "storage/SynchronizeActions.h"

namespace storage {

// For the submit and answer calls, which return nothing, the log is the only place where a failure
// shows.
static void report(const Result<void>& stored)
{
    if (!stored)
        app::error("The results store failed: " + stored.error().message);
}

OfflineMobileDataController::OfflineMobileDataController(OfflineDataBase& database, app::Commander& commander,
                                                         const QString& user)
    : m_commander(commander)
    , m_service(database, user)
{
}

void OfflineMobileDataController::submitActivity(const Attempt& activity, int questions)
{
    report(m_service.submitActivityData(activity, questions));
}

void OfflineMobileDataController::submitTest(const Attempt& test, const TestSize& size)
{
    report(m_service.submitTestData(test, size));
}

void OfflineMobileDataController::activityAnswer(const Attempt& activity, const Answer& answer)
{
    report(m_service.activityAnswerData(activity, answer));
}

void OfflineMobileDataController::testAnswer(const Attempt& test, int activityId, const Answer& answer,
                                             const TestSize& size)
{
    report(m_service.testAnswerData(test, activityId, answer, size));
}

qint64 OfflineMobileDataController::newestActivityAnswer(const Attempt& activity)
{
    // The number belongs to the activity tables; one from the test tables must not be handed to
    // activityAnswersAccepted(), nor the other way round.
    return m_service.newestAnswer(activityTables(), activity);
}

qint64 OfflineMobileDataController::newestTestAnswer(const Attempt& test)
{
    return m_service.newestAnswer(testTables(), test);
}

void OfflineMobileDataController::activityAnswersAccepted(qint64 newest)
{
    // Takes the number from the caller instead of asking for the newest again, since further
    // answers may have been stored after those that were accepted. No attempt is named: the number
    // alone decides.
    report(m_service.markSent(activityTables(), newest));
}

void OfflineMobileDataController::testAnswersAccepted(qint64 newest)
{
    report(m_service.markSent(testTables(), newest));
}

// The student may give no further answer that would be written with it.
void OfflineMobileDataController::reportCompletion(const Result<void>& stored)
{
    report(stored);
    // Runs only when storing failed, and before the percentage is announced by the caller.
    if (!stored)
        m_commander.run(SynchronizeActions::COMPLETION_GIVEN_UP);
}

OfflineMobileDataController::Completion
OfflineMobileDataController::completeActivity(const Attempt& activity, const Task& task, int percent)
{
    // Made before storing, so that the stored completion and the id handed back to the caller are
    // the same; completionAccepted() finds it by nothing else.
    const QString id = OfflineMobileDataService::newItemId();
    const auto stored = m_service.completeActivityData(activity, task, id);
    reportCompletion(stored);
    // The result is announced even if it could not be stored. The caller learns of the failure
    // from the returned pair.
    m_commander.run(app::ActivityCommanderEnum::ACTIVITYRESULT, percent, activity.workId,
                    activity.classroomId, task.taskId);
    return {id, stored};
}

OfflineMobileDataController::Completion OfflineMobileDataController::completeTest(const Attempt& test,
                                                                                  const Task& task,
                                                                                  const TestSize& size,
                                                                                  int percent)
{
    const QString id = OfflineMobileDataService::newItemId();
    const auto stored = m_service.completeTestData(test, task, size, id);
    reportCompletion(stored);
    // As for an activity, but under the test's own action; workId is the test's id here.
    m_commander.run(app::ActivityCommanderEnum::TESTRESULT, percent, test.workId, test.classroomId,
                    task.taskId);
    return {id, stored};
}

void OfflineMobileDataController::completionAccepted(const QString& itemId)
{
    report(m_service.deleteCompletion(itemId));
}

void OfflineMobileDataController::completionGivenUp()
{
    m_commander.run(SynchronizeActions::COMPLETION_GIVEN_UP);
    // Giving up is announced first, then the waiting writes are tried once more. Only if they
    // still fail does the second action tell that the result is waiting, so a listener must expect
    // one action or both, in this order.
    if (!m_service.writeWaiting())
        m_commander.run(SynchronizeActions::RESULT_WAITS_FOR_ROOM_MSG);
}

QList<SavedAnswers> OfflineMobileDataController::resumeActivity(const Attempt& activity,
                                                                const QList<SavedAnswers>& served)
{
    // Passed through without a report: the service gives back a list, not a result that could tell
    // of a failure.
    return m_service.resumeActivity(activity, served);
}

QList<SavedAnswers> OfflineMobileDataController::resumeTest(const Attempt& test,
                                                            const QList<SavedAnswers>& served,
                                                            const TestSize& size)
{
    return m_service.resumeTest(test, served, size);
}

} // namespace storage
