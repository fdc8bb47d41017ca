#pragma once

#include "app/Orvendel/ScheduledChallenges.h"
#include "app/Orvendel/UserProfile.h"
#include "app/communication/util/ComponentBaseClass.h"
#include "app/models/ServiceConfigs.h"

#include <QRectF>
#include <functional>
#include <map>

namespace alert {
class Dialog;
}
namespace app {
class MainConfigModel;
class RemoteService;
} // namespace app
namespace device {
class Device;
class Settings;
} // namespace device
namespace display {
class DisplayObject;
}
namespace net {
class Network;
}
namespace preferences {
class IFileManager;
}
namespace sound {
class Player;
}
namespace storage {
class OfflineMobileDataController;
}
namespace values {
class Clock;
}
namespace web {
class Browser;
}

// How the subsystems above the shell join it. The shell makes them at the right moment and speaks to them by
// the interfaces below and by actions; it knows none of their classes. The program fills in the functions of
// Subsystems. One that is missing leaves its place empty.
namespace shell {

class FacesDbSql;
class MainNavigatorView;

// What the program runs on.
struct Surroundings
{
    device::Device& device;
    const device::Settings& settings;
    net::Network& network;
    values::Clock& clock;
    sound::Player& sounds;
    web::Browser& browser;
    alert::Dialog& dialog;
};

// What lives as long as the program and is there before any subsystem is made.
struct Core
{
    const Surroundings& surroundings;
    app::Commander& commander;
    app::RemoteService& remoteService;
    preferences::IFileManager& files;
    app::MainConfigModel& config;
    FacesDbSql& faces;
    MainNavigatorView& view;
    bool isLargeScreen; // the largest class, which has pictures of its own
    std::function<bool()> isNetworkAvailable;
};

// The sign-in, with its view in the root view's login layer.
class ILoginViewController : public app::ComponentBaseClass
{
public:
    virtual void reset() = 0;
    virtual void resetAnimation(bool show) = 0;
    // Whether the key was used.
    virtual bool androidBackButtonHandler() = 0;
    virtual void setConfig(const std::shared_ptr<app::LoginServiceConfigs>& config) = 0;
};

// A web page that lies over everything until it is closed.
class IWebPage
{
public:
    virtual ~IWebPage() = default;
    // Closes the page; whether it was still open.
    virtual bool cleanUp() = 0;
    // The same by the student's wish, who goes on where they were.
    virtual bool back() { return cleanUp(); }
};

struct SSORequest
{
    QString url;
    QVariant setting;
    bool savePassword = false;
    QRectF area; // in points of the stage
};

// The course data of the signed-in student. Each call goes to the services or to what the device keeps,
// whichever serves in the present working mode.
class ICourseData
{
public:
    virtual ~ICourseData() = default;

    virtual void setConfig(const std::shared_ptr<app::CourseServiceConfigs>& config) = 0;
    // Without a class that of the last time. Answered by GET_HEADER_RESULT_ACTION and INIT_CLASS_DATA_READY.
    virtual void getMobileInitializationData(int classId = 0) = 0;
    virtual void refreshData(int classId, int courseId) = 0;
    virtual void getUserScheduledChallengeList(int classId) = 0;
    virtual void loadCourseContent(const QString& courseUrl, int courseId) = 0;
    virtual void getThemeXMLData() = 0;
    virtual void getThemeAssets(const QString& fileName, bool isTheme) = 0;

    virtual void reDownloadedActivity(int activityId) = 0;
    virtual bool courseDataReady() const = 0;
    // Tasks or assessments may have to be announced.
    virtual bool taskChanged() const = 0;
    // The student's own colour and its contrast, as RGB values.
    virtual QList<int> activityViewColors() const = 0;

    // Detaches from the bus; is deleted a little later.
    virtual void cleanUp() = 0;
};

// One of the views of the course: its box, and what fills it.
class IContentView
{
public:
    virtual ~IContentView() = default;

    virtual display::DisplayObject& box() = 0;
    // Before the view is shown for the first time.
    virtual void prepare() = 0;
    // Forgets what it showed.
    virtual void resetView() {}
    virtual void showData() = 0;
    virtual bool androidBackButtonHandler() { return false; }
    virtual void cleanUp() = 0;
};

// The activity player, which puts its view into the group that it was made with.
class IActivityPlayer : public app::ComponentBaseClass
{
public:
    // Answers the player's question for its settings before an activity opens.
    virtual void updateSettings(QSizeF viewSize, const QList<int>& colours) = 0;
    // cleanUp() also ends what is being played, with its web pages, films and timers.
};

// What the student area of one signed-in student is made of. The parts are made in this order and go in the
// opposite one.
struct StudentParts
{
    std::unique_ptr<ICourseData> courses;
    std::map<QString, std::unique_ptr<IContentView>> views; // by view type: course, download, problem_solving
    std::unique_ptr<IActivityPlayer> player;
};

struct Subsystems
{
    using Component = std::unique_ptr<app::ComponentBaseClass>;

    // Made with the program; they get the bus by setCommander().
    std::function<Component(const Core&)> messages; // all pop-ups, in the root view's pop-up layer
    std::function<Component(const Core&)> browser;
    // Made once when the root view is ready, and puts its view into the layer.
    std::function<std::unique_ptr<ILoginViewController>(const Core&, display::DisplayObject& layer)> login;

    // Made for each student, whose results store the player records in.
    using Results = std::shared_ptr<storage::OfflineMobileDataController>;
    std::function<StudentParts(const Core&, const Results&, display::DisplayObject& activityContent)> student;
    // Made when first needed, with the place in the student area for their view.
    std::function<Component(const Core&, display::DisplayObject& place)> quorra;
    std::function<Component(const Core&, display::DisplayObject& place)> conceptSearch;

    std::function<std::unique_ptr<IWebPage>(const Core&, const SSORequest&)> ssoLogin;
    std::function<std::unique_ptr<IWebPage>(
        const Core&, const std::shared_ptr<app::wire::EmberwingScheduledChallengeInfo>&)>
        assessment;
};

} // namespace shell
