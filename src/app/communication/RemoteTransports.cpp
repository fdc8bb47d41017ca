// How RemoteService sends a request by each of its transports, and who hears of the outcome.

#include "app/communication/ErrorCode.h"
#include "app/communication/Json.h"
#include "app/communication/RemoteAnswer.h"
#include "app/communication/RemoteService.h"
#include "app/communication/RemoteSingleton.h"
#include "app/communication/SessionRule.h"
#include "platform/amf/Packet.h"
#include "platform/files/Files.h"
#include "platform/values/EventLoopEntry.h"

#include <QDir>
#include <QJsonDocument>
#include <QJsonObject>
#include <QXmlStreamReader>

namespace app {

static FrameworkFaultEvent faultOf(const ServiceRequest& request, const QString& url)
{
    return {.type = {},
            .bubbles = request.bubble,
            .fault = {},
            .operation = request.method,
            .url = url,
            .args = request.arguments,
            .alias = request.alias};
}

static FrameworkResultEvent resultOf(const ServiceRequest& request, const QVariant& result,
                                     const QVariantList& arguments)
{
    return {.type = request.method + "ResultEvent",
            .bubbles = request.bubble,
            .result = result,
            .operation = request.method,
            .args = arguments,
            .alias = {}};
}

bool RemoteService::refuseExpired(const ServiceRequest& request, const ServiceEntityCollection& source)
{
    if (!isSessionExpired(request.arguments, m_clock))
        return false;
    const FrameworkFaultEvent fault = faultOf(request, source.endPoint);
    deliverGlobalFault(fault, ErrorCode::SESSION_EXPIRED);
    deliverFault(request.alias, fault, ErrorCode::SESSION_EXPIRED);
    return true;
}

void RemoteService::callService(const ServiceRequest& request, const ServiceEntityCollection& source)
{
    if (refuseExpired(request, source))
        return;
    const QByteArray packet =
        amf::writeCall(source.source + '.' + request.method,
                       request.arguments.first(qMin<qsizetype>(1, request.arguments.size())));
    send(net::postAmf(QUrl(source.endPoint), packet), [this, request, source](const net::Outcome& outcome) {
        finishCall(request, source, RemoteAnswer::of(request.method, outcome));
    });
}

static int codeOfLostConnection(const QString& method, const RemoteAnswer& answer)
{
    if (method != RemoteSingleton::SynchronizeOfflineMobileActivities)
        return ErrorCode::LOST_CONNECTION;
    return answer.isHttpStatus ? ErrorCode::SYNC_SERVICE_HTTP_STATUS_ERROR
                               : ErrorCode::SYNC_SERVICE_NO_RESPONSE;
}

void RemoteService::finishCall(const ServiceRequest& request, const ServiceEntityCollection& source,
                               const RemoteAnswer& answer)
{
    const FrameworkFaultEvent fault = faultOf(request, source.endPoint);
    switch (answer.kind) {
    case RemoteAnswer::Kind::Result: {
        FrameworkResultEvent event = resultOf(request, answer.result, request.arguments);
        event.alias = request.alias;
        deliver(RemoteSingleton::GLOBAL_SERVICE_COMMAND, QStringLiteral("result"), {request.method});
        return deliverResult(request.alias, event);
    }
    case RemoteAnswer::Kind::Withheld:
        return deliverFault(request.alias, fault, ErrorCode::SERVICE_ERROR);
    case RemoteAnswer::Kind::SessionTaken:
        return deliverGlobalFault(fault, ErrorCode::SESSION_TAKEN);
    case RemoteAnswer::Kind::TokenRefused:
        deliverGlobalFault(fault, ErrorCode::SESSION_TAKEN);
        return deliverFault(request.alias, fault, ErrorCode::RECOVERABLE);
    case RemoteAnswer::Kind::ServiceError:
        return deliverGlobalFault(fault, ErrorCode::SERVICE_ERROR,
                                  {QVariant(), QVariant(), false, answer.description});
    case RemoteAnswer::Kind::ConnectionLost:
        return deliverGlobalFault(fault, codeOfLostConnection(request.method, answer),
                                  {QVariantMap{{"description", answer.description}},
                                   source.serviceType.toUpper(), request.resendOnFail});
    }
}

void RemoteService::postJson(const ServiceRequest& request, const ServiceEntityCollection& source)
{
    if (refuseExpired(request, source))
        return;
    const QVariant content = request.arguments.value(0);
    const QByteArray body =
        amf::isNone(content)
            ? QByteArray()
            : QJsonDocument(QJsonObject{{"request", jsonOf(content)}}).toJson(QJsonDocument::Compact);
    send(net::postJson(QUrl(source.endPoint + '/' + request.method), body), [this, request, source](
                                                                                const net::Outcome& outcome) {
        if (!outcome)
            return deliverFault(request.alias, faultOf(request, source.endPoint), ErrorCode::RECOVERABLE);
        const QJsonValue result = QJsonDocument::fromJson(outcome->body).object().value("d");
        deliver(request.alias, request.method + "Action",
                {result.toVariant(), QVariant(request.arguments), request.method, request.alias});
    });
}

static bool isWellFormed(const QByteArray& xml)
{
    QXmlStreamReader reader(xml);
    while (!reader.atEnd())
        reader.readNext();
    return !reader.hasError();
}

void RemoteService::getHttp(const ServiceRequest& request, const ServiceEntityCollection& source)
{
    send(net::get(QUrl(source.httpURL)), [this, request, source](const net::Outcome& outcome) {
        const QVariantList arguments{QVariant(request.arguments), source.httpURL};
        const bool isXml = source.httpResultFormat == u"e4x";
        if (outcome && (!isXml || isWellFormed(outcome->body)))
            return deliverResult(request.alias,
                                 resultOf(request, QString::fromUtf8(outcome->body), arguments));

        FrameworkFaultEvent fault = faultOf(request, source.httpURL);
        fault.alias.clear();
        fault.args = arguments;
        fault.fault =
            QVariantMap{{"faultCode", outcome ? 0 : outcome.error().status},
                        {"faultString", outcome ? "The answer is not XML." : outcome.error().message}};
        deliverFault(request.alias, fault, ErrorCode::RECOVERABLE);
    });
}

void RemoteService::getFile(const ServiceRequest& request, const ServiceEntityCollection& source)
{
    const Result<QString> path =
        files::safeJoin(m_storageFolder + RemoteSingleton::appId, source.relativePath, source.filename);
    const Result<QByteArray> content = path.and_then(files::readFile);
    if (content) {
        const QString location = QUrl::fromLocalFile(*path).toString();
        return deliverResult(request.alias, resultOf(request, *content,
                                                     {QVariant(request.arguments), location, "file exist"}));
    }
    sendRequestInBatch({.alias = request.alias,
                        .method = request.method,
                        .relativePath = source.relativePath,
                        .files = {{.url = source.httpURL}},
                        .arguments = request.arguments,
                        .bubble = request.bubble,
                        .showBusy = request.showBusy,
                        .busyMessage = request.busyMessage});
}

QPointer<FileManager> RemoteService::sendRequestInBatch(const BatchRequest& request)
{
    if (request.showBusy)
        showBusyIndicator(true, request.busyMessage);
    const QString root = m_storageFolder + RemoteSingleton::appId;
    if (m_cleanedRoot != root && m_downloads.children().isEmpty()) {
        FileManager::removeLeftovers(root);
        m_cleanedRoot = root;
    }
    auto* manager = new FileManager(m_network, m_clock, m_storageFolder, request.relativePath, &m_downloads);
    m_fileManager = manager;
    follow(*manager, request);
    manager->download(request.files);
    return manager;
}

void RemoteService::follow(FileManager& manager, const BatchRequest& request)
{
    QStringList urls;
    for (const FileEntry& file : request.files)
        urls.append(file.url);
    const QString list = urls.join(',');
    const ServiceRequest origin{.alias = request.alias,
                                .method = request.method,
                                .arguments = request.arguments,
                                .bubble = request.bubble};

    const auto guarded = [this, generation = m_generation](const auto& report) {
        if (generation == m_generation)
            values::fromEventLoop(report);
    };
    QObject::connect(&manager, &FileManager::completed, &m_downloads, [=, this](const QVariant& fileData) {
        guarded([&] {
            deliverResult(origin.alias,
                          resultOf(origin, fileData, {QVariant(origin.arguments), list, "Batch file"}));
        });
    });
    QObject::connect(&manager, &FileManager::failed, &m_downloads, [=, this](int errorCode) {
        guarded([&] {
            FrameworkFaultEvent fault = faultOf(origin, list);
            fault.alias.clear();
            fault.args = {QVariant(origin.arguments), list};
            deliverFault(origin.alias, fault, errorCode);
        });
    });
}

void RemoteService::cancelDownloadItems()
{
    if (m_fileManager)
        m_fileManager->cancelDownloadItems();
}

bool RemoteService::isDownloadBusy() const
{
    return m_fileManager && m_fileManager->isUnzipping();
}

static Result<QString> pathBelowRoot(const QString& storageFolder, const QString& folder, const QString& name)
{
    return files::safeJoin(storageFolder + RemoteSingleton::appId, folder, name);
}

bool RemoteService::checkFile(const QString& folder, const QString& name) const
{
    return pathBelowRoot(m_storageFolder, folder, name)
        .map(qOverload<const QString&>(&QFileInfo::exists))
        .value_or(false);
}

void RemoteService::removeFile(const QString& folder, const QString& name)
{
    if (const auto path = pathBelowRoot(m_storageFolder, folder, name))
        QFile::remove(*path);
}

// A name that means the folder itself or one above it must not take all of it away.
void RemoteService::removeFolder(const QString& folder, const QString& name)
{
    const QString last = QDir::cleanPath(name).section('/', -1);
    if (last.isEmpty() || last == u"." || last == u"..")
        return;
    if (const auto path = pathBelowRoot(m_storageFolder, folder, name))
        QDir(*path).removeRecursively();
}

} // namespace app
