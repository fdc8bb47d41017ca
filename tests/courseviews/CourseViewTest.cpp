/*
 * Runs the course view and the update view on a stage without a real display of time: a manual
 * clock moves the animations on. A test fills a Classroom, and a Screen then puts a view with its
 * controller on the stage, loads the class and answers the model's requests to show it. Presses go
 * to labels found by their text. The actions that follow on the bus are written down as strings,
 * which heard() hands out and clears, so the order of presses and heard() calls matters.
 */
#include "app/actions/StudentAreaActions.h"
#include "courses/DownloadActions.h"
#include "courseviews/Classroom.h"
#include "courseviews/CourseBoxController.h"
#include "courseviews/DownloadBoxController.h"
#include "courseviews/DownloadStatusEnum.h"
#include "platform/display/SharedClock.h"
#include "platform/display/Stage.h"
#include "support/ManualClock.h"

#include <QSignalSpy>
#include <QTest>

using namespace courses;
using namespace courseviews;
using controls::Label;
using display::DisplayObject;

// The course view and the update view, pressed as a student would, with the actions that they run.
class CourseViewTest : public QObject
{
    Q_OBJECT

    // A view over a class, shown whenever the central model asks for it.
    template <typename Box, typename Controller>
    struct Screen
    {
        // The listener is connected before the class is loaded, because the load itself asks for
        // the view to be shown. What was run up to then is dropped, so a test starts with an empty
        // record.
        explicit Screen(Classroom& room)
            : classroom(room)
            , controller(box, room.model)
        {
            box.setSize(1280, 752);
            stage.add(box);
            settle();
            QObject::connect(&classroom.bus, &app::Commander::ran, &box,
                             [this](const QString& name, const QVariantList& arguments) {
                                 const bool isShow = name == "SHOW_CURRENT_VIEW_CONTENT";
                                 // Argument 1 asks for a fresh start, which has to come before the
                                 // new data are shown. If the argument is missing, value(1) gives
                                 // an invalid QVariant and toBool() false.
                                 if (isShow && arguments.value(1).toBool())
                                     controller.resetView();
                                 if (isShow && classroom.model.courseDataReady())
                                     controller.showCourseData();
                                 else if (isOfInterest(name))
                                     ran << described(name, arguments);
                             });
            classroom.load();
            settle();
            ran.clear();
        }

        // Keeps what a press leads to and drops the traffic of data between model and views, which
        // would otherwise clutter each comparison.
        static bool isOfInterest(const QString& name)
        {
            return name.startsWith("OPEN_") || name.startsWith("DOWNLOAD_") || name == "LOG_USAGE" ||
                   name == "ACTIVITY_LIST_TYPE" || name == "LOST_CONNECTION_MSG";
        }

        // Numbers and flags convert to text as well, so opening activity 106 reads
        // "OPEN_ACTIVITY_COMMAND 106 4 en_AU ...". Lists of nodes are tried first and become their
        // names in brackets, such as "[Adding tens, Mental add]".
        static QString described(const QString& name, const QVariantList& arguments)
        {
            QStringList parts{name};
            for (const QVariant& argument : arguments) {
                if (argument.canConvert<CourseNodes>()) {
                    QStringList names;
                    for (const CourseNode& node : argument.value<CourseNodes>())
                        names << node->objectName;
                    parts << "[" + names.join(", ") + "]";
                } else if (argument.canConvert<QString>()) {
                    parts << argument.toString();
                } else if (argument.typeId() == QMetaType::QStringList) {
                    parts << argument.toStringList().join(",");
                }
            }
            return parts.join(' ');
        }

        // Delivers queued events first and validates the box afterwards, so that changes which
        // those events bring are laid out before a label is looked for.
        void settle()
        {
            QCoreApplication::processEvents();
            box.validateNow();
        }

        // Walks the tree depth first, from the last child to the first, and skips hidden branches.
        // Where two labels have the same text, the one added later is found, such as a heading on
        // a panel that lies over the course. The text must match exactly.
        DisplayObject* find(const QString& text, DisplayObject& from)
        {
            if (!from.isVisible())
                return nullptr;
            const auto& children = from.children();
            for (auto child = children.rbegin(); child != children.rend(); ++child)
                if (DisplayObject* found = find(text, **child))
                    return found;
            const auto* label = dynamic_cast<Label*>(&from);
            return label && label->text() == text ? &from : nullptr;
        }
        bool shows(const QString& text) { return find(text, stage); }

