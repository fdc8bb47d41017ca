/*
 * Runs the sending of offline results as a whole, against a scripted network and a clock moved by
 * hand. Starts and changes of the connection go in as actions on the bus, the controller sends
 * requests through the remote service, and Curriculum answers them one by one from its list of
 * replies. What the application would notice is collected in m_heard as short texts. settle()
 * drives all this by moving the clock and answering until no request is open. The stored rows are
 * read over a separate connection to the same file, so that only what was really written counts.
 */
#include "storage/SynchronizeDataController.h"

#include "app/Orvendel/Records.h"
#include "app/actions/SharedActions.h"
#include "app/communication/ErrorCode.h"
#include "app/communication/RemoteService.h"
#include "platform/amf/Packet.h"
#include "preferences/DataPreferenceManager.h"
#include "preferences/DevicePreferenceKeyEnum.h"
#include "preferences/OfflineFileManager.h"
#include "storage/Receipts.h"
#include "storage/SynchronizeActions.h"
#include "support/ManualClock.h"
#include "support/Refusal.h"
#include "support/ScriptedNetwork.h"

#include <QTemporaryDir>
#include <QTest>

using namespace preferences;
using namespace storage;
using app::RemoteSingleton;
using Request = app::wire::SynchronizeOfflineMobileActivitiesRequest;
using Response = app::wire::SynchronizeOfflineMobileActivitiesResponse;

static constexpr qint64 MINUTE = 60'000;
static constexpr qint64 HOUR = 60 * MINUTE;

// The curriculum service: takes items as its replies tell, and notices what it is sent again.
class Curriculum
{
public:
    explicit Curriculum(ScriptedNetwork& network)
        : m_network(network)
    {
    }

    // What the next requests get; "ok" when the list is used up. Four numbers are credits and a certificate,
    // "retry" wants the first item again in two hours.
    QStringList replies;
    QStringList accepted; // item ids
    // Stays true once an id that was taken comes again. An item that was wanted later was not
    // taken, so sending it again doesn't count.
    bool wasSentTwice = false;

    // Requests are answered in the order they were sent, and m_answered is the index of the next
    // one. answer() may only be called while this is true.
    bool hasRequest() const { return m_answered < m_network.requests.size(); }
    qsizetype requestCount() const { return m_network.requests.size(); }

    void answer()
    {
        const auto packet = amf::readPacket(m_network.requests[m_answered].body);
        const amf::Message call = packet->messages.first();
        const QString reply = replies.isEmpty() ? "ok" : replies.takeFirst();
        // The count goes up before the answer is delivered, so a handler that sends its next
        // request at once already finds it right.
        m_network.answer(m_answered++, outcome(call, reply));
    }

private:
    net::Outcome outcome(const amf::Message& call, const QString& reply)
    {
        // The replies that return early, from "500" to "text", record no item as taken.
        if (reply == "500")
            return tl::unexpected(net::statusFailure(500));
        // Unlike "500" this has no HTTP status: the service may or may not have worked on the
        // request.
        if (reply == "lost")
            return tl::unexpected(net::Failure{{Error::Kind::TimedOut, "No answer"}, 0});
        if (reply == "fault")
            return packed(amf::faultOf(call, {"Server.Error", "Out of order", {}}));
        if (reply == "nothing")
            return packed(amf::resultOf(call, amf::null()));
        if (reply == "text")
            return packed(amf::resultOf(call, "Out of order"));
        auto response = std::make_shared<Response>();
        response->IsError = reply == "error";
        if (reply == "withheld")
            response->ResponseMessage = "Closed for today";
        if (reply == "taken")
            response->ResponseMessage = "Your session has been taken";
        response->DataCorrupted = reply == "corrupted";
        // A refusal or a message means that nothing was taken. "corrupted" does get here: its
        // items are taken although the answer reports damage, so they must not come again.
        if (!response->IsError && response->ResponseMessage.isEmpty())
            accept(call, reply, *response);
        return packed(amf::resultOf(call, amf::toValue(response)));
    }

    void accept(const amf::Message& call, const QString& reply, Response& response)
    {
        // Other calls, such as the player's own CompleteActivity, carry another kind of record.
        // They get a good answer but never appear in the list of accepted items.
        const auto request = amf::record<Request>(amf::toList(call.body).value(0));
        if (!request)
            return;
        QStringList items;
        for (const auto& item : request->Activities)
            items << item->SyncItemID;
        for (const auto& item : request->Tests)
            items << item->SyncItemID;
        if (reply == "retry") {
            // Taking the first id out of the list keeps it from being counted as accepted, and
            // lower case makes the sender match ids without regard to case. The request must hold
            // at least one item.
            response.ItemsToRetry = QList<QString>{items.takeFirst().toLower()};
            response.HoursToRetryAfter = 2;
        }
        for (const QString& item : items) {
            wasSentTwice |= accepted.contains(item);
            accepted << item;
        }
        const QStringList numbers = reply.split(' ');
        // "0 5 0 2" is 5 game points and certificate type 2. Words such as "ok" split into one
        // part and leave the credits null, which is heard as "none".
        if (numbers.size() == 4) {
            response.ShopCreditDetais = std::make_shared<app::wire::ShopCredit>();
            response.ShopCreditDetais->CertificateCredit = numbers[0].toInt();
            response.ShopCreditDetais->GamePointCredit = numbers[1].toInt();
            response.ShopCreditDetais->HighScoreCredit = numbers[2].toInt();
            response.CertificateType = numbers[3].toInt();
        }
    }

