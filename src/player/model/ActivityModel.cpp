/*
 * Keeps the state of the running attempt and works out where the files of its package lie. The
 * setters store a value first and emit only if it differs, so listeners read the new state, and
 * setting the same value again ends there. The functions for files use the id, locale and version
 * in activityInfo, which must therefore be filled in before they are called.
 */
#include "player/model/ActivityModel.h"

#include "render/ActivityAssets.h"

namespace player {

void ActivityModel::refresh()
{
    questionCount = 1;
    correctCount = 0;
    // In the browser the level and the adaptive flag outlast a new attempt.
    if (environment != Environment::BROWSER) {
        currentLevel = 1;
        isAdaptive = false;
    }
    actGuids.reset();
    // Others may share the assets, so reset() alone need not destroy them; cleanUp() is therefore
    // called outright.
    if (assets)
        assets->cleanUp();
    assets.reset();
    currentMode = ActivityModeEnum::ACTIVITY;
    submittedAnswer.reset();
    m_prevState = PanelState::Submit;
    setCurrentState(PanelState::Disabled);
    setShowTryAgain(false);
    setShowKeypad(false);
    setPronumerals({});
}

// Multiplied last and cut, as the teachers' reports do: 29 of 50 are 57 percent.
int ActivityModel::percentCorrect() const
{
    // 29 / 50 has no exact binary form, and times 100 it falls just short of 58, which the cast
    // cuts to 57. Multiplying first would give 58. numQuestions must not be 0.
    return int(double(correctCount) / numQuestions * 100);
}

void ActivityModel::setCurrentState(PanelState state)
{
    if (std::exchange(m_currentState, state) != state)
        emit currentStateChanged();
}

static bool isSupport(ActivityModeEnum mode)
{
    return mode == ActivityModeEnum::SUPPORT || mode == ActivityModeEnum::VIDEO_SUPPORT;
}

void ActivityModel::enterSupport(ActivityModeEnum mode)
{
    // A change from one kind of support to the other keeps what was saved first; otherwise the
    // support itself would be saved as the thing to return to.
    if (!isSupport(currentMode)) {
        m_prevMode = currentMode;
        m_prevState = m_currentState;
    }
    currentMode = mode;
}

void ActivityModel::leaveSupport()
{
    if (!isSupport(currentMode))
        return;
    // The mode goes first because setCurrentState() emits, and listeners read the mode then.
    // refresh() keeps the same order.
    currentMode = m_prevMode;
    setCurrentState(m_prevState);
}

void ActivityModel::setShowTryAgain(bool show)
{
    if (std::exchange(m_showTryAgain, show) != show)
        emit showTryAgainChanged();
}

void ActivityModel::setShowKeypad(bool show)
{
    if (std::exchange(m_showKeypad, show) != show)
        emit showKeypadChanged();
}

void ActivityModel::setPronumerals(const QStringList& letters)
{
    if (std::exchange(m_pronumerals, letters) != letters)
        emit pronumeralsChanged();
}

QString ActivityModel::relativePath() const
{
    // The slash belongs to the folder because questionXML() appends a further folder directly:
    // activity 12 gives "12/".
    if (environment != Environment::MOBILE)
        return QString::number(activityInfo.activityId) + '/';
    return m_packages.packageFolder(activityInfo.activityId, activityInfo.versionNumber);
}

PackageFile ActivityModel::guidList() const
{
    const int id = activityInfo.activityId;
    // std::tie holds references, so both names stand for the members of activityInfo and nothing
    // is copied.
    const auto& [locale, version] = std::tie(activityInfo.locale, activityInfo.versionNumber);
    return {m_packages.guidListURL(id, locale, version), relativePath(),
            m_packages.guidListFilename(id, locale)};
}

PackageFile ActivityModel::questionXML(const QString& guid) const
{
    const int id = activityInfo.activityId;
    const auto& [locale, version] = std::tie(activityInfo.locale, activityInfo.versionNumber);
    return {m_packages.questionURL(id, locale, guid, version),
            relativePath() + m_packages.questionFolder(locale),
            m_packages.questionFilename(id, locale, guid)};
}

PackageFile ActivityModel::spec() const
{
    const int id = activityInfo.activityId;
    const auto& [locale, version] = std::tie(activityInfo.locale, activityInfo.versionNumber);
    return {m_packages.specURL(id, locale, version), relativePath(), m_packages.specFilename(id, locale)};
}

PackageFile ActivityModel::assetLibrary() const
{
    const int id = activityInfo.activityId;
    const auto& [locale, version] = std::tie(activityInfo.locale, activityInfo.versionNumber);
    return {m_packages.assetsURL(id, locale, version), relativePath(), m_packages.assetsFilename(id, locale)};
}

} // namespace player