        void press(const QString& text)
        {
            settle();
            DisplayObject* label = find(text, stage);
            // A missing label fails the test, but the macro returns from press() alone; the lines
            // after the call in the test still run.
            QVERIFY2(label, qPrintable(text));
            pressAt(label->boundsIn(stage).center());
        }
        void pressAt(QPointF place)
        {
            // Pressing and releasing at one point, with no move between, makes this a tap and not
            // the start of a swipe.
            stage.pointer().press(place);
            stage.pointer().release(place);
            settle();
        }

        // What was run since the last time.
        QStringList heard() { return std::exchange(ran, {}); }

        // The order of these members matters: the controller is built from the box and so comes
        // after it, and is destroyed before it. The box in turn goes before the stage on which it
        // stands.
        Classroom& classroom;
        display::Stage stage;
        Box box;
        Controller controller;
        QStringList ran;
    };
    using CourseScreen = Screen<JuniorCourseBox, CourseBoxController>;
    using UpdateScreen = Screen<DownloadCourseBox, DownloadBoxController>;

    // Declared before the scope that refers to it. One clock serves the whole run, so time goes on
    // from test to test and never starts again at zero.
    values::ManualClock m_clock;
    display::ClockScope m_scope{m_clock};

    // Moves the clock in steps of 20 ms and delivers events after each, so that timers and
    // animations pass through their stages instead of one jump. 1400 ms take 70 steps; a time that
    // is no multiple of 20 is rounded up.
    void wait(CourseScreen& screen, qint64 milliseconds)
    {
        for (qint64 passed = 0; passed < milliseconds; passed += 20) {
            m_clock.advance(20);
            QCoreApplication::processEvents();
        }
        screen.settle();
    }

    // Stands for typing: the text is set and edited() is sent by hand. The enter key is separate,
    // through entered().
    static void search(CourseScreen& screen, const QString& text)
    {
        screen.box.searchQueryInput().setText(text);
        emit screen.box.searchQueryInput().edited(text);
        screen.settle();
    }

    // The panel stays where it is, whatever is downloaded meanwhile.
    static void refreshDuringDownloads(CourseScreen& screen)
    {
        // The view open at the start is the measure for the checks in both gaps of the refresh and
        // for the one at its end.
        const CourseMode panel = screen.box.view();
        screen.classroom.refresh([&] {
            screen.controller.showCourseData();
            QVERIFY(screen.box.isPanelShown() && screen.box.view() == panel);
        });
        QVERIFY(screen.box.isPanelShown() && screen.box.view() == panel);
    }

private slots:
    // Goes from the topic list through the three pages of a topic and back. The page is reported
    // once the slide has ended, so each wait of 1400 ms comes before heard().
    void fromTheTopicsToAnActivity()
    {
        Classroom classroom;
        CourseScreen screen(classroom);
        QVERIFY(!screen.shows("Hidden"));
        screen.press("Adding");
        QCOMPARE(screen.heard(), QStringList{"ACTIVITY_LIST_TYPE"});
        QCOMPARE(screen.box.titleTxt().text(), "Adding");
        QVERIFY(!screen.shows("Something harder"));

        screen.press("Harder");
        screen.press("Harder"); // there is no page beyond
        wait(screen, 1400);
        QCOMPARE(screen.heard(), QStringList{"ACTIVITY_LIST_TYPE 5"});
        QCOMPARE(screen.box.titleTxt().text(), "Adding - harder");
        screen.press("Adding hundreds");
        // The parts that can be followed from the Classroom: activity 106 in version 4 and culture
        // en_AU, course 31, class 7, and a last 0 because no task is behind it.
        QCOMPARE(screen.heard(),
                 QStringList{"OPEN_ACTIVITY_COMMAND 106 4 en_AU 1 Adding - Adding hundreds 31 7 "
                             "false 0"});

        // The way back to the core is crossed by another one: only the last page is told of.
        screen.press("Just right");
        // 500 ms are too short for the slide to finish, so the next press catches it under way.
        wait(screen, 500);
        screen.press("Easier");
        wait(screen, 1400);
        QCOMPARE(screen.heard(), QStringList{"ACTIVITY_LIST_TYPE 4"});
        QVERIFY(screen.shows("Counting beads"));

        // True means that the key was used up, here for the way back to the topics. On the topics
        // there is nothing left to go back to, and the handler returns false.
        QVERIFY(screen.controller.androidBackButtonHandler());
        QCOMPARE(screen.box.titleTxt().text(), "Topics");
        QVERIFY(!screen.controller.androidBackButtonHandler());

        // The class is loaded anew: until its data are there the old rows lead nowhere.
        screen.press("Shapes");
        screen.controller.resetView();
        QVERIFY(screen.controller.androidBackButtonHandler());
        classroom.load();
        QCOMPARE(screen.box.titleTxt().text(), "Topics");
    }