    static net::Outcome packed(const amf::Message& message)
    {
        amf::Packet packet;
        packet.messages << message;
        return net::Answer{.body = amf::writePacket(packet)};
    }

    ScriptedNetwork& m_network;
    qsizetype m_answered = 0;
};

class SynchronizationTest : public QObject
{
    Q_OBJECT
private slots:
    // Runs once, before the first test: the records have to be known before one can be read from a
    // packet by its type.
    void initTestCase() { app::wire::registerRecords(); }

    void init()
    {
        // This object is shared by the whole program, so a token or request time left by the
        // previous test would change the next one.
        RemoteSingleton::instance() = RemoteSingleton();
        m_folder = std::make_unique<QTemporaryDir>();
        m_network = std::make_unique<ScriptedNetwork>();
        m_curriculum = std::make_unique<Curriculum>(*m_network);
        // Receipts held by the old remote service refer to the bus, so it has to go before the bus
        // is replaced.
        m_remote.reset();
        m_bus = std::make_unique<app::Commander>();
        m_remote = std::make_unique<app::RemoteService>(*m_network, m_clock, storageFolder());
        m_heard.clear();
        hearApplication();
        signIn();
    }

    // The controller holds references to the remote service, the clock and the bus, so it is
    // destroyed before init() replaces any of them.
    void cleanup() { m_controller.reset(); }

    void eachStartEndsOnceAndNothingIsLost_data()
    {
        QTest::addColumn<int>("attempts");
        QTest::addColumn<QStringList>("replies");
        QTest::addColumn<int>("requests");
        QTest::addColumn<QStringList>("heard");
        const QString end = "end: none, 0";
        QTest::newRow("nothing stored") << 0 << QStringList() << 0 << QStringList{end};
        // The credits of the three answers are summed: 0+0+2, 5+0+0 and 0+0+1 give "2 5 1". The
        // certificate types 2, 0 and 1 are not: the end has 1, as in the last answer.
        QTest::newRow("credits add up")
            << 3 << QStringList{"0 5 0 2", "0 0 0 0", "2 0 1 1"} << 3 << QStringList{"end: 2 5 1, 1"};
        // The first batch brought 5 points, and the end still tells of them although the second
        // batch failed. The third is not tried.
        QTest::newRow("status 500") << 3 << QStringList{"0 5 0 0", "500"} << 2
                                    << QStringList{"SYNC_DATA_FAILURE_MSG", "end: 0 5 0, 0"};
        QTest::newRow("no answer") << 3 << QStringList{"lost"} << 1
                                   << QStringList{"SYNC_DATA_NO_RESPONSE_FAILURE_MSG", end};
        // A refusal stops the run after one request, and the end comes without a message of its
        // own.
        QTest::newRow("refused") << 3 << QStringList{"error"} << 1 << QStringList{end};
        QTest::newRow("withheld answer") << 3 << QStringList{"ok", "withheld"} << 2 << QStringList{end};
        QTest::newRow("session taken") << 3 << QStringList{"taken"} << 1 << QStringList{end};
        QTest::newRow("fault of the service")
            << 3 << QStringList{"fault"} << 1 << QStringList{"SYNC_DATA_FAILURE_MSG", end};
        QTest::newRow("damaged data")
            << 1 << QStringList{"corrupted"} << 1 << QStringList{"SYNC_DATA_CORRUPTED_MSG", end};
        // One more batch goes out, the third waits.
        QTest::newRow("wanted again later") << 3 << QStringList{"retry", "ok"} << 2 << QStringList{end};
    }

    void eachStartEndsOnceAndNothingIsLost()
    {
        QFETCH(int, attempts);
        QFETCH(QStringList, replies);
        // With one item in a batch, the number of requests shows how many attempts a run got
        // through before it stopped.
        setBatchSize("1");
        for (int activity = 1; activity <= attempts; ++activity)
            complete(activity);
        // Read before the run, since accepted rows are deleted during it.
        const QStringList stored = completions();
        m_curriculum->replies = replies;
        start();
        QTEST(int(m_curriculum->requestCount()), "requests");
        QTEST(m_heard, "heard");

        // Whatever went wrong, the next sign-in makes up for it.
        m_controller->cleanUp();
        signIn();
        m_heard.clear();
        m_curriculum->replies.clear();
        start();
        QCOMPARE(m_heard, QStringList{"end: none, 0"});
        // Compared as sets, because the order of sending doesn't matter here. Together with the
        // next check this means that each stored attempt arrived exactly once, over both sessions.
        QCOMPARE(QSet<QString>(m_curriculum->accepted.begin(), m_curriculum->accepted.end()),
                 QSet<QString>(stored.begin(), stored.end()));
        QVERIFY(!m_curriculum->wasSentTwice);
        QCOMPARE(completions(), QStringList());
    }

    // The player may still live when the session ends.
    void answersGivenDuringASignOutAreKept()
    {
        // The test holds on to the results as a player would, so they live on after cleanUp() and
        // can still write to the store.
        auto results = m_controller->results();
        m_controller->cleanUp();
        QVERIFY(complete(1, results.get()).stored);
        // Released before the next sign-in, which finds the attempt in the store alone.
        results.reset();
        signIn();
        start();
        QCOMPARE(m_curriculum->accepted.size(), 1);
    }

