/*
 * Carries an attempt from its start through the saved answers to the next question or the end.
 * startAttempt() asks the service, or the local lists when offline, and the replies come back over
 * the bus to handlers that turn them into parts. resume() merges and replays the saved answers,
 * orders the parts, and then either loads a question or completes at once. The number in m_attempt
 * ties replies to their attempt, and zero means that nothing is played. Results of a completion
 * may arrive at any time, so credits and the offer of another try are kept until they can be
 * shown.
 */
#include "player/CFrameworkLogic.h"

#include "app/util/Trace.h"
#include "player/getLocalText.h"

namespace player {

namespace wire = app::wire;

// Holds for a single activity, and for a test whose reply names no positive number.
static constexpr int QUESTIONS_OF_AN_ACTIVITY = 10;

// The parameter is a copy, so the caller's text stays whole. Saved answers and question lists are
// compared in this form, in which "ab-12" and "ab12" are the same.
static QString withoutHyphens(QString guid)
{
    return guid.remove('-');
}

CFrameworkLogic::CFrameworkLogic(ActivityModel& activityModel, VideoModel& videoModel,
                                 const Surroundings& surroundings)
    : m_model(activityModel)
    , m_videos(videoModel)
    , m_wfCommander(surroundings.commander)
    , m_clock(surroundings.clock)
    , m_results(surroundings.results)
    , m_cServices(surroundings.remote, surroundings.commander, surroundings.config)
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
    // Counting up before use makes the first attempt number 1, which keeps 0 free for the time
    // when nothing is played. m_attempts is never set back, so a late reply cannot match a newer
    // attempt.
    m_attempt = ++m_attempts;
    // The first reply of this attempt, be it a result or a fault, takes this flag away, and a
    // second one is then ignored.
    m_isWaitingForInfo = true;
    m_isOnSummary = false;
    m_showTryAgain = false;
    m_answers.clear();
    m_savedLists.reset();
    m_cServices.addSource();
    // The handlers have to be on the bus before a request goes out, or its reply would find
    // nobody.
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
    // The lists are made anew for each offline attempt. Their calls are given no attempt number,
    // unlike the requests to the service above.
    m_savedLists.emplace(m_clock, &m_wfCommander, store());
    if (!m_model.isTest)
        return m_savedLists->GetActivityInfo(work(), package(m_model.activityInfo));
    QList<storage::OfflineMobileSavedListService::Activity> packages;
    std::ranges::transform(m_model.testInfo.activities, std::back_inserter(packages), package);
    m_savedLists->GetTestCollectionInfo(work(), packages, m_model.maxQuestionsRules);
}

void CFrameworkLogic::leaveAttempt()
{
    // With 0 here, replies about the work are turned away, while credits of a late completion are
    // still counted and told.
    m_attempt = 0;
    m_savedLists.reset();
}

storage::Attempt CFrameworkLogic::work() const
{
    // For a test the key must come from testInfo, because activityInfo changes with each part that
    // is entered.
    if (m_model.isTest)
        return {m_model.testInfo.courseId, m_model.testInfo.testCollectionId, m_model.testInfo.classId};
    return {m_model.activityInfo.courseId, m_model.activityInfo.activityId, m_model.activityInfo.classId};
}

// Requests of the player carry the number of their attempt, and answers bring it back.
bool CFrameworkLogic::isOfThisAttempt(const QVariantList& arguments) const
{
    // A reply with fewer than two arguments carries no number and passes while an attempt runs.
    // During attempt 3, a second argument of 2 is refused and 3 is accepted; with m_attempt at 0
    // nothing passes.
    return m_attempt && (arguments.size() < 2 || arguments[1].toInt() == m_attempt);
}

void CFrameworkLogic::OnInfoFault(const app::FrameworkFaultEvent& event)
{
    // The order matters: a fault of an earlier attempt fails the first test and so leaves the flag
    // for the reply that is still awaited.
    if (isOfThisAttempt(event.args) && std::exchange(m_isWaitingForInfo, false))
        m_model.giveUp(getLocalText("Information_Failed"));
}

template <typename Info>
CFrameworkLogic::Part CFrameworkLogic::takeInfo(const Info& info, ActivityInfoModel& activity) const
{
    // Besides building the part, this writes the locale and the videos into the activity it is
    // given. An empty culture code leaves the locale as it was.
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
    // Must follow takeInfo(), which has just put the videos into the model.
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
    // For a refused or unreadable reply an empty list is walked instead. decltype does not
    // evaluate its operand, so a null info is not touched there.
    for (const auto& part : isRefused ? decltype(info->TestInfoResponseList)() : info->TestInfoResponseList) {
        const auto activity =
            std::ranges::find(m_model.testInfo.activities, part->ActivityID, &ActivityInfoModel::activityId);
        // Activities that the model's test does not name are passed over. A reply in which none is
        // known ends like a failed one.
        if (activity != m_model.testInfo.activities.end())
            parts.append(takeInfo(*part, *activity));
    }
    if (parts.isEmpty()) {
        app::Trace::log("Unable to retrieve activity information right now");
        return m_model.giveUp(getLocalText("Information_Failed"));
    }
    // info cannot be null here, since a missing reply leaves parts empty and has returned above.
    const int questions = info->MaxQuestionsPerActivity;
    resume(parts, questions > 0 ? questions : QUESTIONS_OF_AN_ACTIVITY);
}