    // What is played must never be filed under the class that was chosen since.
    void rowsGoWithTheirClass()
    {
        using app::StudentAreaActions::RESET_CLASS_DATA;
        // The rows carry the class and course they were made for. A reset that names the same pair
        // leaves them usable, one with another pair has to remove them.
        Classroom classroom;
        CourseScreen screen(classroom);
        screen.press("Adding");
        screen.heard();
        classroom.bus.run(RESET_CLASS_DATA, 7, QString("small.course"), 31); // the same one, loaded anew
        screen.press("Mental add");
        QCOMPARE(screen.heard(),
                 QStringList{"OPEN_ACTIVITY_COMMAND 102 4 en_AU 1 Adding - Mental add 31 7 false 0"});

        search(screen, "add");
        // Class 8 with course 32 takes over from 7 and 31. Search results, topics and title must
        // go at once, before there are data of the new class to replace them.
        classroom.bus.run(RESET_CLASS_DATA, 8, QString("small.course"), 32);
        for (const QString text : {"Adding", "Mental add", "Topics"})
            QVERIFY2(!screen.shows(text), qPrintable(text));
    }

    void lostCourseCanBeLoadedAgain()
    {
        Classroom classroom;
        CourseScreen screen(classroom);
        const QString url = "other.course";
        classroom.bus.run(app::StudentAreaActions::RESET_CLASS_DATA, 8, url, 32);
        classroom.bus.run(StudentCourseActions::GET_REFRESH_DATA, 8, url, 32, QVariantList(),
                          WeeklyStatisticsPointer(), ActivityResults(), TestResults(), Tasks());
        // With tasks but no course yet, the course may still be on its way, so no second attempt
        // is offered.
        QVERIFY(!screen.shows("Try again"));
        // A null node is the message that the course could not be loaded.
        classroom.bus.run(StudentAssetActions::LOAD_COURSE_ACTION, CourseNode(), url, 32);
        // The spy starts after the failed load, so its last entry, whose first value is the
        // action's name, comes from the press.
        QSignalSpy ran(&classroom.bus, &app::Commander::ran);
        screen.press("Try again");
        QVERIFY(!screen.shows("Try again"));
        QCOMPARE(ran.last()[0].toString(), "REFRESH_CLASS_CLICK");
    }

    // Neither a view that was open then nor one opened later offers to download anything.
    void updateViewWithoutACourse()
    {
        // Two boxes are checked because they learn of the failure in different ways: the one on
        // the stage hears it happen, the later one finds it in the model.
        Classroom classroom;
        UpdateScreen screen(classroom);
        const QString url = "other.course";
        const QString message = "Your activities could not be loaded";
        classroom.bus.run(app::StudentAreaActions::RESET_CLASS_DATA, 8, url, 32);
        classroom.bus.run(StudentCourseActions::GET_REFRESH_DATA, 8, url, 32, QVariantList(),
                          WeeklyStatisticsPointer(), ActivityResults(), TestResults(), Tasks());
        QVERIFY(!screen.shows(message));
        classroom.bus.run(StudentAssetActions::LOAD_COURSE_ACTION, CourseNode(), url, 32);
        DownloadCourseBox later;
        DownloadBoxController controller(later, classroom.model);
        // This status enables the button when there is a course; here it must not.
        classroom.bus.run(DownloadActions::ENABLE_DOWNLOAD_ALL_BUTTON, DownloadAllStatusEnum::HAS_REMAINING);
        for (DownloadCourseBox* box : {&screen.box, &later}) {
            QCOMPARE(box->titleTxt().text(), message);
            QVERIFY(!box->updateSelected().isEnabled());
        }
        // Brings class 7 with its course again, which has to take back both the message and the
        // lock on the button.
        classroom.load();
        QVERIFY(!screen.shows(message));
        QVERIFY(screen.box.updateSelected().isEnabled());
    }