    // The device is still full at the sign-out, and has room while another student works.
    void answersWithoutRoomOutliveTheSession()
    {
        lockStore(true, "INSERT ON ActivityAnswerList");
        // The answers can't be inserted, so this attempt exists only in memory.
        QVERIFY(!complete(1).stored);
        m_controller->cleanUp();
        signIn("Veltrano/", "ben");
        lockStore(false);
        start();
        // Ben's session must neither send ann's attempt nor make it disappear.
        QCOMPARE(m_curriculum->requestCount(), 0);
        m_controller->cleanUp();
        signIn();
        start();
        QCOMPARE(m_curriculum->accepted.size(), 1);
        QCOMPARE(completions(), QStringList());
    }

    // The service may drop the answers of a next attempt with a completion that comes late.
    void nextAttemptGoesOnAfterALateCompletion_data()
    {
        QTest::addColumn<QString>("outcome");
        QTest::newRow("late") << "ok";
        QTest::newRow("repeated") << "lost";
    }
    void nextAttemptGoesOnAfterALateCompletion()
    {
        QFETCH(QString, outcome);
        completeOnline();
        const auto results = m_controller->results();
        const Attempt activity{7, 1, 1};
        results->submitActivity(activity, 2);
        results->activityAnswer(activity, {1, "next", true, "Q3", 1});
        // The answer of the new attempt already counts as delivered when the completion of the
        // previous one arrives, so nothing but the store would still have it.
        results->activityAnswersAccepted(results->newestActivityAnswer(activity));
        m_curriculum->replies = QStringList{outcome};
        settle(0);
        QCOMPARE(completions(), QStringList());
        // Clearing the completed attempt must not take the next one along, though both belong to
        // the same activity and class.
        QCOMPARE(results->resumeActivity(activity, {{1, {}}}).first().answers.size(), 1);
    }

    void storeThatCannotBeWrittenSendsOnce()
    {
        complete(1);
        complete(2);
        setBatchSize("1");
        lockStore(true);
        start();
        start();
        // Two attempts make two requests over both runs. Neither is offered twice, although the
        // first row could not be deleted after it was accepted.
        QCOMPARE(m_curriculum->requestCount(), 2);
        QCOMPARE(m_heard, (QStringList{"end: none, 0", "end: none, 0"}));
        lockStore(false);
        // This run deletes the leftover rows without sending them: anything sent here would show
        // up in wasSentTwice.
        start();
        QCOMPARE(completions(), QStringList());
        QVERIFY(!m_curriculum->wasSentTwice);
    }

    void retryPassSendsWhatWasWantedAgain()
    {
        complete(1);
        complete(2);
        // Without a batch size of one, both attempts go in a single request: the first is wanted
        // again, the second is taken.
        m_curriculum->replies = QStringList{"retry"};
        start();
        QCOMPARE(completions().size(), 1);
        // The answer asked for two hours. One millisecond before that nothing may go out, and the
        // next millisecond sends it.
        settle(2 * HOUR - 1);
        QCOMPARE(m_curriculum->requestCount(), 1);
        settle(1);
        QCOMPARE(m_curriculum->requestCount(), 2);
        QCOMPARE(completions(), QStringList());
        QCOMPARE(m_heard, QStringList{"end: none, 0"}); // nobody waits for the second run
        // The run after it is an ordinary one again.
        complete(3);
        start();
        QCOMPARE(completions(), QStringList());
        QVERIFY(!m_curriculum->wasSentTwice);
    }

    void retryTimerEndsWithTheSessionAndWithTheConnection_data()
    {
        QTest::addColumn<QString>("action");
        QTest::addColumn<bool>("argument");
        QTest::newRow("logout") << "" << false;
        QTest::newRow("offline") << "SWITCH_TO_OFFLINE" << true;
        QTest::newRow("no network") << "GET_CONNECTION_STATUS" << false;
    }

    void retryTimerEndsWithTheSessionAndWithTheConnection()
    {
        QFETCH(QString, action);
        QFETCH(bool, argument);
        complete(1);
        m_curriculum->replies = QStringList{"retry"};
        start();
        if (action.isEmpty())
            m_controller->cleanUp();
        else
            m_bus->run(action, {argument});
        // Three hours are well past the two that were asked for, so a timer that was still alive
        // would have sent a second request by now.
        settle(3 * HOUR);
        QCOMPARE(m_curriculum->requestCount(), 1);
        if (action.isEmpty())
            signIn();
        // Ending the timer must not lose the attempt: an ordinary start sends it at once, without
        // waiting for the two hours.
        start();
        QCOMPARE(m_curriculum->requestCount(), 2);
        QCOMPARE(completions(), QStringList());
    }

    void retryWaitsForARunUnderWay()
    {
        complete(1);
        m_curriculum->replies = QStringList{"retry"};
        start();
        complete(2);
        // This run has read the second attempt and stays unanswered while the two hours pass.
        m_bus->run(SynchronizeActions::START_SYNC_OFFLINE_DATA);
        m_clock.advance(2 * HOUR);
        // The retry is due now but must not start a second run beside the open one, so there are
        // still only two requests.
        QCOMPARE(m_curriculum->requestCount(), 2);
        settle(0);
        QCOMPARE(m_heard.size(), 2);
        // The postponed retry follows within a minute of the end of the run.
        settle(MINUTE);
        QCOMPARE(m_curriculum->requestCount(), 3);
        QCOMPARE(completions(), QStringList());
    }

