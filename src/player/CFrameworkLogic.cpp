#include "player/CFrameworkLogic.h"

#include "app/actions/ActivityCommanderEnum.h"
#include "app/models/Config.h"
#include "app/util/Trace.h"
#include "player/getLocalText.h"

namespace player {

namespace wire = app::wire;
namespace Actions = app::ActivityCommanderEnum;

static constexpr int QUESTIONS_OF_AN_ACTIVITY = 10;
static constexpr int MINIMUM_LEVEL = 1, MAXIMUM_LEVEL = 3;

static bool isTryAgainOffered(int percent)
{
    return percent >= 60 && percent <= 90;
}

static QString withoutHyphens(QString guid)
{
    return guid.remove('-');
}

static storage::OfflineMobileDataController& store()
{
    return *app::Config::Instance().mobileDataController;
}

CFrameworkLogic::CFrameworkLogic(ActivityModel& activityModel, VideoModel& videoModel,
                                 app::IFramework& remote, app::Commander& wfCommander, values::Clock& clock)
    : m_model(activityModel)
    , m_videos(videoModel)
    , m_wfCommander(wfCommander)
    , m_clock(clock)
    , m_cServices(remote, wfCommander)
{
}

// A sign-out clears the whole bus, so this is done for each attempt; what is there already stays as it is.
void CFrameworkLogic::registerActions()
{
    const auto add = [this](const QString& action, auto method) {
        m_wfCommander.registerAction(action, this, method);
    };
    add("GetActivityInfoResultEvent", &CFrameworkLogic::OnGetActivityInfoResult);
    add("GetActivityInfoFaultEvent", &CFrameworkLogic::OnInfoFault);
    add("GetTestCollectionInfoResultEvent", &CFrameworkLogic::OnGetTestCollectionInfoResult);
    add("GetTestCollectionInfoFaultEvent", &CFrameworkLogic::OnInfoFault);
    add("CompleteActivityResultEvent", &CFrameworkLogic::OnCompleteResult<wire::CompleteActivityResponse>);
    add("CompleteTestCollectionResultEvent",
        &CFrameworkLogic::OnCompleteResult<wire::CompleteTestCollectionResponse>);
}

void CFrameworkLogic::startAttempt()
{
    m_attempt = ++m_attempts;
    m_isWaitingForInfo = true;
    m_isOnSummary = false;
    m_showTryAgain = false;
    m_answers.clear();
    m_savedLists.reset();
    m_cServices.addSource();
    registerActions();
    if (!m_model.isOffline) {
        if (m_model.isTest)
            m_cServices.GetTestCollectionInfo(m_model.testInfo, m_attempt);
        else
            m_cServices.GetActivityInfo(m_model.activityInfo, m_attempt);
        return;
    }
    const auto package = [](const ActivityInfoModel& activity) {
        return storage::OfflineMobileSavedListService::Activity{activity.activityId, activity.versionNumber,
                                                                activity.locale};
    };
    m_savedLists.emplace(m_clock, &m_wfCommander);
    if (!m_model.isTest)
        return m_savedLists->GetActivityInfo(work(), package(m_model.activityInfo));
    QList<storage::OfflineMobileSavedListService::Activity> packages;
    std::ranges::transform(m_model.testInfo.activities, std::back_inserter(packages), package);
    m_savedLists->GetTestCollectionInfo(work(), packages, m_model.maxQuestionsRules);
}

void CFrameworkLogic::leaveAttempt()
{
    m_attempt = 0;
    m_savedLists.reset();
    showCredits();
}

storage::Attempt CFrameworkLogic::work() const
{
    if (m_model.isTest)
        return {m_model.testInfo.courseId, m_model.testInfo.testCollectionId, m_model.testInfo.classId};
    return {m_model.activityInfo.courseId, m_model.activityInfo.activityId, m_model.activityInfo.classId};
}

// Requests of the player carry the number of their attempt, and answers bring it back.
bool CFrameworkLogic::isOfThisAttempt(const QVariantList& arguments) const
{
    return m_attempt && (arguments.size() < 2 || arguments[1].toInt() == m_attempt);
}

void CFrameworkLogic::OnInfoFault(const app::FrameworkFaultEvent& event)
{
    if (isOfThisAttempt(event.args) && std::exchange(m_isWaitingForInfo, false))
        m_model.giveUp(getLocalText("Information_Failed"));
}

template <typename Info>
CFrameworkLogic::Part CFrameworkLogic::takeInfo(const Info& info, ActivityInfoModel& activity) const
{
    if (!info.MappedCultureCode.isEmpty())
        activity.locale = info.MappedCultureCode;
    activity.videos = info.Videos;
    const bool isAdaptive = std::ranges::any_of(info.ActivityOptions, [](const QString& option) {
        return option.compare("isadaptive", Qt::CaseInsensitive) == 0;
    });
    return {activity.activityId, isAdaptive, info.QuestionSaveList, info.QuestionList};
}

void CFrameworkLogic::OnGetActivityInfoResult(const app::FrameworkResultEvent& event)
{
    if (!isOfThisAttempt(event.args) || !std::exchange(m_isWaitingForInfo, false))
        return;
    const auto info = amf::record<wire::ActivityInfoResponse>(event.result);
    if (!info || info->IsError) {
        app::Trace::log("Error: Unable to retrieve activity information right now");
        return m_model.giveUp(getLocalText("Information_Failed"));
    }
    const Part part = takeInfo(*info, m_model.activityInfo);
    m_videos.createVideoList(m_model.activityInfo.videos);
    resume({part}, QUESTIONS_OF_AN_ACTIVITY);
}

void CFrameworkLogic::OnGetTestCollectionInfoResult(const app::FrameworkResultEvent& event)
{
    if (!isOfThisAttempt(event.args) || !std::exchange(m_isWaitingForInfo, false))
        return;
    const auto info = amf::record<wire::TestCollectionInfoResponse>(event.result);
    QList<Part> parts;
    const bool isRefused = !info || info->IsError;
    for (const auto& part : isRefused ? decltype(info->TestInfoResponseList)() : info->TestInfoResponseList) {
        const auto activity =
            std::ranges::find(m_model.testInfo.activities, part->ActivityID, &ActivityInfoModel::activityId);
        if (activity != m_model.testInfo.activities.end())
            parts.append(takeInfo(*part, *activity));
    }
    if (parts.isEmpty()) {
        app::Trace::log("Unable to retrieve activity information right now");
        return m_model.giveUp(getLocalText("Information_Failed"));
    }
    const int questions = info->MaxQuestionsPerActivity;
    resume(parts, questions > 0 ? questions : QUESTIONS_OF_AN_ACTIVITY);
}

void CFrameworkLogic::resume(QList<Part> parts, int questionsPerActivity)
{
    for (Part& part : parts)
        part.saved = part.saved.first(std::min<qsizetype>(part.saved.size(), questionsPerActivity));
    m_part = -1;
    m_previousCorrect = false;
    m_maxQsNumberPerActivity = questionsPerActivity;
    m_model.numQuestions = questionsPerActivity * int(parts.size());
    m_model.questionCount = 1;
    m_model.correctCount = 0;
    if (!m_model.isOffline)
        takeUnsentAnswers(parts);
    for (const Part& part : parts)
        replay(part);
    // What was begun is ended first.
    std::ranges::stable_sort(parts, std::greater(), [](const Part& part) { return part.saved.size(); });
    m_parts = parts;
    if (m_model.questionCount <= m_model.numQuestions)
        return refreshQuestionList();
    // Everything was answered; only the end did not get through.
    m_model.questionCount = m_model.numQuestions;
    complete();
    showSummary();
}

// The service may lack answers that were given without a connection: then the attempt goes on with those.
void CFrameworkLogic::takeUnsentAnswers(QList<Part>& parts)
{
    QList<storage::SavedAnswers> saved;
    for (const Part& part : parts)
        saved << storage::SavedAnswers{part.activityId, part.saved};
    saved = m_model.isTest ? store().resumeTest(work(), saved, testSize())
                           : store().resumeActivity(work(), saved);
    for (qsizetype index = 0; index < parts.size(); ++index)
        parts[index].saved = saved[index].answers;
}

// Saved answers come back in lower case, without the marks that may follow them.
static QString normalised(const QString& saved)
{
    QStringList pieces;
    for (const QString& piece : saved.toLower().split(',')) {
        if (piece == u"true" || piece == u"false")
            break;
        pieces.append(piece);
    }
    return pieces.join(',');
}

static bool isCorrect(const QVariant& saved)
{
    return amf::member(saved, "IsCorrect").toString().compare("true", Qt::CaseInsensitive) == 0;
}

void CFrameworkLogic::replay(const Part& part)
{
    for (const QVariant& saved : part.saved) {
        m_previousCorrect = isCorrect(saved);
        m_model.correctCount += m_previousCorrect;
        ActivityAnswerModel answer;
        answer.score = m_model.correctCount;
        answer.answer = normalised(amf::member(saved, "Answer").toString());
        answer.isCorrect = m_previousCorrect;
        answer.questionId = amf::member(saved, "ID").toString();
        answer.questionIndex = m_model.questionCount++;
        answer.activityId = part.activityId;
        record(answer);
    }
}

void CFrameworkLogic::record(const ActivityAnswerModel& answer)
{
    m_answers.append(answer);
    if (!m_model.isTest)
        m_answers.last().videos = m_model.activityInfo.videos;
    for (const ActivityInfoModel& activity : m_model.testInfo.activities) {
        if (m_model.isTest && activity.activityId == answer.activityId)
            m_answers.last().videos = activity.videos;
    }
}

void CFrameworkLogic::getActivityInfoObject(int activityId)
{
    const auto& activities = m_model.testInfo.activities;
    const auto found = std::ranges::find(activities, activityId, &ActivityInfoModel::activityId);
    if (m_model.isTest && found != activities.end())
        m_model.activityInfo = *found;
}

void CFrameworkLogic::refreshQuestionList()
{
    const int part =
        std::min((m_model.questionCount - 1) / m_maxQsNumberPerActivity, int(m_parts.size()) - 1);
    if (part != m_part)
        enterPart(part);
    loadQuestion();
}

void CFrameworkLogic::enterPart(int index)
{
    m_part = index;
    const Part& part = m_parts[index];
    getActivityInfoObject(part.activityId);
    m_model.actGuids.reset();
    m_model.isAdaptive = part.isAdaptive;
    m_levelQuestions.clear();
    for (const QVariant& question : part.questions)
        m_levelQuestions[amf::toInt(amf::member(question, "Level"))].append(
            withoutHyphens(amf::member(question, "ID").toString()));
    // The saved answers lead to the level they had reached; the first counts as following a wrong one.
    if (!part.saved.isEmpty())
        m_previousCorrect = false;
    for (const QVariant& saved : part.saved)
        moveLevel(isCorrect(saved));
}

// Two right answers in a row lead up, two wrong ones down.
void CFrameworkLogic::moveLevel(bool isCorrect)
{
    const int step = isCorrect ? 1 : -1;
    if (m_model.isAdaptive && isCorrect == m_previousCorrect)
        m_model.currentLevel = std::clamp(m_model.currentLevel + step, MINIMUM_LEVEL, MAXIMUM_LEVEL);
    m_previousCorrect = isCorrect;
}

void CFrameworkLogic::loadQuestion()
{
    if (!m_model.actGuids) {
        return m_cServices.GetGuidListXML(m_model.guidList(), ofThisAttempt([this](const QByteArray& file) {
                                              m_model.actGuids.emplace(QString::fromUtf8(file));
                                              loadQuestion();
                                          }));
    }
    const auto guid = GetQuestionList();
    if (!guid)
        return m_model.giveUp(getLocalText("No_Questions"));
    if (!checkFileExists(*guid))
        return;
    m_currentQuestionID = *guid;
    if (m_model.isOffline && !m_model.guidToLoad.isEmpty())
        m_currentQuestionID = m_model.guidToLoad;
    loadQuestionFile(m_currentQuestionID);
}

// The next question: online the one that the service has chosen, offline one by chance. Where the service has
// run out of questions, the package still has some.
std::optional<QString> CFrameworkLogic::GetQuestionList()
{
    if (m_model.isOffline) {
        m_model.isAdaptive = m_model.actGuids->levels[MAXIMUM_LEVEL].size() > 1;
        return m_model.actGuids->randomGuid(m_model.isAdaptive ? m_model.currentLevel : MINIMUM_LEVEL);
    }
    for (const int level : {m_model.currentLevel, 1, 2, 3}) {
        if (!m_levelQuestions.value(level).isEmpty())
            return m_levelQuestions[level].takeFirst();
    }
    return m_model.actGuids->randomGuid(m_model.currentLevel);
}

// A question that the package lacks means that the package is out of date.
bool CFrameworkLogic::checkFileExists(const QString& guid)
{
    if (m_model.isOffline || m_model.actGuids->contains(guid))
        return true;
    m_cServices.removePackage(m_model);
    m_wfCommander.run(Actions::REDOWNLOADACTIVITYEVENT, QString::number(m_model.activityInfo.activityId));
    return false;
}

void CFrameworkLogic::loadQuestionFile(const QString& guid)
{
    m_cServices.GetQuestionXml(m_model.questionXML(guid),
                               ofThisAttempt([this](const QByteArray& file) { OnQuestionLoaded(file); }));
}

// A missing file ends the attempt with a message; one that comes after the attempt is dropped.
CFrameworkGameService::Loaded
CFrameworkLogic::ofThisAttempt(std::function<void(const QByteArray&)> loaded) const
{
    return [this, attempt = m_attempt, loaded = std::move(loaded)](const Result<QByteArray>& file) {
        if (attempt != m_attempt)
            return;
        if (file)
            loaded(*file);
        else
            m_model.giveUp(getLocalText("Question_Failed"));
    };
}

void CFrameworkLogic::loadResultQuestion(const QString& guid)
{
    loadQuestionFile(withoutHyphens(guid));
}

void CFrameworkLogic::loadSupportQuestion(int level)
{
    if (!m_model.actGuids || level < 0 || level > MAXIMUM_LEVEL)
        return;
    if (const auto guid = m_model.actGuids->levels[level].randomGuidExcluding(m_currentQuestionID))
        loadQuestionFile(*guid);
}

void CFrameworkLogic::OnQuestionLoaded(const QByteArray& file)
{
    const auto data = model::ActivityData::fromXml(file);
    if (!data)
        return m_model.giveUp(getLocalText("Question_Failed"));
    if (m_model.currentMode == ActivityModeEnum::SUPPORT) {
        m_model.supportActivityData = std::make_shared<model::ActivityData>(*data);
        return;
    }
    m_model.currentActivityData = std::make_shared<model::ActivityData>(*data);
    // The question's own level holds, whatever list it came from.
    m_model.currentLevel = std::clamp(data->level, MINIMUM_LEVEL, MAXIMUM_LEVEL);
    m_wfCommander.run(Actions::QUESTIONLOADEDEVENT, QString::fromUtf8(file));
}

void CFrameworkLogic::GetNextQuestion()
{
    if (!m_attempt)
        return;
    if (isLastQuestion())
        return showSummary();
    ++m_model.questionCount;
    refreshQuestionList();
}

void CFrameworkLogic::SubmitAnswer(const QString& text, bool isCorrect)
{
    if (!m_attempt)
        return;
    m_model.correctCount += isCorrect;
    if (!isLastQuestion())
        moveLevel(isCorrect);
    ActivityAnswerModel answer;
    answer.score = m_model.correctCount;
    answer.answer = text;
    answer.isCorrect = isCorrect;
    answer.questionId = m_currentQuestionID;
    answer.questionIndex = m_model.questionCount;
    answer.activityId = m_model.activityInfo.activityId;
    answer.activityData = m_model.currentActivityData;
    record(answer);
    if (!isLastQuestion())
        storeProgress();
    storeAnswer(answer);
    if (isLastQuestion())
        complete();
    if (!m_model.isOffline && (m_model.isTest || !isLastQuestion()))
        sendAnswers();
}

void CFrameworkLogic::storeProgress()
{
    if (m_model.isTest)
        store().submitTest(work(), testSize());
    else
        store().submitActivity(work(), m_model.numQuestions);
}

void CFrameworkLogic::storeAnswer(const ActivityAnswerModel& answer)
{
    if (m_model.isTest)
        store().testAnswer(work(), answer.activityId, answer, testSize());
    else
        store().activityAnswer(work(), answer);
}

void CFrameworkLogic::sendAnswers()
{
    if (m_model.isTest)
        m_cServices.SubmitTestCollectionAnswer(m_model.testInfo, m_answers, m_attempt);
    else
        m_cServices.SubmitActivityAnswer(m_model.activityInfo, m_answers, m_attempt);
}

void CFrameworkLogic::complete()
{
    // In this order and cut, as the teachers' reports do: 29 of 50 are 57 percent.
    const int percent = int(double(m_model.correctCount) / m_model.numQuestions * 100);
    const auto mode = m_model.isOffline ? storage::WorkingMode::Offline : storage::WorkingMode::Online;
    const auto completion =
        m_model.isTest ? store().completeTest(work(), m_model.testInfo.task(), testSize(), percent, mode)
                       : store().completeActivity(work(), m_model.activityInfo.task(), percent, mode);
    if (!completion.stored)
        m_model.warn(getLocalText("Result_Not_Stored"));
    if (m_model.isOffline)
        m_showTryAgain = isTryAgainOffered(percent);
    else if (m_model.isTest)
        m_cServices.CompleteTestCollection(m_model.testInfo, m_answers, m_attempt, completion.itemId);
    else
        m_cServices.CompleteActivity(m_model.activityInfo, m_answers, m_attempt, completion.itemId);
}

// The service's word on the result and the earned credits come before or after the student goes to the
// summary; there both are shown.
template <typename Response>
void CFrameworkLogic::OnCompleteResult(const app::FrameworkResultEvent& event)
{
    const auto response = amf::record<Response>(event.result);
    const bool isPresent = isOfThisAttempt(event.args);
    if (!response || response->IsError) {
        app::Trace::log("Error: Failed to complete the activity");
        if (isPresent) {
            m_showTryAgain = false;
            showSummary();
        }
        return;
    }
    m_shopCredits += std::max(0, response->ShopCredits);
    if (isPresent && response->Summary)
        m_showTryAgain = isTryAgainOffered(response->Summary->MostRecentAttemptScore);
    if (m_isOnSummary)
        m_model.setShowTryAgain(m_showTryAgain);
    if (m_isOnSummary || !m_attempt)
        showCredits();
}

void CFrameworkLogic::showSummary()
{
    if (!std::exchange(m_isOnSummary, true))
        m_wfCommander.run(Actions::GOTOSUMMARYEVENT);
    m_model.setShowTryAgain(m_showTryAgain);
    showCredits();
}

void CFrameworkLogic::showCredits()
{
    if (const int credits = std::exchange(m_shopCredits, 0))
        m_wfCommander.run(Actions::SHOW_CREDIT_EVENT, QString::number(credits));
}

} // namespace player
