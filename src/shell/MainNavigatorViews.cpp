// How the root switches between the views, fills the student area, and what the back key does.

#include "app/Orvendel/Synchronization.h"
#include "app/actions/ActivityCommanderEnum.h"
#include "app/actions/FlurryActions.h"
#include "app/actions/HeaderActions.h"
#include "app/actions/MessageActions.h"
#include "app/actions/SharedActions.h"
#include "app/actions/StudentAreaActions.h"
#include "app/actions/WebActions.h"
#include "app/logging/FlurryLogTypeEnum.h"
#include "app/models/ViewTypeEnum.h"
#include "preferences/DevicePreferenceKeyEnum.h"
#include "preferences/UserPreferenceKeyEnums.h"
#include "shell/MainNavigatorController.h"
#include "shell/MobileHeaderBox.h"

namespace shell {

namespace Shared = app::SharedActions;
namespace Header = app::HeaderActions;
namespace Web = app::WebActions;
namespace View = app::ViewTypeEnum;

// While a change of view is under way, m_delayViewSwitchState holds its target and further
// requests are dropped, not queued. The lock is released by viewComplete(), by classChanged(), by
// the two web pages or by the login screen.
void MainNavigatorController::switchView(const QString& viewType)
{
    static const QStringList withoutPeriod{View::STUDENT, View::CLASS_CHANGED, View::PROGRESS_REPORT,
                                           View::RE_LOGIN};
    // COURSE starts the period and other views end it, but the four listed leave it as it is: a
    // progress report opened from the course does not interrupt the count.
    if (!withoutPeriod.contains(viewType))
        runCommander(app::FlurryActions::LOG_PERIOD, app::FlurryLogTypeEnum::COURSE_VIEW_PERIOD,
                     viewType == View::COURSE, QVariantMap{{"isOffline", m_config.isOffline()}});
    // Stands before the test of the lock, so a sign-out gets through even while a view is still
    // loading.
    if (viewType == View::LOGIN)
        return switchToLogin();
    if (!m_delayViewSwitchState.isEmpty())
        return;

    // Must precede prepareHeader(), which uses the header that the first call of showStudent()
    // makes.
    m_view.showStudent();
    // Asking for the current view again, as classChanged() does, sets no lock and leaves the
    // header alone, but the view is still shown below.
    if (viewType != m_currentViewType) {
        m_delayViewSwitchState = m_currentViewType = viewType;
        prepareHeader(viewType);
    }
    if (viewType == View::QUORRA)
        showQuorra();
    else if (viewType == View::CONCEPT_SEARCH)
        showConceptSearch();
    else
        showStudentView(viewType);
}

void MainNavigatorController::switchToLogin()
{
    // A lock left from the last session would make switchView() refuse the student area at the
    // next sign-in.
    m_delayViewSwitchState.clear();
    m_currentViewType = View::LOGIN;
    m_view.showLogin();
    runCommander(Shared::SET_BACKGROUND);
    // Also when it is there already: a sign-in that failed may have left it without its buttons.
    if (m_login) {
        m_login->resetAnimation(false);
        m_login->reset();
        m_login->resetAnimation(true);
    }
}

void MainNavigatorController::prepareHeader(const QString& viewType)
{
    MobileHeaderBox& header = *m_view.headerPanel();
    // The commander is set first, since the header hears the commands that follow only once it is
    // registered.
    if (!header.commander()) {
        header.setCommander(&m_bus);
        runCommander(Header::SET_HEADER_BUTTONS, m_config.headerButtonList());
        header.setConfig(m_config);
        header.setUserPref(m_config.userPref());
        header.setNetStatus(m_core.isNetworkAvailable);
        runCommander(Shared::SWITCH_TO_OFFLINE, m_config.isOffline());
    }
    runCommander(Header::UPDATE_HEADER_HIGHLIGHT, viewType);
}

// The page is made at its first use, inside the student screen, and kept until cleanUp(). The
// command is sent in any case, with 0 if no class is selected.
void MainNavigatorController::showQuorra()
{
    if (!m_quorra && m_subsystems.quorra && m_studentScreen) {
        m_quorra = m_subsystems.quorra(m_core, *m_studentScreen->content(View::QUORRA));
        m_quorra->setCommander(&m_bus);
    }
    const ClassRecord record = selectedClass();
    const QSizeF size = m_view.boxSize();
    runCommander(Web::SHOW_QUORRA, record ? record->ClassroomId : 0, size.width(), size.height());
    // This page does not wait for VIEW_COMPLETE, so the lock is released right here.
    m_delayViewSwitchState.clear();
}

// Follows the pattern of showQuorra(), but needs the scale of the view instead of a class.
void MainNavigatorController::showConceptSearch()
{
    if (!m_conceptSearch && m_subsystems.conceptSearch && m_studentScreen) {
        m_conceptSearch = m_subsystems.conceptSearch(m_core, *m_studentScreen->content(View::CONCEPT_SEARCH));
        m_conceptSearch->setCommander(&m_bus);
    }
    const QSizeF size = m_view.boxSize();
    runCommander(Web::SHOW_CONCEPT_SEARCH, m_view.scaleX(), size.width(), size.height());
    m_delayViewSwitchState.clear();
}

// Both web pages are put away first, whichever was open. The first call builds the student area;
// later ones change its view and bring its class into line with the header.
void MainNavigatorController::showStudentView(const QString& viewType)
{
    runCommander(Web::RESET_QUORRA);
    runCommander(Web::HIDE_CONCEPT_SEARCH);
    if (!m_student) {
        createStudentArea();
    } else {
        runCommander(app::StudentAreaActions::CHANGE_SELECTED_VIEW, viewType);
        const ClassRecord record = selectedClass();
        const auto preferences = m_config.userPref();
        const QVariant stored =
            preferences ? preferences->getPreference(preferences::UserPreferenceKeyEnums::DEFAULT_CLASSID)
                        : QVariant();
        // With class 12 selected, a stored 7 or nothing stored sends the command, while a stored
        // 12 does not. Without a selected class there is nothing to switch to.
        if (record && (amf::isNone(stored) || amf::toInt(stored) != record->ClassroomId))
            runCommander(Shared::SWITCH_CLASS, record);
    }
    runCommander(Shared::SHOW_THEME, true);
}

void MainNavigatorController::createStudentArea()
{
    // switchView() leaves the period alone for STUDENT, so it is started here for the first view.
    runCommander(app::FlurryActions::LOG_PERIOD, app::FlurryLogTypeEnum::COURSE_VIEW_PERIOD, true,
                 QVariantMap{{"isOffline", m_config.isOffline()}});
    m_studentScreen = std::make_unique<StudentNavigatorView>();
    m_studentScreen->resizeViews(m_view.boxSize());
    // The controller keeps to the screen it is given, so the screen must exist and have its size
    // beforehand.
    m_student = std::make_unique<StudentNavigatorController>(*m_studentScreen, m_core, m_subsystems,
                                                             m_session.results());
    m_view.studentContent()->add(*m_studentScreen);
    // Before the header: offline the first view is complete before getHeader() returns.
    m_bus.registerAction(Shared::VIEW_COMPLETE, this, &MainNavigatorController::viewComplete);
    runCommander(Shared::SET_DEFAULT_BACKGROUND);
    m_student->getHeader();
}

// Until this arrives, switchView() ignores requests for views other than the login.
void MainNavigatorController::viewComplete()
{
    m_delayViewSwitchState.clear();
}

// A missing record or a total of 0 skips the event; the student area opens either way.
void MainNavigatorController::syncDataComplete(const std::shared_ptr<app::wire::ShopCredit>& credit,
                                               int certificateType)
{
    if (credit && credit->total() > 0)
        runCommander(app::ActivityCommanderEnum::SHOW_CREDIT_EVENT, QString::number(credit->total()),
                     certificateType, credit);
    openStudentArea();
}

void MainNavigatorController::openStudentArea()
{
    if (!m_student)
        return switchView(View::STUDENT);
    // A student who plays is left alone.
    const QString viewType = m_student->currentView();
    if (viewType == View::ACTIVITY || viewType == View::QUORRA)
        return;
    const ClassRecord record = selectedClass();
    // Keeps the class that the header has selected; 0 goes along when there is none.
    m_student->getHeader(record ? record->ClassroomId : 0);
}

void MainNavigatorController::initializeHeader(const QString& displayName, const QString& schoolName,
                                               const QString& faceSetting, const Classes& classes,
                                               int selectedIndex, int interfaceColour)
{
    runCommander(Header::SET_HEADER_BUTTONS, m_config.headerButtonList());
    runCommander(Header::UPDATE_HEADER_HIGHLIGHT, m_currentViewType);
    const bool isPlaying = studentViewType() == View::ACTIVITY;
    // Sent during an activity too, because it also carries the names and classes; HIDE_HEADER then
    // removes the header without a slide.
    runCommander(Header::SHOW_HEADER, !isPlaying, displayName, schoolName, faceSetting, classes,
                 selectedIndex, interfaceColour);
    if (isPlaying)
        runCommander(Header::HIDE_HEADER, false);
    if (hasNotifications())
        runCommander(app::MessageActions::SHOW_NOTIFICATION, m_config.newAppUrl());
    closeSSOLoginView();
}

// The device keeps one student's notices: those of the last who signed in online.
bool MainNavigatorController::hasNotifications() const
{
    const QString user = amf::toText(
        m_config.devicePref()->getPreference(preferences::DevicePreferenceKeyEnum::NOTIFICATIONS_USER));
    return user.isEmpty() || user == m_config.userName();
}

void MainNavigatorController::openSSOLoginView(const QString& url, const QVariant& setting, bool savePassword,
                                               const QRectF& area)
{
    closeSSOLoginView();
    if (m_subsystems.ssoLogin)
        m_ssoLogin = m_subsystems.ssoLogin(m_core, {url, setting, savePassword, area});
}

// The view is discarded whatever its cleanUp() reports; the result only tells the back key whether
// something was closed.
bool MainNavigatorController::closeSSOLoginView()
{
    const bool wasOpen = m_ssoLogin && m_ssoLogin->cleanUp();
    discard(m_ssoLogin);
    return wasOpen;
}

void MainNavigatorController::closeSSOLogin()
{
    closeSSOLoginView();
}

void MainNavigatorController::classChanged(const ClassRecord& newClass, bool refresh)
{
    // Without this, switchView() would drop the call below if a change was still under way.
    m_delayViewSwitchState.clear();
    // With no data there is no view worth switching, so the header is fetched instead.
    if (m_student && !m_student->hasData())
        return m_student->getHeader();
    switchView(m_currentViewType);
    // The two web pages are left out: the command concerns the student area, and showQuorra() has
    // just read the selected class itself.
    if (refresh && m_currentViewType != View::CONCEPT_SEARCH && m_currentViewType != View::QUORRA)
        runCommander(Shared::SWITCH_CLASS, newClass);
}

// Null before the student area was first shown, so callers must test the result.
MainNavigatorController::ClassRecord MainNavigatorController::selectedClass() const
{
    return m_view.headerPanel() ? m_view.headerPanel()->getSelectedClass() : nullptr;
}

// Offers the press to whatever lies on top, from a message down to the student area; the first to
// use it ends the search. If nobody does, it becomes a question about signing out.
void MainNavigatorController::androidBackButtonHandler()
{
    if (m_view.popUpContainer().isVisible()) // a message must be answered first
        return;
    if (m_view.isLogin()) {
        // The order matters: an open sign-on view is closed first, and the login screen is asked
        // only if there was none. If neither uses the press, the application ends.
        const bool isUsed = closeSSOLoginView() || (m_login && m_login->androidBackButtonHandler());
        if (!isUsed)
            emit exitApplication();
        return;
    }
    if (m_assessment && m_assessment->back())
        return;
    if (m_student && m_student->androidBackButtonHandler())
        return;
    // With a height of 60, a header resting at y = -60 is away; one at -30, or at -60 with a slide
    // running, counts as present.
    const MobileHeaderBox* header = m_view.headerPanel();
    // One that slides may just be coming back, after a press that has closed an activity.
    const bool isAway =
        !header || !header->isVisible() || (header->y() <= -header->height() && !display::hasTweens(*header));
    // The logout question is part of the header and could not be seen while that is away, so the
    // press signs out directly.
    if (isAway)
        logoutHandler();
    else
        runCommander(Header::SHOW_LOGOUT);
}

} // namespace shell
