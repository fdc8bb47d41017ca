#include "player/model/ActivityModel.h"

#include "app/models/Config.h"
#include "preferences/MobileActivityDataLocation.h"
#include "render/ActivityAssets.h"

namespace player {

using Location = preferences::MobileActivityDataLocation;

void ActivityModel::refresh()
{
    questionCount = 1;
    correctCount = 0;
    currentLevel = 1;
    isAdaptive = false;
    actGuids.reset();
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
    return int(double(correctCount) / numQuestions * 100);
}

void ActivityModel::setCurrentState(PanelState state)
{
    if (std::exchange(m_currentState, state) != state)
        emit currentStateChanged();
}

void ActivityModel::enterSupport()
{
    if (currentMode == ActivityModeEnum::VIDEO_SUPPORT)
        return;
    m_prevMode = std::exchange(currentMode, ActivityModeEnum::VIDEO_SUPPORT);
    m_prevState = m_currentState;
}

void ActivityModel::leaveSupport()
{
    if (currentMode != ActivityModeEnum::VIDEO_SUPPORT)
        return;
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

static const preferences::IActivityDataLocation& location()
{
    return *app::Config::Instance().activityDataLocation;
}

QString ActivityModel::relativePath() const
{
    return Location::packageFolder(activityInfo.activityId, activityInfo.versionNumber);
}

// The files that differ from locale to locale are named by the id that all editions of an activity share.
static int canonicalId(const ActivityInfoModel& activity)
{
    return activity.activityId % 100000;
}

PackageFile ActivityModel::guidList() const
{
    const int id = canonicalId(activityInfo);
    const auto& [locale, version] = std::tie(activityInfo.locale, activityInfo.versionNumber);
    return {location().guidListURL(id, locale, version), relativePath(),
            location().guidListFilename(id, locale)};
}

PackageFile ActivityModel::questionXML(const QString& guid) const
{
    const int id = canonicalId(activityInfo);
    const auto& [locale, version] = std::tie(activityInfo.locale, activityInfo.versionNumber);
    return {location().questionURL(id, locale, guid, version),
            relativePath() + Location::questionFolder(locale), location().questionFilename(id, locale, guid)};
}

PackageFile ActivityModel::spec() const
{
    const int id = activityInfo.activityId;
    const auto& [locale, version] = std::tie(activityInfo.locale, activityInfo.versionNumber);
    return {location().specURL(id, locale, version), relativePath(), location().specFilename(id, locale)};
}

PackageFile ActivityModel::assetLibrary() const
{
    const int id = activityInfo.activityId;
    const auto& [locale, version] = std::tie(activityInfo.locale, activityInfo.versionNumber);
    return {location().assetsURL(id, locale, version), relativePath(), location().assetsFilename(id, locale)};
}

} // namespace player
