/*
 * Checks the remote service from request to handler for its transports: remoting, JSON and plain
 * HTTP. A test sends a request, finds it in the scripted network, answers it by its index and
 * compares what the handlers noted. There are two places to listen, the global bus and the bus of
 * an alias, and much of the file settles which of them hears an outcome and with which code.
 * Session expiry runs on a clock that is moved by hand. Each test gets a fresh service, network,
 * folder and RemoteSingleton from init.
 */
#include "app/communication/RemoteService.h"
#include "app/Orvendel/Records.h"
#include "app/communication/ErrorCode.h"
#include "app/communication/RemoteSingleton.h"
#include "platform/amf/Packet.h"
#include "support/ManualClock.h"
#include "support/ScriptedNetwork.h"

#include <QtTest>

using namespace app;

// Failures of this method are reported with codes of their own, 7 and 8, where other methods give
// 4 or -1.
static const QString Sync = RemoteSingleton::SynchronizeOfflineMobileActivities;

// Notes what arrives on the global bus and on that of the alias "service".
class RemoteServiceTest : public QObject
{
    Q_OBJECT

private slots:
    // Without registration the answers could not be decoded into their record classes.
    void initTestCase() { wire::registerRecords(); }
    void init();

    void sourcesNeedWhatTheirTransportNeeds_data();
    void sourcesNeedWhatTheirTransportNeeds();
    void outcomesReachThoseConcerned_data();
    void outcomesReachThoseConcerned();
    void resultCarriesItsRequest();
    void sessionExpiresAfter29Minutes_data();
    void sessionExpiresAfter29Minutes();
    void signInOrNewTokenStartsTheSessionAnew();
    void answersOfAnEarlierSessionAreDropped();
    void busyIndicatorGoesOffWithTheFirstAnswer();
    void jsonRequests_data();
    void jsonRequests();
    void sourceBringsItsHandlers();
    void plainHttp_data();
    void plainHttp();

private:
    // The default argument is evaluated at each call, so each request gets a new record.
    void send(const QString& method, const amf::RecordPointer& record = tokenRequest());
    static amf::RecordPointer tokenRequest() { return std::make_shared<wire::RefreshDataRequest>(); }
    void noteFault(const QString& bus, const QVariantList& arguments);

    // The clock is not reset between tests. The service uses the clock and the network for as long
    // as it lives, so both are declared before it and destroyed after it.
    values::ManualClock m_clock;
    std::unique_ptr<ScriptedNetwork> m_network;
    std::unique_ptr<QTemporaryDir> m_folder;
    std::unique_ptr<RemoteService> m_service;
    QStringList m_heard;
    // The last result that came in on the bus of "service", kept for closer checks than the short
    // lines in m_heard allow.
    FrameworkResultEvent m_result;
};

void RemoteServiceTest::init()
{
    // Assigning a new object clears the user token and whatever else an earlier test left in the
    // shared instance.
    RemoteSingleton::instance() = RemoteSingleton();
    m_heard.clear();
    m_folder = std::make_unique<QTemporaryDir>();
    m_network = std::make_unique<ScriptedNetwork>();
    m_service = std::make_unique<RemoteService>(*m_network, m_clock, m_folder->path() + '/');

    Commander& global = m_service->globalCommander();
    global.registerAction("result", Host(this), Handler([this](const QVariantList& arguments) {
                              m_heard << "result of " + arguments.value(0).toString();
                          }));
    global.registerAction("SERVICE_ERROR_TYPE", Host(this),
                          Handler([this](const QVariantList& arguments) { noteFault("global", arguments); }));
    QVERIFY(m_service->addSource({.alias = "service",
                                  .serviceType = "fluorine",
                                  .source = "Space.Service",
                                  .endPoint = "http://host/Gateway.aspx"}));
    // Handlers are set up per method, so a test that sends another method to "service" would hear
    // nothing on that bus.
    for (const QString& method : {QString("Get"), QString("MobileFastLogin"), Sync}) {
        const Handler onResult([this](const QVariantList& arguments) {
            m_result = arguments.value(0).value<FrameworkResultEvent>();
            m_heard << "service: " + m_result.operation;
        });
        const Handler onFault([this](const QVariantList& arguments) { noteFault("service", arguments); });
        m_service->setUpCommander("service", Host(this), method, {onResult}, {onFault});
    }
}

