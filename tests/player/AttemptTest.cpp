/*
 * Checks an attempt against scripted replies: which questions and levels come, which requests
 * leave and with which answers, what is stored, and what the rest of the app is told. A test opens
 * the work, answers a recorded request by its index or through its receipt, plays a string of
 * right and wrong marks, and compares the outcome. Data functions hold the cases, and the slot of
 * the same name without "_data" runs once for each row. One test passes the recorded requests on
 * to a RemoteService over a scripted network, to see which of them stay under way.
 */
#include "Attempt.h"

#include "app/Orvendel/Records.h"
#include "app/Orvendel/Synchronization.h"
#include "app/communication/RemoteService.h"
#include "app/communication/RemoteSingleton.h"
#include "platform/amf/Packet.h"
#include "storage/Receipts.h"
#include "storage/SyncOutbox.h"
#include "support/Refusal.h"

using namespace app::wire;

// "GetActivityInfo 2xSubmitActivityAnswer": one word for each run of equal requests.
static QString runsOf(const QStringList& methods)
{
    QStringList words;
    for (qsizetype i = 0, next = 0; i < methods.size(); i = next) {
        // The first comparison is of methods[i] with itself, so next moves on by at least one and
        // the outer loop ends. A run of one gets no number: A, B, B gives "A 2xB", and an empty
        // list gives an empty text.
        while (next < methods.size() && methods[next] == methods[i])
            ++next;
        words << (next - i > 1 ? QString("%1x").arg(next - i) : QString()) + methods[i];
    }
    return words.join(' ');
}

class AttemptTest : public QObject
{
    Q_OBJECT

    // With the answers that the school has of it, each right or wrong.
    static void begin(Attempt& attempt, bool isOffline, const QString& option = "", const QString& saved = "")
    {
        attempt.addPackage(1001);
        attempt.model.isOffline = isOffline;
        attempt.open(1001);
        // Offline nobody is asked, and the attempt goes on once the clock moves; option and saved
        // then have no effect. Online the reply goes to request 0, so this helper is only for the
        // first opening of an attempt.
        if (isOffline)
            attempt.clock.advance(1);
        else
            attempt.remote.answer(0, amf::toValue(Attempt::info<ActivityInfoResponse>(option, saved)));
    }

    // The activity, or a test of it alone, with the answers that the school has.
    static void openOnline(Attempt& attempt, bool isTest, const QVariantList& saved, int activityId = 1001)
    {
        if (isTest)
            attempt.openTest({activityId});
        else
            attempt.open(activityId);
        const auto test = std::make_shared<TestCollectionInfoResponse>();
        test->MaxQuestionsPerActivity = 10;
        test->TestInfoResponseList << Attempt::info<TestInfoResponse>("", "");
        // The reply for a test names 1001 whatever activityId is, so another id can be used only
        // for an activity.
        test->TestInfoResponseList[0]->ActivityID = 1001;
        test->TestInfoResponseList[0]->QuestionSaveList = saved;
        const auto activity = Attempt::info<ActivityInfoResponse>("", "");
        activity->QuestionSaveList = saved;
        // The opening must be the newest request, because the reply goes to the last one. That
        // lets this helper open work again after answers were sent, which begin cannot do.
        attempt.remote.answer(attempt.remote.calls.size() - 1,
                              isTest ? amf::toValue(test) : amf::toValue(activity));
    }

private slots:
    // Qt Test calls this before the first test, so the record classes are known by the time a
    // reply is turned into a value or read back.
    void initTestCase() { app::wire::registerRecords(); }

