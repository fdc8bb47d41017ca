/*
 * Sends requests through a RemoteService to a service running in the same process and checks who
 * hears of each outcome. init signs a student in before each test and stores the token that later
 * requests carry. A test then arranges some trouble, sends a request and compares m_heard, to
 * which the handlers append one note per event in order of arrival. Notes from the global
 * commander begin with "global", those from a method's own fault handler with "own", and a result
 * is noted as "result" while its event is kept in m_result.
 */
#include "app/Orvendel/Records.h"
#include "app/communication/EndpointEnum.h"
#include "app/communication/ErrorCode.h"
#include "app/communication/RemoteService.h"
#include "app/communication/RemoteSingleton.h"
#include "app/models/ConfigService.h"
#include "app/models/ConfigurationKeyEnum.h"
#include "demo/service/Service.h"
#include "platform/net/HttpNetwork.h"
#include "support/ManualClock.h"

#include <QtTest>

using namespace app;
using service::Trouble;

static const QString Sync = RemoteSingleton::SynchronizeOfflineMobileActivities;

// The remote-call layer against the stand-in for the services, over real HTTP.
class ServicesTest : public QObject
{
    Q_OBJECT

private slots:
    // Qt Test runs this once, ahead of the first init, so the sign-in there already finds the
    // records registered.
    void initTestCase() { wire::registerRecords(); }
    void init();