    void startDuringARunEndsBothOnce()
    {
        complete(1);
        m_bus->run(SynchronizeActions::START_SYNC_OFFLINE_DATA);
        // Advancing by zero sends the first request without answering it, so the next start falls
        // in the middle of a run.
        m_clock.advance(0);
        start();
        // Each start gets its own end, as whoever started it waits for one, but the attempt is
        // sent only once.
        QCOMPARE(m_heard, (QStringList{"end: none, 0", "end: none, 0"}));
        QCOMPARE(m_curriculum->requestCount(), 1);
    }

    void goingOfflineEndsTheRun()
    {
        setBatchSize("1");
        complete(1);
        complete(2);
        m_bus->run(SynchronizeActions::START_SYNC_OFFLINE_DATA);
        m_clock.advance(0);
        // The first request is already out. Its answer still counts and clears one attempt, but
        // the second batch is not sent.
        m_config->isOffline = true;
        settle(0);
        QCOMPARE(m_heard, QStringList{"end: none, 0"});
        QCOMPARE(completions().size(), 1);
        m_config->isOffline = false;
        start();
        QCOMPARE(completions(), QStringList());
    }

    void missingAddressEndsTheRun()
    {
        complete(1);
        m_config->curriculumEndpoint.clear();
        start();
        // Without an address no request can be made. The run still has to end, or the application
        // would wait for ever, and the attempt stays for the next start.
        QCOMPARE(m_heard, QStringList{"end: none, 0"});
        m_config->curriculumEndpoint = "http://host/Gateway.aspx";
        start();
        QCOMPARE(completions(), QStringList());
    }

    // The message box of a lost connection may send the request again, whose answer comes after the end.
    void lateAnswerClearsItsBatch()
    {
        complete(1);
        m_curriculum->replies = QStringList{"taken"};
        start();
        // Sends exactly the arguments of the failed request, from outside the controller, whose
        // run has already ended.
        m_remote->sendRequest({.alias = RemoteSingleton::CurriculumService,
                               .method = RemoteSingleton::SynchronizeOfflineMobileActivities,
                               .arguments = m_failedRequest});
        settle(0);
        QCOMPARE(completions(), QStringList());
        start();
        // The second start finds nothing to send: the late answer was matched to the stored
        // attempt by what the request contained.
        QCOMPARE(m_curriculum->requestCount(), 2);
        QCOMPARE(m_heard, (QStringList{"end: none, 0", "end: none, 0"}));
    }

    // An attempt completed online is sent once more when its call was given up, and only then.
    void onlineCompletionIsSentAgainOnlyWhenItFailed_data()
    {
        QTest::addColumn<QString>("outcome");
        QTest::addColumn<bool>("isSentAgain");
        QTest::newRow("accepted") << "ok" << false;
        QTest::newRow("refused") << "error" << true;
        QTest::newRow("accepted with a message") << "withheld" << false;
        QTest::newRow("accepted without a result") << "nothing" << false;
        QTest::newRow("answered with something else") << "text" << true;
        QTest::newRow("connection lost") << "lost" << true;
        QTest::newRow("still under way") << "" << false;
        QTest::newRow("program killed") << "killed" << true;
    }

    void onlineCompletionIsSentAgainOnlyWhenItFailed()
    {
        QFETCH(QString, outcome);
        QFETCH(bool, isSentAgain);
        completeOnline();
        // A killed program leaves only the row in the file. The new remote service has no call
        // under way, so the attempt counts as given up.
        if (outcome == "killed") {
            m_controller.reset();
            m_remote = std::make_unique<app::RemoteService>(*m_network, m_clock, storageFolder());
            signIn();
        } else if (!outcome.isEmpty()) {
            m_curriculum->replies = QStringList{outcome};
            // One answer only, not settle(): the request that may follow has to stay open, so that
            // the row can be checked before it is cleared.
            m_curriculum->answer();
        }
        m_bus->run(SynchronizeActions::START_SYNC_OFFLINE_DATA);
        m_clock.advance(0);
        QCOMPARE(m_curriculum->requestCount(), isSentAgain ? 2 : 1);
        // The row is gone only if the first call was accepted. It remains while that call is under
        // way, and also after the second request, which has no answer yet.
        QCOMPARE(completions().isEmpty(), !isSentAgain && !outcome.isEmpty());
    }

    // Nobody hears of it but the store; the next session leaves the attempt alone meanwhile.
    void completionIsConfirmedAfterTheSignOut_data()
    {
        QTest::addColumn<QString>("outcome");
        QTest::newRow("accepted") << "ok";
        QTest::newRow("lost") << "lost";
    }
    void completionIsConfirmedAfterTheSignOut()
    {
        QFETCH(QString, outcome);
        completeOnline();
        m_controller->cleanUp();
        m_remote->cleanAll();
        signIn();
        m_bus->run(SynchronizeActions::START_SYNC_OFFLINE_DATA);
        m_clock.advance(0);
        // The new session finds the row but also knows that a call for it is open, so its start
        // sends nothing.
        QCOMPARE(m_curriculum->requestCount(), 1);
        QCOMPARE(completions().size(), 1);
        m_curriculum->replies = QStringList{outcome};
        settle(0);
        // "ok" confirms the row with the first call. "lost" releases it, and the new session sends
        // it as the second request.
        QCOMPARE(m_curriculum->requestCount(), outcome == "ok" ? 1 : 2);
        QCOMPARE(completions(), QStringList());
    }

