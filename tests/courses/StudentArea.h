/*
 * Sets up the course services over a given network, clock and storage folder, and stands in for
 * the screen on their command bus. The constructor prepares preferences and config, hands the bus
 * to the base class and then creates the services through open(). Requests that arrive on the bus
 * are passed on to the asset or course service, while reports such as failures, badge counts and
 * button states are only noted in the public fields. Tests read those fields after driving the bus
 * or the services.
 */
#pragma once

#include "app/Orvendel/Records.h"
#include "app/actions/HeaderActions.h"
#include "app/actions/SharedActions.h"
#include "app/actions/StudentAreaActions.h"
#include "app/communication/RemoteService.h"
#include "courses/DownloadActions.h"
#include "courses/StudentAssetActions.h"
#include "courses/StudentCourses.h"
#include "preferences/DataPreferenceManager.h"
#include "preferences/DevicePreferenceKeyEnum.h"
#include "preferences/OfflineFileManager.h"

#include <QTemporaryDir>

// The course data of one student without a screen: hands requests on as the student area does, and notes what
// the screen would be told.
class StudentArea : public app::ComponentBaseClass
{
public:
    // The clock parameter is used for remote, not m_clock: members are initialised in the order of
    // their declaration, and m_clock is declared last.
    StudentArea(net::Network& network, values::Clock& clock, const QString& storage)
        : files(storage, "Veltrano/")
        , remote(network, clock, storage + '/')
        , m_clock(clock)
    {
        app::wire::registerRecords();
        config->userPref = std::make_shared<preferences::DataPreferenceManager>(files);
        config->devicePref = std::make_shared<preferences::DataPreferenceManager>(files);
        config->userPref->prepare("mia.pref", "preferences/");
        config->devicePref->prepare("users.data", "preferences/");
        config->courseLocalDir = "Course/";
        config->themeLocalDir = "backgrounds/";
        config->localFilePath = QUrl::fromLocalFile(storage + "/Veltrano/").toString();
        config->hasInternet = true;
        setCommander(&bus);
        open();
    }

    // A new sign-in, on the same device.
    void open()
    {
        // The old services must be gone before the new ones are built. The assignment alone would
        // construct the new object first, so for a moment both would exist on the same bus and
        // files.
        courses.reset();
        courses = std::make_unique<courses::StudentCourses>(remote, files, m_clock, bus, config);
    }

    // The packages come from below this address.
    void setHost(const QString& address)
    {
        namespace Key = preferences::DevicePreferenceKeyEnum;
        for (const QString& key :
             {Key::ACTIVITY_ASSET_URL, Key::QUESTION_ASSET_URL, Key::ACTIVITY_FRAMEWORK_URL})
            config->devicePref->setPreference(key, address);
    }

    void setConnection(bool hasInternet)
    {
        // The shared flag changes before the action runs, so a listener that reads the config
        // finds the same state as in the argument.
        config->hasInternet = hasInternet;
        bus.run(app::SharedActions::GET_CONNECTION_STATUS, hasInternet);
    }

    // Goes through the current services, so ask again after open() instead of keeping the
    // reference.
    courses::WrenfoldModel& model() { return courses->model(); }

    // The bus, files, remote service and config are declared before courses, so they outlive the
    // services that were built on them.
    app::Commander bus;
    preferences::OfflineFileManager files;
    app::RemoteService remote;
    std::shared_ptr<app::CourseServiceConfigs> config = std::make_shared<app::CourseServiceConfigs>();
    std::unique_ptr<courses::StudentCourses> courses;

    int shown = 0;       // how often the course view was shown after new class data
    int resets = 0;      // of these, with all rows made anew
    // Stays -1 until a count is reported, which keeps "nothing heard yet" apart from a reported 0.
    double badge = -1;   // of the header
    QString downloadAll; // what the button says
    QStringList failed;  // packages
    int resumeQuestions = 0;
    bool answersRefresh = true; // from the services; otherwise from the device

protected:
    void registerLocalCommanderActions(app::Commander& commander) override
    {
        using namespace app::StudentAreaActions;
        namespace Shared = app::SharedActions;
        using This = StudentArea;
        commander.registerAction(INIT_CLASS_DATA_READY, this, &This::initClassDataReady);
        commander.registerAction(REFRESH_CLASS_DATA, this, &This::refresh);
        commander.registerAction(LOAD_COURSE_CONTENT, this, &This::loadCourse);
        commander.registerAction(DOWNLOAD_THEME_FILES, this, &This::downloadTheme);
        commander.registerAction(SHOW_CURRENT_VIEW_CONTENT, this, &This::show);
        commander.registerAction(Shared::RETRIEVE_ASSESSMENTS, this, &This::retrieveAssessments);
        commander.registerAction(Shared::DOWNLOAD_ACTIVITY_FAILED, this, &This::noteFailure);
        commander.registerAction(Shared::RESUME_DOWNLOAD_ACTIVITIES_MSG, this, &This::noteQuestion);
        commander.registerAction(app::HeaderActions::UPDATE_HEADER_DOWNLOAD, this, &This::noteBadge);
        commander.registerAction(courses::DownloadActions::ENABLE_DOWNLOAD_ALL_BUTTON, this,
                                 &This::noteStatus);
    }

private:
    void initClassDataReady()
    {
        // The services get the config before the first requests for the theme and the default
        // class go out.
        courses->setConfig(config);
        courses->assetsService().GetThemeXMLData();
        bus.run(courses::StudentCourseActions::RETRIEVE_DEFAULT_CLASS);
    }
    void refresh(int classId, int courseId)
    {
        // Without the services the two ids play no part: the action asks for the offline class
        // data without naming a class.
        if (answersRefresh)
            courses->courseService().RefreshData(classId, courseId);
        else
            bus.run(courses::StudentCourseActions::RETURN_OFFLINE_CLASS_DATA);
    }
    void loadCourse(const QString& url, int id) { courses->assetsService().LoadCourseContent(url, id); }
    void downloadTheme(const QString& name, bool isTheme)
    {
        courses->assetsService().GetThemeAssets(name, isTheme);
    }
    void retrieveAssessments(int classId) { courses->courseService().GetUserScheduledChallengeList(classId); }
    void show(bool force, bool reset)
    {
        // Calls that come before the course data are ready count for neither number. After that
        // the flags add as 0 or 1: show(false, true) raises both counters, show(true, false)
        // neither.
        if (!model().courseDataReady())
            return;
        shown += !force;
        resets += reset;
    }
    void noteFailure(int activityId, const QString& culture)
    {
        failed << QString("%1 %2").arg(activityId).arg(culture);
    }
    void noteQuestion() { ++resumeQuestions; }
    void noteBadge(double count) { badge = count; }
    void noteStatus(const QString& status) { downloadAll = status; }

    values::Clock& m_clock;
};
