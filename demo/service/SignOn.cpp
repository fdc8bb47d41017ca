// The sample school as an identity provider: its settings, and the pages on which a student signs in and out.

#include "demo/service/Readable.h"
#include "demo/service/Service.h"
#include "platform/files/Files.h"

#include <QJsonDocument>
#include <httplib.h>

namespace service {

void Service::addSignOnRoutes()
{
    using httplib::Request;
    using httplib::Response;
    static const QString folder = dataFolder() + "/signon/";
    m_server->Get("/signon/settings", [this](const Request&, Response& response) {
        const auto settings = readFile(folder + "settings.json", m_address).value_or(QJsonObject());
        send(response, QJsonDocument(settings).toJson(), "application/json",
             m_troubles->next("signon/settings"));
    });
    m_server->Get("/signon/(in|out)", [this](const Request& request, Response& response) {
        const QString page = QString::fromStdString(request.matches[1]);
        send(response, files::readFile(folder + page + ".html").value_or(QByteArray()), "text/html",
             m_troubles->next("signon/" + page));
    });
    // A good password ends at an address that holds the session's token.
    m_server->Post("/signon/enter", [this](const Request& request, Response& response) {
        wire::MobileFastLoginRequest student;
        student.Username = QString::fromStdString(request.get_param_value("name"));
        student.Password = QString::fromStdString(request.get_param_value("password"));
        const std::lock_guard lock(m_mutex);
        const QString token = m_school->signIn(student)->AuthToken;
        response.set_redirect(
            token.isEmpty() ? "/signon/in?again" : "/signon/done?token=" + token.toStdString(), 303);
    });
    m_server->Get("/signon/done", [](const Request&, Response& response) {
        response.set_content("You can go on in the application.", "text/plain");
    });
}

} // namespace service
