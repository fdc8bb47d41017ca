#pragma once

#include "demo/service/School.h"
#include "demo/service/Trouble.h"
#include "platform/amf/Packet.h"

#include <thread>

namespace httplib {
class Server;
struct Request;
struct Response;
} // namespace httplib

namespace service {

// A local stand-in for the services that the application speaks with: configuration, sign-in, user profile,
// curriculum and assessments, and the hosts of course files, activities and pictures. Serves this machine
// only, from threads of its own, as long as the object lives.
class Service
{
public:
    // Port 0 is any free one.
    explicit Service(int port = 0);
    ~Service();

    // As "http://127.0.0.1:8080/"; empty when the port could not be had or the data is damaged: see
    // problem().
    QString address() const { return m_address; }
    QString problem() const { return m_problem; }
    // The deployment settings with which the application uses this service.
    QJsonObject settings() const;

    // The next calls of a method ("GetActivityInfo") or requests for a path ending so meet the trouble.
    void expectTrouble(const QString& what, Trouble trouble, int times = 1);
    // Whether all of them were met.
    bool areTroublesOver() const;
    // While it does not listen, connections are refused.
    void setListening(bool listening);

    // The methods that were called, in order.
    QStringList calls() const;
    // For looking into the school's state, and for changing it, between calls.
    void visit(const std::function<void(School&)>& visitor);

private:
    bool bind(int port);
    void run();
    void addRoutes();
    void addSignOnRoutes();
    void addWebPageRoutes();
    void addDictionaryRoutes();
    void answerCalls(const httplib::Request& request, httplib::Response& response);
    amf::Message answerTo(const amf::Message& call, std::optional<Trouble> trouble);
    std::optional<Trouble> troubleWith(const QString& token) const;
    void answerConfigurations(const httplib::Request& request, httplib::Response& response);
    void answerCourse(const httplib::Request& request, httplib::Response& response);
    void answerVideo(const httplib::Request& request, httplib::Response& response);
    void send(httplib::Response& response, const QByteArray& body, const char* type,
              std::optional<Trouble> trouble);

    QString m_address;
    QString m_problem;
    int m_port = 0;
    mutable std::mutex m_mutex; // guards the school and the calls
    std::optional<School> m_school;
    QStringList m_calls;
    std::unique_ptr<Troubles> m_troubles;
    std::unique_ptr<httplib::Server> m_server;
    std::thread m_thread;
};

} // namespace service
