// An attempt from question to question: which one comes next, what becomes of its answer, and the end.

#include "app/actions/ActivityCommanderEnum.h"
#include "player/CFrameworkLogic.h"
#include "player/getLocalText.h"
#include "storage/Receipts.h"

namespace player {

namespace Actions = app::ActivityCommanderEnum;

// Both ends count: 60 and 90 are offered another try, 59 and 91 are not.
bool CFrameworkLogic::isTryAgainOffered(int percent)
{
    return percent >= 60 && percent <= 90;
}

// Without the package's list this runs twice: the first call only asks for the list, and its
// callback fills actGuids and calls again, which then gets past the first check.
void CFrameworkLogic::loadQuestion()
{
    if (!m_model.actGuids) {
        return m_cServices.GetGuidListXML(m_model.guidList(), ofThisAttempt([this](const QByteArray& file) {
                                              m_model.actGuids.emplace(QString::fromUtf8(file));
                                              // A list that has just been read knows nothing of
                                              // this attempt, so the questions already answered
                                              // are marked as drawn, or they could come a second
                                              // time.
                                              for (const ActivityAnswerModel& answer : m_answers)
                                                  m_model.actGuids->setDrawn(answer.questionId);
                                              // These are the questions that replacePackage()
                                              // noted as failing even after the package had been
                                              // fetched again.
                                              for (const QString& guid :
                                                   m_fetchedAnew.value(m_model.relativePath()))
                                                  m_model.actGuids->leaveOut(guid);
                                              loadQuestion();
                                          }));
    }
    const auto guid = GetQuestionList();
    if (!guid)
        return m_model.giveUp(getLocalText("No_Questions"));
    m_currentQuestionID = *guid;
    // On false, checkFileExists() has already begun another draw or a replacement, so this call
    // must load nothing more.
    if (!checkFileExists(*guid))
        return;
    if (m_model.isOffline && !m_model.guidToLoad.isEmpty())
        m_currentQuestionID = m_model.guidToLoad;
    loadQuestionFile(m_currentQuestionID);
}

// The next question: online the one that the service has chosen, offline one by chance. Where the service has
// run out of questions, the package still has some. The connection may come and go during the attempt, so
// what one of them gives is taken out of the other.
std::optional<QString> CFrameworkLogic::GetQuestionList()
{
    if (m_model.isOffline) {
        // With at most one question at the top level the attempt is not adaptive, and the draw is
        // from MINIMUM_LEVEL whatever currentLevel says.
        m_model.isAdaptive = m_model.actGuids->levels[MAXIMUM_LEVEL].size() > 1;
        const auto guid =
            m_model.actGuids->randomGuid(m_model.isAdaptive ? m_model.currentLevel : MINIMUM_LEVEL);
        for (QStringList& questions : m_levelQuestions)
            questions.removeOne(guid.value_or(QString()));
        return guid;
    }
    // The current level goes first, then the others from the lowest: at level 2 the order is 2, 1,
    // 2, 3, and the repeat finds the same empty list and passes on.
    for (const int level : {m_model.currentLevel, 1, 2, 3}) {
        if (m_levelQuestions.value(level).isEmpty())
            continue;
        const QString guid = m_levelQuestions[level].takeFirst();
        m_model.actGuids->setDrawn(guid);
        return guid;
    }
    return m_model.actGuids->randomGuid(m_model.currentLevel);
}

// A question that the package lacks means that the package is out of date, unless it has just come.
bool CFrameworkLogic::checkFileExists(const QString& guid)
{
    // An offline guid was drawn from the package's own list, so it needs no lookup.
    if (m_model.isOffline || m_model.actGuids->contains(guid))
        return true;
    // GetQuestionList() has already taken the missing guid out of the service's list, so drawing
    // again moves on to another question.
    if (m_fetchedAnew.contains(m_model.relativePath()))
        loadQuestion();
    else
        replacePackage();
    return false;
}

// Only once: what is published with a fault would come with it again.
void CFrameworkLogic::replacePackage()
{
    // In support or in the summary a failure leaves the package alone.
    if (m_model.currentMode != ActivityModeEnum::ACTIVITY)
        return m_model.giveUp(getLocalText("Question_Failed"));
    const QString package = m_model.relativePath();
    if (m_fetchedAnew.contains(package)) {
        // Kept under the package's path, so that loadQuestion() leaves this question out when it
        // next reads the list.
        m_fetchedAnew[package] << m_currentQuestionID;
        return m_model.giveUp(getLocalText("Question_Failed"));
    }
    // Noted before the download starts, so that a failure during it already counts as the second
    // one. The empty list means that no question has failed since.
    m_fetchedAnew.insert(package, {});
    m_cServices.removePackage(m_model);
    m_wfCommander.run(Actions::REDOWNLOADACTIVITYEVENT, QString::number(m_model.activityInfo.activityId));
}

// Without a connection a package with one bad question is better than none.
void CFrameworkLogic::questionFailed()
{
    if (m_model.isOffline)
        m_model.giveUp(getLocalText("Question_Failed"));
    else
        replacePackage();
}

void CFrameworkLogic::loadQuestionFile(const QString& guid)
{
    m_cServices.GetQuestionXml(m_model.questionXML(guid),
                               ofThisAttempt([this](const QByteArray& file) { OnQuestionLoaded(file); }));
}

// A missing file ends the attempt; one that comes after the attempt is dropped.
CFrameworkGameService::Loaded CFrameworkLogic::ofThisAttempt(std::function<void(const QByteArray&)> loaded)
{
    // The attempt is copied when the request is made and compared when the file arrives. After a
    // change neither loaded nor questionFailed() runs, so an old failure cannot end a new attempt.
    return [this, attempt = m_attempt, loaded = std::move(loaded)](const Result<QByteArray>& file) {
        if (attempt != m_attempt)
            return;
        if (file)
            loaded(*file);
        else
            questionFailed();
    };
}

void CFrameworkLogic::loadResultQuestion(const QString& guid)
{
    loadQuestionFile(QString(guid).remove('-'));
}

void CFrameworkLogic::loadSupportQuestion(int level)
{
    if (!m_model.actGuids || level < 0 || level > MAXIMUM_LEVEL)
        return;
    // The question on the screen is excluded. If the level has no other, nothing is loaded and no
    // event follows.
    if (const auto guid = m_model.actGuids->levels[level].randomGuidExcluding(m_currentQuestionID))
        loadQuestionFile(*guid);
}

void CFrameworkLogic::OnQuestionLoaded(const QByteArray& file)
{
    const auto data = model::ActivityData::fromXml(file);
    if (!data)
        return questionFailed();
    // This stays the same throughout an attempt: the question of the first answer, or the current
    // one while there is none. SpecificationController seeds its random choices with it, so
    // another value would change what the summary shows.
    const QString first = m_answers.isEmpty() ? m_currentQuestionID : m_answers[0].questionId;
    m_model.firstQuestion = QString(first).remove('-').toLower();
    // Support data has a place of its own, so the student's question and level stay as they were.
    if (m_model.currentMode == ActivityModeEnum::SUPPORT) {
        m_model.supportActivityData = std::make_shared<model::ActivityData>(*data);
    } else {
        m_model.currentActivityData = std::make_shared<model::ActivityData>(*data);
        // The question's own level holds, whatever list it came from.
        m_model.currentLevel = std::clamp(data->level, MINIMUM_LEVEL, MAXIMUM_LEVEL);
    }
    // The model must be filled by now, because ViewerController::showQuestion() reads the question
    // from there.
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
    // Adds 1 or 0, and each answer keeps the running total as its score: right, wrong, right gives
    // 1, 1, 2.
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
    // An activity's last answer goes out with complete(), so it is not sent again here. A test
    // sends its answers after the last question too.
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

// The whole of m_answers goes out each time, not just the latest answer.
void CFrameworkLogic::sendAnswers()
{
    if (m_model.isTest)
        m_cServices.SubmitTestCollectionAnswer(m_model.testInfo, m_answers, m_attempt,
                                               storage::receiptOfTestAnswers(m_results, work()));
    else
        m_cServices.SubmitActivityAnswer(m_model.activityInfo, m_answers, m_attempt,
                                         storage::receiptOfActivityAnswers(m_results, work()));
}

void CFrameworkLogic::complete()
{
    const int percent = m_model.percentCorrect();
    // The result is stored first, online as well, because the receipt for the service needs the
    // itemId that this gives.
    const auto completion = m_model.isTest
                                ? store().completeTest(work(), m_model.testInfo.task(), testSize(), percent)
                                : store().completeActivity(work(), m_model.activityInfo.task(), percent);
    if (m_model.isOffline) {
        if (!completion.stored)
            m_model.warn(getLocalText("Result_Not_Stored"));
        m_showTryAgain = isTryAgainOffered(percent);
        return;
    }
    const auto receipt = storage::receiptOfCompletion(m_results, completion.itemId);
    if (m_model.isTest)
        m_cServices.CompleteTestCollection(m_model.testInfo, m_answers, m_attempt, receipt);
    else
        m_cServices.CompleteActivity(m_model.activityInfo, m_answers, m_attempt, receipt);
}

void CFrameworkLogic::showSummary()
{
    // The event runs on the first call only; a later call just brings the try-again offer and the
    // credits up to date.
    if (!std::exchange(m_isOnSummary, true))
        m_wfCommander.run(Actions::GOTOSUMMARYEVENT);
    m_model.setShowTryAgain(m_showTryAgain);
    showCredits();
}

void CFrameworkLogic::showCredits()
{
    // The amount is set to 0 as it is read, so the same credits are shown once, and 0 shows
    // nothing.
    if (const int credits = std::exchange(m_shopCredits, 0))
        m_wfCommander.run(Actions::SHOW_CREDIT_EVENT, QString::number(credits));
}

} // namespace player
