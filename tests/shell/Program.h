/*
 * Builds a whole shell for a test, with recording fakes for its subsystems and with a device,
 * network and clock that the test controls. The constructor of Program connects the members, hands
 * the factories from subsystems() to the controller and empties both records once the start is
 * over. From then on actions on bus() add their names to ran, while the fakes note calls in asked.
 * signIn() runs the actions of a sign-in and settle() moves the clock until delayed work is done.
 * The list asked and the static settings of the fakes are shared by the whole process, so one
 * Program at a time can use them.
 */
#pragma once

#include "app/Orvendel/Records.h"
#include "app/actions/HeaderActions.h"
#include "app/actions/SharedActions.h"
#include "app/actions/StudentAreaActions.h"
#include "app/logging/LogMessage.h"
#include "app/models/ViewTypeEnum.h"
#include "platform/alert/Dialog.h"
#include "platform/display/SharedClock.h"
#include "platform/display/Stage.h"
#include "platform/sound/Player.h"
#include "platform/web/SilentBrowser.h"
#include "preferences/DevicePreferenceKeyEnum.h"
#include "preferences/UserPreferenceKeyEnums.h"
#include "shell/MainNavigatorController.h"
#include "shell/MobileHeaderBox.h"
#include "shell/database/FacesDbSql.h"
#include "support/FakeDevice.h"
#include "support/ManualClock.h"
#include "support/ScriptedNetwork.h"

#include <QCoreApplication>
#include <QTemporaryDir>

using namespace app;
using namespace shell;
using ClassRecord = std::shared_ptr<wire::MobileStudentClassroomCourse>;

// What the shell asked of the subsystems above it, in order.
inline QStringList asked;

class FakeLogin : public ILoginViewController
{
public:
    // Static, so a test can set it without access to the login that the controller owns.
    static inline bool usesBackKey = false;

    void reset() override { asked << "login.reset"; }
    void resetAnimation(bool show) override { asked << (show ? "login.show" : "login.hide"); }
    bool androidBackButtonHandler() override { return usesBackKey; }
    void setConfig(const std::shared_ptr<LoginServiceConfigs>&) override { asked << "login.config"; }
};

class FakeComponent : public ComponentBaseClass
{
public:
    explicit FakeComponent(const QString& name)
        : m_name(name)
    {
    }
    void cleanUp() override
    {
        // Several components share this class, and the name tells them apart in the record. The
        // clean-up of the base class still has to run after the entry.
        asked << m_name + ".cleanUp";
        ComponentBaseClass::cleanUp();
    }

private:
    QString m_name;
};

class FakePage : public IWebPage
{
public:
    explicit FakePage(const QString& name)
        : m_name(name)
    {
    }
    bool cleanUp() override
    {
        // Noted as close, so that pages stand out from components although the method has the same
        // name.
        asked << m_name + ".close";
        return true;
    }

private:
    QString m_name;
};

class FakePlayer : public IActivityPlayer
{
public:
    void updateSettings(QSizeF, const QList<int>&) override {}
    void cleanUp() override
    {
        asked << "player.cleanUp";
        ComponentBaseClass::cleanUp();
    }
};

class FakeView : public IContentView
{
public:
    display::DisplayObject& box() override { return m_box; }
    void prepare() override {}
    void showData() override { asked << "course.show"; }
    void cleanUp() override {}

private:
    display::Group m_box;
};

// Answers at once, as it does from the device's own copy.
class FakeCourses : public ICourseData
{
public:
    // With None a request is noted but no action follows, as if the service never answered.
    enum class Answer { Data, None };
    static inline Answer answer = Answer::Data;
    static inline QStringList classNames{"3 Blue", "Maths club"};

    explicit FakeCourses(const Core& core)
        : m_core(core)
    {
    }

    void setConfig(const std::shared_ptr<CourseServiceConfigs>&) override {}
    void getMobileInitializationData(int classId) override
    {
        asked << QString("courses.start %1").arg(classId);
        if (answer == Answer::None)
            return;
        amf::List<ClassRecord> classes;
        for (const QString& name : classNames) {
            classes.append(std::make_shared<wire::MobileStudentClassroomCourse>());
            // The size already includes the new record: the first class gets 201 + 1 - 1 = 201,
            // the second 202.
            classes.last()->ClassroomId = 201 + int(classes.size()) - 1;
            classes.last()->ClassroomName = name;
        }
        // Stored before the actions below, so a handler that looks up the default class finds the
        // first one of the list.
        m_core.config.userPref()->setPreference(preferences::UserPreferenceKeyEnums::DEFAULT_CLASSID, 201);
        Commander& bus = m_core.commander;
        // Handlers run inside these calls. The classes have to be handed over before
        // INIT_CLASS_DATA_READY says that they are there.
        bus.run(SharedActions::UPDATE_MENU_ITEMS, m_core.config.isOffline(), QVariant(QVariantList()));
        bus.run(SharedActions::GET_HEADER_RESULT_ACTION, QString("Mia Novak"), QString("Willow Street"),
                QString("c|1"), classes, 0, 3111377);
        bus.run(StudentAreaActions::INIT_CLASS_DATA_READY);
    }
    void refreshData(int, int) override {}
    void getUserScheduledChallengeList(int) override {}
    void loadCourseContent(const QString&, int) override {}
    void getThemeXMLData() override {}
    void getThemeAssets(const QString&, bool) override {}
    void reDownloadedActivity(int) override {}
    bool courseDataReady() const override { return true; }
    QList<int> activityViewColors() const override { return {}; }
    bool taskChanged() const override { return true; }
    void cleanUp() override {}

private:
    // Held by reference, so the core has to outlive this object.
    const Core& m_core;
};

