#pragma once

#include "app/communication/util/Commander.h"
#include "storage/OfflineMobileDataService.h"

namespace storage {

// Through this the player records every answer and completion, online and offline alike. Each is on the disk
// when the call returns. One that could not be stored is logged and tried again by itself.
//
// Completing an attempt online takes two steps, and nothing is lost between them:
//
//     const auto completion = results->completeActivity(activity, task, percent);
//     framework.sendRequest({.alias = RemoteSingleton::CurriculumService, .method = "CompleteActivity",
//                            .receipt = receiptOfCompletion(results, completion.itemId), …});
//
// When the receipt is answered the stored attempt goes. After a fault, a lost connection or a killed program
// the synchronisation sends it.
class OfflineMobileDataController
{
public:
    struct Completion
    {
        QString itemId;
        // After a failure do not call again: the attempt is kept in memory and stored as soon as the disk
        // allows. Offline tell the student; online send the request all the same, whose receipt tells them
        // when that fails too.
        Result<void> stored;
    };

    OfflineMobileDataController(OfflineDataBase& database, app::Commander& commander, const QString& user);

    OfflineMobileDataService& mobileService() { return m_service; }

    // Before each answer but the last.
    void submitActivity(const Attempt& activity, int questions);
    void submitTest(const Attempt& test, const TestSize& size);

    void activityAnswer(const Attempt& activity, const Answer& answer);
    void testAnswer(const Attempt& test, int activityId, const Answer& answer, const TestSize& size);

    // The newest answer in progress, and that the service has it and those before it.
    qint64 newestActivityAnswer(const Attempt& activity);
    qint64 newestTestAnswer(const Attempt& test);
    void activityAnswersAccepted(qint64 newest);
    void testAnswersAccepted(qint64 newest);

    // The application is told the result, in percent, also when the attempt could not be stored yet.
    [[nodiscard]] Completion completeActivity(const Attempt& activity, const Task& task, int percent);
    [[nodiscard]] Completion completeTest(const Attempt& test, const Task& task, const TestSize& size,
                                          int percent);

    // What came of a completion sent online: its receipt calls these.
    void completionAccepted(const QString& itemId);
    void completionGivenUp();

    // When an attempt is opened online, with the answers that the service has kept of it: gives those to go
    // on with, which are others when the service never got all of them. The store holds them afterwards, so
    // do not record them again.
    QList<SavedAnswers> resumeActivity(const Attempt& activity, const QList<SavedAnswers>& served);
    QList<SavedAnswers> resumeTest(const Attempt& test, const QList<SavedAnswers>& served,
                                   const TestSize& size);

private:
    void reportCompletion(const Result<void>& stored);

    app::Commander& m_commander;
    OfflineMobileDataService m_service;
};

} // namespace storage
