// What the buttons of the header say, and what a touch on them does.

#include "app/actions/AudioActions.h"
#include "app/actions/FlurryActions.h"
#include "app/actions/MessageActions.h"
#include "app/actions/SharedActions.h"
#include "app/logging/FlurryLogTypeEnum.h"
#include "app/models/ViewTypeEnum.h"
#include "shell/MobileHeaderBox.h"

#include <QFile>
#include <cmath>

namespace shell {

namespace Event = app::FlurryLogTypeEnum;
namespace Header = app::HeaderActions;
namespace Message = app::MessageActions;
namespace Shared = app::SharedActions;
namespace View = app::ViewTypeEnum;
namespace Audio = app::AudioActions;

// Stopping the press sound and playing the logout sound both pass this name first.
static const QString Sounds = QStringLiteral("HeaderBarSounds");

// The list's collection and m_buttons hold the same records, so a later change to a record needs
// only a refresh of the list, not a new collection.
void MobileHeaderBox::setHeaderButtons(const app::HeaderButtonList& buttons)
{
    m_buttons = buttons;
    // lock() does nothing for a state equal to this one, so it starts unlocked again and the next
    // lock reaches the new records.
    m_isLocked = false;
    auto records = std::make_shared<QVariantList>();
    for (const Info& info : buttons)
        records->append(QVariant::fromValue(info));
    m_buttonList.setItems(std::make_shared<controls::Collection>(records));
    m_buttonList.setSelectedIndex(m_currentIndex);
    // Nobody tells again what has not changed.
    showPoints();
    // updatePoints and updateDownloads drop a value equal to the last one, so without these two
    // calls the new records would keep what they came with until a value changes.
    showDownloads();
}

void MobileHeaderBox::changeButton(const QString& id,
                                   const std::function<void(app::HeaderButtonInfo&)>& change)
{
    for (const Info& info : m_buttons) {
        if (info->id == id)
            change(*info);
    }
    m_buttonList.items()->refresh();
}

void MobileHeaderBox::switchToOffline(bool isOffline)
{
    m_isOffline = isOffline;
    updateConnection(m_isNetworkAvailable && m_isNetworkAvailable());
}

void MobileHeaderBox::updateConnection(bool hasConnection)
{
    m_hasConnection = hasConnection;
    // A missing connection outweighs the offline mode: READY_ONLINE means that there is a network
    // but the mode is still offline.
    m_connectionButton.setIndicatorStatus(!hasConnection ? ConnectionStatusButton::OFFLINE
                                          : m_isOffline  ? ConnectionStatusButton::READY_ONLINE
                                                         : ConnectionStatusButton::ONLINE);
    if (m_classComboBox.isVisible())
        m_classComboBox.setIsOffline(!isConnected());
    // In offline mode a press on this button ends in the popup branch of pressButton, and no view
    // is opened.
    changeButton("quorraBtn", [this](app::HeaderButtonInfo& info) { info.isPopupView = m_isOffline; });
}

// By the view that is shown, whoever switched to it. A view without a button marks the first one; but one
// that has lost the button by which it was opened marks none, so that each leads out of it.
void MobileHeaderBox::highlight(const QString& viewType)
{
    if (m_buttons.isEmpty())
        return;
    // Without a button buttonOf gives -1: the lower bound 0 turns that into the first button, the
    // bound -1 lets it stand. A view at index 2 gives 2 either way.
    m_currentIndex = int(std::max<qsizetype>(viewType == m_selectedView ? -1 : 0, buttonOf(viewType)));
    m_buttonList.setSelectedIndex(m_currentIndex);
}

qsizetype MobileHeaderBox::buttonOf(const QString& viewType) const
{
    const auto found =
        std::ranges::find(m_buttons, viewType, [](const Info& info) { return info->viewEnum; });
    return found == m_buttons.end() ? -1 : found - m_buttons.begin();
}

void MobileHeaderBox::updatePoints(double points)
{
    // The blank written offline reads as 0, so without the first test a later 0 would pass for
    // unchanged and the blank would stay.
    if (m_lastPoints != u" " && m_lastPoints.toDouble() == points)
        return;
    // Rounded to whole points: 1234.6 becomes "1235", and a negative value "0".
    m_lastPoints = m_isOffline ? " " : points > 0 ? QString::number(points, 'f', 0) : "0";
    showPoints();
}

void MobileHeaderBox::showPoints()
{
    if (!m_lastPoints.isNull())
        changeButton("progressReportBtn",
                     [this](app::HeaderButtonInfo& info) { info.labelMessage = m_lastPoints; });
}

void MobileHeaderBox::updateDownloads(double count)
{
    // The last count starts as NaN, which equals nothing, so the first count passes, even 0.
    if (count == m_lastDownloadCount)
        return;
    m_lastDownloadCount = count;
    showDownloads();
}

void MobileHeaderBox::showDownloads()
{
    if (!std::isnan(m_lastDownloadCount))
        changeButton("updateBtn",
                     [this](app::HeaderButtonInfo& info) { info.badgeValue = m_lastDownloadCount; });
}

void MobileHeaderBox::lock(bool isLocked)
{
    if (m_buttons.isEmpty() || isLocked == m_isLocked)
        return;
    m_isLocked = isLocked;
    for (const Info& info : m_buttons)
        info->lock = info->enableLock && isLocked;
    m_buttonList.items()->refresh();
}

void MobileHeaderBox::pressButton(int index)
{
    // The tap has selected the button; the view that is shown decides.
    m_buttonList.setSelectedIndex(m_currentIndex);
    // The button of the shown view refreshes instead of switching. While m_currentIndex is -1, no
    // button is taken for the current one.
    if (index == m_currentIndex)
        return pressCurrentButton();
    // An index outside the list gives a null record, which the next test stops.
    const Info info = m_buttons.value(index);
    if (!info || info->viewEnum.isEmpty())
        return;
    const QVariantMap button{{"buttonName", info->viewEnum}, {"isOffline", m_isOffline}};
    if (isLocked(*info))
        return runCommander(app::FlurryActions::LOG_USAGE, Event::LOCKED_HEADER_BUTTON_PRESSED, button);
    // Logged before the checks that follow, so presses that end in a message or open nothing are
    // counted too.
    runCommander(app::FlurryActions::LOG_USAGE, Event::HEADER_BUTTON_PRESSED, button);

    if (info->isPopupView) {
        if (info->viewEnum == View::PROGRESS_REPORT)
            runCommander(Message::SHOW_PROGRESS_REPORT_MSG, m_isOffline);
        else if (info->viewEnum == View::QUORRA)
            runCommander(Message::SHOW_QUORRA_OFFLINE_MSG);
        return;
    }
    if (isRefused(info->viewEnum))
        return runCommander(Shared::LOST_CONNECTION_MSG);
    // Some schools have no live match: nothing would open.
    if (info->viewEnum == View::QUORRA && m_config && m_config->htmlQuorraUrl().isEmpty())
        return;
    // Only a press that passed the checks above gets here. m_currentIndex is left to highlight,
    // which compares the shown view with this one.
    m_selectedView = info->viewEnum;
    runCommander(Audio::STOP_PLAY_SOUND, Sounds, QStringLiteral("pressSoundEffect"));
    runCommander(Shared::SWITCH_VIEW, info->viewEnum);
}

void MobileHeaderBox::pressCurrentButton()
{
    if (m_config && m_config->isSSO() && !isConnected())
        runCommander(Shared::LOST_CONNECTION_MSG);
    else
        refreshClass();
}

void MobileHeaderBox::refreshClass()
{
    logUsage(Event::REFRESH_PRESSED);
    runCommander(Header::CLASS_CHANGED, getSelectedClass(), true);
}

bool MobileHeaderBox::isRefused(const QString& viewType) const
{
    if (isConnected())
        return false;
    // Without a connection QUORRA is refused outright, CONCEPT_SEARCH only while its data file is
    // absent, and DOWNLOAD only under isSSO.
    return viewType == View::QUORRA || (viewType == View::CONCEPT_SEARCH && !hasConceptSearchData()) ||
           (viewType == View::DOWNLOAD && m_config && m_config->isSSO());
}

bool MobileHeaderBox::hasConceptSearchData() const
{
    // The last part of the URL names the file: one ending in "/data/words.db" is looked for as
    // "database/words.db". The local path must end in a slash, as nothing is put between.
    return m_config && QFile::exists(m_config->conceptSearchLocalFullPath() + "database/" +
                                     m_config->conceptSearchDataUrl().section('/', -1));
}

void MobileHeaderBox::pressConnection()
{
    logUsage(Event::PRESS_CHANGE_STATUS, {{"buttonStatus", m_connectionButton.indicatorStatus()}});
    if (m_connectionButton.indicatorStatus() == ConnectionStatusButton::ONLINE)
        runCommander(Message::SHOW_TO_OFFLINE_MSG);
    else
        runCommander(Message::SHOW_TO_ONLINE_MSG);
}

void MobileHeaderBox::testClick(const QString& viewType)
{
    // An empty type would match a button that has no view, hence the test. The press then meets
    // the same lock and connection checks as a touch.
    if (const qsizetype index = buttonOf(viewType); !viewType.isEmpty() && index >= 0)
        pressButton(int(index));
}

void MobileHeaderBox::showLogout()
{
    soundLogout();
    m_logoutBox.open();
}

void MobileHeaderBox::hideLogout()
{
    m_logoutBox.close();
}

void MobileHeaderBox::soundLogout()
{
    runCommander(Audio::PLAY_SOUND, Sounds, QStringLiteral("logoutWindowSoundEffect"));
}

void MobileHeaderBox::logUsage(const QString& event, const QVariantMap& more)
{
    QVariantMap parameters{{"view", m_selectedView}, {"isOffline", m_isOffline}};
    // An entry of the caller replaces a standard one with the same key.
    parameters.insert(more);
    runCommander(app::FlurryActions::LOG_USAGE, event, parameters);
}

} // namespace shell
