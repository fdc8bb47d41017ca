/*
 * Serves the sample school over HTTP on this machine, from a thread of its own. Remote calls
 * arrive as packets and are answered by the school; the other routes send files, pictures and
 * settings from the data folders. Troubles that were ordered by name beforehand are taken up as a
 * matching request comes, and change either the content of an answer, in answerTo(), or the way it
 * is sent, in send(). The mutex guards the school and the list of calls, which the server's
 * threads share with the owner of the service.
 */
#include "demo/service/Service.h"
#include "Folders.h"

#include "demo/service/Methods.h"
#include "demo/service/Packages.h"
#include "demo/service/Pictures.h"
#include "demo/service/Readable.h"
#include "platform/amf/Amf.h"
#include "platform/amf/Packet.h"
#include "platform/files/Files.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <httplib.h>

namespace service {

static const QString packagesFolder = QStringLiteral(PACKAGES_FOLDER);

Service::Service(int port)
    : m_troubles(std::make_unique<Troubles>())
{
    wire::registerRecords();
    // Binding comes before reading, since the address with the final port is written into the
    // school's data. Listening comes last, so that no request meets a service without a school.
    // After a failure m_problem is set and no thread runs.
    if (!bind(port)) {
        m_problem = QString("Port %1 is taken.").arg(port);
        return;
    }
    const QString address = QString("http://127.0.0.1:%1/").arg(m_port);
    auto school = School::open(dataFolder(), packagesFolder, address);
    if (!school) {
        m_problem = school.error().message;
        return;
    }
    m_school = std::move(*school);
    m_address = address;
    run();
}

Service::~Service()
{
    // Does nothing when the service never started. A thread that is still joinable when it is
    // destroyed would end the program.
    setListening(false);
}

bool Service::bind(int port)
{
    // Each bind makes a new server, so its options and routes are set again here.
    m_server = std::make_unique<httplib::Server>();
    // A connection that is kept would keep its thread, and the end of the service, waiting.
    m_server->set_keep_alive_max_count(1);
    // The library would share the port with another program.
    m_server->set_socket_options([](socket_t socket) {
        const int yes = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    addRoutes();
    // With port 0 the system picks a free one, and m_port takes that number. A failed pick gives a
    // negative number, which the last line turns into false.
    m_port = port;
    if (port == 0)
        m_port = m_server->bind_to_any_port("127.0.0.1");
    return port == 0 ? m_port > 0 : m_server->bind_to_port("127.0.0.1", port);
}

void Service::run()
{
    m_thread = std::thread([this] { m_server->listen_after_bind(); });
    // Waits until the server runs, so that a caller can connect to it or stop it as soon as this
    // returns.
    while (!m_server->is_running())
        std::this_thread::yield();
}

void Service::setListening(bool listening)
{
    // A joinable thread stands for a listening server, so asking for the state that already holds
    // changes nothing.
    if (listening == m_thread.joinable())
        return;
    if (listening) {
        m_troubles = std::make_unique<Troubles>();
        // The same port as before, so that the addresses already handed out stay true.
        if (bind(m_port))
            run();
        return;
    }
    // Released before the stop, because a request that sleeps on a trouble would keep join()
    // waiting.
    m_troubles->release();
    m_server->stop();
    m_thread.join();
}

QJsonObject Service::settings() const
{
    const QString entryPoint = m_address + "PortavaneService/CentreService.asmx";
    return {{"liveEntryPoint", entryPoint}, {"qaEntryPoint", entryPoint}};
}

void Service::expectTrouble(const QString& what, Trouble trouble, int times)
{
    m_troubles->expect(what, trouble, times);
}

bool Service::areTroublesOver() const
{
    return m_troubles->areOver();
}

QStringList Service::calls() const
{
    const std::lock_guard lock(m_mutex);
    return m_calls;
}

void Service::visit(const std::function<void(School&)>& visitor)
{
    // Held while the visitor runs: remote calls wait until it returns, and it sees no half-made
    // change.
    const std::lock_guard lock(m_mutex);
    visitor(*m_school);
}

// A file as it lies there, or a picture drawn from its vector source.
static std::optional<QByteArray> hostedFile(const QString& name)
{
    const QString folder = dataFolder() + "/files/";
    const auto content = files::safeJoin(folder, {}, name).and_then(files::readFile);
    // A file that exists wins over a drawing of the same name.
    if (content)
        return *content;
    if (!name.endsWith(".png"))
        return {};
    // "faces/M-hair-4-2.png" loses its ending and then its folder, and "M-hair-4-2" goes to
    // facePart(). "badge.png" is drawn from badge.svg.
    const QString picture = name.chopped(4);
    return picture.startsWith("faces/") ? pictures::facePart(folder + "faces", picture.section('/', 1))
                                        : pictures::png(folder, picture);
}

void Service::addRoutes()
{
    using httplib::Request;
    using httplib::Response;
    m_server->Post("/.*Gateway.aspx",
                   [this](const Request& request, Response& response) { answerCalls(request, response); });
    m_server->Post(
        "/PortavaneService/CentreService.asmx/GetConfigurations",
        [this](const Request& request, Response& response) { answerConfigurations(request, response); });
    m_server->Get("/courses/(\\w+).course",
                  [this](const Request& request, Response& response) { answerCourse(request, response); });
    m_server->Get("/activities/(.+)", [this](const Request& request, Response& response) {
        const QString path = QString::fromStdString(request.matches[1]);
        const auto content = packages::file(packagesFolder, path);
        // A trouble is taken up just when there is something to send, so a 404 does not use one
        // up.
        if (content)
            send(response, *content, "application/octet-stream", m_troubles->next(path));
        else
            response.status = 404;
    });
    m_server->Get("/files/(.+)", [this](const Request& request, Response& response) {
        const QString name = QString::fromStdString(request.matches[1]);
        const auto content = hostedFile(name);
        if (content)
            send(response, *content, name.endsWith(".html") ? "text/html" : "application/octet-stream",
                 m_troubles->next(name));
        else
            response.status = 404;
    });
    // The library serves this folder by itself, so ordered troubles do not touch these files.
    m_server->set_mount_point("/media", (dataFolder() + "/media").toStdString());
    m_server->Get("/v2/videos/(\\w+)",
                  [this](const Request& request, Response& response) { answerVideo(request, response); });
    // Whatever the text, the answer names the same sound.
    m_server->Post("/speech/GetTextToSpeech", [this](const Request&, Response& response) {
        const QString answer = "<Speech><SoundFilePath>%1media/chime.mp3</SoundFilePath></Speech>";
        send(response, answer.arg(m_address).toUtf8(), "text/xml", m_troubles->next("GetTextToSpeech"));
    });
    addSignOnRoutes();
    addWebPageRoutes();
    addDictionaryRoutes();
    m_server->Post("/trouble", [this](const Request& request, Response& response) {
        const auto value = [&](const char* name) {
            return QString::fromStdString(request.get_param_value(name));
        };
        // An unknown kind gives 400. A count that is missing, no number or below 1 is taken as 1.
        const auto trouble = troubleOf(value("kind"));
        if (trouble)
            expectTrouble(value("what"), *trouble, std::max(1, value("times").toInt()));
        else
            response.status = 400;
    });
}

// Ours reads lists by any class name, codecs in use by this one only: others end in a refused packet.
static bool namesListsAsUsual(const std::string& packet)
{
    const QByteArrayView bytes(packet);
    // The full name contains the short one, so equal counts mean that each list has the usual
    // name. Two usual lists give 2 and 2; one "other.ArrayCollection" gives 1 and 0, and the
    // packet is refused.
    return bytes.count("ArrayCollection") == bytes.count("flex.messaging.io.ArrayCollection");
}

void Service::answerCalls(const httplib::Request& request, httplib::Response& response)
{
    const auto packet = amf::readPacket(QByteArray::fromStdString(request.body));
    if (!packet || !namesListsAsUsual(request.body)) {
        response.status = 400;
        return;
    }
    amf::Packet answer{.version = packet->version, .headers = {}, .messages = {}};
    std::optional<Trouble> trouble;
    for (const amf::Message& call : packet->messages) {
        // Troubles and the list of calls go by the last part of the target: "Some.Service.GetData"
        // counts as "GetData".
        const QString name = call.target.section('.', -1);
        trouble = m_troubles->next(name);
        // Held for one call at a time and not while sending, so an answer that is delayed or hangs
        // does not block the school.
        const std::lock_guard lock(m_mutex);
        m_calls << name;
        // With an HTTP error the method does not run, and the school stays as it was. With a delay
        // or a cut-off answer it has run, so the device may repeat a call that already counted.
        answer.messages << (trouble == Trouble::HttpError ? amf::Message() : answerTo(call, trouble));
    }
    send(response, amf::writePacket(answer), "application/x-amf", trouble);
}

// Settles one call in steps: unknown method, session, faults, refusals, and then the method
// itself. The caller holds the lock, since the school is read and changed here.
amf::Message Service::answerTo(const amf::Message& call, std::optional<Trouble> trouble)
{
    const Method* method = methodOf(call.target);
    if (!method)
        return amf::faultOf(call,
                            {"Server.ResourceUnavailable", "There is no method " + call.target + ".", {}});
    const QVariant request = amf::toList(call.body).value(0);
    // A session that is not valid becomes a trouble as well, so ordered and real refusals share
    // the branches below.
    if (method->needsSession && !trouble)
        trouble = troubleWith(amf::toText(amf::member(request, "UserAuthToken")));

    if (trouble == Trouble::Fault)
        return amf::faultOf(call, {"Server.Processing", "The server's program has failed.", {}});
    if (trouble == Trouble::TokenRefused)
        return amf::faultOf(call, {"Server.Processing", "ServiceRequestBase.UserAuthToken set failed", {}});
    static const std::map<Trouble, QString> messages = {
        {Trouble::ErrorAnswer, {}},
        {Trouble::SessionTaken, "Your session has been taken."},
    };
    // These refusals are no faults: they come as the method's own type of response, with the error
    // marked inside.
    if (trouble && messages.contains(*trouble)) {
        const auto refusal = method->emptyResponse();
        refusal->IsError = true;
        refusal->ResponseMessage = messages.at(*trouble);
        return amf::resultOf(call, amf::toValue(refusal));
    }
    const auto result = method->run(*m_school, request);
    // No result means that the request did not fit the method.
    if (!result)
        return amf::faultOf(call, {"Server.Processing", "The request is not of the method's type.", {}});
    result->IsServiceEnabled = true;
    // The answer is complete here and just carries a message as well.
    if (trouble == Trouble::Message)
        result->ResponseMessage = "Thank you for your patience.";
    return amf::resultOf(call, amf::toValue(result));
}

std::optional<Trouble> Service::troubleWith(const QString& token) const
{
    switch (m_school->session(token)) {
    case Session::Valid:
        return {};
    case Session::Taken:
        return Trouble::SessionTaken;
    // An expired session and an unknown token look the same to the device.
    default:
        return Trouble::TokenRefused;
    }
}

void Service::answerConfigurations(const httplib::Request& request, httplib::Response& response)
{
    const auto body = QJsonDocument::fromJson(QByteArray::fromStdString(request.body));
    // Read for each request, so a change to the file shows without a restart. If it can't be read,
    // the list in the answer is empty.
    const auto values = readFile(dataFolder() + "/configuration.json", m_address).value_or(QJsonObject());
    QJsonArray configurations;
    for (const QJsonValue& key : body["request"]["Keys"].toArray()) {
        // Keys without a value are left out of the answer.
        if (values.contains(key.toString()))
            configurations << QJsonObject{{"Key", key}, {"Value", values[key.toString()]}};
    }
    const QJsonObject answer{{"d", QJsonObject{{"Configurations", configurations}}}};
    send(response, QJsonDocument(answer).toJson(), "application/json", m_troubles->next("GetConfigurations"));
}

void Service::answerCourse(const httplib::Request& request, httplib::Response& response)
{
    const QString name = QString::fromStdString(request.matches[1]);
    const auto course = readFile(dataFolder() + "/courses/" + name + ".json", m_address);
    // The course is encoded as a bare value, without the packet around it that calls have. A
    // damaged file gives 404 like a missing one.
    if (course)
        send(response, amf::encode(valueOf(*course, "Course")), "application/octet-stream",
             m_troubles->next(name + ".course"));
    else
        response.status = 404;
}

void Service::answerVideo(const httplib::Request& request, httplib::Response& response)
{
    const auto values = readFile(dataFolder() + "/configuration.json", m_address).value_or(QJsonObject());
    const std::string token = values["ClickView.ApiToken"].toString().toStdString();
    const QString name = QString::fromStdString(request.matches[1]);
    const auto description = readFile(dataFolder() + "/media/" + name + ".json", m_address);
    // The token is checked first, so a wrong one gets 401 whether or not the video exists.
    if (request.get_header_value("x-webplayer-auth-token") != token)
        response.status = 401;
    else if (!description)
        response.status = 404;
    else
        send(response, QJsonDocument(*description).toJson(), "application/json", m_troubles->next(name));
}

void Service::send(httplib::Response& response, const QByteArray& body, const char* type,
                   std::optional<Trouble> trouble)
{
    // Delay and Hang only hold the answer back: once the sleep is over, the code goes on and sends
    // it as usual.
    if (trouble == Trouble::Delay)
        m_troubles->sleep(std::chrono::seconds(2));
    if (trouble == Trouble::Hang)
        m_troubles->sleep({});
    if (trouble == Trouble::HttpError) {
        response.status = 503;
        return;
    }
    if (trouble != Trouble::CutOff) {
        response.set_content(body.toStdString(), type);
        return;
    }
    // Announces the full size, writes half and then reports failure, which makes the library drop
    // the connection: of 1001 bytes, 500 arrive. The body is captured by value because the library
    // calls this after send() has returned.
    response.set_content_provider(body.size(), type, [body](size_t, size_t, httplib::DataSink& sink) {
        sink.write(body.data(), body.size() / 2);
        return false;
    });
}

} // namespace service
