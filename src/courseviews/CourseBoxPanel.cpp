#include "app/actions/FlurryActions.h"
#include "app/logging/FlurryLogTypeEnum.h"
#include "courseviews/CourseBoxController.h"

// The panel with tasks and assessments: when it comes up, what it lists, and when it goes.
namespace courseviews {

using app::FlurryActions::LOG_USAGE;
using AssessmentPointer = courses::Assessments::value_type;
namespace Event = app::FlurryLogTypeEnum;

void CourseBoxController::raisePanel(First first)
{
    if (m_model.assessmentChanged && m_model.assessmentCount() > 0 && first == First::Assessments) {
        m_model.assessmentChanged = false;
        showPanel(Kind::Assessment, assessmentRows());
    } else if (m_model.taskChanged && m_model.classTaskCount() > 0) {
        m_model.taskChanged = false;
        showPanel(Kind::Task, taskRowsOfClass());
    }
}

// By their last day, then by name.
CourseBoxController::Rows CourseBoxController::assessmentRows() const
{
    auto array = std::make_shared<QVariantList>();
    for (const AssessmentPointer& assessment : m_model.assessmentList())
        array->append(QVariant::fromValue(assessment));
    auto rows = std::make_shared<controls::Collection>(array);
    rows->setOrder([](const QVariant& left, const QVariant& right) {
        const auto a = left.value<AssessmentPointer>(), b = right.value<AssessmentPointer>();
        return std::pair(a->AvailableToUTC, a->Description) < std::pair(b->AvailableToUTC, b->Description);
    });
    return rows;
}

CourseBoxController::Rows CourseBoxController::taskRowsOfClass() const
{
    Rows rows = listOf(m_model.currentTopicActivityList() + m_model.currentClassHiddenList());
    rows->setFilterMaker(taskRows);
    return rows;
}

QVariantMap CourseBoxController::taskDetails() const
{
    return {{"isOffline", m_model.isOffline()},
            {"mobileTasks", m_model.mobileTaskCount()},
            {"totalTasks", m_model.classTaskCount()},
            {"downloadedTasks", m_model.downloadTaskCount()}};
}

// Without rows the panel keeps those it has. Assessments need a connection.
void CourseBoxController::showPanel(Kind kind, const Rows& rows)
{
    const bool isOffline = m_model.isOffline();
    const bool hasAssessments = !isOffline && m_model.assessmentCount() > 0;
    runCommander(LOG_USAGE, Event::TASK_DETAILS, taskDetails());
    if (kind == Kind::Any)
        kind = hasAssessments ? Kind::Assessment : Kind::Task;
    if (kind == Kind::Task) {
        const int playable = isOffline ? m_model.downloadTaskCount() : m_model.mobileTaskCount();
        m_view.showTasks(m_model.classTaskCount() > 0, playable > 0, isOffline,
                         m_model.mobileTaskCount() > m_model.downloadTaskCount(), rows);
    } else if (hasAssessments) {
        m_view.showAssessments(isOffline, hasAssessments, m_model.hasHtmlAssessment(), rows);
    }
}

// Whether the panel still shows what it should.
bool CourseBoxController::refreshPanel()
{
    const bool hasAssessments = m_model.assessmentCount() > 0;
    const bool showsAssessments = m_view.view() == CourseMode::ASSESSMENT;
    if (hasAssessments == showsAssessments) {
        const auto& rows = m_view.taskBox().taskList().items();
        rows->refresh();
        if (rows->length() > 0) {
            showPanel(Kind::Any, {});
            return true;
        }
    }
    closePanel();
    return false;
}

void CourseBoxController::closePanel()
{
    runCommander(LOG_USAGE, Event::PRESS_CLOSE_TASKS_BUTTON, taskDetails());
    m_view.hideTasks();
}

// The tasks come up next, when they have changed.
void CourseBoxController::closeAssessments()
{
    runCommander(LOG_USAGE, Event::PRESS_CLOSE_ASSESSMENT_BUTTON,
                 QVariantMap{{"isOffline", m_model.isOffline()}});
    m_view.hideTasks();
    raisePanel(First::Tasks);
}

} // namespace courseviews
