// How RemoteService sends a request by each of its transports, and who hears of the outcome.

#include "app/communication/ErrorCode.h"
#include "app/communication/Json.h"
#include "app/communication/RemoteAnswer.h"
#include "app/communication/RemoteService.h"
#include "app/communication/RemoteSingleton.h"
#include "app/communication/SessionRule.h"
#include "platform/amf/Packet.h"
#include "platform/controls/Slider.h"
#include "platform/display/Group.h"
#include "platform/values/EventLoopEntry.h"
#include "platform/values/Json.h"

#include <QJsonDocument>
#include <QJsonObject>
#include <QXmlStreamReader>

namespace app {

// Type and fault stay empty here. For plain HTTP and for downloads the callers clear the alias
// again and replace args with a list that nests the request's arguments next to the URL.
static FrameworkFaultEvent faultOf(const ServiceRequest& request, const QString& url)
{
    return {.type = {},
            .bubbles = request.bubble,
            .fault = {},
            .operation = request.method,
            .url = url,
            .args = request.arguments,
            .alias = request.alias,
            .receipt = request.receipt};
}

// The event type is the method plus "ResultEvent", so a method "Load" gives "LoadResultEvent". The
// alias stays empty; of the callers, finishCall() alone fills it in.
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

// For a request with a token the check also moves the time of the last request, so it must run
// once per request and before sending. On true the caller has to stop: the fault has gone to the
// global bus first, then to the alias.
bool RemoteService::refuseExpired(const ServiceRequest& request, const ServiceEntityCollection& source)
{
    if (!isSessionExpired(request.arguments, m_clock))
        return false;
    const FrameworkFaultEvent fault = faultOf(request, source.endPoint);
    deliverGlobalFault(fault, ErrorCode::SESSION_EXPIRED);
    deliverFault(request.alias, fault, ErrorCode::SESSION_EXPIRED);
    return true;
}

// The activity or test of which a request brings all answers so far.
static QString answeredWork(const QVariant& request)
{
    for (const auto& [answers, id] :
         {std::pair{"ActivityAnswerList", "ActivityID"}, {"TestAnswerList", "TestCollectionID"}}) {
        // An empty or absent list does not count, and activity answers win when both lists are
        // filled. With ActivityID "7" and CourseID "3" the key is "ActivityID 7 of course 3"; the
        // ID's name in it keeps an activity and a test of the same number apart.
        if (!amf::toList(amf::member(request, answers)).isEmpty())
            return QString("%1 %2 of course %3")
                .arg(id, amf::toText(amf::member(request, id)),
                     amf::toText(amf::member(request, "CourseID")));
    }
    return {};
}

// Side by side, the older of two lists could arrive last, and take the later answers back. After a new
// sign-in the synchronisation brings them all.
void RemoteService::dropSubmissionsBefore(const QVariant& request, const QString& work)
{
    // Only an explicit false counts as a new sign-in: an invalid QVariant does not equal false.
    const bool isNewSignIn = amf::member(request, "IsReActivate") == QVariant(false);
    std::erase_if(m_underWay, [&](const auto& call) {
        const QString& submission = call.second.submission;
        // Calls that are no submissions have an empty key. Without the first test, a request
        // without answers, whose work is empty too, would match and remove all of them.
        return !submission.isEmpty() && (submission == work || isNewSignIn);
    });
}

void RemoteService::callService(const ServiceRequest& request, const ServiceEntityCollection& source)
{
    if (refuseExpired(request, source))
        return;
    const QVariant record = request.arguments.value(0);
    const QString work = answeredWork(record);
    dropSubmissionsBefore(record, work);
    // Only the first argument travels, the same one that was searched for answers. The qMin keeps
    // first() within its precondition when there are no arguments.
    const QByteArray packet =
        amf::writeCall(source.source + '.' + request.method,
                       request.arguments.first(qMin<qsizetype>(1, request.arguments.size())));
    // The handler copies the request and the source, as it outlives this call. It also keeps the
    // generation at the time of sending, to compare with the current one when the answer comes.
    const auto finish = [=, this, generation = m_generation](const net::Outcome& outcome) {
        const RemoteAnswer answer = RemoteAnswer::of(request.method, outcome);
        const bool hasAnswered =
            answer.kind == RemoteAnswer::Kind::Result || answer.kind == RemoteAnswer::Kind::Withheld;
        // This stands before the generation check on purpose: a receipt is told of an answer even
        // after a logout, while the buses are not. That is why this handler is not wrapped in
        // ofThisSession(), as those of postJson() and getHttp() are.
        if (request.receipt && hasAnswered)
            request.receipt->answered(answer.result);
        if (generation == m_generation)
            finishCall(request, source, answer);
    };
    // Other methods may bring answers too and then remove older submissions, but they get an empty
    // key themselves, so that no later request removes them.
    const bool isSubmission = request.method.startsWith(u"Submit");
    send(net::postAmf(QUrl(source.endPoint), packet), finish, isSubmission ? work : QString());
}

// A synchronisation that fails keeps nobody out, however it failed: there is a next one.
static int codeOf(const QString& method, const RemoteAnswer& answer)
{
    const bool isLost = answer.kind == RemoteAnswer::Kind::ConnectionLost;
    if (method != RemoteSingleton::SynchronizeOfflineMobileActivities)
        return isLost ? ErrorCode::LOST_CONNECTION : ErrorCode::SERVICE_ERROR;
    // Only a lost connection without an HTTP status counts as no response. One with a status, and
    // an error reported by the service itself, both give the status error.
    return isLost && !answer.isHttpStatus ? ErrorCode::SYNC_SERVICE_NO_RESPONSE
                                          : ErrorCode::SYNC_SERVICE_HTTP_STATUS_ERROR;
}

// Routes each kind of answer to the alias, the global bus or both. The caller has already checked
// the generation, so nothing here asks whether the session still lasts.
void RemoteService::finishCall(const ServiceRequest& request, const ServiceEntityCollection& source,
                               const RemoteAnswer& answer)
{
    const FrameworkFaultEvent fault = faultOf(request, source.endPoint);
    switch (answer.kind) {
    case RemoteAnswer::Kind::Result: {
        FrameworkResultEvent event = resultOf(request, answer.result, request.arguments);
        event.alias = request.alias;
        // The global bus learns just the method's name, and before the alias handles the result.
        deliver(RemoteSingleton::GLOBAL_SERVICE_COMMAND, QStringLiteral("result"), {request.method});
        return deliverResult(request.alias, event);
    }
    case RemoteAnswer::Kind::Withheld:
        return deliverFault(request.alias, fault, ErrorCode::SERVICE_ERROR);
    // Here the alias hears nothing, unlike with a refused token below, where it also gets a
    // recoverable fault after the global one.
    case RemoteAnswer::Kind::SessionTaken:
        return deliverGlobalFault(fault, ErrorCode::SESSION_TAKEN);
    case RemoteAnswer::Kind::TokenRefused:
        deliverGlobalFault(fault, ErrorCode::SESSION_TAKEN);
        return deliverFault(request.alias, fault, ErrorCode::RECOVERABLE);
    case RemoteAnswer::Kind::ServiceError:
        // Details are read by position: the description comes fourth here, behind two empty values
        // and a false. A lost connection has another layout, with the description in a map, then
        // the transport in upper case, then whether to resend.
        return deliverGlobalFault(fault, codeOf(request.method, answer),
                                  {QVariant(), QVariant(), false, answer.description});
    case RemoteAnswer::Kind::ConnectionLost:
        return deliverGlobalFault(fault, codeOf(request.method, answer),
                                  {QVariantMap{{"description", answer.description}},
                                   source.serviceType.toUpper(), request.resendOnFail});
    }
}

void RemoteService::postJson(const ServiceRequest& request, const ServiceEntityCollection& source)
{
    if (refuseExpired(request, source))
        return;
    const QVariant content = request.arguments.value(0);
    // Without content the body is empty rather than an object whose "request" is null.
    const QByteArray body =
        amf::isNone(content)
            ? QByteArray()
            : QJsonDocument(QJsonObject{{"request", jsonOf(content)}}).toJson(QJsonDocument::Compact);
    const auto finish = [this, request, source](const net::Outcome& outcome) {
        if (!outcome)
            return deliverFault(request.alias, faultOf(request, source.endPoint), ErrorCode::RECOVERABLE);
        // The result is taken from the member "d". If that is missing, the value is undefined and
        // reaches the handlers as an invalid QVariant.
        const QJsonValue result = values::readJson(outcome->body).object().value("d");
        // Unlike the other transports, this one runs a plain action, the method plus "Action",
        // with four arguments and no result event. The QVariant around the arguments keeps them
        // together as one nested list in second place.
        deliver(request.alias, request.method + "Action",
                {result.toVariant(), QVariant(request.arguments), request.method, request.alias});
    };
    send(net::postJson(QUrl(source.endPoint + '/' + request.method), body), ofThisSession(finish));
}

static bool isWellFormed(const QByteArray& xml)
{
    // The reader also counts as at its end after an error, so the loop stops at the first fault in
    // the XML.
    QXmlStreamReader reader(xml);
    while (!reader.atEnd())
        reader.readNext();
    return !reader.hasError();
}

void RemoteService::getHttp(const ServiceRequest& request, const ServiceEntityCollection& source)
{
    const auto finish = [this, request, source](const net::Outcome& outcome) {
        const QVariantList arguments{QVariant(request.arguments), source.httpURL};
        const bool isXml = source.httpResultFormat == u"e4x";
        // Only the exact, lower-case "e4x" asks for the XML check. In either case the body is
        // passed on as text, not as a parsed tree.
        if (outcome && (!isXml || isWellFormed(outcome->body)))
            return deliverResult(request.alias,
                                 resultOf(request, QString::fromUtf8(outcome->body), arguments));

        FrameworkFaultEvent fault = faultOf(request, source.httpURL);
        fault.alias.clear();
        fault.args = arguments;
        // A faultCode of 0 means that a body did arrive but was not well-formed; otherwise the
        // code is the status of the failed request.
        fault.fault =
            QVariantMap{{"faultCode", outcome ? 0 : outcome.error().status},
                        {"faultString", outcome ? "The answer is not XML." : outcome.error().message}};
        deliverFault(request.alias, fault, ErrorCode::RECOVERABLE);
    };
    send(net::get(QUrl(source.httpURL)), ofThisSession(finish));
}

void RemoteService::getFile(const ServiceRequest& request, const ServiceEntityCollection& source)
{
    // A kept file is delivered without any download. Handlers can tell the two ways apart by the
    // third argument: "file exist" here, "Batch file" after a download.
    if (const auto kept = m_files.kept(source)) {
        return deliverResult(
            request.alias,
            resultOf(request, kept->content, {QVariant(request.arguments), kept->location, "file exist"}));
    }
    // A single file goes as a batch of one, so that progress, success and failure take the same
    // path as for many.
    sendRequestInBatch({.alias = request.alias,
                        .method = request.method,
                        .relativePath = source.relativePath,
                        .files = {{.url = source.httpURL}},
                        .arguments = request.arguments,
                        .bubble = request.bubble,
                        .showBusy = request.showBusy,
                        .busyMessage = request.busyMessage,
                        .progressBarGroup = request.progressBarGroup});
}

// It only shows that something is on its way: whoever gave the room takes it out again.
static void addProgressBar(display::Group& group)
{
    auto& bar = group.make<controls::Slider>("ProgressBar");
    bar.setStep(2);
    bar.setStyle("highlightColor", QColor(0x0A246A));
    // Without this the bar, being a slider, could be dragged.
    bar.setTouchable(false);
    bar.setSize(group.width(), group.height());
}

QPointer<FileManager> RemoteService::sendRequestInBatch(const BatchRequest& request)
{
    if (request.showBusy)
        showBusyIndicator(true, request.busyMessage);
    if (request.progressBarGroup)
        addProgressBar(*request.progressBarGroup);
    const QPointer<FileManager> manager = m_files.newDownload(request.relativePath);
    // The signals are connected before the download starts, so that an outcome reported at once is
    // not missed.
    follow(*manager, request);
    manager->download(request.files);
    return manager;
}

void RemoteService::follow(FileManager& manager, const BatchRequest& request)
{
    QStringList urls;
    for (const FileEntry& file : request.files)
        urls.append(file.url);
    // Handlers get the addresses as one text: files "a" and "b" give "a,b".
    const QString list = urls.join(',');
    const ServiceRequest origin{.alias = request.alias,
                                .method = request.method,
                                .arguments = request.arguments,
                                .bubble = request.bubble};

    // The generation is read when the download starts, so a report that comes after the session
    // has ended is dropped.
    const auto guarded = [this, generation = m_generation](const auto& report) {
        if (generation == m_generation)
            values::fromEventLoop(report);
    };
    // The manager is also the context object, so the connection ends with it. Everything local is
    // captured by copy, because follow() has returned by the time the signal comes.
    QObject::connect(&manager, &FileManager::completed, &manager, [=, this](const QVariant& fileData) {
        guarded([&] {
            deliverResult(origin.alias,
                          resultOf(origin, fileData, {QVariant(origin.arguments), list, "Batch file"}));
        });
    });
    // The manager's own error code is passed on, where a failed HTTP request is always reported as
    // RECOVERABLE.
    QObject::connect(&manager, &FileManager::failed, &manager, [=, this](int errorCode) {
        guarded([&] {
            FrameworkFaultEvent fault = faultOf(origin, list);
            fault.alias.clear();
            fault.args = {QVariant(origin.arguments), list};
            deliverFault(origin.alias, fault, errorCode);
        });
    });
}

} // namespace app