    void outcomesReachThoseConcerned_data();
    void outcomesReachThoseConcerned();
    void silenceEndsAfterAMinute();
    void wrongPasswordReachesTheSignIn();
    void configurationNamesTheServices();
    void missingFileLeavesNothing();
    void secondStudentNeverSeesTheFirstOnesAnswer();

private:
    void connectStudent();
    QString signIn(const QString& name, const QString& password);
    void send(const QString& method, const std::shared_ptr<Receipt>& receipt = {});
    // Runs the event loop until some handler has left a note, for at most ten seconds of real
    // time. It stops at the first note, so an old one left in m_heard would end the wait at once.
    void waitForAnswer()
    {
        QVERIFY(QTest::qWaitFor([this] { return !m_heard.isEmpty(); }, 10'000));
    }
    void noteFault(const QString& bus, const QVariantList& arguments);

    service::Service m_service;
    values::ManualClock m_clock;
    QTemporaryDir m_folder;
    // Declared after the clock and before the framework: members are destroyed in reverse order,
    // so the framework goes before the network and the clock it was built on.
    std::unique_ptr<net::HttpNetwork> m_network;
    std::unique_ptr<RemoteService> m_framework;
    QStringList m_heard;
    // The latest result event. Faults do not touch it, so it is meaningful only after a "result"
    // note.
    FrameworkResultEvent m_result;
};

void ServicesTest::init()
{
    QVERIFY2(m_service.problem().isEmpty(), qPrintable(m_service.problem()));
    // The row before may have stopped the service from listening, and the sign-in below needs it.
    m_service.setListening(true);
    // Puts a fresh singleton in place, so that no token of an earlier test is left.
    RemoteSingleton::instance() = RemoteSingleton();
    // The old framework was built on the old network and has to go before that is replaced.
    m_framework.reset();
    m_network = std::make_unique<net::HttpNetwork>(m_clock);
    m_framework = std::make_unique<RemoteService>(*m_network, m_clock, m_folder.path() + '/');
    const QString gateway = m_service.address() + "Gateway.aspx";
    // The three aliases share one gateway address; the source namespace tells the services apart.
    const std::pair<QString, QString> sources[] = {
        {RemoteSingleton::AuthenticationService, EndpointEnum::AUTHENTICATION_NAMESPACE},
        {RemoteSingleton::UserProfileService, EndpointEnum::STUDENT_USERPROFILE_NAMESPACE},
        {RemoteSingleton::CurriculumService, EndpointEnum::STUDENT_CURRICULUM_NAMESPACE}};
    for (const auto& [alias, source] : sources)
        QVERIFY(m_framework->addSource(
            {.alias = alias, .serviceType = "FLUORINE", .source = source, .endPoint = gateway}));
    connectStudent();
    RemoteSingleton::instance().setUserToken(signIn("mia", "apple7"));
    QVERIFY(!RemoteSingleton::instance().userToken().isEmpty());
    // The sign-in itself left a "result" note, which would end the next wait before its answer
    // came.
    m_heard.clear();
}

// Registers what the composition root and the services of a signed-in student register.
void ServicesTest::connectStudent()
{
    m_framework->globalCommander().registerAction(
        "SERVICE_ERROR_TYPE", Host(this),
        Handler([this](const QVariantList& arguments) { noteFault("global", arguments); }));
    const Handler onResult([this](const QVariantList& arguments) {
        m_result = arguments.value(0).value<FrameworkResultEvent>();
        m_heard << "result";
    });
    const Handler onFault([this](const QVariantList& arguments) { noteFault("own", arguments); });
    const std::pair<QString, QString> methods[] = {
        {RemoteSingleton::AuthenticationService, "MobileFastLogin"},
        {RemoteSingleton::UserProfileService, "GetMobileInitialisationData"},
        {RemoteSingleton::CurriculumService, Sync}};
    // One pair of handlers serves all three methods, so a note tells "own" from "global" but not
    // which method was answered.
    for (const auto& [alias, method] : methods)
        m_framework->setUpCommander(alias, Host(this), method, {onResult}, {onFault});
}

// Notes the bus and the error code of the event in the first argument: code 4 on the global
// commander becomes "global 4". With no argument a default event is noted.
void ServicesTest::noteFault(const QString& bus, const QVariantList& arguments)
{
    m_heard << QStringLiteral("%1 %2").arg(bus).arg(
        arguments.value(0).value<FrameworkFaultEvent>().errorCode);
}

// Returns the token from the login response, or an empty string if the result is no such record.
// The login request carries no token, unlike those built by send.
QString ServicesTest::signIn(const QString& name, const QString& password)
{
    const auto request = std::make_shared<wire::MobileFastLoginRequest>();
    request->Username = name;
    request->Password = password;
    request->ProductID = 1;
    m_heard.clear();
    m_framework->sendRequest({.alias = RemoteSingleton::AuthenticationService,
                              .method = "MobileFastLogin",
                              .arguments = {amf::toValue(request)}});
    waitForAnswer();
    const auto response = amf::record<wire::MobileFastLoginResponse>(m_result.result);
    return response ? response->AuthToken : QString();
}

// Sends without waiting and without clearing m_heard. The synchronising method gets its own
// request type and the curriculum alias; any other name is sent as a request for initialisation
// data to the user profile service.
void ServicesTest::send(const QString& method, const std::shared_ptr<Receipt>& receipt)
{
    std::shared_ptr<wire::ServiceRequestBase> request;
    if (method == Sync)
        request = std::make_shared<wire::SynchronizeOfflineMobileActivitiesRequest>();
    else
        request = std::make_shared<wire::GetMobileInitialisationDataRequest>();
    request->UserAuthToken = RemoteSingleton::instance().userToken();
    m_framework->sendRequest(
        {.alias = method == Sync ? RemoteSingleton::CurriculumService : RemoteSingleton::UserProfileService,
         .method = method,
         .arguments = {amf::toValue(request)},
         .receipt = receipt});
}

void ServicesTest::outcomesReachThoseConcerned_data()
{
    QTest::addColumn<QString>("method");
    QTest::addColumn<int>("trouble");
    QTest::addColumn<QStringList>("heard");
    const auto row = [](const char* name, const QString& method, int trouble, const QStringList& heard) {
        QTest::newRow(name) << method << trouble << heard;
    };
    const QString get = "GetMobileInitialisationData";
    // Both are negative to keep them apart from the Trouble values: -1 leaves the service as it
    // is, -2 stops it from listening.
    const int none = -1, refused = -2;
    row("result", get, none, {"result"});
    row("failed result", get, int(Trouble::ErrorAnswer), {"result"});
    // A bare message concerns the caller alone, so the global commander stays silent.
    row("only a message", get, int(Trouble::Message), {"own -1"});
    row("session taken", get, int(Trouble::SessionTaken), {"global 1"});
    // Both are told, the global commander first. The lists are compared item by item, so the order
    // counts, and both notes must be there when the wait sees the first.
    row("token refused", get, int(Trouble::TokenRefused), {"global 1", "own 0"});
    row("server error", get, int(Trouble::Fault), {"global -1"});
    // For an ordinary method a refused connection, a broken answer and an HTTP error status all
    // come out as code 4.
    row("connection refused", get, refused, {"global 4"});
    row("answer cut off", get, int(Trouble::CutOff), {"global 4"});
    row("HTTP status", get, int(Trouble::HttpError), {"global 4"});
    // The synchronising call has codes of its own: 7 when the connection is refused or the answer
    // breaks off, 8 for an HTTP error status.
    row("synchronisation refused", Sync, refused, {"global 7"});
    row("synchronisation cut off", Sync, int(Trouble::CutOff), {"global 7"});
    row("synchronisation, HTTP status", Sync, int(Trouble::HttpError), {"global 8"});
}

void ServicesTest::outcomesReachThoseConcerned()
{
    QFETCH(QString, method);
    QFETCH(int, trouble);
    if (trouble >= 0)
        m_service.expectTrouble(method, Trouble(trouble));
    // Done here and not earlier, as init needed a listening service to sign in.
    m_service.setListening(trouble != -2);
    send(method);
    waitForAnswer();
    QTEST(m_heard, "heard");
}

void ServicesTest::silenceEndsAfterAMinute()
{
    m_service.expectTrouble("GetMobileInitialisationData", Trouble::Hang);
    send("GetMobileInitialisationData");
    // The clock may move only once the request has arrived; otherwise the test would not show that
    // an unanswered call is what ends.
    QTRY_VERIFY(m_service.calls().endsWith("GetMobileInitialisationData"));
    m_clock.advance(59'000);
    // Gives a time-out that fires too early the chance to leave its note before the list is found
    // empty.
    QCoreApplication::processEvents();
    QCOMPARE(m_heard, QStringList());
    // Now 61 seconds have passed in all, which is beyond the limit, and the silence is reported
    // with the code of a lost connection.
    m_clock.advance(2'000);
    waitForAnswer();
    QCOMPARE(m_heard, QStringList{"global 4"});
}

void ServicesTest::wrongPasswordReachesTheSignIn()
{
    // A wrong password is no fault: it comes as an ordinary result with an empty token and the
    // reason in ErrorCode.
    QVERIFY(signIn("mia", "wrong").isEmpty());
    const auto response = amf::record<wire::MobileFastLoginResponse>(m_result.result);
    QVERIFY(response);
    QCOMPARE(response->ErrorCode, wire::MobileFastLoginResponse::WrongCredentials);
}

void ServicesTest::configurationNamesTheServices()
{
    Commander bus;
    ConfigurationPointer configuration;
    bus.registerAction("CONFIG_RETRIEVED", Host(this), Handler([&](const QVariantList& arguments) {
                           configuration = arguments.at(0).value<ConfigurationPointer>();
                       }));
    ConfigService service(*m_framework, *m_network, bus);
    // The settings name the entry point from which the configuration is fetched; the addresses of
    // the services are known only when CONFIG_RETRIEVED brings it.
    service.GetConfigurations(m_service.settings().value("liveEntryPoint").toString(),
                              ConfigurationKeyEnum::wrenfoldConfigList());
    QTRY_VERIFY(configuration);
    const QString url = configuration->getField(ConfigurationKeyEnum::WRENFOLDSERVICEPATHURL).toString();
    QVERIFY2(url.startsWith(m_service.address()), qPrintable(url));
}

void ServicesTest::missingFileLeavesNothing()
{
    // The list of result handlers is empty, so a note can come only from a fault.
    m_framework->setUpCommander(
        "files", Host(this), "Load", {},
        {Handler([this](const QVariantList& arguments) { noteFault("own", arguments); })});
    m_framework->sendRequestInBatch({.alias = "files",
                                     .method = "Load",
                                     .relativePath = "Course/",
                                     .files = {{m_service.address() + "courses/missing.dat"}}});
    waitForAnswer();
    QCOMPARE(m_heard, QStringList{"own 2032"});
    // The failed download must not leave a file behind that would later pass for the real one.
    QVERIFY(!m_framework->checkFile("Course/", "missing.dat"));
}

namespace {
// Shows that an answer has come in even when no handler hears of it.
struct NotedReceipt : Receipt
{
    void answered(const QVariant&) override { isAnswered = true; }
    bool isAnswered = false;
};
} // namespace

void ServicesTest::secondStudentNeverSeesTheFirstOnesAnswer()
{
    // Holds the first answer back long enough for one student to leave and the next to sign in.
    m_service.expectTrouble("GetMobileInitialisationData", Trouble::Delay);
    const auto receipt = std::make_shared<NotedReceipt>();
    send("GetMobileInitialisationData", receipt);
    m_framework->cleanAll(); // mia signs out while her answer is under way
    // The next student's handlers are in place while the first answer is still out, so if it were
    // passed on to them it would show in m_heard.
    connectStudent();
    RemoteSingleton::instance().setUserToken(signIn("tom", "river4"));
    m_heard.clear();
    // The list proves something only once the late answer has really arrived; before that it would
    // be empty in either case.
    QTRY_VERIFY_WITH_TIMEOUT(receipt->isAnswered, 10'000);
    QCOMPARE(m_heard, QStringList());

    // The second student's own request still works, and the display name shows whose data came.
    send("GetMobileInitialisationData");
    waitForAnswer();
    const auto data = amf::record<wire::GetMobileInitialisationDataResponse>(m_result.result);
    QVERIFY(data);
    QVERIFY2(data->FullDisplayName.startsWith("Tom"), qPrintable(data->FullDisplayName));
}

QTEST_GUILESS_MAIN(ServicesTest)
#include "ServicesTest.moc"