    void activity_data()
    {
        QTest::addColumn<bool>("isOffline");
        QTest::addColumn<QString>("option");
        QTest::addColumn<QString>("saved");
        QTest::addColumn<QString>("answers");
        QTest::addColumn<QString>("levels");
        QTest::addColumn<QString>("requests");
        QTest::addColumn<QString>("told");
        const QString info = "GetActivityInfo ";
        // The second right answer in a row lifts the level to 2, the first wrong one leaves it,
        // and the second wrong one brings it back to 1. The option is written with capitals here
        // and without them below; both count.
        QTest::newRow("levels follow two equal answers") << false << "IsAdaptive"
                                                         << ""
                                                         << "RRWW"
                                                         << "1221" << info + "4xSubmitActivityAnswer"
                                                         << "";
        // The second right answer gives level 2, the third gives 3, and there it stays. The first
        // wrong answer changes nothing, the second gives 2, and the tenth, being the last, moves
        // nothing more. It also leaves as CompleteActivity and not as a tenth submission. Seven
        // right of ten make the 70.
        QTest::newRow("a whole attempt") << false << "isadaptive"
                                         << ""
                                         << "RRRRRRRWWW"
                                         << "1233333322" << info + "9xSubmitActivityAnswer CompleteActivity"
                                         << "ActivityResultEvent 70 1001 3 0,GotoSummaryEvent";
        // Without the option four right answers in a row, two of them saved, leave the level at 1.
        QTest::newRow("not adaptive") << false << ""
                                      << "RR"
                                      << "RRWW"
                                      << "1111" << info + "4xSubmitActivityAnswer"
                                      << "";
        // Three right answers saved bring the attempt to level 3 before it goes on, so the first
        // wrong one still shows 3 and the second 2.
        QTest::newRow("resumed at the level reached") << false << "isadaptive"
                                                      << "RRR"
                                                      << "WW"
                                                      << "32" << info + "2xSubmitActivityAnswer"
                                                      << "";
        // Nine are saved, five of them right, so the one answer played here ends the attempt: six
        // of ten make 60. It is the second right one in a row, yet the level stays at 1, since no
        // question follows.
        QTest::newRow("resumed with one answer to go") << false << "isadaptive"
                                                       << "RWRWRWRWR"
                                                       << "R"
                                                       << "1" << info + "CompleteActivity"
                                                       << "ActivityResultEvent 60 1001 3 0,GotoSummaryEvent";
        // Nothing is left to ask, so the reply to the opening leads straight to the completion and
        // the summary, without an answer being played.
        QTest::newRow("resumed with all answered") << false << "isadaptive"
                                                   << "RWRWRWRWRW"
                                                   << ""
                                                   << "" << info + "CompleteActivity"
                                                   << "ActivityResultEvent 50 1001 3 0,GotoSummaryEvent";
        // Levels move here without the option, which only the service could have given. No request
        // leaves, and eight right of ten make 80.
        QTest::newRow("offline") << true << ""
                                 << ""
                                 << "RRWWRRRRRR"
                                 << "1221123333"
                                 << ""
                                 << "ActivityResultEvent 80 1001 3 0,GotoSummaryEvent";
    }
    void activity()
    {
        QFETCH(bool, isOffline);
        QFETCH(QString, option);
        QFETCH(QString, saved);
        QFETCH(QString, answers);
        Attempt attempt;
        begin(attempt, isOffline, option, saved);
        QTEST(attempt.play(answers), "levels");
        QTEST(runsOf(attempt.remote.methods()), "requests");
        QTEST(attempt.told.join(','), "told");
        // Answers of the earlier sitting and of this one stand in the same list.
        QCOMPARE(attempt.logic.activityObjects().size(), saved.size() + answers.size());
        // Online no reply to a completion has come in any of these rows, so trying again is not
        // offered yet; offline there is nothing to wait for.
        QCOMPARE(attempt.model.showTryAgain(), isOffline);
    }

    void eachRequestCarriesAllAnswers()
    {
        Attempt attempt;
        attempt.addPackage(1001);
        attempt.open(1001);
        // Both saved texts are "AB,True", also the one marked wrong, and the mark has to be gone
        // when they are sent on.
        attempt.remote.answer(0, amf::toValue(Attempt::info<ActivityInfoResponse>("", "RW")));
        attempt.play("R");
        const auto request = attempt.remote.request<ActivityAnswerRequest>();
        QCOMPARE(request->ActivityAnswerList.size(), 3);
        QCOMPARE(request->ActivityAnswerList[0]->Answer, "AB");
        const auto& last = *request->ActivityAnswerList[2];
        // The score counts the right answers so far: right, wrong, right gives 2. The index counts
        // from one, so the third answer has 3.
        QCOMPARE(last.Score, 2);
        QCOMPARE(last.QuestionIndex, 3);
        QCOMPARE(last.QuestionID, "L1Q1"); // the first one was answered before
        // An answer may be empty, but it is one.
        attempt.logic.SubmitAnswer({}, false);
        QVERIFY(!attempt.remote.request<ActivityAnswerRequest>()->ActivityAnswerList[3]->Answer.isNull());
    }