    // Under the name itself nothing is kept for whoever comes next.
    void studentsWhoShareANameAreToldApartByTheirProfile()
    {
        RemoteSingleton::instance().setUserToken("token");
        const auto enter = [&](const QString& profile) {
            m_controller->cleanUp();
            signIn("Veltrano/", "sso");
            m_bus->run(SynchronizeActions::STUDENT_IDENTIFIED, profile);
            // Identifying the student is enough to send what is left from before; no start is
            // given here.
            settle(0);
        };
        enter("9001");
        const auto attempt = complete(1);
        enter("");
        complete(2);
        enter("9002");
        // Only the attempt made under profile 9001 is in the file. The one made without a profile
        // was not kept, and the one that was kept is not sent for 9002.
        QCOMPARE(completions(), QStringList{attempt.itemId});
        QCOMPARE(m_curriculum->requestCount(), 0);
        enter("9001");
        QCOMPARE(m_curriculum->accepted, QStringList{attempt.itemId});
        QCOMPARE(completions(), QStringList());
        // Sending what was left is no run that anyone asked for, so no end is announced.
        QCOMPARE(m_heard, QStringList());
    }

    // Behind the student's back: nothing ends for the application, and what they are answering now is left
    // to the player.
    void lostCompletionIsRepeatedByItself()
    {
        completeOnline();
        m_controller->results()->submitActivity({7, 2, 1}, 2);
        // Activity 2 is answered but not completed, so it must not be sent along with the
        // repetition.
        m_controller->results()->activityAnswer({7, 2, 1}, {1, "a", true, "Q1", 1});
        // The first "lost" is for the player's own call, the second for the repetition that
        // follows at once, and "500" for the next one. Then the list is used up and the fourth
        // request succeeds.
        m_curriculum->replies = QStringList{"lost", "lost", "500"};
        settle(0);
        QCOMPARE(m_heard, QStringList{"SYNC_DATA_NO_RESPONSE_FAILURE_MSG"});
        settle(2 * MINUTE);
        // The second repetition has failed by now and has been heard. The third goes out within
        // the next four minutes and is silent because it succeeds.
        QCOMPARE(m_heard.size(), 2);
        settle(4 * MINUTE);
        QCOMPARE(m_heard.size(), 2);
        QCOMPARE(m_curriculum->requestCount(), 4);
        QCOMPARE(m_curriculum->accepted.size(), 1);
        QCOMPARE(completions(), QStringList());
    }

    // An end would have the application load everything anew, over what the student does.
    void repetitionShowsItsCreditsAndNothingElse()
    {
        completeOnline();
        m_curriculum->replies = QStringList{"error", "0 5 1 0"};
        settle(0);
        // The points 0, 5 and 1 are shown as one sum of 6, and no "end" is heard.
        QCOMPARE(m_heard, QStringList{"credits: 6"});
        QCOMPARE(completions(), QStringList());
    }

    // The pause is for what was made offline: that waits on, neither sent with it nor forgotten.
    void lostCompletionDoesNotWaitForAPause()
    {
        setBatchSize("1");
        for (const int activity : {2, 3, 4})
            complete(activity);
        m_curriculum->replies = QStringList{"retry"};
        start();
        // The first request puts one attempt off and the second delivers another. The third
        // attempt waits as well, which leaves two rows after two requests.
        QCOMPARE(completions().size(), 2);
        completeOnline();
        m_curriculum->replies = QStringList{"lost"};
        settle(0);
        // The player's call is request three and its repetition request four. The repetition
        // carries nothing else, so the two waiting rows are untouched.
        QCOMPARE(m_curriculum->requestCount(), 4);
        QCOMPARE(completions().size(), 2);
        settle(2 * HOUR - 1);
        QCOMPARE(m_curriculum->requestCount(), 4);
        settle(1);
        QCOMPARE(m_curriculum->requestCount(), 5);
        // When the pause is over one of the two goes out, and the other is still stored rather
        // than forgotten.
        QCOMPARE(completions().size(), 1);
        QVERIFY(!m_curriculum->wasSentTwice);
    }

    // The last of those read before is delivered by the player's own call, and nothing else is left of them.
    void completionGivenUpDuringARunIsSentToo()
    {
        setBatchSize("1");
        complete(2);
        completeOnline();
        // Starts a run for the attempt that was made offline, while the player's own call for
        // activity 1 is still open.
        m_bus->run(SynchronizeActions::COMPLETION_GIVEN_UP);
        m_clock.advance(0);
        QCOMPARE(m_curriculum->requestCount(), 2);
        complete(3);
        // This signal arrives during that run. It has to be remembered until the run ends, or
        // activity 3 would stay in the store.
        m_bus->run(SynchronizeActions::COMPLETION_GIVEN_UP);
        settle(0);
        settle(HOUR);
        QCOMPARE(completions(), QStringList());
    }