// Writes the bus and the code, then each further argument after a blank; a map is shortened to its
// description. Empty arguments leave their blank behind, so two of them followed by false and
// "Broken" give "global: fault -1   false Broken" with three blanks.
void RemoteServiceTest::noteFault(const QString& bus, const QVariantList& arguments)
{
    const auto fault = arguments.value(0).value<FrameworkFaultEvent>();
    m_heard << QStringLiteral("%1: fault %2").arg(bus).arg(fault.errorCode);
    for (const QVariant& detail : arguments.mid(1))
        m_heard.last() +=
            ' ' + (detail.typeId() == QMetaType::QVariantMap ? detail.toMap().value("description") : detail)
                      .toString();
}

// The extra text argument shows that only the record travels; resultCarriesItsRequest counts the
// arguments sent.
void RemoteServiceTest::send(const QString& method, const amf::RecordPointer& record)
{
    m_service->sendRequest(
        {.alias = "service", .method = method, .arguments = {QVariant::fromValue(record), "not sent"}});
}

void RemoteServiceTest::sourcesNeedWhatTheirTransportNeeds_data()
{
    QTest::addColumn<ServiceEntityCollection>("source");
    QTest::addColumn<QString>("problem");
    // Each row leaves out something its transport needs. The types are also written in other
    // capitals than elsewhere in this file, which must make no difference.
    QTest::newRow("remoting") << ServiceEntityCollection{.alias = "a",
                                                         .serviceType = "FLUORINE",
                                                         .source = "s"}
                              << "Source or End Point for a not defined.";
    QTest::newRow("JSON") << ServiceEntityCollection{.alias = "a", .serviceType = "json"}
                          << "End Point for a not defined.";
    QTest::newRow("HTTP") << ServiceEntityCollection{.alias = "a", .serviceType = "HTTP"}
                          << "HTTP Service URL or Result Format for a not defined.";
    QTest::newRow("file") << ServiceEntityCollection{.alias = "a", .serviceType = "URLSTREAM"}
                          << "HTTP Service URL for URL Stream: a not defined.";
}

void RemoteServiceTest::sourcesNeedWhatTheirTransportNeeds()
{
    QFETCH(ServiceEntityCollection, source);
    const Result<void> added = m_service->addSource(source);
    QVERIFY(!added);
    QTEST(added.error().message, "problem");
    // The name of the result event is returned even though the alias is unknown and nothing is
    // sent.
    QCOMPARE(m_service->sendRequest({.alias = "a", .method = "Get"}), "GetResultEvent");
    QVERIFY(m_network->requests.isEmpty());
}

// Carries a scripted outcome through the test data: either an answer with a body or a failure.
struct Reply
{
    net::Outcome outcome;
};

// Wraps a single message in a packet and makes it the body of a successful HTTP answer, so even a
// fault of the server arrives with the transport intact.
static Reply packet(const amf::Message& message)
{
    return {net::Answer{.body = amf::writePacket({.headers = {}, .messages = {message}})}};
}

// Builds the answer of a service that was reached. The message and the error flag vary
// independently, because the outcome depends on both.
static Reply answer(const QString& message, bool isError = false)
{
    const auto response = std::make_shared<wire::RefreshDataResponse>();
    response->ResponseMessage = message;
    response->IsError = isError;
    return packet(amf::resultOf({{}, "/1", {}}, amf::toValue(response)));
}

// Only the description differs between rows, since it decides how a fault is treated.
static Reply fault(const QString& description)
{
    return packet(amf::faultOf({{}, "/1", {}}, {"Code", description, "Trace"}));
}