    // The pages lie in the order easier (0), core (1), harder (2), and a topic opens on the core.
    // Dragging to the left leads on to the next page, dragging to the right back.
    void pagesTurnBySwiping()
    {
        Classroom classroom;
        CourseScreen screen(classroom);
        screen.press("Adding");
        wait(screen, 1000); // the other pages are filled by now
        // The pointer moves in two steps, from 800 to 600 to 400 for instance, and the wait lets
        // the page slide to its place.
        const auto swipe = [&](double from, double to) {
            screen.stage.pointer().press({from, 400});
            screen.stage.pointer().move({(from + to) / 2, 400});
            screen.stage.pointer().move({to, 400});
            screen.stage.pointer().release({to, 400});
            wait(screen, 1400);
        };
        swipe(800, 400);
        QVERIFY(screen.shows("Adding hundreds"));
        swipe(400, 800);
        swipe(400, 800);
        QVERIFY(screen.shows("Counting beads"));
        // Already on page 0, so a further swipe in this direction must change nothing.
        swipe(400, 800);
        CourseBoxWithPaging& pages = screen.box.courseDisplayBox();
        QCOMPARE(pages.currentPage(), 0);
        // Setting an empty display list sends the box from page 0 to its default page, now 2,
        // where the rows of the harder page are still to be seen.
        pages.setDefaultPage(2);
        pages.setDisplayList({});
        QCOMPARE(pages.currentPage(), 2);
        QVERIFY(screen.shows("Adding hundreds"));
    }

    // Position 1000 lies beyond the end of either list and is cut back to the furthest possible
    // one. With seven rows that is 0, with eight it is more.
    void sevenRowsNeedNoScrolling()
    {
        for (const int count : {7, 8}) {
            Classroom::Nodes topics;
            for (int i = 0; i < count; ++i)
                topics << Classroom::topic(10 + i, QString("Topic %1").arg(i), {});
            Classroom classroom(topics);
            CourseScreen screen(classroom);
            controls::List& list = *screen.box.courseDisplayBox().currentList();
            list.setScrollPosition(1000);
            QCOMPARE(list.scrollPosition() > 0, count == 8);
        }
    }

    // What is new begins at its first row; a download that ends leaves the rows where they are.
    void rowsKeepTheirPlaceUntilOthersCome()
    {
        Classroom::Nodes activities;
        for (int i = 0; i < 20; ++i)
            activities << Classroom::activity(101 + i, QString("Adding %1").arg(i));
        Classroom classroom({Classroom::topic(1, "Sums", activities)});
        CourseScreen screen(classroom);
        // Settles first, since the position may be corrected only when the list is laid out.
        const auto expectPlace = [&](controls::List& list, double place) {
            screen.settle();
            QCOMPARE(list.scrollPosition(), place);
        };
        // Showing the course data again stands for the end of a download; the list must still be
        // at 100 afterwards.
        const auto scroll = [&](controls::List& list) {
            screen.settle();
            list.setScrollPosition(100);
            screen.controller.showCourseData();
            expectPlace(list, 100);
        };
        search(screen, "ad");
        scroll(screen.box.searchList());
        // Enter repeats the search for the same text, so the place is kept.
        emit screen.box.searchQueryInput().entered();
        expectPlace(screen.box.searchList(), 100);
        // Both "ad" and "add" find the same twenty activities. It is the changed text that takes
        // the list back to its first row, not a change in the rows.
        search(screen, "add");
        expectPlace(screen.box.searchList(), 0);

        // Twenty tasks for the activities 101 to 120, and twenty assessments that end one day
        // after the other: enough rows for the lists to scroll to 100.
        const QDateTime end(QDate(2026, 3, 5), QTime(12, 0));
        for (int i = 0; i < 20; ++i) {
            classroom.setTask(501 + i, 1, 101 + i);
            classroom.addAssessment("Check-up", end.addDays(i), true);
        }
        // Offline the assessments give way to the tasks, so one loop covers both kinds of list in
        // the same panel.
        for (const bool isOffline : {false, true}) { // assessments, then tasks
            classroom.config->isOffline = isOffline;
            // The second round finds the list scrolled to 100 by the first; a new load has to
            // start it at 0 again.
            for (int round = 0; round < 2; ++round) {
                classroom.load();
                wait(screen, 500);
                expectPlace(screen.box.taskBox().taskList(), 0);
                scroll(screen.box.taskBox().taskList());
            }
        }
    }