    // It needs no further sign-in, whatever becomes of the second try.
    void lostCompletionThatIsWantedAgainLater_data()
    {
        QTest::addColumn<bool>("isNetworkLost");
        QTest::newRow("network lost meanwhile") << true;
        QTest::newRow("lost again") << false;
    }
    void lostCompletionThatIsWantedAgainLater()
    {
        QFETCH(bool, isNetworkLost);
        completeOnline();
        // In turn: the player's call fails, its repetition is wanted again in two hours, and the
        // try after that is lost as well.
        m_curriculum->replies = QStringList{"lost", "retry", "lost"};
        settle(0);
        QCOMPARE(m_curriculum->requestCount(), 2);
        if (isNetworkLost) {
            // Drops the remaining "lost", so the request sent on the return of the network
            // succeeds.
            m_curriculum->replies.clear();
            m_bus->run(app::SharedActions::GET_CONNECTION_STATUS, false);
            // The return of the network sends the attempt at once, although the two hours have not
            // passed.
            m_bus->run(app::SharedActions::GET_CONNECTION_STATUS, true);
            settle(0);
        } else {
            settle(2 * HOUR - 1);
            QCOMPARE(m_curriculum->requestCount(), 2);
            settle(1);
            // The try at two hours was lost, and further ones follow by themselves within this
            // time.
            settle(3 * HOUR);
        }
        QCOMPARE(m_curriculum->accepted.size(), 1);
        QCOMPARE(completions(), QStringList());
    }

    void lostCompletionGoesOutWhenTheNetworkIsBack_data()
    {
        QTest::addColumn<bool>("isRepetition"); // or the player's own call is what the network takes along
        QTest::addColumn<bool>("isAnswered");   // the lost call fails, or is never heard of again
        QTest::addColumn<bool>("isPaused");
        QTest::newRow("first call") << false << true << false;
        QTest::newRow("repetition") << true << true << false;
        QTest::newRow("repetition during a pause") << true << true << true;
        QTest::newRow("repetition without an end") << true << false << false;
    }
    void lostCompletionGoesOutWhenTheNetworkIsBack()
    {
        QFETCH(bool, isRepetition);
        QFETCH(bool, isAnswered);
        QFETCH(bool, isPaused);
        // Activity 2 is put off for two hours, so the controller is in a pause when the other
        // completion is lost.
        if (isPaused) {
            complete(2);
            m_curriculum->replies = QStringList{"retry"};
            start();
        }
        m_heard.clear();
        completeOnline();
        if (isRepetition) {
            m_curriculum->replies = QStringList{"error"};
            m_curriculum->answer();
            // Sends the repetition and leaves it open, so that it is the request the lost network
            // takes along.
            m_clock.advance(0);
        }
        // The controller can ask for the state of the network as well as hear of a change, so the
        // flag and the action have to agree.
        m_hasNetwork = false;
        m_bus->run(app::SharedActions::GET_CONNECTION_STATUS, false);
        if (isAnswered) {
            m_curriculum->replies = QStringList{"lost"};
            settle(0);
        }
        m_clock.advance(1000);
        const auto before = m_curriculum->requestCount();
        m_hasNetwork = true;
        m_bus->run(app::SharedActions::GET_CONNECTION_STATUS, true);
        m_clock.advance(0);
        // Exactly one request goes out when the network returns, even if the earlier one is still
        // open and never gets an answer.
        QCOMPARE(m_curriculum->requestCount(), before + 1);
        settle(0);
        // In the row with a pause this covers activity 2 as well: it is no longer held back for
        // its two hours.
        QCOMPARE(completions(), QStringList());
        QVERIFY(m_heard.filter("end").isEmpty());
    }

    // Kept in memory alone, a result needs the program until there is room: the student hears it when the
    // school has not got the result either.
    void lostCompletionWithoutRoom_data()
    {
        QTest::addColumn<QString>("outcome");
        QTest::addColumn<bool>("isTold");
        QTest::newRow("accepted") << "ok" << false;
        QTest::newRow("lost") << "error" << true;
    }
    void lostCompletionWithoutRoom()
    {
        QFETCH(QString, outcome);
        // The answers can't be stored, so the completed attempt is kept in memory while its call
        // is open.
        lockStore(true, "INSERT ON ActivityAnswerList");
        completeOnline();
        m_curriculum->replies = QStringList{outcome};
        settle(0);
        QTEST(m_heard == QStringList{"RESULT_WAITS_FOR_ROOM_MSG"}, "isTold");
        // The store stays full for two hours, and the attempt must not be dropped meanwhile.
        settle(2 * HOUR);
        lockStore(false);
        settle(2 * MINUTE);
        // An accepted player's call leaves nothing to send, and the count is 0 because only
        // synchronisation requests are recorded. A refused one is stored and sent within two
        // minutes of there being room.
        QCOMPARE(m_curriculum->accepted.size(), outcome == "ok" ? 0 : 1);
        QCOMPARE(completions(), QStringList());
    }

    // Whoever works offline may give no further answer before the program ends.
    void resultIsStoredWhenThereIsRoom_data()
    {
        QTest::addColumn<bool>("isCompletedOffline");
        QTest::newRow("completed offline") << true;
        QTest::newRow("lost online, then offline") << false;
    }
    void resultIsStoredWhenThereIsRoom()
    {
        QFETCH(bool, isCompletedOffline);
        lockStore(true, "INSERT ON ActivityAnswerList");
        m_config->isOffline = isCompletedOffline;
        if (isCompletedOffline) {
            QVERIFY(!complete(1).stored);
        } else {
            completeOnline();
            m_curriculum->replies = QStringList{"lost"};
            m_curriculum->answer();
            m_config->isOffline = true;
        }
        // The clock is moved directly, not with settle(), because this is about storing alone and
        // nothing is to be sent while offline.
        m_clock.advance(0);
        QCOMPARE(completions(), QStringList());
        lockStore(false);
        // A minute with room is enough, with no further answer or action from the student.
        m_clock.advance(MINUTE);
        QCOMPARE(completions().size(), 1);
    }