void RemoteServiceTest::outcomesReachThoseConcerned_data()
{
    QTest::addColumn<QString>("method");
    QTest::addColumn<Reply>("reply");
    QTest::addColumn<QStringList>("heard");
    // Here no HTTP status was received, hence the 0. The next value is a failure with status 500.
    const Reply unreachable{tl::unexpected(net::Failure{{Error::Kind::Unavailable, "No answer."}, 0})};
    const Reply status{tl::unexpected(net::statusFailure(500))};
    const QString statusText = status.outcome.error().message;
    // When the session is lost, the global bus alone is told and the handlers of the alias stay
    // silent.
    const QStringList taken{"global: fault 1"};
    // The global bus hears of a result before the alias does.
    const QStringList result{"result of Get", "service: Get"};

    QTest::newRow("result") << "Get" << answer({}) << result;
    QTest::newRow("failed result") << "Get" << answer({}, true) << result;
    // The message is recognised despite its capitals and its uneven blanks.
    QTest::newRow("session taken") << "Get" << answer("Sorry, YOUR session  hasbeen taken.") << taken;
    QTest::newRow("user name invalid") << "Get" << answer("invalid username or password", true) << taken;
    // At the sign-in the same words are an ordinary result, which the sign-in handler has to deal
    // with itself.
    QTest::newRow("the same at the sign-in")
        << "MobileFastLogin" << answer("Invalid username or password")
        << QStringList{"result of MobileFastLogin", "service: MobileFastLogin"};
    QTest::newRow("error with another message") << "Get" << answer("Try later", true) << result;
    // A message without the error flag is a fault for the alias, while the row above, with the
    // flag set, is delivered as a result. An empty answer is treated like a message without the
    // flag.
    QTest::newRow("only another message") << "Get" << answer("Try later") << QStringList{"service: fault -1"};
    QTest::newRow("nothing") << "Get" << packet(amf::resultOf({{}, "/1", {}}, amf::null()))
                             << QStringList{"service: fault -1"};
    // A refused token is told to both buses, with code 1 globally and 0 for the alias. The next
    // row lacks the word "Request." and is therefore just another server error.
    QTest::newRow("token refused") << "Get" << fault("Request.UserAuthToken set failed")
                                   << QStringList{"global: fault 1", "service: fault 0"};
    QTest::newRow("not quite") << "Get" << fault("UserAuthToken set failed")
                               << QStringList{"global: fault -1   false UserAuthToken set failed"};
    QTest::newRow("server error") << "Get" << fault("Broken")
                                  << QStringList{"global: fault -1   false Broken"};
    QTest::newRow("unreachable") << "Get" << unreachable
                                 << QStringList{"global: fault 4 No answer. FLUORINE true"};
    QTest::newRow("HTTP status") << "Get" << status
                                 << QStringList{"global: fault 4 " + statusText + " FLUORINE true"};
    // Synchronisation tells apart whether the server was reached: 7 if not, 8 if it answered with
    // an HTTP status or a fault of its own.
    QTest::newRow("synchronisation unreachable")
        << Sync << unreachable << QStringList{"global: fault 7 No answer. FLUORINE true"};
    QTest::newRow("synchronisation, HTTP status")
        << Sync << status << QStringList{"global: fault 8 " + statusText + " FLUORINE true"};
    QTest::newRow("synchronisation, server error")
        << Sync << fault("Broken") << QStringList{"global: fault 8   false Broken"};
    // The body is no AMF packet. Its six bytes run out while being read, and this counts as a
    // connection failure with code 4, not as a server error.
    QTest::newRow("page of a proxy")
        << "Get" << Reply{net::Answer{.body = "<html>"}}
        << QStringList{"global: fault 4 The data ends too early (at byte 6) FLUORINE true"};
}

void RemoteServiceTest::outcomesReachThoseConcerned()
{
    QFETCH(QString, method);
    QFETCH(Reply, reply);
    send(method);
    m_network->answer(0, reply.outcome);
    QTEST(m_heard, "heard");
}

void RemoteServiceTest::resultCarriesItsRequest()
{
    const amf::RecordPointer request = tokenRequest();
    send("Get", request);
    const auto sent = amf::readPacket(m_network->requests.at(0).body);
    // The target is the source given in init, a dot and the method.
    QCOMPARE(sent->messages.at(0).target, "Space.Service.Get");
    QCOMPARE(amf::toList(sent->messages.at(0).body).size(), 1);

    m_network->answer(0, answer({}).outcome);
    QCOMPARE(m_result.type, "GetResultEvent");
    QCOMPARE(m_result.alias, "service");
    // Record pointers are compared by address, so the event must hold the very record that was
    // sent and not a copy.
    QCOMPARE(m_result.args.at(0).value<amf::RecordPointer>(), request);
    QVERIFY(amf::record<wire::RefreshDataResponse>(m_result.result));
}

void RemoteServiceTest::sessionExpiresAfter29Minutes_data()
{
    QTest::addColumn<qint64>("milliseconds");
    QTest::addColumn<bool>("expires");
    // 29 minutes are 29 * 60 * 1000 = 1,740,000 milliseconds. The limit itself already expires,
    // and 100 milliseconds less does not.
    QTest::newRow("just before") << qint64(1'739'900) << false;
    QTest::newRow("just then") << qint64(1'740'000) << true;
}

