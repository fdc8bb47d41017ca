#include "app/actions/FlurryActions.h"
#include "app/logging/FlurryLogTypeEnum.h"
#include "courseviews/CourseBoxController.h"

// The panel with tasks and assessments: when it comes up, what it lists, and when it goes.
namespace courseviews {

using app::FlurryActions::LOG_USAGE;
using AssessmentPointer = courses::Assessments::value_type;
namespace Event = app::FlurryLogTypeEnum;

// Those that the model still holds without a connection don't count.
bool CourseBoxController::hasAssessments() const
{
    return !m_model.isOffline() && m_model.assessmentCount() > 0;
}

// While the class is refreshed the panel stays as it is.
void CourseBoxController::updatePanel()
{
    if (!m_model.isClassComplete() || (m_view.isPanelShown() && refreshPanel()))
        return;
    if (m_model.assessmentChanged && hasAssessments())
        showAssessments(assessmentRows());
    else
        raiseTasks();
}

void CourseBoxController::raiseTasks()
{
    if (m_model.taskChanged && m_model.classTaskCount() > 0)
        showTasks(taskRowsOfClass());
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
    Rows rows =
        listOf(withTestActivities(m_model.currentTopicActivityList() + m_model.currentClassHiddenList()));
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

void CourseBoxController::showAssessments(const Rows& rows)
{
    runCommander(LOG_USAGE, Event::TASK_DETAILS, taskDetails());
    m_view.showAssessments(m_model.isOffline(), hasAssessments(), m_model.hasHtmlAssessment(), rows);
}

void CourseBoxController::showTasks(const Rows& rows)
{
    runCommander(LOG_USAGE, Event::TASK_DETAILS, taskDetails());
    const int playable = m_model.isOffline() ? m_model.downloadTaskCount() : m_model.mobileTaskCount();
    m_view.showTasks(m_model.classTaskCount() > 0, playable > 0, m_model.isOffline(),
                     m_model.mobileTaskCount() > m_model.downloadTaskCount(), rows);
}

// Whether the panel still shows what it should. Tasks only make way for assessments that are new: those that
// were closed must not take the tasks away at the next download.
bool CourseBoxController::refreshPanel()
{
    const bool isOfAssessments = m_view.view() == CourseMode::ASSESSMENT;
    const bool staysOpen =
        isOfAssessments ? hasAssessments() : !(m_model.assessmentChanged && hasAssessments());
    if (staysOpen) {
        // What is new goes into the same collection, so that the list keeps its place.
        const Rows rows = m_view.taskBox().taskList().items();
        if (isOfAssessments)
            *rows->array() = *assessmentRows()->array();
        rows->refresh();
        if (rows->length() > 0) {
            isOfAssessments ? showAssessments() : showTasks();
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

void CourseBoxController::closeTasks()
{
    m_model.taskChanged = false;
    closePanel();
}

// The tasks come up next, when they have changed.
void CourseBoxController::closeAssessments()
{
    m_model.assessmentChanged = false;
    runCommander(LOG_USAGE, Event::PRESS_CLOSE_ASSESSMENT_BUTTON,
                 QVariantMap{{"isOffline", m_model.isOffline()}});
    m_view.hideTasks();
    raiseTasks();
}

} // namespace courseviews