    // As during a long assessment: nobody is asked for a password because of a call they don't know of.
    void repetitionWaitsUntilTheSessionIsUsed_data()
    {
        QTest::addColumn<QStringList>("replies");
        QTest::newRow("lost again and again") << QStringList(20, "lost");
        QTest::newRow("wanted again later") << QStringList{"lost", "retry"};
    }
    void repetitionWaitsUntilTheSessionIsUsed()
    {
        QFETCH(QStringList, replies);
        completeOnline();
        m_curriculum->replies = replies;
        // settle() is not used because it resets the time of the last request, as if the session
        // were in use. Here three hours pass with nothing but the controller's own calls.
        for (int minute = 0; minute < 180; ++minute) {
            while (m_curriculum->hasRequest())
                m_curriculum->answer();
            m_clock.advance(MINUTE);
        }
        QVERIFY(!m_heard.contains("session expired"));
        // The attempt is still waiting, held back rather than given up.
        QCOMPARE(completions().size(), 1);
        m_curriculum->replies.clear();
        // Now the session counts as used again, and the attempt goes out within a minute.
        settle(MINUTE);
        QCOMPARE(m_curriculum->accepted.size(), 1);
        QCOMPARE(completions(), QStringList());
    }

    void signInDoesNotWaitForARepetitionThatHangs()
    {
        completeOnline();
        m_curriculum->replies = QStringList{"lost"};
        m_curriculum->answer();
        // Sends the repetition, which is request two, and leaves it without an answer.
        m_clock.advance(0);
        m_bus->run(SynchronizeActions::START_SYNC_OFFLINE_DATA);
        m_clock.advance(0);
        // The start sends request three at once instead of waiting for the open one. The same
        // attempt may reach the service twice here, so wasSentTwice is not checked.
        QCOMPARE(m_curriculum->requestCount(), 3);
        settle(0);
        QCOMPARE(m_heard, QStringList{"end: none, 0"});
        QCOMPARE(completions(), QStringList());
    }

    void storeThatCannotBeOpenedIsReportedOnce()
    {
        m_controller->cleanUp();
        // A plain file now has the name of the folder that the next sign-in wants for its store,
        // so the folder can't be made.
        QVERIFY(QFile(storageFolder() + "file").open(QIODevice::WriteOnly));
        signIn("file/");
        start();
        // The failure is told once, and the start still gets its end.
        QCOMPARE(m_heard, (QStringList{"OFFLINE_DATABASE_OPEN_ERROR", "end: none, 0"}));
    }

private:
    // The slash at the end lets callers append a name directly.
    QString storageFolder() const { return m_folder->path() + '/'; }

    // What the composition root does with the actions of the synchronisation.
    void hearApplication()
    {
        m_remote->globalCommander().registerAction(
            "SERVICE_ERROR_TYPE", this, [this](const QVariantList& arguments) {
                const auto fault = arguments.value(0).value<app::FrameworkFaultEvent>();
                // Kept so that a test can send the very same request again.
                m_failedRequest = fault.args;
                if (fault.errorCode == app::ErrorCode::SESSION_EXPIRED)
                    m_heard << "session expired";
                // Only these two codes are passed on to the synchronisation; other faults never
                // reach it through this handler.
                if (fault.errorCode == 7 || fault.errorCode == 8)
                    m_bus->run(SynchronizeActions::SYNC_SERVICE_ERROR_ACTION, fault);
            });
        m_bus->registerAction("SYNC_DATA_COMPLETE_ACTION", this, [this](const QVariantList& arguments) {
            const auto credit = amf::record<app::wire::ShopCredit>(arguments.value(0));
            const QString sum = credit ? QString("%1 %2 %3")
                                             .arg(credit->CertificateCredit)
                                             .arg(credit->GamePointCredit)
                                             .arg(credit->HighScoreCredit)
                                       : "none";
            // Credits of 2, 5 and 1 with certificate type 1 become "end: 2 5 1, 1", and an end
            // without credits becomes "end: none, 0".
            m_heard << QString("end: %1, %2").arg(sum).arg(arguments.value(1).toInt());
        });
        m_bus->registerAction("ShowCreditEvent", this, [this](const QVariantList& arguments) {
            m_heard << "credits: " + arguments.value(0).toString();
        });
        m_bus->registerAction("LOGIN_ERROR_HANDLER", this, [this](const QVariantList& arguments) {
            m_heard << arguments.value(0).toString();
        });
        for (const QString message : {"SYNC_DATA_NO_RESPONSE_FAILURE_MSG", "SYNC_DATA_FAILURE_MSG",
                                      "SYNC_DATA_CORRUPTED_MSG", "RESULT_WAITS_FOR_ROOM_MSG"})
            m_bus->registerAction(message, this,
                                  [this, message](const QVariantList&) { m_heard << message; });
    }

