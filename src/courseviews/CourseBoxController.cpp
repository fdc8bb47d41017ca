/*
 * Turns presses, typed queries and commander messages into a change of the course view or a
 * command for the rest of the program. The node in m_currentNode is the pivot: displayNode sets
 * it, search and the back button need it, and while it is null showCourseData starts over from the
 * course. Presses in the search list and the task box come through pressRow, those in the paged
 * box arrive as CLICK_ON_ITEM; both end in openItem, which goes by the type of the node. Content
 * that is missing leads to a download command in place of an open command.
 */
#include "courseviews/CourseBoxController.h"

#include "app/actions/FlurryActions.h"
#include "app/actions/HeaderActions.h"
#include "app/actions/SharedActions.h"
#include "app/actions/StudentAreaActions.h"
#include "app/logging/FlurryLogTypeEnum.h"
#include "courses/DownloadActions.h"
#include "courseviews/CourseItemRenderers.h"
#include "courseviews/CourseViewActions.h"
#include "courseviews/DownloadStatusEnum.h"
#include "platform/style/Texts.h"

namespace courseviews {

using courses::CourseNode;
using courses::GenericCourse;
using style::text;
using namespace app::SharedActions;
using namespace app::FlurryActions;
using namespace courses::DownloadActions;
namespace Event = app::FlurryLogTypeEnum;
namespace Status = DownloadStatusEnum;

CourseBoxController::CourseBoxController(JuniorCourseBox& view, courses::WrenfoldModel& model)
    : m_model(model)
    , m_view(view)
{
    // The box gets the same commander, so the CLICK_ON_ITEM and ACTIVITY_LIST_TYPE that it runs
    // reach the actions registered below.
    setCommander(model.commander());
    view.courseDisplayBox().setCommander(model.commander());

    using display::DisplayObject;
    connect(&view, &display::Component::created, this,
            [this] { runCommander(app::StudentAreaActions::SHOW_CURRENT_VIEW_CONTENT); });
    connect(&view.btnBack(), &DisplayObject::pressed, this, [this] { androidBackButtonHandler(); });
    // The row is stored before the press is handled, so that activatePressedResult finds it even
    // when its action comes during the press. A row of another kind, or none, clears the pointer.
    connect(&view.searchList(), &controls::List::rowTapped, this, [this](int index) {
        m_pressedResult = dynamic_cast<CourseAllItemRenderer*>(m_view.searchList().rowAt(index));
        if (m_pressedResult)
            pressRow(*m_pressedResult);
    });
    connect(&view.taskBox(), &TaskBox::rowTapped, this, &CourseBoxController::pressRow);
    connect(&view.taskBox().closeAssignTaskBtn(), &DisplayObject::pressed, this,
            &CourseBoxController::closeTasks);
    connect(&view.taskBox().closeAssignAssessmentBtn(), &DisplayObject::pressed, this,
            &CourseBoxController::closeAssessments);

    connect(&view.reloadBtn(), &DisplayObject::tapped, this, [this] {
        m_view.showMissingCourse(false);
        runCommander(app::HeaderActions::REFRESH_CLASS_CLICK);
    });

    // One query can arrive twice, as an edit and then with the enter key; search tells the two
    // apart by m_query.
    const controls::TextInput& query = view.searchQueryInput();
    connect(&query, &controls::TextInput::edited, this, &CourseBoxController::search);
    connect(&query, &controls::TextInput::entered, this, &CourseBoxController::search);
}

void CourseBoxController::registerLocalCommanderActions(app::Commander& commander)
{
    using This = CourseBoxController;
    commander.registerAction(CourseViewActions::CLICK_ON_ITEM, this, &This::clickOnItem);
    commander.registerAction(app::StudentAreaActions::DOWNLOAD_COMMON_HTML_AND_JS, this,
                             &This::activatePressedResult);
    commander.registerAction(CourseViewActions::ACTIVITY_LIST_TYPE, this, &This::showTitleFor);
}

// Any type but easier and harder, such as the 0 of the core page, gives the plain name. Without a
// current node the name is empty.
void CourseBoxController::showTitleFor(int groupType)
{
    const QString name = m_currentNode ? m_currentNode->objectName : QString();
    m_view.titleTxt().setText(groupType == courses::GroupType::SomethingEasier   ? text("TopicEasier", {name})
                              : groupType == courses::GroupType::SomethingHarder ? text("TopicHarder", {name})
                                                                                 : name);
}

void CourseBoxController::showCourseData()
{
    // There is no node before the first course has come and after resetView. Otherwise the rows
    // are refreshed in place, so that the page and the query stay as they are.
    if (!m_currentNode)
        return startOver();
    updatePanel();
    m_view.courseDisplayBox().refreshViewList();
    if (m_searchRows)
        m_searchRows->refresh();
}

void CourseBoxController::resetView()
{
    m_view.hideTasks(false);
    m_view.searchQueryInput().setText({});
    // The next search builds its rows anew from the model. m_query can keep its old value, because
    // search compares it in SEARCH mode alone, and startOver goes to TOPIC first.
    m_searchRows.reset();
    m_view.searchList().setItems(std::make_shared<controls::Collection>());
    m_currentNode.reset();
    m_view.titleTxt().setText({});
    m_view.courseDisplayBox().resetView();
    m_view.emptyCourseMsg().hide();
    m_view.showMissingCourse(m_model.isCourseMissing());
}

// The panel comes last because displayNode sets the mode of the view. Without a course nothing is
// displayed, but the panel is brought up to date all the same.
void CourseBoxController::startOver()
{
    if (const CourseNode course = m_model.currentCourse())
        displayNode(course, CourseMode::TOPIC);
    updatePanel();
}

void CourseBoxController::switchMode(CourseMode mode)
{
    // Search runs at each edit, so this return also keeps the usage log to one entry for each time
    // the search is entered.
    if (mode == m_view.view())
        return;
    m_view.setView(mode);
    if (mode == CourseMode::SEARCH)
        runCommander(LOG_USAGE, Event::SEARCH_ACTIVITY);
}

// The node must not be null; the callers check it. It becomes the place from which search and the
// back button go on.
void CourseBoxController::displayNode(const CourseNode& node, CourseMode mode)
{
    m_currentNode = node;
    m_view.showMissingCourse(false);
    switchMode(mode);
    m_view.titleTxt().setText(node->objectName);
    m_view.courseDisplayBox().setDisplayList(node->children);
    // This is also true for a node without children. Three topics that are all excluded bring up
    // the message, and one that isn't excluded keeps it away.
    const bool isEmpty =
        std::ranges::all_of(node->children, [](const auto& topic) { return topic->isExcluded; });
    m_view.emptyCourseMsg().setVisible(mode == CourseMode::TOPIC && isEmpty);
}

void CourseBoxController::search()
{
    const CourseMode mode = m_view.view();
    if (!m_currentNode || (mode != CourseMode::TOPIC && mode != CourseMode::SEARCH))
        return;
    const QString query = m_view.searchQueryInput().text().trimmed();
    // Emptying the field leaves the search and shows again the node from which it began.
    if (query.isEmpty()) {
        if (mode == CourseMode::SEARCH)
            displayNode(m_currentNode, CourseMode::TOPIC);
        return;
    }
    // The enter key changes nothing, so the list keeps its place.
    if (std::exchange(m_query, query) == query && mode == CourseMode::SEARCH)
        return;
    // The rows are built once and then kept; a new query replaces just their filter. The maker
    // holds its own copy of the query, since it can run again after this call, when showCourseData
    // refreshes the rows.
    if (!m_searchRows)
        m_searchRows = listOf(m_model.currentTopicActivityList());
    m_searchRows->setFilterMaker([query] { return searchResults(query); });
    m_view.searchList().setItems(m_searchRows);
    // Two cases are told apart: the title speaks when the filter lets nothing through, the message
    // when there are no activities to search at all.
    m_view.titleTxt().setText(m_searchRows->length() > 0 ? QString() : text("NoSearchResult"));
    m_view.emptyCourseMsg().setVisible(m_searchRows->array()->isEmpty());
    switchMode(CourseMode::SEARCH);
}

bool CourseBoxController::androidBackButtonHandler()
{
    const CourseMode mode = m_view.view();
    if (mode != CourseMode::ACTIVITY && mode != CourseMode::SEARCH)
        return false;
    // While the course is being loaded anew there is nowhere to go.
    if (!m_currentNode)
        return true;
    if (mode == CourseMode::ACTIVITY) {
        // The link to the parent is weak. If the course is gone the topic stays on the screen, yet
        // the press still counts as handled.
        if (const CourseNode course = m_currentNode->parent.lock())
            displayNode(course, CourseMode::TOPIC);
        return true;
    }
    // What was found stays until the next search.
    const bool staysOpen =
        !m_view.searchQueryInput().text().isEmpty() && m_view.searchList().items()->length() > 0;
    // With a query and five results, the first press empties the field and keeps the five rows;
    // the second finds the field empty and goes back to the node. Without results the first press
    // goes back at once.
    m_view.searchQueryInput().setText({});
    if (!staysOpen)
        displayNode(m_currentNode, CourseMode::TOPIC);
    return true;
}

void CourseBoxController::pressRow(const CourseAllItemRenderer& row)
{
    // This is a copy because activatePressedResult can change the status of the row while its
    // press is still being handled.
    const QString status = row.status();
    // A row with the status TOPIC stops here, while clickOnItem lets the same status through to
    // openItem.
    if (Status::isIdle(status) || status == Status::TOPIC)
        return;
    // These rows carry an assessment and no course node, so they must be dealt with before node()
    // is asked for.
    if (qobject_cast<const AssignAssessmentItemRenderer*>(&row)) {
        runCommander(OPEN_ASSESSMENT, row.item().value<courses::Assessments::value_type>(),
                     m_model.authToken());
        return;
    }
    openItem(row.node(), status, qobject_cast<const AssignTaskItemRenderer*>(&row));
}

void CourseBoxController::activatePressedResult()
{
    // The pointer turns null by itself when the list deletes the row.
    if (m_pressedResult)
        m_pressedResult->setStatus(Status::ACTIVATED);
}

void CourseBoxController::clickOnItem(const CourseNode& node, const QString& status)
{
    openItem(node, status, false);
}

void CourseBoxController::openItem(const CourseNode& node, const QString& status, bool isTask)
{
    if (!node || status.isEmpty())
        return;
    // A unit opens inside this view. An item is a single activity, and whatever else gets this far
    // is treated as a test.
    if (node->objectType == GenericCourse::Unit)
        displayNode(node, CourseMode::ACTIVITY);
    else if (node->objectType == GenericCourse::Item)
        openActivity(*node, status, isTask);
    else
        openTest(*node, status, isTask);
}

bool CourseBoxController::canOpen()
{
    // Both must hold: a single sign-on without a connection is stopped with a message, while
    // another login without a connection may go on.
    const bool isCutOff = m_model.isSSO() && !m_model.hasInternet();
    if (isCutOff)
        runCommander(LOST_CONNECTION_MSG);
    return !isCutOff;
}

void CourseBoxController::openActivity(const GenericCourse& node, const QString& status, bool isTask)
{
    const auto activity = node.dataAs<courses::ActivityDataMergeInfo>();
    if (!activity)
        return;
    // This comes before canOpen, so a download is asked for even where opening would be refused.
    if (status == Status::MISSINGCONTENT) {
        runCommander(DOWNLOAD_SINGLE_ACTIVITY, node.objectId, activity->cultureCode);
        return;
    }
    if (!canOpen())
        return;
    // The easier and harder activities of a topic stand in a group of it.
    CourseNode topic = node.parent.lock();
    // For a harder activity the parent is the group and the parent of that is the topic; for a
    // core activity the parent is the topic already. If a link is broken, the topic's id and name
    // come from the activity's own data.
    if (topic && topic->objectType == GenericCourse::Group)
        topic = topic->parent.lock();
    const int topicId = topic ? topic->objectId : activity->topicID;
    const QString topicName = topic ? topic->objectName : activity->topicName;
    runCommander(OPEN_ACTIVITY_COMMAND, node.objectId, activity->Version, activity->mappedCultureCode,
                 topicId, text("ActivityTitleFormat", {topicName, node.objectName}), activity->courseId,
                 activity->classId, activity->IsHtml, activity->htmlVersioning,
                 isTask ? activity->taskID : 0);
}

void CourseBoxController::openTest(const GenericCourse& node, const QString& status, bool isTask)
{
    const auto test = node.dataAs<courses::GroupDataMergeInfo>();
    if (!test)
        return;
    if (status == Status::MISSINGCONTENT) {
        // With nothing on the list no command is sent, and the test isn't opened either.
        if (const QStringList missing = test->downloadList(); !missing.isEmpty())
            runCommander(DOWNLOAD_TESTCOLLECTION_LIST, missing);
        return;
    }
    if (canOpen())
        runCommander(OPEN_GROUP_COMMAND, test->objectId, node.children, test->topicID,
                     test->topicName + " - " + test->objectName, test->courseId, test->classId,
                     isTask ? test->taskID : 0);
}

void CourseBoxController::cleanUp()
{
    m_view.courseDisplayBox().cleanUp();
    m_view.searchList().setItems(std::make_shared<controls::Collection>());
    m_searchRows.reset();
    m_currentNode.reset();
    // These are the objects connected in the constructor. A connection to a further object needs
    // its source here too, or its signals still reach the controller after the clean-up.
    for (QObject* source :
         QObjectList{&m_view, &m_view.btnBack(), &m_view.reloadBtn(), &m_view.searchList(), &m_view.taskBox(),
                     &m_view.taskBox().closeAssignTaskBtn(), &m_view.taskBox().closeAssignAssessmentBtn(),
                     &m_view.searchQueryInput()})
        source->disconnect(this);
    ComponentBaseClass::cleanUp();
}

} // namespace courseviews