void RemoteServiceTest::sessionExpiresAfter29Minutes()
{
    QFETCH(qint64, milliseconds);
    QFETCH(bool, expires);
    send("Get");
    m_clock.advance(milliseconds);
    send("Get", std::make_shared<wire::Profile>()); // carries no token, so it does not count
    send("Get");
    // The first request and the one without a token always go out. The third is held back once the
    // session has expired, so there are 2 requests instead of 3, and both buses hear code 2.
    QCOMPARE(m_network->requests.size(), expires ? 2 : 3);
    QCOMPARE(m_heard, expires ? QStringList({"global: fault 2", "service: fault 2"}) : QStringList());
    // The refusal counts as a request, so the next one goes out.
    m_clock.advance(1000);
    send("Get");
    QCOMPARE(m_network->requests.size(), expires ? 3 : 4);
}

void RemoteServiceTest::signInOrNewTokenStartsTheSessionAnew()
{
    // Lets an hour pass, well over the limit, and runs the event before the next request. True
    // means that this request caused no fault, so the event has renewed the session.
    const auto afterLongWait = [&](const std::function<void()>& event) {
        send("Get");
        m_clock.advance(3'600'000);
        event();
        // Drops whatever the event itself caused, so that only the last request is judged.
        m_heard.clear();
        send("Get");
        return m_heard.isEmpty();
    };
    QVERIFY(
        afterLongWait([&] { send("MobileFastLogin", std::make_shared<wire::MobileFastLoginRequest>()); }));
    QVERIFY(afterLongWait([&] { RemoteSingleton::instance().setUserToken("new"); }));
    // Relies on the line before, which has already set this token. Setting an equal one does not
    // renew the session.
    QVERIFY(!afterLongWait([&] { RemoteSingleton::instance().setUserToken("new"); })); // no new one
}

void RemoteServiceTest::answersOfAnEarlierSessionAreDropped()
{
    send("Get");
    // Removes the handlers of both buses but keeps the source: the next request needs no new
    // addSource, and the global "result" handler from init is not heard again.
    m_service->cleanAll();
    // The next student's services register the same handlers.
    m_service->setUpCommander("service", Host(this), "Get",
                              {Handler([this](const QVariantList&) { m_heard << "second student"; })}, {});
    send("Get");
    // Answers the request sent before cleanAll. The handler registered since then has the same
    // alias and method, yet it must not receive this answer.
    m_network->answer(0, answer({}).outcome);
    QCOMPARE(m_heard, QStringList());
    m_network->answer(1, answer({}).outcome);
    QCOMPARE(m_heard, QStringList{"second student"});
}

void RemoteServiceTest::busyIndicatorGoesOffWithTheFirstAnswer()
{
    QVariantList shown;
    m_service->globalCommander().registerAction(
        "showMessage", Host(this), Handler([&](const QVariantList& arguments) { shown << arguments; }));
    m_service->sendRequest({.alias = "service", .method = "Get", .busyMessage = "Wait"});
    m_service->sendRequest({.alias = "service", .method = "Get", .showBusy = false});
    // Appending a list adds its items, so shown is flat. Two entries mean that only the first
    // request displayed something.
    QCOMPARE(shown, (QVariantList{true, "Wait"}));
    shown.clear();
    // Answers the second request, which had shown no indicator. The indicator goes off all the
    // same, although the first request is still waiting.
    m_network->answer(1, answer({}).outcome);
    QCOMPARE(shown.value(0), false);
}

void RemoteServiceTest::jsonRequests_data()
{
    QTest::addColumn<Reply>("reply");
    QTest::addColumn<QString>("heard");
    const auto body = [](const char* text) { return Reply{net::Answer{.body = text}}; };
    // The content of "d" is handed over without its wrapper, so the handler finds "a" directly.
    QTest::newRow("result") << body("{\"d\": {\"a\": 5}}") << "5";
    // The byte 0xE9 alone is not valid UTF-8, so the text has to be read as Latin-1 to give the
    // accented letter.
    QTest::newRow("Latin-1") << body("{\"d\": {\"a\": \"caf\xe9\"}}") << "café";
    QTest::newRow("none") << body("{}") << "none";
    // A body that cannot be read as JSON reaches the result handler as none. Only a failed
    // transport calls the fault handler, as the next row shows.
    QTest::newRow("not JSON") << body("<html>") << "none";
    QTest::newRow("failure") << Reply{tl::unexpected(net::statusFailure(500))} << "fault 0";
}