    // The configuration is new at each sign-in, so an offline state or an emptied address from
    // before doesn't carry over.
    void signIn(const QString& rootPath = "Veltrano/", const QString& user = "ann")
    {
        m_config = std::make_shared<app::SyncServiceConfigs>();
        m_config->rootPath = rootPath;
        m_config->databaseName = "OfflineMobileData.db";
        m_config->curriculumNamespace = "Space.Curriculum";
        m_config->curriculumEndpoint = "http://host/Gateway.aspx";
        m_config->username = user;
        m_files = std::make_unique<OfflineFileManager>(storageFolder(), "Veltrano/");
        m_config->devicePref = std::make_shared<DataPreferenceManager>(*m_files);
        m_config->devicePref->prepare("users.data", "preferences/");
        // The new controller is built before the assignment destroys the old one. Callers
        // therefore end the old session first, with cleanUp() or by resetting the pointer, so that
        // two never work on one store.
        m_controller = std::make_unique<SynchronizeDataController>(
            SynchronizeDataController::Surroundings{*m_remote, m_clock, storageFolder(),
                                                    [this] { return m_hasNetwork; }, m_database},
            *m_bus);
        m_controller->setConfig(m_config);
    }

    void setBatchSize(const QString& size)
    {
        m_config->devicePref->setPreference(DevicePreferenceKeyEnum::BATCH_SIZE, size);
    }

    // Plays a whole attempt with two answers and returns its item id and whether it was stored.
    // Results that outlived their session can be passed in; otherwise those of the present
    // controller are used.
    OfflineMobileDataController::Completion complete(int activity,
                                                     OfflineMobileDataController* given = nullptr)
    {
        auto& results = given ? *given : *m_controller->results();
        results.submitActivity({7, activity, 1}, 2);
        results.activityAnswer({7, activity, 1}, {1, "a", true, "Q1", 1});
        results.activityAnswer({7, activity, 1}, {2, "b", true, "Q2", 2});
        return results.completeActivity({7, activity, 1}, {}, 100);
    }

    // The call waits for its answer.
    void completeOnline()
    {
        RemoteSingleton::instance().setUserToken("token");
        m_remote->addSource(m_config->serviceSetting().first());
        // The attempt is completed and stored while the arguments are built, before the request
        // goes out. The receipt ties the answer to that item: an accepted call clears the row, and
        // a failed one releases it for sending.
        m_remote->sendRequest(
            {.alias = RemoteSingleton::CurriculumService,
             .method = "CompleteActivity",
             .arguments = {amf::toValue(std::make_shared<app::wire::CompleteActivityRequest>())},
             .receipt = receiptOfCompletion(m_controller->results(), complete(1).itemId)});
    }

    void start()
    {
        m_bus->run(SynchronizeActions::START_SYNC_OFFLINE_DATA);
        settle(0);
    }

    // Lets time pass and the service answer until nobody has more to say.
    void settle(qint64 milliseconds)
    {
        // Other requests keep the session alive meanwhile.
        RemoteSingleton::instance().serviceRequestTime = {};
        m_clock.advance(milliseconds);
        // An answer can lead to another request, which goes out when the clock is advanced by
        // zero. The loop therefore looks again after each one, and a whole chain of batches is
        // done when it returns.
        while (m_curriculum->hasRequest()) {
            m_curriculum->answer();
            m_clock.advance(0);
        }
    }

    QStringList completions() const
    {
        // Looks only in the usual folder, whatever root path the present session was given. If the
        // read fails, the message is returned as the only id, so that no comparison takes it for
        // an empty store.
        OfflineDataBase store(storageFolder() + "Veltrano/OfflineMobileData.db");
        QStringList ids;
        const auto read = store.openConnection().and_then([&] {
            return store.run({"SELECT UniqueID FROM CompleteActivity", {}},
                             [&](const QSqlQuery& row) { ids << row.value(0).toString(); });
        });
        return read ? ids : QStringList{read.error().message};
    }

    // A trigger that refuses a change.
    void lockStore(bool isLocked, const QString& change = "DELETE ON CompleteActivity")
    {
        // The trigger is kept in the database file itself, so it also binds the connection that
        // the controller has open.
        OfflineDataBase store(storageFolder() + "Veltrano/OfflineMobileData.db");
        QVERIFY(store.openConnection());
        QVERIFY(isLocked ? refuse(store, change) : refuseNothing(store));
    }

    // Destruction runs from the last member to the first, so the controller goes before all that
    // it was given references to.
    values::ManualClock m_clock;
    std::unique_ptr<QTemporaryDir> m_folder;
    std::unique_ptr<ScriptedNetwork> m_network;
    std::unique_ptr<Curriculum> m_curriculum;
    std::unique_ptr<app::Commander> m_bus;
    std::unique_ptr<app::RemoteService> m_remote; // whose receipts use the bus
    std::unique_ptr<OfflineFileManager> m_files;
    std::shared_ptr<app::SyncServiceConfigs> m_config;
    std::shared_ptr<OfflineDataBase> m_database;
    std::unique_ptr<SynchronizeDataController> m_controller;
    // Not reset by init(), so a test that takes the network away has to give it back.
    bool m_hasNetwork = true;
    QStringList m_heard;
    QVariantList m_failedRequest;
};

QTEST_GUILESS_MAIN(SynchronizationTest)
#include "SynchronizationTest.moc"