void CFrameworkLogic::resume(QList<Part> parts, int questionsPerActivity)
{
    // A part may not hold more answers than its share, because refreshQuestionList() finds the
    // part by dividing the question count by that share.
    const auto leaveOutSurplus = [&] {
        for (Part& part : parts)
            part.saved = part.saved.first(std::min<qsizetype>(part.saved.size(), questionsPerActivity));
    };
    leaveOutSurplus();
    m_part = -1;
    m_previousCorrect = false;
    m_maxQsNumberPerActivity = questionsPerActivity;
    m_model.numQuestions = questionsPerActivity * int(parts.size());
    m_model.questionCount = 1;
    m_model.correctCount = 0;
    if (!m_model.isOffline) {
        // The merge can lengthen the lists, so they are cut a second time. Offline they already
        // come from lists built over the same store.
        takeUnsentAnswers(parts);
        leaveOutSurplus();
    }
    for (const Part& part : parts)
        replay(part);
    // What was begun is ended first.
    std::ranges::stable_sort(parts, std::greater(), [](const Part& part) { return part.saved.size(); });
    m_parts = parts;
    // The count names the next question, so with 10 questions and 10 saved answers it stands at 11
    // and nothing is left to ask.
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
    // The lists are matched by position, so the store has to return one entry for each part in the
    // order in which they were sent.
    for (qsizetype index = 0; index < parts.size(); ++index)
        parts[index].saved = saved[index].answers;
}

void CFrameworkLogic::replay(const Part& part)
{
    for (const QVariant& saved : part.saved) {
        m_previousCorrect = storage::isCorrect(saved);
        m_model.correctCount += m_previousCorrect;
        ActivityAnswerModel answer;
        // The score is the running total: right, wrong, right gives 1, 1, 2. Just below, each
        // answer takes the present question number and the count moves on, so it ends at the
        // question to ask next.
        answer.score = m_model.correctCount;
        answer.answer = amf::toText(amf::member(saved, "Answer"));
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
    // Answers are replayed before any part is entered, so in a test activityInfo may belong to
    // another activity. The videos are therefore looked up by the answer's own activity.
    for (const ActivityInfoModel& activity : m_model.testInfo.activities) {
        if (m_model.isTest && activity.activityId == answer.activityId)
            m_answers.last().videos = activity.videos;
    }
}

void CFrameworkLogic::getActivityInfoObject(int activityId)
{
    const auto& activities = m_model.testInfo.activities;
    const auto found = std::ranges::find(activities, activityId, &ActivityInfoModel::activityId);
    // Without a match, or outside a test, the present activity simply stays.
    if (m_model.isTest && found != activities.end())
        m_model.activityInfo = *found;
}

void CFrameworkLogic::refreshQuestionList()
{
    // With 5 questions for each activity, question 8 gives (8 - 1) / 5 = 1, the second part. The
    // upper limit keeps the index within the list. resume() sets m_part to -1, so the first call
    // enters a part in any case.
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
    // Web pages only ask for what they need: what the questions before had would stay.
    if (m_model.activityInfo.isHtml) {
        m_model.setShowKeypad(false);
        m_model.setPronumerals({});
    }
    m_model.actGuids.reset();
    m_model.isAdaptive = part.isAdaptive;
    m_levelQuestions.clear();
    // The service may list questions whose answers it has not heard yet.
    QStringList answered;
    for (const QVariant& saved : part.saved)
        answered << withoutHyphens(amf::member(saved, "ID").toString());
    for (const QVariant& question : part.questions) {
        const QString guid = withoutHyphens(amf::member(question, "ID").toString());
        // Within a level the questions keep the order in which the service listed them.
        if (!answered.contains(guid))
            m_levelQuestions[amf::toInt(amf::member(question, "Level"))].append(guid);
    }
    // The saved answers lead to the level they had reached; the first counts as following a wrong one.
    if (!part.saved.isEmpty())
        m_previousCorrect = false;
    for (const QVariant& saved : part.saved)
        moveLevel(storage::isCorrect(saved));
}

// Two right answers in a row lead up, two wrong ones down.
void CFrameworkLogic::moveLevel(bool isCorrect)
{
    const int step = isCorrect ? 1 : -1;
    // A step does not use up the run. From level 1 after a wrong answer, three right ones give 1,
    // 2, 3, and a fourth stays at 3. A wrong answer then changes nothing, and a second one leads
    // down to 2.
    if (m_model.isAdaptive && isCorrect == m_previousCorrect)
        m_model.currentLevel = std::clamp(m_model.currentLevel + step, MINIMUM_LEVEL, MAXIMUM_LEVEL);
    m_previousCorrect = isCorrect;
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
        // A failed completion of an earlier attempt is only logged; it must not push the present
        // one to its summary.
        if (isPresent) {
            m_showTryAgain = false;
            showSummary();
        }
        return;
    }
    // Credits add up over completions, including those of earlier attempts, until they are told. A
    // negative number counts as 0 and cannot lower the sum.
    m_shopCredits += std::max(0, response->ShopCredits);
    if (isPresent && response->Summary)
        m_showTryAgain = isTryAgainOffered(response->Summary->MostRecentAttemptScore);
    // Before the summary the decision waits in m_showTryAgain, so the button does not appear over
    // a question.
    if (m_isOnSummary)
        m_model.setShowTryAgain(m_showTryAgain);
    // While questions are being asked the credits wait; once the student has left there is nothing
    // to interrupt, and they are told at once.
    if (m_isOnSummary || !m_attempt)
        showCredits();
}

} // namespace player
