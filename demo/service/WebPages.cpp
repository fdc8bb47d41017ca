// The pages of the live match and of the assessments, which speak with the application that shows them.

#include "Folders.h"
#include "demo/service/Readable.h"
#include "demo/service/Service.h"
#include "platform/files/Files.h"

#include <httplib.h>

namespace service {

static const char* typeOf(const QString& name)
{
    if (name.endsWith(".css"))
        return "text/css";
    return name.endsWith(".js") ? "text/javascript" : "text/html";
}

void Service::addWebPageRoutes()
{
    using httplib::Request;
    using httplib::Response;
    const auto sendPage = [this](Response& response, const QString& name) {
        const QString path = name == u"pageBridge.js" ? SOURCE_FOLDER "/src/webview/pageBridge.js"
                                                      : dataFolder() + "/pages/" + name;
        const auto content = files::readFile(path);
        if (content)
            send(response, *content, typeOf(name), m_troubles->next("pages/" + name));
        else
            response.status = 404;
    };
    const auto isSignedIn = [this](const std::string& token) {
        const std::lock_guard lock(m_mutex);
        return m_school->session(QString::fromStdString(token)) == Session::Valid;
    };
    m_server->Get("/pages/([\\w.]+)", [=](const Request& request, Response& response) {
        sendPage(response, QString::fromStdString(request.matches[1]));
    });
    m_server->Get("/match", [=](const Request& request, Response& response) {
        if (isSignedIn(request.get_param_value("userToken")))
            sendPage(response, "match.html");
        else
            response.status = 403;
    });
    m_server->Post("/match/points", [=, this](const Request& request, Response& response) {
        const std::string token = request.get_param_value("userToken");
        const int points = QString::fromStdString(request.get_param_value("points")).toInt();
        if (!isSignedIn(token) || points < 0 || points > 50) {
            response.status = 403;
            return;
        }
        const std::lock_guard lock(m_mutex);
        m_school->addPoints(QString::fromStdString(token), points);
    });
    m_server->Get("/assessment/([^/]+)/\\d+/app", [=](const Request& request, Response& response) {
        if (isSignedIn(request.matches[1]))
            sendPage(response, "assessment.html");
        else
            response.status = 403;
    });
    m_server->Post("/assessment/([^/]+)/(\\d{1,9})/done", [=, this](const Request& request, Response&) {
        const std::lock_guard lock(m_mutex);
        m_school->finishAssessment(QString::fromStdString(request.matches[1]), std::stoi(request.matches[2]));
    });
}

} // namespace service