    // What the service keeps of an answer may end in its mark, which is no part of it.
    void savedAnswersAreSentAsTheyWereGiven()
    {
        Attempt attempt;
        begin(attempt, false, "", "R");
        attempt.play("R");
        // The name must be the one that Ground gives its store, or the batch would not hold this
        // attempt.
        const auto batch = storage::SyncOutbox(attempt.database)
                               .nextBatch("ann", 10, storage::SyncOutbox::Completed::New, {});
        QStringList answers;
        for (const auto& answer : amf::record<Activity>(batch->activities.value(0))->ActivityAnswerList)
            answers << answer->Answer;
        QCOMPARE(answers, QStringList({"AB", "5"}));

        attempt.database.closeConnection(); // nothing can be read
        // With no stored copy to compare with, a mark at the end is still taken off: "12,True"
        // becomes "12".
        openOnline(attempt, false, {QVariantMap{{"ID", "Q"}, {"Answer", "12,True"}, {"IsCorrect", "True"}}});
        QCOMPARE(attempt.logic.activityObjects()[0].answer, "12");
    }

    // Of three statements that are true or false, each answer looks like a mark. What the service has may
    // also come from another device.
    void answersThatLookLikeMarksOutliveAnInterruption_data()
    {
        QTest::addColumn<QString>("served"); // none: the attempt goes on offline
        QTest::addColumn<QString>("resumed");
        // The null text stands for no reply at all. The slot tests for null and not for empty.
        QTest::newRow("offline") << QString() << "true,false,true";
        // The text ends in ",true" but equals the answer that the device has stored, so nothing
        // may be cut off.
        QTest::newRow("served as it was given") << "true,false,true"
                                                << "true,false,true";
        // This is the stored answer with a mark behind it; one mark goes and the ",true" before it
        // stays.
        QTest::newRow("served with its mark") << "true,false,true,True"
                                              << "true,false,true";
        // The device has no such answer stored, so the text alone decides, and only the last mark
        // goes.
        QTest::newRow("of another attempt") << "false,false,true,True"
                                            << "false,false,true";
        // None of these equals the stored answer. A mark goes together with what follows it, so
        // "12,true,3" gives "12", while a comma inside the answer stays, as in "Monday,47". The
        // mark needs a comma before it: ",False" leaves an empty answer, but "True" alone is the
        // answer itself.
        for (const auto& [kept, given] : {std::pair{"12,True", "12"},
                                          {"12,true,3", "12"},
                                          {"Monday,47,true", "Monday,47"},
                                          {",False", ""},
                                          {"True", "True"},
                                          {"False,True", "False"}})
            QTest::newRow(kept) << kept << given;
    }
    void answersThatLookLikeMarksOutliveAnInterruption()
    {
        QFETCH(QString, served);
        QFETCH(QString, resumed);
        Attempt attempt;
        begin(attempt, false);
        attempt.logic.SubmitAnswer("true,false,true", true);
        // The reply has to name the question that was really asked, so that the served answer
        // meets the stored one.
        const QString question = attempt.logic.activityObjects()[0].questionId;
        attempt.model.isOffline = served.isNull();
        if (served.isNull()) {
            attempt.open(1001);
            attempt.clock.advance(1);
        } else {
            openOnline(
                attempt, false,
                {QVariantMap{
                    {"ID", question}, {"Answer", served}, {"IsCorrect", "True"}, {"Snapshot", amf::null()}}});
        }
        QCOMPARE(attempt.logic.activityObjects()[0].answer, resumed);
        QStringList stored;
        QVERIFY(attempt.database.run({"SELECT Answer, Synced FROM ActivityAnswerList", {}},
                                     [&](const QSqlQuery& row) {
                                         stored << row.value(0).toString() + ' ' + row.value(1).toString();
                                     }));
        // One row is left, so the served answer takes the place of the stored one and is not added
        // to it. It counts as synchronised when it came from the service, and as still to be sent
        // when the attempt went on offline.
        QCOMPARE(stored, QStringList{resumed + (served.isNull() ? " 0" : " 1")});
    }