void RemoteServiceTest::jsonRequests()
{
    QFETCH(Reply, reply);
    QString heard;
    QVERIFY(
        m_service->addSource({.alias = "json", .serviceType = "JSON", .endPoint = "http://host/service"}));
    m_service->setUpCommander(
        "json", Host(this), "Get", {Handler([&](const QVariantList& arguments) {
            const QVariant result = arguments.at(0);
            heard = amf::isNone(result) ? "none" : result.toMap().value("a").toString();
            // The method and the alias follow as third and fourth argument. A mismatch here leaves
            // only the handler, but the test is still marked as failed.
            QCOMPARE(arguments.mid(2), (QVariantList{"Get", "json"}));
        })},
        {Handler([&](const QVariantList& arguments) {
            heard = "fault " + QString::number(arguments.at(0).value<FrameworkFaultEvent>().errorCode);
        })});
    const auto request = std::make_shared<wire::GetConfigurationsRequest>();
    request->Keys = {"one", "two"};
    m_service->sendRequest({.alias = "json", .method = "Get", .arguments = {amf::toValue(request)}});
    QCOMPARE(m_network->requests.at(0).url.toString(), "http://host/service/Get");
    // The record is sent as plain JSON under the name "request", and the method is part of the
    // address instead of the body.
    QCOMPARE(m_network->requests.at(0).body, "{\"request\":{\"Keys\":[\"one\",\"two\"]}}");
    m_network->answer(0, reply.outcome);
    QTEST(heard, "heard");
    QCOMPARE(m_heard, QStringList()); // nothing on the global bus
}

void RemoteServiceTest::sourceBringsItsHandlers()
{
    const ServiceEntityCollection source{
        .alias = "json", .serviceType = "JSON", .endPoint = "http://host/service"};
    int heard = 0;
    const Handler onResult([&](const QVariantList&) { ++heard; });
    QVERIFY(m_service->addSource(source, Host(this), "Get", {onResult}));
    // The expected count is 1 both times: the first answer is heard, then the handler is removed
    // and the second answer changes nothing.
    for (const int expected : {1, 1}) {
        m_service->sendRequest({.alias = "json", .method = "Get"});
        // Answers the newest request, whose index grows with each round.
        m_network->answer(m_network->requests.size() - 1, net::Answer{.body = "{}"});
        QCOMPARE(heard, expected);
        m_service->unregisterCommands("json", Host(this), "Get", {onResult});
    }
}

void RemoteServiceTest::plainHttp_data()
{
    QTest::addColumn<QString>("format");
    QTest::addColumn<QByteArray>("body");
    QTest::addColumn<QString>("heard");
    QTest::newRow("text") << "text" << QByteArray("<a>") << "<a>";
    // The format decides whether the body is parsed. As text an unclosed tag passes unchanged, but
    // as e4x it becomes a fault.
    QTest::newRow("XML") << "e4x" << QByteArray("<a/>") << "<a/>";
    QTest::newRow("damaged XML") << "e4x" << QByteArray("<a>") << "fault";
}

void RemoteServiceTest::plainHttp()
{
    QFETCH(QString, format);
    QFETCH(QByteArray, body);
    QString heard;
    QVERIFY(m_service->addSource(
        {.alias = "http", .serviceType = "HTTP", .httpURL = "http://host/list", .httpResultFormat = format}));
    m_service->setUpCommander(
        "http", Host(this), "Load", {Handler([&](const QVariantList& arguments) {
            const auto event = arguments.at(0).value<FrameworkResultEvent>();
            heard = event.result.toString();
            // The arguments of the request come back as one nested list, followed by the address
            // that was called.
            QCOMPARE(event.args, (QVariantList{QVariantList{1, 2}, "http://host/list"}));
        })},
        {Handler([&](const QVariantList&) { heard = "fault"; })});
    m_service->sendRequest({.alias = "http", .method = "Load", .arguments = {1, 2}});
    m_network->answer(0, net::Answer{.body = body});
    QTEST(heard, "heard");
}

// Creates an application without a user interface, which these tests do not need.
QTEST_GUILESS_MAIN(RemoteServiceTest)
#include "RemoteServiceTest.moc"
