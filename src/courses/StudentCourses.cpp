/*
 * Puts together the model, the online and offline services and the download controllers of one
 * student, and passes configuration and clean-up on to them. Callers ask courseService() or
 * assetsService() for each request, and the model's offline state decides which one they get.
 */
#include "courses/StudentCourses.h"

namespace courses {

// The time of day for the background is read from the configuration as soon as its chooser is made.
static WrenfoldModel& configured(WrenfoldModel& model,
                                 const std::shared_ptr<app::CourseServiceConfigs>& config)
{
    model.setServiceConfig(config);
    return model;
}

// The members are made in the order of the header, whatever the order here: m_downloads needs
// m_onlineAssets and m_model to exist before it.
StudentCourses::StudentCourses(app::IFramework& framework, preferences::IFileManager& files,
                               values::Clock& clock, app::Commander& commander,
                               const std::shared_ptr<app::CourseServiceConfigs>& config)
    : m_model(commander, std::make_shared<AssetsUtils>(files, config))
    , m_offlineCourses(commander)
    , m_offlineAssets(files, commander)
    , m_onlineCourses(framework, commander)
    , m_onlineAssets(framework, files, commander)
    , m_downloads(m_onlineAssets, configured(m_model, config), clock)
    , m_background(m_model, clock)
{
    // Hands the configuration to the four services; the model, which had it already for the sake
    // of m_downloads, gets the same one again.
    setConfig(config);
}

void StudentCourses::setConfig(const std::shared_ptr<app::CourseServiceConfigs>& config)
{
    m_model.setServiceConfig(config);
    m_onlineCourses.setConfig(config);
    m_offlineCourses.setConfig(config);
    m_onlineAssets.setConfig(config);
    m_offlineAssets.setConfig(config);
}

void StudentCourses::cleanUp()
{
    // The controllers end first, while the services and the model they were built on are still in
    // working order.
    m_downloads.cleanUp();
    m_background.cleanUp();
    m_onlineAssets.cleanUp();
    m_onlineCourses.cleanUp();
    m_offlineAssets.cleanUp();
    m_offlineCourses.cleanUp();
    m_model.cleanUp();
}

IStudentCourseService& StudentCourses::courseService()
{
    // Decided anew on each call, so a reference kept across a switch would still lead to the
    // service used before.
    if (m_model.isOffline())
        return m_offlineCourses;
    return m_onlineCourses;
}

IStudentAssetsService& StudentCourses::assetsService()
{
    if (m_model.isOffline())
        return m_offlineAssets;
    return m_onlineAssets;
}

} // namespace courses