    // Two activities of five questions; of the second, two were answered before.
    void test()
    {
        Attempt attempt;
        attempt.addPackage(1001);
        attempt.addPackage(1002);
        attempt.openTest({1001, 1002});
        const auto info = std::make_shared<TestCollectionInfoResponse>();
        info->MaxQuestionsPerActivity = 5;
        for (const int id : {1001, 1002}) {
            const auto part = Attempt::info<TestInfoResponse>("isadaptive", id == 1002 ? "RR" : "");
            part->ActivityID = id;
            info->TestInfoResponseList << part;
        }
        attempt.remote.answer(0, amf::toValue(info));
        // Five questions from each of two activities make ten. Two are answered, so the third is
        // next, and the activity already begun comes first although it is listed second.
        QCOMPARE(attempt.model.numQuestions, 10);
        QCOMPARE(attempt.model.questionCount, 3);
        QCOMPARE(attempt.model.activityInfo.activityId, 1002);
        // The two saved right answers give level 2 and the next one gives 3. The first wrong
        // answer is the fifth of 1002, and the run counts on into 1001: the second wrong one gives
        // 2, the third gives 1, and lower it cannot go.
        QCOMPARE(attempt.play("RRWWWWWW"), "33321111");
        // Eight answers are played. The first seven each make a submission; the eighth makes the
        // completion, and a last submission follows it. An activity has no such submission after
        // its end.
        QCOMPARE(runsOf(attempt.remote.methods()),
                 "GetTestCollectionInfo 7xSubmitTestCollectionAnswer CompleteTestCollection "
                 "SubmitTestCollectionAnswer");
        // Request 0 asked for the test and 1 to 7 were submissions, so the completion has index 8.
        const auto answers = attempt.remote.request<CompleteTestCollectionRequest>(8)->TestAnswerList;
        QList<int> activities;
        for (const auto& answer : answers)
            activities << answer->ActivityID;
        QCOMPARE(activities, QList<int>({1002, 1002, 1002, 1002, 1002, 1001, 1001, 1001, 1001, 1001}));
        // Two saved and two played answers are right, four of ten, which makes 40; 55 is the id of
        // the test collection.
        QCOMPARE(attempt.told, QStringList({"TestResultEvent 40 55 3 0", "GotoSummaryEvent"}));
    }

    // The service's word on the result comes before or after the step to the summary.
    void creditsAndTryAgainWaitForTheSummary()
    {
        for (const bool isEarly : {true, false}) {
            Attempt attempt;
            attempt.addPackage(1001);
            attempt.open(1001);
            // With nine saved, the single answer below ends the attempt, and its completion
            // becomes request 1.
            attempt.remote.answer(0, amf::toValue(Attempt::info<ActivityInfoResponse>("", "RRRRRRRRR")));
            attempt.logic.SubmitAnswer("5", true);
            const auto response = std::make_shared<CompleteActivityResponse>();
            response->ShopCredits = 12;
            response->Summary = std::make_shared<StudentActivityResult>();
            response->Summary->MostRecentAttemptScore = 90;
            if (!isEarly)
                attempt.logic.GetNextQuestion();
            attempt.remote.answer(1, amf::toValue(response));
            if (isEarly) {
                // The credits have arrived but are held back, because the step to the summary has
                // not been taken.
                QVERIFY(!attempt.told.join(' ').contains("ShowCreditEvent"));
                attempt.logic.GetNextQuestion();
            }
            QVERIFY(attempt.model.showTryAgain());
            // The first entry, the result itself, is skipped. In both orders the summary comes
            // before the credits.
            QCOMPARE(attempt.told.mid(1), QStringList({"GotoSummaryEvent", "ShowCreditEvent 12"}));
        }
    }

    void lateAnswersLeaveTheNextAttemptAlone()
    {
        Attempt attempt;
        attempt.addPackage(1001);
        attempt.addPackage(1002);
        attempt.open(1001);
        attempt.remote.answer(0, amf::toValue(Attempt::info<ActivityInfoResponse>("", "RRRRRRRRR")));
        // This sends the completion as request 1, which stays open while other attempts begin. The
        // two openings that follow are requests 2 and 3.
        attempt.logic.SubmitAnswer("5", true);
        attempt.open(1001);
        attempt.open(1002); // before the service has told of the attempt in between
        // This reply belongs to the attempt that was replaced; its three answers must not turn up
        // in activity 1002.
        attempt.remote.answer(2, amf::toValue(Attempt::info<ActivityInfoResponse>("", "RRR")));
        QVERIFY(attempt.logic.activityObjects().isEmpty());
        attempt.remote.answer(3, amf::toValue(Attempt::info<ActivityInfoResponse>("", "R")));
        const auto failed = std::make_shared<CompleteActivityResponse>();
        failed->IsError = true;
        // The failure concerns the first attempt. The present one has one saved answer and stays
        // at question 2.
        attempt.remote.answer(1, amf::toValue(failed));
        QCOMPARE(attempt.model.questionCount, 2);
        QVERIFY(!attempt.told.contains("GotoSummaryEvent"));
        // After leaving, asking for the next question has no effect, so the count stays where it
        // was.
        attempt.logic.leaveAttempt();
        attempt.logic.GetNextQuestion();
        QCOMPARE(attempt.model.questionCount, 2);
    }