    // Follows the same two rows, an activity and a test that contains it, from ready through
    // missing to downloading.
    void testsAndWhatIsMissing()
    {
        Classroom classroom;
        CourseScreen screen(classroom);
        screen.press("Adding");
        screen.heard();
        screen.press("Test");
        QCOMPARE(screen.heard(),
                 QStringList{"OPEN_GROUP_COMMAND 11 [Adding tens, Mental add] 1 Adding - Test 31 7 0"});

        // Only 102 is marked as missing. The press on the test therefore asks for 102_en_GB alone
        // and leaves out 101, which is there already.
        classroom.record(102).requireUpdate = true;
        screen.controller.showCourseData();
        screen.press("Mental add");
        screen.press("Test");
        QCOMPARE(screen.heard(), (QStringList{"DOWNLOAD_SINGLE_ACTIVITY 102 en_GB",
                                              "DOWNLOAD_TESTCOLLECTION_LIST 102_en_GB"}));
        // The record still requires its update, but with a download under way a further press must
        // not ask for it twice.
        classroom.record(102).downloading = true;
        screen.controller.showCourseData();
        screen.press("Mental add");
        screen.press("Test");
        QCOMPARE(screen.heard(), QStringList());

        // "Ladder" has been downloaded, yet with isSSO set and no connection the press leads to
        // the message instead of the activity.
        classroom.config->isSSO = true;
        classroom.config->hasInternet = false;
        screen.press("Ladder");
        QCOMPARE(screen.heard(), QStringList{"LOST_CONNECTION_MSG"});
    }

    void searching()
    {
        Classroom classroom;
        CourseScreen screen(classroom);
        // Blanks alone are no search: the topics stay and no usage is logged.
        search(screen, "  ");
        QVERIFY(screen.box.view() == CourseMode::TOPIC);
        search(screen, "ad");
        search(screen, "add");
        // Typing on from "ad" to "add" belongs to one search and is logged once.
        QCOMPARE(screen.heard(), QStringList{"LOG_USAGE Search Activity"});
        // A hit must begin a word. "Ladder" contains "add" too, but in the middle, so it is not
        // listed.
        QVERIFY(screen.shows("Mental add") && !screen.shows("Ladder"));
        QCOMPARE(screen.box.titleTxt().text(), "");

        // A press on the back key empties the field; the results stay, also when the data change or the
        // press on one of them takes the keyboard away.
        QVERIFY(screen.controller.androidBackButtonHandler());
        emit screen.box.searchQueryInput().focusChanged(false);
        screen.controller.showCourseData();
        screen.settle();
        QVERIFY(screen.shows("Mental add") && !screen.shows("Ladder"));
        screen.press("Mental add");
        QCOMPARE(screen.heard(),
                 QStringList{"OPEN_ACTIVITY_COMMAND 102 4 en_AU 1 Adding - Mental add 31 7 false 0"});
        // Testers: the files that pages share have come for the row that was pressed.
        QList<CourseAllItemRenderer*> results;
        // rowAt() ends the loop with null after the last row. The cast passes over rows of another
        // kind.
        for (int i = 0; auto* row = screen.box.searchList().rowAt(i); ++i) {
            if (auto* result = dynamic_cast<CourseAllItemRenderer*>(row))
                results << result;
        }
        // Clears the states first, so that an ACTIVATED found below can only come from the action
        // that follows.
        for (CourseAllItemRenderer* result : results)
            result->setStatus({});
        classroom.bus.run(app::StudentAreaActions::DOWNLOAD_COMMON_HTML_AND_JS);
        // Compares in both directions: the pressed row must be activated, and the other results
        // must not be.
        for (const CourseAllItemRenderer* result : results)
            QCOMPARE(result->status() == DownloadStatusEnum::ACTIVATED,
                     result->node()->objectName == "Mental add");
        // The first press of the key emptied the field and kept the results; this second one
        // leaves the search.
        QVERIFY(screen.controller.androidBackButtonHandler());
        QVERIFY(screen.box.view() == CourseMode::TOPIC);

        // The one pressed last waits for nothing but the files that all of its kind share.
        classroom.record(102).requireUpdate = true;
        search(screen, "mental");
        screen.press("Mental add");
        classroom.bus.run(app::StudentAreaActions::DOWNLOAD_COMMON_HTML_AND_JS);
        // Drops what the first press and the shared files led to, so that only the second press is
        // judged.
        screen.heard();
        screen.press("Mental add");
        // value(0) gives an empty string if nothing was run, so the check fails without reading
        // past the end of the list.
        QVERIFY(screen.heard().value(0).startsWith("OPEN_ACTIVITY_COMMAND 102"));

        search(screen, "nothing like it");
        QCOMPARE(screen.box.titleTxt().text(), "Nothing found. Try another word!");
        search(screen, "");
        QCOMPARE(screen.box.titleTxt().text(), "Topics");
        // With no results to keep, one press of the back key is enough to return to the topics.
        search(screen, "nothing like it");
        QVERIFY(screen.controller.androidBackButtonHandler());
        QCOMPARE(screen.box.titleTxt().text(), "Topics");
    }

