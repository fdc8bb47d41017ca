/*
 * Builds the course view and switches its parts by mode: partsOf tells what a mode shows, and
 * setView applies it. While a panel lies over the course, m_modeBeforePanel keeps the mode to go
 * back to. m_isPanelGoing is set from the request for an animated hide until the panel reports
 * that it is hidden; during that time the mode is still the panel's. showTasks and showAssessments
 * open the panel, and hideTasks closes it.
 */
#include "courseviews/JuniorCourseBox.h"

#include "platform/style/Texts.h"

#include <array>

namespace courseviews {

constexpr double titleHeight = 44;
constexpr double searchHeight = 50;

// What each mode shows. The course lies disabled under a panel.
struct ModeParts
{
    bool pages, results, search, panel, back;
};

static const ModeParts& partsOf(CourseMode mode)
{
    // The value of the mode is the index, so the rows must keep the order of CourseMode, and a new
    // mode needs its row at the same place. ASSESSMENT, for example, is 4 and takes the fifth row.
    static constexpr std::array<ModeParts, 5> parts{{
        // pages, results, search, panel, back
        {true, false, true, false, false}, // TOPIC
        {true, false, false, false, true}, // ACTIVITY
        {false, true, true, false, false}, // SEARCH
        {true, false, false, true, false}, // TASK_TOPIC
        {true, false, false, true, false}, // ASSESSMENT
    }};
    return parts[size_t(mode)];
}

JuniorCourseBox::JuniorCourseBox()
    : m_search("SearchBar")
    , m_searchIcon("search")
    , m_searchList([] { return std::make_unique<CourseAllItemRenderer>(); })
    , m_emptyCourseMsg(style::text("EmptyCourse"))
    , m_missingCourseMsg(style::text("MissingCourse"))
    , m_reloadBtn(style::text("LoadCourseAgain"))
{
    m_btnBack.setStyleName("Button_Course_Back");
    m_btnBack.setTouchMargin(12);
    m_btnBack.place({.left = 0, .verticalCentre = 0});
    m_titleTxt.setStyleName("CourseTitle");
    m_titleTxt.place({.left = 60, .right = 60, .verticalCentre = 0});
    m_titleBar.add(m_btnBack);
    m_titleBar.add(m_titleTxt);
    m_titleBar.setHeight(titleHeight);
    m_titleBar.place({.percentWidth = 100});

    m_searchQueryInput.setStyleName("SearchInput");
    m_searchQueryInput.setPrompt(style::text("SearchPrompt"));
    m_searchQueryInput.place({.left = 0, .right = 0, .top = 0, .bottom = 0});
    // The icon lies over the input and would otherwise take presses meant for it.
    m_searchIcon.setTouchable(false);
    m_searchIcon.place({.left = 18, .verticalCentre = 0});
    m_search.add(m_searchQueryInput);
    m_search.add(m_searchIcon);
    m_search.setHeight(searchHeight);
    m_search.place({.percentWidth = 100});
    // The arrows take the room of the search bar.
    m_courseDisplayBox.paginationList().setHeight(searchHeight);

    m_searchList.setStyleName("CourseList");
    m_emptyCourseMsg.setStyleName("EmptyCourse");
    m_emptyCourseMsg.hide();
    m_missingCourseMsg.setStyleName("EmptyCourse");
    m_missingCourseMsg.place({.horizontalCentre = 0, .verticalCentre = -40});
    m_reloadBtn.place({.horizontalCentre = 0, .verticalCentre = 40});
    m_missingCourse.add(m_missingCourseMsg);
    m_missingCourse.add(m_reloadBtn);
    m_missingCourse.hide();
    for (DisplayObject* part :
         QList<DisplayObject*>{&m_courseDisplayBox, &m_searchList, &m_emptyCourseMsg, &m_missingCourse}) {
        // All four fill the same area, so their visibility alone decides which of them is seen.
        part->place({.percentWidth = 100, .percentHeight = 100});
        m_lists.add(*part);
    }
    m_lists.place({.percentWidth = 100, .percentHeight = 100});

    for (DisplayObject* part : QList<DisplayObject*>{&m_titleBar, &m_search, &m_lists})
        m_courseBoxContainer.add(*part);
    add(m_courseBoxContainer);
    m_taskBox.place({.percentWidth = 100, .percentHeight = 100});
    // Added after the container, so that it lies above it, and not inside it, because setView
    // disables the container while the panel is shown.
    add(m_taskBox);
    // Acts only when hideTasks has asked for an animated end. If the panel was opened again
    // meanwhile, the flag is cleared and a late signal can't switch the view under it.
    connect(&m_taskBox, &TaskBox::hidden, this, [this] {
        if (std::exchange(m_isPanelGoing, false))
            setView(m_modeBeforePanel);
    });
    setView(CourseMode::TOPIC);
}

bool JuniorCourseBox::isPanelShown() const
{
    // During the slide the mode still has a panel, so the flag is needed to tell that it is on its
    // way out.
    return partsOf(m_mode).panel && !m_isPanelGoing;
}

void JuniorCourseBox::setView(CourseMode mode)
{
    m_mode = mode;
    const ModeParts& parts = partsOf(mode);
    m_courseDisplayBox.setVisible(parts.pages);
    m_searchList.setVisible(parts.results);
    m_search.setVisible(parts.search);
    // A hidden search bar must also give up its height, or a gap would stay above the lists.
    m_search.setIncludeInLayout(parts.search);
    m_taskBox.setVisible(parts.panel);
    m_courseBoxContainer.setEnabled(!parts.panel);
    m_btnBack.setVisible(parts.back);
    // Panel modes are never stored. From SEARCH over TASK_TOPIC to ASSESSMENT, the way back still
    // leads to SEARCH.
    if (!parts.panel)
        m_modeBeforePanel = mode;
}

void JuniorCourseBox::showMissingCourse(bool isMissing)
{
    m_missingCourse.setVisible(isMissing);
    // Leaves search results or a subpage, which belong to a course that isn't there. Taking the
    // message away keeps the mode.
    if (isMissing)
        setView(CourseMode::TOPIC);
}

void JuniorCourseBox::showTasks(bool hasTasks, bool hasPlayableTask, bool isOffline, bool hasMoreToDownload,
                                const TaskBox::Rows& rows)
{
    // Calls off the end of a slide that may still be running.
    m_isPanelGoing = false;
    setView(CourseMode::TASK_TOPIC);
    m_taskBox.showTasks(hasTasks, hasPlayableTask, isOffline, hasMoreToDownload, rows);
    // Comes after the panel was filled, as only then its state tells whether it has anything to
    // show.
    leaveEmptyPanel();
}

void JuniorCourseBox::showAssessments(bool isOffline, bool hasAssessments, bool hasReadyAssessment,
                                      const TaskBox::Rows& rows)
{
    m_isPanelGoing = false;
    setView(CourseMode::ASSESSMENT);
    m_taskBox.showAssessments(isOffline, hasAssessments, hasReadyAssessment, rows);
    leaveEmptyPanel();
}

// The course must never lie disabled under nothing.
void JuniorCourseBox::leaveEmptyPanel()
{
    if (m_taskBox.state() == TaskBox::State::off)
        setView(m_modeBeforePanel);
}

void JuniorCourseBox::hideTasks(bool animated)
{
    // Read before the panel is told to hide, since that call can change its state. A panel that is
    // already off has no slide to wait for, so the view is switched at once below.
    m_isPanelGoing = animated && m_taskBox.state() != TaskBox::State::off;
    m_taskBox.hideTasks(animated);
    // Without a slide nobody tells of its end.
    if (!m_isPanelGoing)
        setView(m_modeBeforePanel);
}

} // namespace courseviews