    void packagesOutOfDate_data()
    {
        QTest::addColumn<bool>("isOffline");
        QTest::addColumn<QList<int>>("levels"); // that the package has questions of
        QTest::addColumn<bool>("isRemoved");
        QTest::addColumn<QString>("told");
        // The service lists questions of all levels and the attempt starts at level 1, which this
        // package lacks. The package is removed and asked for again.
        QTest::newRow("a question is missing")
            << false << QList<int>{2} << true << "RedownloadActivityEvent 1001";
        // Offline nothing can be fetched, so questions of level 2 serve in place of those of level
        // 1, and nothing is told.
        QTest::newRow("offline, another level") << true << QList<int>{2} << false << "";
        QTest::newRow("offline, no question") << true << QList<int>{} << false << "message";
    }
    void packagesOutOfDate()
    {
        QFETCH(bool, isOffline);
        QFETCH(QList<int>, levels);
        QFETCH(bool, isRemoved);
        Attempt attempt;
        attempt.addPackage(1001, levels);
        attempt.model.isOffline = isOffline;
        attempt.open(1001);
        attempt.clock.advance(1);
        if (!isOffline)
            attempt.remote.answer(0, amf::toValue(Attempt::info<ActivityInfoResponse>("", "")));
        // The removed path is the same folder that addPackage fills, version included.
        QCOMPARE(attempt.remote.removed, isRemoved ? QStringList{"1001_1/"} : QStringList());
        QTEST(attempt.told.join(','), "told");
    }

    // Each draws from its own list: the service with a connection, the device without one.
    void noQuestionComesTwiceWhenTheConnectionComesAndGoes()
    {
        Attempt attempt;
        // A single level holds ten questions, just what the attempt needs, so every one of them
        // has to be used once.
        attempt.addPackage(1001, {1});
        attempt.open(1001);
        attempt.remote.answer(0, amf::toValue(Attempt::info<ActivityInfoResponse>("", "")));
        QSet<QString> asked;
        for (int question = 1; question <= 10; ++question) {
            // Steps 2, 3, 6, 7 and 10 are offline. The next question is drawn at the end of a
            // step, so questions 3, 4, 7 and 8 come from the device and the others from the
            // service's list.
            attempt.model.isOffline = question % 4 > 1;
            attempt.play("R");
            asked << attempt.logic.activityObjects().last().questionId;
        }
        QCOMPARE(asked.size(), 10);
    }

    void aFaultyPublishedQuestionIsFetchedAgainOnce_data()
    {
        QTest::addColumn<bool>("isListed"); // in the package
        QTest::addColumn<QStringList>("told");
        const QString fetch = "RedownloadActivityEvent 1001";
        // The question is listed, but its file cannot be read. Over three openings the package is
        // fetched once and the trouble is told once.
        QTest::newRow("unreadable") << true << QStringList{fetch, "message"};
        QTest::newRow("missing") << false << QStringList{fetch};
    }
    void aFaultyPublishedQuestionIsFetchedAgainOnce()
    {
        QFETCH(bool, isListed);
        Attempt attempt;
        attempt.addPackage(1001);
        if (isListed)
            attempt.remote.files["1001_1/en-AU/L1Q0.QuestionXML.xml"] = "<html>";
        else
            attempt.remote.files["1001_1/1001.en-AU.Activity.xml"].replace("\"L1Q0\"", "\"other\"");
        // No answers are given in between, so each opening makes one request and its number is
        // also the request's index.
        for (int opening = 0; opening < 3; ++opening) {
            attempt.open(1001);
            attempt.remote.answer(opening, amf::toValue(Attempt::info<ActivityInfoResponse>("", "")));
        }
        QTEST(attempt.told, "told");
        QCOMPARE(attempt.remote.removed.size(), 1);
        attempt.play("R");
        // The attempt can be played in the end: L1Q0 is passed over and the next question of the
        // level takes its place.
        QCOMPARE(attempt.logic.activityObjects().last().questionId, "L1Q1");
    }

