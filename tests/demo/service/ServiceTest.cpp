/*
 * Talks to the demo service over HTTP and checks what a student's device would get back. Slots
 * that act for a student sign in first, because the token from that answer has to go into the
 * requests that follow. Helpers build a request record, encode it as AMF, post it to the gateway
 * and turn the answer back into a record; files, sign-on pages and settings go by plain requests
 * instead, and visit() reaches straight into the school's state. The service is shared: Qt Test
 * runs the slots in order of declaration on one object, so what one slot changes in the school is
 * what the next one finds.
 */
#include "demo/service/Service.h"
#include "app/communication/EndpointEnum.h"
#include "platform/amf/Amf.h"
#include "platform/net/HttpNetwork.h"

#include <QImage>
#include <QJsonArray>
#include <QJsonDocument>
#include <QTest>

using namespace app::EndpointEnum;
using service::Trouble;
namespace wire = app::wire;

class ServiceTest : public QObject
{
    Q_OBJECT

    values::SystemClock m_clock;
    // Built from m_clock, so the clock has to be declared first. Members are constructed in order
    // of declaration and destroyed in reverse, which also ends the service before the network and
    // the network before the clock.
    net::HttpNetwork m_network{m_clock};
    service::Service m_service;

    // Turns the callback of the network into a return value: it sends, then runs the event loop
    // until the callback has filled outcome. After 20 seconds without one the slot is marked as
    // failed, yet ask still returns, with a default Failure as its error.
    net::Outcome ask(const net::Request& request)
    {
        std::optional<net::Outcome> outcome;
        // The callback writes to a local by reference, so it must not run after ask has returned.
        // The transfer is declared after outcome and therefore goes out of scope before it.
        const auto transfer = m_network.send(request, [&](const net::Outcome& given) { outcome = given; });
        // On a timeout the macro executes a plain return, which compiles only in a function
        // returning void. The lambda provides one, and the return leaves the lambda alone, not
        // ask.
        [&] { QTRY_VERIFY_WITH_TIMEOUT(outcome, 20'000); }();
        return outcome.value_or(tl::unexpected(net::Failure()));
    }

    // Sends one remote call with the request as its single argument. A failed transfer and a body
    // that cannot be read both end as a default-built Answer, so a caller sees no difference
    // between them.
    amf::Answer call(const QString& target, const QVariant& request)
    {
        const auto outcome =
            ask(net::postAmf(m_service.address() + "x/Gateway.aspx", amf::writeCall(target, {request})));
        return outcome ? amf::readAnswer(outcome->body).value_or(amf::Answer()) : amf::Answer();
    }

    // Does the same with typed records: the request becomes a plain value for the wire, and the
    // result is read back as a Response. To look at a fault, use the overload above, since this
    // one hands on the result alone.
    template <typename Response, typename Request>
    std::shared_ptr<Response> call(const QString& target, const std::shared_ptr<Request>& request)
    {
        return amf::record<Response>(call(target, amf::toValue(request)).result);
    }

    // A further sign-in of the same student takes over from the session before, so a slot must go
    // on with the token it got last.
    std::shared_ptr<wire::MobileFastLoginResponse> signIn(const QString& name, const QString& password)
    {
        auto request = std::make_shared<wire::MobileFastLoginRequest>();
        request->Username = name;
        request->Password = password;
        return call<wire::MobileFastLoginResponse>(AUTHENTICATION_NAMESPACE + ".MobileFastLogin", request);
    }

    template <typename Request>
    std::shared_ptr<Request> requestOf(const QString& token)
    {
        auto request = std::make_shared<Request>();
        request->UserAuthToken = token;
        return request;
    }

    // The ID follows from the index, so answer(2, false) is a wrong answer to question Q2.
    static std::shared_ptr<wire::ActivityAnswer> answer(int index, bool isCorrect)
    {
        auto one = std::make_shared<wire::ActivityAnswer>();
        one->QuestionID = QString("Q%1").arg(index);
        one->QuestionIndex = index;
        one->IsCorrect = isCorrect;
        return one;
    }

private slots:
    void eachStudentSeesTheirOwnClasses()
    {
        const QString method = STUDENT_USERPROFILE_NAMESPACE + ".GetMobileInitialisationData";
        const auto mia = signIn("Mia", "apple7");
        QCOMPARE(mia->ProfileList.first()->UserProfileTypeEnum, 1);
        auto request = requestOf<wire::GetMobileInitialisationDataRequest>(mia->AuthToken);
        request->ClassroomID = 203;
        const auto data = call<wire::GetMobileInitialisationDataResponse>(method, request);
        QCOMPARE(data->FullDisplayName, "Mia Novak");
        QVERIFY(data->ClassroomCourses.size() > 1);
        QCOMPARE(data->Tasks.size(), 1);
        QVERIFY(data->MenuItems.isSet());

        const auto tom = signIn("tom", "river4");
        // Tom's request leaves ClassroomID unset and still gets his one class.
        const auto other = call<wire::GetMobileInitialisationDataResponse>(
            method, requestOf<wire::GetMobileInitialisationDataRequest>(tom->AuthToken));
        QCOMPARE(other->FullDisplayName, "Tom Okafor");
        QCOMPARE(other->ClassroomCourses.size(), 1);
    }

    void wrongPasswordGivesNoToken()
    {
        // The password is Tom's and valid for him, so this shows that name and password must
        // belong together.
        const auto refused = signIn("mia", "river4");
        QCOMPARE(refused->ErrorCode, wire::MobileFastLoginResponse::WrongCredentials);
        QVERIFY(refused->AuthToken.isEmpty());
        QVERIFY(refused->ProfileList.isEmpty());
    }

    void theNewestSessionCounts()
    {
        const QString method = STUDENT_USERPROFILE_NAMESPACE + ".RefreshData";
        const auto first = signIn("mia", "apple7");
        const auto second = signIn("mia", "apple7");
        // The overtaken token still gets a regular answer, with the reason in ResponseMessage; the
        // expired and the invented token below get a fault instead.
        const auto taken =
            call<wire::RefreshDataResponse>(method, requestOf<wire::RefreshDataRequest>(first->AuthToken));
        QVERIFY(taken->ResponseMessage.contains("session has been taken"));
        const auto good =
            call<wire::RefreshDataResponse>(method, requestOf<wire::RefreshDataRequest>(second->AuthToken));
        QVERIFY(good->ResponseMessage.isEmpty());
        // Expires the session from within the school, so the slot need not wait for time to pass.
        m_service.visit([](service::School& school) { school.endSession("mia", service::Session::Expired); });
        const auto expired =
            call(method, amf::toValue(requestOf<wire::RefreshDataRequest>(second->AuthToken)));
        QVERIFY(expired.fault && expired.fault->description.contains(".UserAuthToken set failed"));
        QVERIFY(call(method, amf::toValue(requestOf<wire::RefreshDataRequest>("invented"))).fault);
    }

    void aFinishedAssessmentIsGone()
    {
        // Counts by asking the school itself. The result is written to a local by reference, so
        // this relies on visit() running the function before it returns.
        const auto assessmentsOf = [this](const QString& token) {
            qsizetype count = 0;
            m_service.visit([&](service::School& school) {
                wire::EmberwingGetUserScheduledChallengeListRequest request;
                request.UserAuthToken = token;
                request.ClassroomID = 203;
                count = school.scheduledChallenges(request)->ScheduledChallengeInfoList.size();
            });
            return count;
        };
        const QString mia = signIn("mia", "apple7")->AuthToken;
        const QString tom = signIn("tom", "river4")->AuthToken;
        QCOMPARE(assessmentsOf(mia), 1);
        // The token in the path tells whose assessment 701 is done: Mia's count falls from 1 to 0
        // while Tom's stays 1.
        QVERIFY(ask(net::postForm(m_service.address() + "assessment/" + mia + "/701/done", {})));
        QCOMPARE(assessmentsOf(mia), 0);
        QCOMPARE(assessmentsOf(tom), 1);
    }

    // Follows one activity from a half-finished state to a stored result: two answers are saved,
    // then a synchronisation delivers the whole attempt, and the saved answers make way for a
    // score.
    void remembersAttempts()
    {
        const QString token = signIn("tom", "river4")->AuthToken;
        auto submit = requestOf<wire::ActivityAnswerRequest>(token);
        submit->ActivityID = 1001;
        submit->ActivityAnswerList = {answer(1, true), answer(2, false)};
        call(STUDENT_CURRICULUM_NAMESPACE + ".SubmitActivityAnswer", amf::toValue(submit));

        auto info = requestOf<wire::ActivityInfoRequest>(token);
        info->ActivityID = 1001;
        const QString infoMethod = STUDENT_CURRICULUM_NAMESPACE + ".GetActivityInfo";
        const auto open = call<wire::ActivityInfoResponse>(infoMethod, info);
        QCOMPARE(open->QuestionSaveList.size(), 2);
        QCOMPARE(amf::member(open->QuestionSaveList[1], "ID").toString(), "Q2");

        // The rest was played without a connection.
        auto sync = requestOf<wire::SynchronizeOfflineMobileActivitiesRequest>(token);
        auto item = std::make_shared<wire::CompletedActivity>();
        item->SyncItemID = "A";
        item->ActivityID = 1001;
        item->TaskID = 503;
        // Three of the four answers are right, which gives the score of 75 checked at the end. The
        // first two repeat what was submitted before.
        item->ActivityAnswerList = {answer(1, true), answer(2, false), answer(3, true), answer(4, true)};
        sync->Activities = {item};
        const QString syncMethod = STUDENT_CURRICULUM_NAMESPACE + ".SynchronizeOfflineMobileActivities";
        // Holds back item A for one synchronisation: the first is told to retry it after 0.5
        // hours, and the same request sent again goes through.
        m_service.visit([](service::School& school) { school.retryLater({"A"}, 0.5); });
        const auto later = call<wire::SynchronizeOfflineMobileActivitiesResponse>(syncMethod, sync);
        QCOMPARE(later->ItemsToRetry, QList<QString>{"A"});
        QCOMPARE(later->HoursToRetryAfter, 0.5);
        const auto synced = call<wire::SynchronizeOfflineMobileActivitiesResponse>(syncMethod, sync);
        QVERIFY(synced->ShopCreditDetais->HighScoreCredit > 0);
        // Sent again by a device that missed the answer, it counts no second time.
        call<wire::SynchronizeOfflineMobileActivitiesResponse>(syncMethod, sync);

        QVERIFY(call<wire::ActivityInfoResponse>(infoMethod, info)->QuestionSaveList.isEmpty());
        auto refresh = requestOf<wire::RefreshDataRequest>(token);
        refresh->ClassroomID = 203;
        const auto results =
            call<wire::RefreshDataResponse>(STUDENT_USERPROFILE_NAMESPACE + ".RefreshData", refresh);
        QCOMPARE(results->Results->Activities.first()->MostRecentAttemptScore, 75);
        // A second count of the repeated item would show here as 2.
        QCOMPARE(results->Results->Activities.first()->Attempts, 1);
        // Task 503, named by the item, is finished along with it and leaves the list.
        QVERIFY(results->Tasks.isEmpty());
    }

    void listsOfOtherNamesAreRefused()
    {
        auto submit = requestOf<wire::ActivityAnswerRequest>(signIn("tom", "river4")->AuthToken);
        submit->ActivityAnswerList = {answer(1, true)};
        QByteArray packet =
            amf::writeCall(STUDENT_CURRICULUM_NAMESPACE + ".SubmitActivityAnswer", {amf::toValue(submit)});
        const QUrl gateway(m_service.address() + "x/Gateway.aspx");
        // The unchanged packet has to pass first; only then can the 400 below be put down to the
        // changed name.
        QVERIFY(ask(net::postAmf(gateway, packet)));
        // Both names have 23 characters. AMF writes a string's length in front of it, so a name of
        // another length would damage the packet, and the refusal would prove nothing about the
        // name.
        packet.replace("flex.messaging.io.Array", "some.other.place.xArray");
        QCOMPARE(ask(net::postAmf(gateway, packet)).error().status, 400);
    }

    void hostsFiles()
    {
        const auto course = ask(net::get(m_service.address() + "courses/numbers.course"));
        const QVariant root = amf::decode(course->body).value_or(QVariant());
        QCOMPARE(amf::toInt(amf::member(root, "CourseID")), 31);
        QVERIFY(!amf::toList(amf::member(root, "UnitList")).isEmpty());
        for (const char* picture : {"themes/noon.png", "themes/night_ocean.png", "faces/M-hair-4-2.png",
                                    "faces/F-face-6.png", "faces/bg-22.png"}) {
            const auto answer = ask(net::get(m_service.address() + "files/" + picture));
            QVERIFY2(answer, picture);
            QVERIFY(!QImage::fromData(answer->body).isNull());
        }
        QCOMPARE(ask(net::get(m_service.address() + "files/none.png")).error().status, 404);
        // %2e%2e is the encoded form of two dots, so this path would lead out of the folder; it is
        // answered like a missing file.
        QCOMPARE(ask(net::get(m_service.address() + "files/%2e%2e/school.json")).error().status, 404);
    }

    void givesConfigurationsByKey()
    {
        const QByteArray body = R"({"request": {"Keys": ["Shared.WrenfoldServicePathUrl", "Unknown"]}})";
        const QString entryPoint = m_service.settings()["liveEntryPoint"].toString();
        const auto answer = ask(net::postJson(entryPoint + "/GetConfigurations", body));
        const auto list = QJsonDocument::fromJson(answer->body)["d"]["Configurations"].toArray();
        // Two keys were asked for; the unknown one is left out of the list without an error.
        QCOMPARE(list.size(), 1);
        QVERIFY(list[0]["Value"].toString().startsWith(m_service.address()));
    }

    void singleSignOnEndsWithAToken()
    {
        const auto settings =
            QJsonDocument::fromJson(ask(net::get(m_service.address() + "signon/settings"))->body);
        // The address is taken from the settings, as a client would find it. The local name hides
        // the method signIn within this slot.
        const QUrl signIn(settings["ButtonList"][0]["url"].toString());
        QVERIFY(ask(net::get(signIn))->body.contains("action=\"enter\""));
        const QUrl enter = signIn.resolved(QUrl("enter"));
        // A wrong password is no HTTP error: the page with the form comes back.
        QVERIFY(ask(net::postForm(enter, {{"name", "mia"}, {"password", "wrong"}}))->body.contains("<form"));
        QVERIFY(ask(net::postForm(enter, {{"name", "mia"}, {"password", "apple7"}}))->body.contains("go on"));
    }

    void troubleOnTheWay()
    {
        const auto request = net::get(m_service.address() + "courses/numbers.course");
        // A trouble strikes one matching request and is then used up, so the plain request after
        // the CutOff succeeds without a reset.
        m_service.expectTrouble("numbers.course", Trouble::HttpError);
        QCOMPARE(ask(request).error().status, 503);
        m_service.expectTrouble("numbers.course", Trouble::CutOff);
        QCOMPARE(ask(request).error().kind, Error::Kind::Damaged);
        QVERIFY(ask(request));
        m_service.setListening(false);
        QCOMPARE(ask(request).error().kind, Error::Kind::Unavailable);
        m_service.setListening(true);
        QVERIFY(ask(request));
        // A call that hangs does not keep the service from ending.
        m_service.expectTrouble("", Trouble::Hang);
        const auto hanging = m_network.send(request, [](const net::Outcome&) {});
        // Runs the event loop so that the request can get under way before the slot ends.
        QTest::qWait(100);
    }

    void troubleInTheAnswer()
    {
        const QString method = STUDENT_USERPROFILE_NAMESPACE + ".RefreshData";
        // Signs in before a trouble is set, so that it strikes the RefreshData calls below.
        const auto request = requestOf<wire::RefreshDataRequest>(signIn("mia", "apple7")->AuthToken);
        m_service.expectTrouble("RefreshData", Trouble::ErrorAnswer);
        QVERIFY(call<wire::RefreshDataResponse>(method, request)->IsError);
        m_service.expectTrouble("RefreshData", Trouble::Fault);
        QVERIFY(call(method, amf::toValue(request)).fault);
        QVERIFY(!call<wire::RefreshDataResponse>(method, request)->IsError);
        // A message alone is no refusal: what was asked is done.
        m_service.expectTrouble("RefreshData", Trouble::Message);
        const auto response = call<wire::RefreshDataResponse>(method, request);
        QVERIFY(!response->ResponseMessage.isEmpty());
        QVERIFY(response->WeeklyStats);
    }
};

// A QCoreApplication is enough: it provides the event loop that ask() runs, and QImage needs no
// window system.
QTEST_GUILESS_MAIN(ServiceTest)
#include "ServiceTest.moc"
