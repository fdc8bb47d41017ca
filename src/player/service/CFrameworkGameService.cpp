/*
 * Turns the player's models into requests of the curriculum service and loads the files of a
 * package. Service calls build a request and leave through send(); their results and faults go on
 * to the player's bus unchanged. Package files go through load() instead, which keeps one callback
 * and one running number for each kind of file. When a file or a fault comes back, waitingFor()
 * uses that number to find the callback, or to drop an event nobody waits for.
 */
#include "player/service/CFrameworkGameService.h"

#include "app/communication/EndpointEnum.h"
#include "app/communication/RemoteSingleton.h"
#include "app/logging/Log.h"
#include "app/models/ConfigurationKeyEnum.h"
#include "app/util/Annunciator.h"
#include "app/util/Trace.h"

#include <QXmlStreamReader>

namespace player {

using app::RemoteSingleton;
using namespace app::wire;

// The three objects are kept by reference, so they must outlive the service.
CFrameworkGameService::CFrameworkGameService(app::IFramework& remote, app::Commander& wfCommander,
                                             const app::MainConfigModel& config)
    : m_remote(remote)
    , m_wfCommander(wfCommander)
    , m_config(config)
{
}

void CFrameworkGameService::addSource()
{
    const QString address = m_config.getServiceEndPointUrl(app::ConfigurationKeyEnum::WRENFOLDSERVICEPATHURL);
    if (address.isEmpty())
        return;
    const auto added = m_remote.addSource({.alias = RemoteSingleton::CurriculumService,
                                           .serviceType = RemoteSingleton::FLUORINETYPE,
                                           .source = app::EndpointEnum::STUDENT_CURRICULUM_NAMESPACE,
                                           .endPoint = address});
    // A refused source is only logged; the caller is not told.
    if (!added)
        app::error(added.error().message);
}

// The common way out of the service calls. Request may be any type that has a UserAuthToken and
// that amf::toValue() accepts.
template <typename Request>
void CFrameworkGameService::send(const QString& method, const std::shared_ptr<Request>& request, int attempt,
                                 const Receipt& receipt)
{
    const QString alias = RemoteSingleton::CurriculumService;
    // The token is set at each sending, so the callers leave it out and a change of user is taken
    // up by the next request.
    request->UserAuthToken = RemoteSingleton::instance().userToken();
    m_remote.setUpCommander(alias, this, method, &CFrameworkGameService::passOnResult,
                            &CFrameworkGameService::passOnFault);
    // The player shows by itself that it waits.
    m_remote.sendRequest({.alias = alias,
                          .method = method,
                          .arguments = {amf::toValue(request), attempt},
                          .showBusy = false,
                          .resendOnFail = !receipt,
                          .receipt = receipt});
}

void CFrameworkGameService::passOnResult(const app::FrameworkResultEvent& event)
{
    // The type of the event names the action on the bus, and the whole event is its one argument.
    m_wfCommander.run(event.type, {QVariant::fromValue(event)});
}

void CFrameworkGameService::passOnFault(const app::FrameworkFaultEvent& event)
{
    m_wfCommander.run(event.type, {QVariant::fromValue(event)});
}

void CFrameworkGameService::GetActivityInfo(const ActivityInfoModel& activity, int attempt)
{
    const auto request = std::make_shared<ActivityInfoRequest>();
    request->ActivityID = activity.activityId;
    request->CultureName = activity.locale;
    // The model's -1 goes out as 0; other ids are sent as they are.
    request->CourseID = activity.courseId == -1 ? 0 : activity.courseId;
    send("GetActivityInfo", request, attempt);
}

void CFrameworkGameService::GetTestCollectionInfo(const TestInfoModel& test, int attempt)
{
    const auto request = std::make_shared<TestCollectionInfoRequest>();
    request->TestCollectionID = test.testCollectionId;
    request->CourseID = test.courseId;
    request->UnitID = test.unitId;
    // A test without activities keeps this empty list.
    request->ActivityList = QList<std::shared_ptr<TestActivityInfo>>();
    for (const ActivityInfoModel& activity : test.activities) {
        const auto part = std::make_shared<TestActivityInfo>();
        part->ActivityID = activity.activityId;
        part->CultureName = activity.locale;
        request->ActivityList << part;
    }
    send("GetTestCollectionInfo", request, attempt);
}

// Fills what both kinds of answer share. A TestAnswer can be passed too, and then needs only its
// ActivityID besides.
static void fill(ActivityAnswer& record, const ActivityAnswerModel& answer)
{
    record.Score = answer.score;
    record.Answer = answer.answer.isNull() ? QString("") : answer.answer; // an unset text would be none
    record.IsCorrect = answer.isCorrect;
    record.QuestionID = answer.questionId;
    record.QuestionIndex = answer.questionIndex;
}

static List<std::shared_ptr<ActivityAnswer>> activityAnswers(const QList<ActivityAnswerModel>& answers)
{
    QList<std::shared_ptr<ActivityAnswer>> records;
    // The record is added first and filled through the reference that emplace_back() returns, so
    // the order of the answers is kept.
    for (const ActivityAnswerModel& answer : answers)
        fill(*records.emplace_back(std::make_shared<ActivityAnswer>()), answer);
    return records;
}

static List<std::shared_ptr<TestAnswer>> testAnswers(const QList<ActivityAnswerModel>& answers)
{
    QList<std::shared_ptr<TestAnswer>> records;
    for (const ActivityAnswerModel& answer : answers) {
        // This reference points into the list and holds only until the next emplace_back(), which
        // may move the elements.
        const auto& record = records.emplace_back(std::make_shared<TestAnswer>());
        fill(*record, answer);
        // The answers of a test can belong to different activities, so each record names its own;
        // for a single activity the request names it once.
        record->ActivityID = answer.activityId;
    }
    return records;
}

// Serves both completing requests. A taskId left in the model is not sent unless isTask is set:
// isTask false with taskId 7 gives TaskID 0.
static void setTask(auto& request, const UserTaskInfoModel& work)
{
    request.ClassroomID = work.classId;
    request.IsTask = work.isTask;
    request.TaskID = work.isTask ? work.taskId : 0;
}

// Carries only the ids and the answers. The classroom and the task go out with CompleteActivity().
void CFrameworkGameService::SubmitActivityAnswer(const ActivityInfoModel& activity,
                                                 const QList<ActivityAnswerModel>& answers, int attempt,
                                                 const Receipt& receipt)
{
    const auto request = std::make_shared<ActivityAnswerRequest>();
    request->CourseID = activity.courseId;
    request->ActivityID = activity.activityId;
    request->ActivityAnswerList = activityAnswers(answers);
    send("SubmitActivityAnswer", request, attempt, receipt);
}

void CFrameworkGameService::SubmitTestCollectionAnswer(const TestInfoModel& test,
                                                       const QList<ActivityAnswerModel>& answers, int attempt,
                                                       const Receipt& receipt)
{
    const auto request = std::make_shared<TestCollectionAnswerRequest>();
    request->CourseID = test.courseId;
    request->TestCollectionID = test.testCollectionId;
    request->TestAnswerList = testAnswers(answers);
    send("SubmitTestCollectionAnswer", request, attempt, receipt);
}

void CFrameworkGameService::CompleteActivity(const ActivityInfoModel& activity,
                                             const QList<ActivityAnswerModel>& answers, int attempt,
                                             const Receipt& receipt)
{
    const auto request = std::make_shared<CompleteActivityRequest>();
    request->CourseID = activity.courseId;
    request->ActivityID = activity.activityId;
    request->ActivityAnswerList = activityAnswers(answers);
    setTask(*request, activity);
    send("CompleteActivity", request, attempt, receipt);
}

void CFrameworkGameService::CompleteTestCollection(const TestInfoModel& test,
                                                   const QList<ActivityAnswerModel>& answers, int attempt,
                                                   const Receipt& receipt)
{
    const auto request = std::make_shared<CompleteTestCollectionRequest>();
    request->CourseID = test.courseId;
    request->TestCollectionID = test.testCollectionId;
    request->TestAnswerList = testAnswers(answers);
    setTask(*request, test);
    send("CompleteTestCollection", request, attempt, receipt);
}

// This call and the next two differ only in their FileKind. As each kind has its own callback and
// number, a question, a spec and a GUID list can be loading at the same time.
void CFrameworkGameService::GetQuestionXml(const PackageFile& file, Loaded loaded)
{
    load(m_questions, file, std::move(loaded));
}

void CFrameworkGameService::GetActivitySpec(const PackageFile& file, Loaded loaded)
{
    load(m_specs, file, std::move(loaded));
}

void CFrameworkGameService::GetGuidListXML(const PackageFile& file, Loaded loaded)
{
    load(m_guidLists, file, std::move(loaded));
}

// Registers the file as the source of its kind, then requests it. The number travels as the only
// argument, so that the event can be matched to this load.
void CFrameworkGameService::load(FileKind& kind, const PackageFile& file, Loaded loaded)
{
    // Overwriting the callback is what silences an earlier load. If load 1 is still under way when
    // load 2 starts, the file of load 1 comes back with 1, the kind now holds 2, and waitingFor()
    // finds nothing.
    kind.loaded = std::move(loaded);
    const int number = ++kind.number;
    const auto added = m_remote.addSource({.alias = kind.alias,
                                           .serviceType = RemoteSingleton::URLSTREAMTYPE,
                                           .httpURL = file.url,
                                           .relativePath = file.folder,
                                           .filename = file.name});
    // The callback is taken out of the kind before it runs. It may therefore start another load of
    // the same kind, whose new callback would otherwise be cleared afterwards.
    if (!added)
        return std::exchange(kind.loaded, {})(tl::unexpected(added.error()));
    // The handlers must be in place before the request, since a file on the device is answered
    // while sendRequest() still runs.
    m_remote.setUpCommander(kind.alias, this, kind.request, &CFrameworkGameService::fileLoaded,
                            &CFrameworkGameService::fileFailed);
    m_remote.sendRequest(
        {.alias = kind.alias, .method = kind.request, .arguments = {number}, .showBusy = false});
}

// The kind that still waits for this very load. Files come back with a list around the arguments.
CFrameworkGameService::FileKind* CFrameworkGameService::waitingFor(const QString& request,
                                                                   const QVariantList& arguments)
{
    // Arguments of [[5]] give 5. If the number is missing the result is 0, which fits no waiting
    // kind, as load() counts from 1.
    const int number = arguments.value(0).toList().value(0).toInt();
    for (FileKind* kind : {&m_questions, &m_specs, &m_guidLists}) {
        // The request tells the kind, the number tells the load, and an empty callback means that
        // this load has been answered already.
        if (kind->request == request && kind->number == number && kind->loaded)
            return kind;
    }
    return nullptr;
}

void CFrameworkGameService::fileLoaded(const app::FrameworkResultEvent& event)
{
    FileKind* kind = waitingFor(event.operation, event.args);
    if (!kind)
        return;
    // The caller gets the bytes first. After that only a question file is announced on the bus;
    // specs and GUID lists reach nobody but their caller.
    std::exchange(kind->loaded, {})(event.result.toByteArray());
    if (kind == &m_questions)
        passOnResult(event);
}

// Unlike results, faults of all three kinds go to the bus. An outdated load fails without any
// report, because waitingFor() no longer knows it.
void CFrameworkGameService::fileFailed(const app::FrameworkFaultEvent& event)
{
    FileKind* kind = waitingFor(event.operation, event.args);
    if (!kind)
        return;
    const QString report =
        QString("Failed to load %1 %2 (errorCode %3)").arg(kind->description, event.url).arg(event.errorCode);
    app::error(kind->analyticsError);
    app::Annunciator::instance().annunciate(report);
    app::Trace::log("CFrameworkGameService - " + report);
    m_wfCommander.run(event.type, {QVariant::fromValue(event)});
    // The caller hears last, after the report and the bus, and gets NotFound whatever the
    // errorCode was.
    std::exchange(kind->loaded, {})(failure(Error::Kind::NotFound, report));
}

void CFrameworkGameService::GetCharacterXml(const QString& url)
{
    const QString alias = "CharacterXML";
    const app::ServiceEntityCollection source{
        .alias = alias, .serviceType = RemoteSingleton::HTTPTYPE, .httpURL = url, .httpResultFormat = "e4x"};
    // With an empty address or a refused source nothing is requested, and no CHARACTER_EVENT
    // follows.
    if (url.isEmpty() || !m_remote.addSource(source))
        return;
    // Kept for characterLoaded(), which needs the folder of the file to complete the names in it.
    m_characterUrl = url;
    m_remote.setUpCommander(alias, this, "HTTPCharacter", &CFrameworkGameService::characterLoaded);
    m_remote.sendRequest({.alias = alias, .method = "HTTPCharacter", .showBusy = false});
}

void CFrameworkGameService::characterLoaded(const app::FrameworkResultEvent& event)
{
    // "a/b/list.xml" gives "a/b/". Without a slash lastIndexOf() is -1, so the folder is empty and
    // the names stay as they are.
    const QString folder = m_characterUrl.left(m_characterUrl.lastIndexOf('/') + 1);
    QStringList mascots;
    // Any element with a "url" attribute counts, whatever its name. On malformed text the reader
    // reports its end, so the loop stops and the pictures found until then are still sent.
    for (QXmlStreamReader reader(event.result.toString()); !reader.atEnd();) {
        if (reader.readNext() == QXmlStreamReader::StartElement && reader.attributes().hasAttribute("url"))
            mascots << folder + reader.attributes().value("url").toString();
    }
    m_wfCommander.run(CHARACTER_EVENT, mascots);
}

void CFrameworkGameService::removePackage(const ActivityModel& model)
{
    // Without a positive id no folder is removed.
    if (model.activityInfo.activityId > 0)
        m_remote.removeFolder({}, model.relativePath());
}

} // namespace player