    // The service never hears of the end of the attempt: it waits for the next synchronisation, also when the
    // program is killed.
    void aLostCompletionIsKept()
    {
        Attempt attempt;
        attempt.addPackage(1001);
        attempt.open(1001);
        attempt.remote.answer(0, amf::toValue(Attempt::info<ActivityInfoResponse>("", "")));
        // The tenth answer sends the completion, and this test never replies to it.
        attempt.play("RRRRRRRRRR");
        const auto batch = storage::SyncOutbox(attempt.database)
                               .nextBatch("ann", 10, storage::SyncOutbox::Completed::New, {});
        QCOMPARE(batch->activities.size(), 1);
        const auto item = amf::record<CompletedActivity>(batch->activities[0]);
        QCOMPARE(item->ActivityAnswerList.size(), 10);
        // While the request is open, its id is listed as being at the service, although the outbox
        // still holds the completion.
        QVERIFY(storage::completionsAtService().contains(item->SyncItemID));
        // Clearing the calls drops their receipts unanswered. With them the id leaves the list,
        // while the item in the outbox was never tied to the request.
        attempt.remote.calls.clear();
        QVERIFY(!storage::completionsAtService().contains(item->SyncItemID));
    }

    // Online the school may have the result in a moment, and nothing need be said.
    void aResultWithoutRoomIsToldAtOnceOffline_data()
    {
        QTest::addColumn<bool>("isOffline");
        QTest::newRow("online") << false;
        QTest::newRow("offline") << true;
    }
    void aResultWithoutRoomIsToldAtOnceOffline()
    {
        QFETCH(bool, isOffline);
        Attempt attempt;
        QStringList warnings;
        connect(&attempt.model, &player::ActivityModel::warned, this,
                [&](const QString& text) { warnings << text; });
        begin(attempt, isOffline);
        // Storing is refused only after the opening, so the attempt starts as usual and its
        // answers are what cannot be written.
        QVERIFY(refuse(attempt.database, "INSERT ON ActivityAnswerList"));
        attempt.play("RRRRRRRRRR");
        // Ten answers without room give one warning offline, not ten.
        QCOMPARE(warnings.size(), isOffline ? 1 : 0);
        // Filtering leaves the list unchanged only if each warning holds these words; online the
        // list is empty and this holds as well.
        QCOMPARE(warnings.filter("keep the app open"), warnings);
    }

    // The service has all answers but not the completion, which waits on the device: those answers are not
    // counted again with the next attempt.
    void aCompletedAttemptIsNotResumed_data()
    {
        QTest::addColumn<bool>("isTest");
        QTest::addColumn<bool>("isDelivered"); // the completion; a test's last submission follows it
        QTest::newRow("activity") << false << false;
        QTest::newRow("test") << true << false;
        QTest::newRow("test, delivered") << true << true;
    }
    void aCompletedAttemptIsNotResumed()
    {
        QFETCH(bool, isTest);
        QFETCH(bool, isDelivered);
        Attempt attempt;
        attempt.addPackage(1001);
        openOnline(attempt, isTest, {});
        attempt.play("RRRRRRRRRR");
        QVariantList saved;
        // The service has what was submitted. For an activity that is nine answers, since the
        // tenth went only with the completion; for a test it is ten, since a submission follows
        // the completion.
        for (const auto& answer : attempt.logic.activityObjects().first(isTest ? 10 : 9))
            saved << QVariantMap{{"ID", answer.questionId}, {"Answer", "5"}, {"IsCorrect", "True"}};
        // The last request of a test is that submission, so the completion is the one before it.
        if (isDelivered)
            attempt.remote.calls[attempt.remote.calls.size() - 2].receipt->answered(
                amf::toValue(std::make_shared<ServiceResponseBase>()));
        openOnline(attempt, isTest, saved);
        // Had the saved answers been taken up, the activity would stand at question 10, and the
        // test would have ended at once.
        QCOMPARE(attempt.model.questionCount, 1);
        // One result event, that of the first attempt, shows that the second opening did not
        // complete the work again.
        QCOMPARE(attempt.told.filter("ResultEvent").size(), 1);
    }