    // The tasks are set before the Screen is made, because its constructor loads the class. One
    // points to an activity, the other to a test group.
    void tasksLieOverTheCourse()
    {
        Classroom classroom;
        classroom.setTask(501, 1, 102);
        classroom.setTask(502, 2, 11);
        CourseScreen screen(classroom);
        // At a sign-in the data can come before the view is told to start over.
        screen.controller.resetView();
        screen.controller.showCourseData();
        wait(screen, 500);
        QVERIFY(screen.box.view() == CourseMode::TASK_TOPIC);
        // These tasks can be played, so the panel offers no way round them; compare
        // tasksThatCannotBePlayedCanBeClosed().
        QVERIFY(!screen.box.taskBox().closeAssignTaskBtn().isVisible());
        screen.heard();
        // The topic "Adding" has a row in the course as well. The press has to land on the heading
        // in the panel, which runs no action.
        screen.press("Adding"); // a heading
        screen.press("Mental add");
        screen.press("Test");
        // The last value is the id of the task, 501 or 502, where an activity opened from the
        // course has 0.
        QCOMPARE(screen.heard(),
                 (QStringList{"OPEN_ACTIVITY_COMMAND 102 4 en_AU 1 Adding - Mental add 31 7 false 501",
                              "OPEN_GROUP_COMMAND 11 [Adding tens, Mental add] 1 Adding - Test 31 7 502"}));

        // The tasks are done, and the panel goes.
        classroom.tasks.clear();
        classroom.load();
        wait(screen, 500);
        QVERIFY(screen.box.view() == CourseMode::TOPIC);
        // Shows that the course receives presses again once the panel has slid away.
        screen.press("Shapes");
        QCOMPARE(screen.box.titleTxt().text(), "Shapes");
    }

    // The activity has no row of its own in the topic, only a place inside the test. Its task must
    // nevertheless be listed and open the activity itself, not the test.
    void tasksOnActivitiesOfTestsAloneAreListed()
    {
        using courses::GroupType::Test;
        Classroom classroom({Classroom::topic(
            1, "Adding", {Classroom::group(11, "Test", Test, {Classroom::activity(101, "Sums")})})});
        classroom.setTask(501, 1, 101);
        CourseScreen screen(classroom);
        wait(screen, 500);
        screen.heard();
        screen.press("Sums");
        QCOMPARE(screen.heard(),
                 QStringList{"OPEN_ACTIVITY_COMMAND 101 4 en_AU 1 Adding - Sums 31 7 false 501"});
    }

