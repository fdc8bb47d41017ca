#pragma once

#include "app/communication/FrameworkEvents.h"
#include "app/communication/RemoteService.h"
#include "app/logging/UsageReportManager.h"
#include "app/models/MainConfigModel.h"
#include "platform/values/Clock.h"
#include "preferences/OfflineFileManager.h"
#include "shell/AudioManager.h"
#include "shell/MainNavigatorView.h"
#include "shell/StudentNavigatorController.h"
#include "shell/StudentSession.h"
#include "shell/Subsystems.h"

namespace shell {

// The top of the program: makes everything that lives long, in the order in which it joins the bus, switches
// between the views, and clears away after a student. Handlers run in the order of their registration: the
// root's are the first at start, and the last once somebody has signed out.
class MainNavigatorController : public QObject, public app::ComponentBaseClass
{
    Q_OBJECT

public:
    struct Platform
    {
        QString name = QStringLiteral("SAMSUNG");
        int density = 160; // the class: 160, 240 or 320
        bool isLargeScreen = false;
        QString versionNumber = {};
        QString versionLabel = {};
    };

    MainNavigatorController(MainNavigatorView& view, FacesDbSql& faces, const Surroundings& surroundings,
                            const Subsystems& subsystems, const Platform& platform);
    ~MainNavigatorController() override;

    void androidBackButtonHandler();
    void logoutHandler();

    const Core& core() const { return m_core; }
    // What the student area shows; empty while there is none.
    QString studentViewType() const;
    QString currentViewType() const { return m_currentViewType; }
    QString pendingView() const { return m_delayViewSwitchState; }

signals:
    // The back key on the login screen ends the program.
    void exitApplication();

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;
    void registerTestCommanderActions(app::Commander& commander) override;

private:
    using ClassRecord = std::shared_ptr<app::wire::MobileStudentClassroomCourse>;
    using Classes = amf::List<ClassRecord>;

    // Components and surroundings
    void assignMainCommander();
    void listenToRemoteService();
    void openLogin();
    void reportFailedHandler(const QString& report);
    void checkNetwork();
    void activate(bool active);
    void switchToOffline(bool isOffline);
    void updateServiceConfigsValue();
    void showBusyCursor(bool show, const QString& text);
    void openAssessment(const std::shared_ptr<app::wire::EmberwingScheduledChallengeInfo>& assessment);
    void updateQaServiceType(const QString& environment);

    // Views
    void switchView(const QString& viewType);
    void switchToLogin();
    void prepareHeader(const QString& viewType);
    void showQuorra();
    void showConceptSearch();
    void showStudentView(const QString& viewType);
    void createStudentArea();
    void viewComplete();
    void classChanged(const ClassRecord& newClass, bool refresh);
    ClassRecord selectedClass() const;

    // The student area and its pages
    void syncDataComplete(const std::shared_ptr<app::wire::ShopCredit>& credit, int certificateType);
    void openStudentArea();
    void initializeHeader(const QString& displayName, const QString& schoolName, const QString& faceSetting,
                          const Classes& classes, int selectedIndex, int interfaceColour);
    bool hasNotifications() const;
    void openSSOLoginView(const QString& url, const QVariant& setting, bool savePassword, const QRectF& area);
    bool closeSSOLoginView();
    void closeSSOLogin();
    void cleanOfflinePassword();
    void cleanUp() override;
    void cleanUpStudentArea();

    // Deletes it once the handlers that run now are over: it may be one of theirs.
    template <typename Type>
    void discard(std::unique_ptr<Type>& object);

    MainNavigatorView& m_view;
    Surroundings m_surroundings;
    Subsystems m_subsystems;
    app::Commander m_bus;
    preferences::OfflineFileManager
        m_offlineService; // before the configuration, whose stores write at the end
    app::MainConfigModel m_config;
    app::RemoteService m_remoteService;
    Core m_core;

    app::UsageReportManager m_usageReports;
    AudioManager m_audioManager;
    StudentSession m_session;
    std::unique_ptr<app::ComponentBaseClass> m_messages;
    std::unique_ptr<app::ComponentBaseClass> m_browser;
    std::unique_ptr<ILoginViewController> m_login;

    std::unique_ptr<StudentNavigatorView> m_studentScreen;
    std::unique_ptr<StudentNavigatorController> m_student;
    std::unique_ptr<app::ComponentBaseClass> m_quorra;
    std::unique_ptr<app::ComponentBaseClass> m_conceptSearch;
    std::unique_ptr<IWebPage> m_ssoLogin;
    std::unique_ptr<IWebPage> m_assessment;

    std::vector<std::shared_ptr<void>> m_discarded;

    bool m_currentOfflineStatus = false;
    QString m_currentViewType;
    QString m_delayViewSwitchState; // the switch that the student area has not finished yet
    bool m_isReportingFailure = false;
};

template <typename Type>
void MainNavigatorController::discard(std::unique_ptr<Type>& object)
{
    if (!object)
        return;
    m_discarded.push_back(std::shared_ptr<Type>(std::move(object)));
    QMetaObject::invokeMethod(
        this, [this] { m_discarded.clear(); }, Qt::QueuedConnection);
}

} // namespace shell