    // The service has no answers when the work is opened again. Those that it had accepted were ended on
    // another device; those that it refused are only here.
    void refusedAnswersAreKept_data()
    {
        QTest::addColumn<bool>("isTest");
        QTest::addColumn<bool>("isRefused");
        QTest::addColumn<int>("nextQuestion");
        // The two refused answers are taken from the device, so the third question is next.
        QTest::newRow("activity") << false << true << 3;
        QTest::newRow("test") << true << true << 3;
        // Accepted answers are the service's to keep. When it then reports none, its word counts,
        // and the work starts at the first question.
        QTest::newRow("activity, accepted") << false << false << 1;
        QTest::newRow("test, accepted") << true << false << 1;
    }
    void refusedAnswersAreKept()
    {
        QFETCH(bool, isTest);
        QFETCH(bool, isRefused);
        Attempt attempt;
        attempt.addPackage(1001);
        openOnline(attempt, isTest, {});
        attempt.play("RW");
        // As it comes from the service: no class is registered for this reply.
        const amf::RecordPointer reply = amf::makeRecord(ServiceResponseBase().alias());
        reply->setMember("IsError", isRefused);
        // Only the newest submission gets a reply. It carries both answers, so its outcome counts
        // for both.
        attempt.remote.calls.last().receipt->answered(amf::toValue(reply));
        openOnline(attempt, isTest, {});
        QTEST(attempt.model.questionCount, "nextQuestion");
    }

