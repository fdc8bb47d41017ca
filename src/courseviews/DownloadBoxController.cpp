/*
 * Fills the update view from the model and turns presses into download commands. showCourseData
 * builds the list on its first call and only refreshes it afterwards, until resetView throws it
 * away. A null m_displayList therefore means that no course is shown, and presses and status
 * reports have no effect then. Statuses that come back through the commander decide how the button
 * looks.
 */
#include "courseviews/DownloadBoxController.h"

#include "app/actions/StudentAreaActions.h"
#include "courses/DownloadActions.h"
#include "courseviews/CourseLists.h"
#include "platform/style/Texts.h"

namespace courseviews {

using namespace courses::DownloadActions;
using style::text;
namespace Status = courses::DownloadAllStatusEnum;

DownloadBoxController::DownloadBoxController(DownloadCourseBox& view, courses::WrenfoldModel& model)
    : m_model(model)
    , m_view(view)
{
    setCommander(model.commander());
    connect(&view, &display::Component::created, this,
            [this] { runCommander(app::StudentAreaActions::SHOW_CURRENT_VIEW_CONTENT); });
    connect(&view.updateSelected(), &display::DisplayObject::tapped, this,
            &DownloadBoxController::downloadAll);
    // Also a press beside the rows, which means the row that was pressed before.
    connect(&view.downloadList(), &display::DisplayObject::tapped, this,
            &DownloadBoxController::downloadSelected);
    // Gives the view the same start as after any later reset: an empty list and a disabled button.
    resetView();
}

void DownloadBoxController::registerLocalCommanderActions(app::Commander& commander)
{
    commander.registerAction(ENABLE_DOWNLOAD_ALL_BUTTON, this, &DownloadBoxController::showUpdateAllButton);
}

void DownloadBoxController::showCourseData()
{
    if (m_displayList) {
        m_displayList->refresh();
    } else {
        m_displayList = listOf(withTestActivities(m_model.currentTopicActivityList()));
        // The function itself is handed over, not a filter made by it. Each pass needs a fresh
        // memory of seen keys; with a used one, a refresh would drop the activities that it had
        // let through before.
        m_displayList->setFilterMaker(downloadRows);
        m_view.downloadList().setItems(m_displayList);
        m_view.updateSelected().setEnabled(true);
        // Asked last: showUpdateAllButton ignores a status while there is no list, and enabling
        // the button after the answer would overwrite its look.
        runCommander(SHOW_DOWNLOAD_STATUS);
    }
    m_view.titleTxt().setText(text(m_displayList->length() > 0 ? "UpdateTitle" : "UpdateDone"));
}

void DownloadBoxController::resetView()
{
    m_displayList.reset();
    m_view.downloadList().setItems(std::make_shared<controls::Collection>());
    m_view.titleTxt().setText(m_model.isCourseMissing() ? text("MissingCourse") : QString());
    m_view.updateSelected().setEnabled(false);
    m_view.updateSelected().setStyleName("Download_Update_Button");
}

void DownloadBoxController::downloadSelected()
{
    // An item that holds no node gives a null pointer, which ends the call below.
    const auto node = m_view.downloadList().selectedItem().value<courses::CourseNode>();
    if (!node || !m_displayList)
        return;
    // An activity is named by its own id and culture. For any other row the index goes out
    // together with the list it counts in, so both must come from the same state of the list.
    if (const auto activity = node->dataAs<courses::ActivityDataMergeInfo>())
        runCommander(DOWNLOAD_SINGLE_ACTIVITY, activity->objectId, activity->cultureCode);
    else
        runCommander(DOWNLOAD_TOPIC_LIST, nodesOf(*m_displayList), m_view.downloadList().selectedIndex());
}

void DownloadBoxController::downloadAll()
{
    if (m_displayList)
        runCommander(DOWNLOAD_FULL_LIST, nodesOf(*m_displayList));
}

// A new list asks for the status itself.
void DownloadBoxController::showUpdateAllButton(const QString& status)
{
    if (!m_displayList)
        return;
    struct Look
    {
        bool isEnabled;
        QString styleName;
    };
    static const QHash<QString, Look> looks{
        {Status::DOWNLOADING_ALL, {false, "Download_Update_Button_Downloading"}},
        {Status::DOWNLOADING_HAS_REMAINING, {true, "Download_Update_Button"}},
        {Status::HAS_REMAINING, {true, "Download_Update_Button"}},
        {Status::COMPLETED_ALL, {false, "Download_Update_Button_Done"}},
    };
    // A status that isn't in the table leaves the button as it is.
    if (const auto look = looks.constFind(status); look != looks.cend()) {
        m_view.updateSelected().setEnabled(look->isEnabled);
        m_view.updateSelected().setStyleName(look->styleName);
    }
}

void DownloadBoxController::cleanUp()
{
    // The view is only referenced and can outlive this controller's work, so its signals are cut
    // off before the base class cleans up.
    for (QObject* source : QObjectList{&m_view, &m_view.updateSelected(), &m_view.downloadList()})
        source->disconnect(this);
    ComponentBaseClass::cleanUp();
}

} // namespace courseviews
