#pragma once

#include "app/communication/util/ComponentBaseClass.h"
#include "courses/WrenfoldModel.h"
#include "courseviews/JuniorCourseBox.h"

#include <QPointer>

namespace courseviews {

// Decides what the course view shows and what a press on a row does: it opens a topic, an activity, a test or
// an assessment, or asks for the download of what is missing. It reads everything from the central model.
class CourseBoxController : public QObject, public app::ComponentBaseClass
{
    Q_OBJECT

public:
    CourseBoxController(JuniorCourseBox& view, courses::WrenfoldModel& model);

    // Shows the course from its topics on, or after the first time what was shown already, with new data.
    void showCourseData();
    // Takes everything off the screen; the next time is a first time again.
    void resetView();
    // Whether there was a step to go back.
    bool androidBackButtonHandler();
    void cleanUp() override;

protected:
    void registerLocalCommanderActions(app::Commander& commander) override;

private:
    using Rows = TaskBox::Rows;

    void showTitleFor(int groupType);
    void clickOnItem(const courses::CourseNode& node, const QString& status);

    void startOver();
    void displayNode(const courses::CourseNode& node, CourseMode mode);
    void search();
    void switchMode(CourseMode mode);

    void pressRow(const CourseAllItemRenderer& row);
    void activatePressedResult();
    void openItem(const courses::CourseNode& node, const QString& status, bool isTask);
    void openActivity(const courses::GenericCourse& node, const QString& status, bool isTask);
    void openTest(const courses::GenericCourse& node, const QString& status, bool isTask);
    // Tells the student when a single sign-on needs the connection that is missing.
    bool canOpen();

    bool hasAssessments() const;
    // Brings up what is new since the student last closed it: assessments before tasks.
    void updatePanel();
    void raiseTasks();
    // Without rows the panel keeps those it has.
    void showAssessments(const Rows& rows = {});
    void showTasks(const Rows& rows = {});
    bool refreshPanel();
    void closePanel();
    void closeTasks();
    void closeAssessments();
    Rows assessmentRows() const;
    Rows taskRowsOfClass() const;
    QVariantMap taskDetails() const;

    courses::WrenfoldModel& m_model;
    JuniorCourseBox& m_view;
    courses::CourseNode m_currentNode;               // the course itself, or the topic shown
    Rows m_searchRows;                               // from the first search on
    QString m_query;                                 // of the last search
    QPointer<CourseAllItemRenderer> m_pressedResult; // of the search
};

} // namespace courseviews