    // Each list holds all answers so far, and an older one that arrives last would take the newer ones back.
    void theNewestListTakesThePlaceOfTheOthers_data()
    {
        QTest::addColumn<QStringList>("sittings"); // at what, with which answers
        QTest::addColumn<QStringList>("underWay"); // methods with their numbers of answers
        const auto row = [](const char* name, const QStringList& sittings, const QStringList& underWay) {
            QTest::newRow(name) << sittings << underWay;
        };
        // Two answers make two submissions, and only the second, with both answers, stays under
        // way.
        row("next list", {"1001 RR"}, {"SubmitActivityAnswer 2"});
        // The service has no answers at the second opening, and none were accepted, so the device
        // brings back its two. The new list then has three and displaces the one from the earlier
        // sitting.
        row("next list, of a later sitting", {"1001 RR", "1001 R"}, {"SubmitActivityAnswer 3"});
        // The completion carries all ten answers and displaces the submissions before it.
        row("end", {"1001 RRRRRRRRRR"}, {"CompleteActivity 10"});
        // Here a submission comes after the completion and must not displace it, so both stay.
        row("end of a test, which the last answers follow", {"test RRRRRRRRRR"},
            {"CompleteTestCollection 10", "SubmitTestCollectionAnswer 10"});
        // A list displaces only those of the same work.
        row("another activity", {"1001 RR", "1002 R"}, {"SubmitActivityAnswer 2", "SubmitActivityAnswer 1"});
        // Signing out parts the requests: the later list leaves the earlier one alone, although it
        // is for the same activity.
        row("another student", {"1001 RR", "sign-out", "1001 R"},
            {"SubmitActivityAnswer 2", "SubmitActivityAnswer 3"});
        // The second list is not sent once the session is over, and the older one stays as it was.
        row("refused, since the session is over", {"1001 RR", "pause", "1001 R"}, {"SubmitActivityAnswer 2"});
        // The login takes the place of the submission. It has no answer list, hence the 0.
        row("online again, where the synchronisation brings them", {"1001 RR", "sign-in"},
            {"MobileFastLogin 0"});
    }
    void theNewestListTakesThePlaceOfTheOthers()
    {
        QFETCH(QStringList, sittings);
        Attempt attempt;
        // It is built on the attempt's network and clock, so it is declared after the attempt and
        // destroyed before it.
        app::RemoteService remote(attempt.network, attempt.clock, attempt.folder.path() + '/');
        QVERIFY(remote.addSource({.alias = app::RemoteSingleton::CurriculumService,
                                  .serviceType = app::RemoteSingleton::FLUORINETYPE,
                                  .source = "Service",
                                  .endPoint = "http://curriculum/"}));
        const auto play = [&](const QString& work, const QString& answers) {
            const int activity = work == "1002" ? 1002 : 1001;
            attempt.addPackage(activity);
            openOnline(attempt, work == "test", {}, activity);
            // openOnline has already replied to this request. It must go before the answers are
            // played, while it is still the last one.
            attempt.remote.calls.removeLast(); // which asked for the questions
            attempt.play(answers);
        };
        for (const QString& sitting : sittings) {
            if (sitting == "sign-out")
                remote.cleanAll();
            else if (sitting == "pause")
                attempt.clock.advance(30 * 60'000);
            else if (sitting == "sign-in")
                attempt.remote.calls << app::ServiceRequest{
                    .alias = app::RemoteSingleton::CurriculumService,
                    .method = "MobileFastLogin",
                    .arguments = {amf::toValue(std::make_shared<MobileFastLoginRequest>())}};
            else
                play(sitting.section(' ', 0, 0), sitting.section(' ', 1));
            // The recorded calls are taken out before they are sent, so the next sitting starts
            // with an empty list and no request is sent twice.
            for (const app::ServiceRequest& call : std::exchange(attempt.remote.calls, {}))
                remote.sendRequest(call);
        }
        QStringList underWay;
        for (qsizetype index = 0; index < attempt.network.requests.size(); ++index) {
            if (!attempt.network.isUnderWay(index))
                continue;
            const amf::Message call = amf::readPacket(attempt.network.requests[index].body)->messages.first();
            const QVariant record = amf::toList(call.body).value(0);
            // Activities and tests keep their answers in different members. A request has one of
            // them at most, so the sum is the length of that one.
            const auto answers = amf::toList(amf::member(record, "ActivityAnswerList")) +
                                 amf::toList(amf::member(record, "TestAnswerList"));
            underWay << QString("%1 %2").arg(call.target.section('.', -1)).arg(answers.size());
        }
        QTEST(underWay, "underWay");
    }

    void charactersComeWithTheirPictures()
    {
        Ground ground;
        // The nested element has to be found too, and the one without a url gives no picture.
        ground.remote.files[""] = "<all><one url='a.png'/><more><two url='b/c.png'/></more><none/></all>";
        QStringList pictures;
        ground.bus.registerAction(player::CFrameworkGameService::CHARACTER_EVENT, this,
                                  [&](const QVariantList& given) { pictures = given[0].toStringList(); });
        player::CFrameworkGameService service(ground.remote, ground.bus, ground.config);
        service.GetCharacterXml("");
        QVERIFY(pictures.isEmpty());
        // Picture paths are relative to the document: beside faces/all.xml, "b/c.png" becomes
        // "faces/b/c.png" on the same host.
        service.GetCharacterXml("https://school.test/faces/all.xml");
        QCOMPARE(pictures,
                 (QStringList{"https://school.test/faces/a.png", "https://school.test/faces/b/c.png"}));
    }

    // The files are looked for under the names by which they were downloaded.
    void activitiesOfAnyIdOpen()
    {
        Attempt attempt;
        // Six digits have to appear in the paths as they are: the folder is "123456_1/", with no
        // separator between the thousands. Otherwise the files would not be found and something
        // would be told.
        attempt.addPackage(123456);
        attempt.open(123456);
        attempt.remote.answer(0, amf::toValue(Attempt::info<ActivityInfoResponse>("", "")));
        QCOMPARE(attempt.told, QStringList());
        QVERIFY(attempt.model.currentActivityData);
    }

    // Where authors try their activities, a package has no version.
    void packagesAndLevelsByEnvironment()
    {
        player::ActivityModel model{preferences::MobileActivityDataLocation()};
        model.activityInfo.activityId = 1001;
        model.activityInfo.versionNumber = 4;
        QCOMPARE(model.relativePath(), "1001_4/");
        model.environment = player::Environment::BROWSER;
        QCOMPARE(model.relativePath(), "1001/");
        // In this environment a refresh keeps the level that was set before it.
        model.currentLevel = 3;
        model.refresh();
        QCOMPARE(model.currentLevel, 3);
    }

    void anErrorEndsTheWaiting()
    {
        Attempt attempt;
        // No package is laid down, and yet nothing is fetched: the error in the reply leads to the
        // message alone.
        attempt.open(1001);
        const auto refused = std::make_shared<ActivityInfoResponse>();
        refused->IsError = true;
        attempt.remote.answer(0, amf::toValue(refused));
        QCOMPARE(attempt.told, QStringList{"message"});
    }
};

// A core application is enough, since nothing here has a screen. The moc include below is needed
// because the Q_OBJECT class is declared in a source file.
QTEST_GUILESS_MAIN(AttemptTest)
#include "AttemptTest.moc"