    void tasksThatCannotBePlayedCanBeClosed()
    {
        Classroom classroom;
        classroom.setTask(501, 1, 102);
        // Leaves 102 out of the mobile activities, so the only task has nothing that could be
        // opened. It must be set before the Screen loads the class.
        classroom.notMobile = {102};
        CourseScreen screen(classroom);
        wait(screen, 500);
        refreshDuringDownloads(screen);
        screen.heard();
        screen.press("Close");
        QCOMPARE(screen.heard(), QStringList{"LOG_USAGE Press Close Tasks Button"});
        QVERIFY(screen.box.view() == CourseMode::TASK_TOPIC); // until it has slid away
        screen.controller.showCourseData();                   // new data don't bring it back
        wait(screen, 500);
        QVERIFY(screen.box.view() == CourseMode::TOPIC);
        screen.press("Adding");
        screen.controller.showCourseData(); // nor does the way to another view and back
        QVERIFY(screen.box.view() == CourseMode::ACTIVITY);

        // Hiding what is hidden already gives the course back at once.
        screen.box.setView(CourseMode::TASK_TOPIC);
        screen.box.hideTasks();
        QVERIFY(screen.box.view() == CourseMode::ACTIVITY);
    }

    // Both panels use the same task box. The assessments are shown first, and the tasks follow
    // when these are closed.
    void assessmentsComeBeforeTasks()
    {
        const QDateTime end(QDate(2026, 3, 5), QTime(12, 0));
        Classroom classroom;
        classroom.setTask(501, 1, 102);
        // Added in the wrong order on purpose of the check: the numbers follow the end dates, so
        // "Sooner" becomes Check-up 1 with 5 March, and "Later" Check-up 2 with 7 March. The
        // descriptions don't appear in the labels.
        classroom.addAssessment("Later", end.addDays(2), false);
        classroom.addAssessment("Sooner", end, false);
        CourseScreen screen(classroom);
        wait(screen, 500);
        QCOMPARE(screen.box.taskBox().title(), "Your teacher has set you some tasks");
        QVERIFY(screen.shows("Check-up 1, open until 05 Mar 2026"));
        refreshDuringDownloads(screen);
        screen.press("Close");
        wait(screen, 500);
        QVERIFY(screen.box.view() == CourseMode::TASK_TOPIC);
        // After the close the tasks have their turn, and showing the same data again must not
        // bring the assessments back.
        screen.controller.showCourseData(); // a download has ended
        wait(screen, 500);
        QVERIFY(screen.shows("Mental add"));

        // A list that comes alone, after a new sign-in, only interrupts the tasks.
        classroom.bus.run(StudentCourseActions::UPDATE_ASSESSMENTS, classroom.assessments);
        wait(screen, 500);
        QVERIFY(screen.box.view() == CourseMode::ASSESSMENT);
        screen.press("Close");
        wait(screen, 500);
        QVERIFY(screen.box.view() == CourseMode::TASK_TOPIC);
        screen.heard();

        // New data while a panel is open.
        classroom.assessments.last()->IsHtmlReady = true;
        classroom.load();
        wait(screen, 500);
        QVERIFY(screen.box.view() == CourseMode::ASSESSMENT);
        QCOMPARE(screen.box.taskBox().title(), "You have some check-ups to do");
        screen.heard();
        screen.press("Check-up 2, open until 07 Mar 2026");
        // An assessment that isn't ready stays in the list, but a press on it runs nothing.
        QCOMPARE(screen.heard(), QStringList());
        screen.press("Check-up 1, open until 05 Mar 2026");
        // The token comes from the config that the Classroom has filled in.
        QCOMPARE(screen.heard(), QStringList{"OPEN_ASSESSMENT token"});

        // Four days after 5 March, so this one is sorted to the end as Check-up 3.
        classroom.addAssessment("Last", end.addDays(4), true);
        classroom.load();
        wait(screen, 500);
        QVERIFY(screen.shows("Check-up 3, open until 09 Mar 2026"));
    }

