#pragma once

#include "shell/StudentNavigatorView.h"
#include "shell/Subsystems.h"

namespace shell {

// Owns the student area of one signed-in user: decides which view it shows and when that view's content is
// brought up to date, and passes on a new session, another class and the return from the player.
class StudentNavigatorController : public app::ComponentBaseClass
{
public:
    // The factory makes the parts once the navigator itself is on the bus.
    StudentNavigatorController(StudentNavigatorView& view, const Core& core, const Subsystems& subsystems,
                               const Subsystems::Results& results);

    void setConfig(const std::shared_ptr<app::CourseServiceConfigs>& config);
    // Asks for the student's data, those of the default class unless another is given.
    void getHeader(int classId = 0);
    // Whether they ever came.
    bool hasData() const { return m_hasData; }
    QString currentView() const { return m_view.currentView(); }
    // Whether the key was used.
    bool androidBackButtonHandler();

    // Ends what is being played and takes all parts off the bus.
    void cleanUp() override;

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    using ClassRecord = std::shared_ptr<app::wire::MobileStudentClassroomCourse>;

    void changeSelectedView(const QString& requested);
    void showCurrentViewContent(bool force, bool reset);
    void initClassDataReady();
    void switchClass(const ClassRecord& newClass);
    void updateUserToken(const QString& token, bool isSameSession);
    void returnTo(const QString& viewType);
    void returnToCourse();
    void returnToStudent();
    void refreshClassData(int classId, int courseId);
    void refreshOfflineCourseView();
    void offerToAskAgain();
    void loadCourseContent(const QString& courseUrl, int courseId);
    void retrieveAssessments(int classId);
    void downloadThemeFiles(const QString& fileName, bool isTheme);
    void redownloadActivity(const QString& activityId);
    void updatePlayerSettings();
    void activate(bool active);

    IContentView* contentView(const QString& viewType) const;

    StudentNavigatorView& m_view;
    app::MainConfigModel& m_config;
    StudentParts m_parts;
    QSet<QString> m_preparedViews;
    bool m_hasData = false;
};

} // namespace shell