// The shell with stand-ins for everything above it, on a clock that stands still.
struct Program
{
    explicit Program(const QString& versionLabel = {})
    {
        wire::registerRecords();
        // Static state is put back at the start rather than at the end, so it does not matter how
        // the test before left it.
        asked.clear();
        FakeLogin::usesBackKey = false;
        FakeCourses::answer = FakeCourses::Answer::Data;
        FakeCourses::classNames = {"3 Blue", "Maths club"};
        // Has to be set before FacesDbSql is given the folder. QTemporaryDir returns its path
        // without a slash at the end, so one is added.
        device.givenStorageFolder = folder.path() + '/';
        faces = std::make_unique<FacesDbSql>(device.givenStorageFolder, network);
        view = std::make_unique<MainNavigatorView>(*faces);
        view->setSize(1280, 752);
        root = std::make_unique<MainNavigatorController>(
            *view, *faces, surroundings, subsystems(),
            MainNavigatorController::Platform{.versionLabel = versionLabel});
        // Possible only now, since bus() goes through root. Arguments are dropped; a test that
        // needs them makes its own connection.
        QObject::connect(&bus(), &Commander::ran, root.get(), [this](const QString& name) { ran << name; });
        stage.add(*view);
        view->validateNow();
        // Whatever construction and the first layout caused is dropped, so a test begins with
        // empty records.
        ran.clear();
        asked.clear();
    }

    // The next test has a clock of its own.
    ~Program() { display::finishAllTweens(); }

    Commander& bus() const { return root->core().commander; }

    // Static, because it is called while root is still being built. What a factory needs of the
    // shell reaches it as its Core argument.
    static Subsystems subsystems()
    {
        Subsystems all;
        all.login = [](const Core& core, display::DisplayObject&) {
            auto login = std::make_unique<FakeLogin>();
            login->setCommander(&core.commander);
            return login;
        };
        all.messages = [](const Core&) { return std::make_unique<FakeComponent>("messages"); };
        all.browser = [](const Core&) { return std::make_unique<FakeComponent>("browser"); };
        all.student = [](const Core& core, const Subsystems::Results&, display::DisplayObject&) {
            StudentParts parts;
            parts.courses = std::make_unique<FakeCourses>(core);
            // The course view is the one entry in this map; the other view types have none.
            parts.views[ViewTypeEnum::COURSE] = std::make_unique<FakeView>();
            parts.player = std::make_unique<FakePlayer>();
            return parts;
        };
        all.quorra = [](const Core&, display::DisplayObject&) {
            return std::make_unique<FakeComponent>("quorra");
        };
        all.conceptSearch = [](const Core&, display::DisplayObject&) {
            return std::make_unique<FakeComponent>("conceptSearch");
        };
        all.ssoLogin = [](const Core&, const SSORequest&) { return std::make_unique<FakePage>("sso"); };
        all.assessment = [](const Core&, const auto&) { return std::make_unique<FakePage>("assessment"); };
        return all;
    }

    // Can also be called on an open session, for example to go from offline to online. It settles
    // at the end, so a test that wants to step in earlier has to run the actions itself.
    void signIn(bool isOffline = false, const QString& name = "mia")
    {
        // Stored first, so handlers that ask for the default user already find this student.
        root->core().config.devicePref()->setPreference(
            preferences::DevicePreferenceKeyEnum::DEFAULT_USERNAME, name);
        bus().run(SharedActions::SWITCH_TO_OFFLINE, isOffline);
        bus().run(SharedActions::LOGIN_SUCCESS_HANDLER, isOffline, name, QString(isOffline ? "" : "token"),
                  false);
        settle();
    }

    // Runs what is due, slides and staged creations included.
    void settle()
    {
        // 30 rounds of 100 ms make 3000 ms. Going in steps gives work that is started in one round
        // time to come due in a later one, and Qt's queued events are delivered in between.
        for (int i = 0; i < 30; ++i) {
            clock.advance(100);
            QCoreApplication::processEvents();
        }
    }

    MobileHeaderBox& header() const { return *view->headerPanel(); }

    // Declared first and therefore destroyed last: the folder must not vanish while the objects
    // below still use it.
    QTemporaryDir folder;
    FakeDevice device;
    device::Settings settings;
    ScriptedNetwork network;
    values::ManualClock clock;
    // Has to follow clock, so that it is also gone before the clock is.
    display::ClockScope clockScope{clock};
    sound::SilentPlayer sounds;
    web::SilentBrowser browser;
    alert::NoDialog dialog;
    // Put together from the members above, so it has to stay below them.
    Surroundings surroundings{device, settings, network, clock, sounds, browser, dialog};
    display::Stage stage;
    std::unique_ptr<FacesDbSql> faces;
    std::unique_ptr<MainNavigatorView> view;
    // Takes the view and the faces in its constructor. Being declared after them, it is destroyed
    // before them.
    std::unique_ptr<MainNavigatorController> root;
    QStringList ran; // the actions on the bus
};