    // Its row cannot be pressed, so the panel must not wait for that.
    void assessmentsWithoutAnEndCanBeClosed()
    {
        Classroom classroom;
        // The empty braces make an invalid QDateTime, so the assessment is ready but has no end.
        classroom.addAssessment("Check-up", {}, true);
        CourseScreen screen(classroom);
        wait(screen, 500);
        QVERIFY(screen.box.view() == CourseMode::ASSESSMENT);
        screen.press("Close");
        wait(screen, 500);
        QVERIFY(screen.box.view() == CourseMode::TOPIC);
    }

    // The model may hold the assessments for a while yet.
    void assessmentsGoWithTheConnection()
    {
        Classroom classroom;
        classroom.setTask(501, 1, 102);
        classroom.addAssessment("Check-up", QDateTime(QDate(2026, 3, 5), QTime(12, 0)), true);
        CourseScreen screen(classroom);
        wait(screen, 500);
        QVERIFY(screen.box.view() == CourseMode::ASSESSMENT);
        // The connection goes without new data: the model has received no other list, and the view
        // has to turn to the tasks by the config alone.
        classroom.config->isOffline = true;
        screen.controller.showCourseData();
        wait(screen, 500);
        QVERIFY(screen.shows("Mental add"));
        // A second showing must not bring back the assessments that the model may still hold.
        screen.controller.showCourseData();
        wait(screen, 500);
        QVERIFY(screen.shows("Mental add"));
    }

    // The activity exists only inside a test, and the update view has to list it under its topic
    // all the same. The full list names the topic first and then its activity.
    void activitiesOfTestsAloneCanBeDownloaded()
    {
        using courses::GroupType::Test;
        Classroom classroom({Classroom::topic(
            1, "Adding", {Classroom::group(11, "Test", Test, {Classroom::activity(101, "Sums")})})});
        UpdateScreen screen(classroom);
        classroom.record(101).requireUpdate = true;
        screen.controller.showCourseData();
        screen.press("Sums");
        screen.press("Get everything");
        QCOMPARE(screen.heard(),
                 (QStringList{"DOWNLOAD_SINGLE_ACTIVITY 101 en_GB", "DOWNLOAD_FULL_LIST [Adding, Sums]"}));
    }

    void updateViewDownloadsWhatItShows()
    {
        Classroom classroom;
        UpdateScreen screen(classroom);
        // Two of the missing activities belong to "Adding", one to "Shapes". 106 lies in the
        // harder group, but is listed directly under its topic, without the group.
        for (const int id : {102, 106, 201})
            classroom.record(id).requireUpdate = true;
        screen.controller.showCourseData();
        screen.press("Adding");
        screen.press("Mental add");
        screen.press("Get everything");
        const QString all = "[Adding, Mental add, Adding hundreds, Shapes, Circles]";
        QCOMPARE(screen.heard(),
                 (QStringList{"DOWNLOAD_TOPIC_LIST " + all + " 0", "DOWNLOAD_SINGLE_ACTIVITY 102 en_GB",
                              "DOWNLOAD_FULL_LIST " + all}));
        // Beside the rows a press means the row chosen last.
        screen.pressAt({640, 700});
        QCOMPARE(screen.heard(), QStringList{"DOWNLOAD_SINGLE_ACTIVITY 102 en_GB"});

        using DownloadActions::ENABLE_DOWNLOAD_ALL_BUTTON;
        const auto& button = screen.box.updateSelected();
        classroom.bus.run(ENABLE_DOWNLOAD_ALL_BUTTON, DownloadAllStatusEnum::DOWNLOADING_ALL);
        screen.settle();
        QVERIFY(!button.isEnabled() && button.isRotating());
        // A status that the view doesn't know leaves the button as it was, here still disabled by
        // the download of everything.
        classroom.bus.run(ENABLE_DOWNLOAD_ALL_BUTTON, QString("something else"));
        QVERIFY(!button.isEnabled());
        classroom.bus.run(ENABLE_DOWNLOAD_ALL_BUTTON, DownloadAllStatusEnum::HAS_REMAINING);
        screen.settle();
        QVERIFY(button.isEnabled() && !button.isRotating());
    }
};

// Supplies main() and runs the private slots as tests. The .moc file has to be included below
// because the class with Q_OBJECT is defined in a .cpp file.
QTEST_MAIN(CourseViewTest)
#include "CourseViewTest.moc"
