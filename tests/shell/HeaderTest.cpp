/*
 * Drives the header of a running Program by taps and bus actions, and reads the outcome from the
 * tree of display objects, from the configured button list and from program.ran, which collects
 * the names of the actions that were run. A test signs in first and often clears program.ran, so
 * that only the effects of the step in question are left. Taps go through the stage by position,
 * so something lying above an object can take them. FakeCourses decides which classes a sign-in
 * brings and therefore has to be set before it.
 */
#include "app/actions/FlurryActions.h"
#include "app/actions/TestActions.h"
#include "app/models/ConfigurationKeyEnum.h"
#include "platform/display/Cover.h"
#include "shell/Program.h"

#include <QSignalSpy>
#include <QTest>

// The header as a student uses it.
class HeaderTest : public QObject
{
    Q_OBJECT

private:
    // Goes through the whole tree below the header and passes over hidden buttons. Null means that
    // no visible button has this name, which some tests use as proof that a button is gone. If two
    // had the same name, the one visited last would be returned.
    static HeaderItemRenderer* buttonOf(Program& program, const QString& id)
    {
        HeaderItemRenderer* found = nullptr;
        const std::function<void(display::DisplayObject&)> search = [&](display::DisplayObject& object) {
            auto* button = dynamic_cast<HeaderItemRenderer*>(&object);
            if (button && button->isVisible() && button->name() == id)
                found = button;
            for (display::DisplayObject* child : object.children())
                search(*child);
        };
        search(program.header());
        return found;
    }

    // Looks at direct children only and returns the first of the type, hidden or not. Where it
    // matters whether the part can be seen, the caller has to ask isVisible as well.
    template <typename Type>
    static Type* partOf(display::DisplayObject& object)
    {
        for (display::DisplayObject* child : object.children()) {
            if (auto* part = dynamic_cast<Type*>(child))
                return part;
        }
        return nullptr;
    }

    // Aims at the object's centre in stage coordinates, so the object must already have its place
    // and size. The events are processed afterwards to let anything queued by the press run before
    // the test looks at the result.
    static void tap(Program& program, display::DisplayObject& object)
    {
        const QPointF middle = object.boundsIn(program.stage).center();
        program.stage.pointer().press(middle);
        program.stage.pointer().release(middle);
        QCoreApplication::processEvents();
    }

    // Returns the entry of the current list itself. A later sign-in brings new buttons, so a
    // reference should not be kept across one; look the entry up again instead.
    static app::HeaderButtonInfo& infoOf(Program& program, const QString& id)
    {
        for (const auto& info : program.root->core().config.headerButtonList()) {
            if (info->id == id)
                return *info;
        }
        qFatal("There is no such button.");
    }

    // The live match button is there without this address too, but it opens a view only when the
    // address is configured.
    static void offerLiveMatch(Program& program)
    {
        const auto values = std::make_shared<app::ConfigurationVO>();
        values->setField(app::ConfigurationKeyEnum::HTML_QUORRA_URL, "https://match.test/");
        program.bus().run(SharedActions::UPDATE_CONFIG, values);
    }

private slots:
    // Without network the outcome depends on both the button and the user: the same press on
    // updateBtn gives mia SWITCH_VIEW and gives SSO LOST_CONNECTION_MSG. A press on the view
    // already shown leads to CLASS_CHANGED instead of SWITCH_VIEW.
    void press_data()
    {
        QTest::addColumn<QString>("button");
        QTest::addColumn<bool>("isOffline");
        QTest::addColumn<bool>("hasNetwork");
        QTest::addColumn<QString>("user");
        QTest::addColumn<QString>("action"); // that follows the report of the press
        QTest::newRow("another view") << "updateBtn" << false << true << "mia"
                                      << "SWITCH_VIEW";
        QTest::newRow("view shown") << "courseBtn" << false << true << "mia"
                                    << "CLASS_CHANGED";
        QTest::newRow("view shown, sso without network") << "courseBtn" << false << false << "SSO"
                                                         << "LOST_CONNECTION_MSG";
        QTest::newRow("points") << "progressReportBtn" << false << true << "mia"
                                << "SHOW_PROGRESS_REPORT_MSG";
        QTest::newRow("live match") << "quorraBtn" << false << true << "mia"
                                    << "SWITCH_VIEW";
        QTest::newRow("live match offline") << "quorraBtn" << true << true << "mia"
                                            << "SHOW_QUORRA_OFFLINE_MSG";
        QTest::newRow("live match without network") << "quorraBtn" << false << false << "mia"
                                                    << "LOST_CONNECTION_MSG";
        QTest::newRow("updates without network") << "updateBtn" << false << false << "mia"
                                                 << "SWITCH_VIEW";
        QTest::newRow("updates, sso without network") << "updateBtn" << false << false << "SSO"
                                                      << "LOST_CONNECTION_MSG";
    }
    void press()
    {
        QFETCH(QString, button);
        QFETCH(bool, isOffline);
        QFETCH(bool, hasNetwork);
        QFETCH(QString, user);
        Program program;
        offerLiveMatch(program);
        program.signIn(isOffline, user);
        // The network is lost only after the sign-in. The list is emptied before the signal, so
        // that whoever answers it finds no interface.
        if (!hasNetwork) {
            program.device.givenInterfaces.clear();
            emit program.device.networkChanged();
        }
        program.ran.clear();
        tap(program, *buttonOf(program, button));
        // The report and the sound are taken out, so that the first name left is the action that
        // decides the row. From LOG_USAGE, SWITCH_VIEW remains SWITCH_VIEW. If nothing is left,
        // value(0) is an empty string and the comparison fails in the normal way.
        program.ran.removeAll("LOG_USAGE");
        program.ran.removeAll("STOP_PLAY_SOUND");
        QTEST(program.ran.value(0), "action");
    }

    void withoutAMatchItsButtonOpensNothing()
    {
        Program program;
        program.signIn();
        program.ran.clear();
        tap(program, *buttonOf(program, "quorraBtn"));
        QVERIFY(!program.ran.contains("SWITCH_VIEW"));
        // A press that opens nothing must not move the highlight either.
        QVERIFY(buttonOf(program, "courseBtn")->isSelected());
    }

    void lockedButton()
    {
        Program program;
        program.signIn();
        program.bus().run(HeaderActions::LOCK_HEADER, true);
        program.settle();
        program.ran.clear();
        tap(program, *buttonOf(program, "quorraBtn"));
        // The exact list matters: a locked button still reports the press, but nothing else may
        // follow it.
        QCOMPARE(program.ran, QStringList{"LOG_USAGE"});
        QVERIFY(!buttonOf(program, "quorraBtn")->isSelected());
        // An Image among the button's direct children marks the lock. It has to be gone right
        // after unlocking, with no settle in between.
        QVERIFY(partOf<controls::Image>(*buttonOf(program, "quorraBtn")));
        QVERIFY(buttonOf(program, "courseBtn")->isSelected());
        program.bus().run(HeaderActions::LOCK_HEADER, false);
        QVERIFY(!partOf<controls::Image>(*buttonOf(program, "quorraBtn")));
    }

    void theLockLeavesThePointsToBeRead()
    {
        Program program;
        program.signIn();
        program.bus().run(HeaderActions::UPDATE_HEADER_POINT, 1250);
        program.settle();
        auto& button = *buttonOf(program, "progressReportBtn");
        const auto& children = button.children();
        // The points are one of several children of the button, so their label is found by its
        // text.
        const auto points = std::ranges::find_if(children, [](const auto* child) {
            const auto* label = dynamic_cast<const controls::Label*>(child);
            return label && label->text() == "1250";
        });
        QVERIFY(points != children.end());
        // The rectangle is taken once, in the button's own coordinates, and used for both
        // snapshots, so that equal positions in them show the same spot.
        const QRectF place = (*points)->boundsIn(button);
        const QImage open = button.snapshot(place);
        program.bus().run(HeaderActions::LOCK_HEADER, true);
        program.settle();
        QVERIFY(partOf<controls::Image>(button));
        const QImage locked = button.snapshot(place);
        // Goes through the pixels row by row: in a picture 40 wide, i = 85 is x = 5, y = 2.
        // Lightness runs from 0 to 255, and the lock may change it by at most 9 at each pixel, so
        // the digits keep their contrast.
        for (int i = 0; i < open.width() * open.height(); ++i) {
            const QPoint pixel(i % open.width(), i / open.width());
            const int change = locked.pixelColor(pixel).lightness() - open.pixelColor(pixel).lightness();
            QVERIFY(std::abs(change) < 10);
        }
    }

    void aTouchThatClosesTheSignOutBoxDoesNothingElse()
    {
        Program program;
        program.signIn();
        program.bus().run(app::HeaderActions::SHOW_LOGOUT);
        program.settle();
        // The same place is tapped twice. The first tap is used up by closing the box, so no
        // SWITCH_VIEW may follow; the second reaches the button and must switch the view.
        for (const bool isClosed : {false, true}) {
            program.ran.clear();
            tap(program, *buttonOf(program, "updateBtn"));
            QCOMPARE(program.ran.contains("SWITCH_VIEW"), isClosed);
        }
        // What comes up over the question is answered at once.
        program.bus().run(app::HeaderActions::SHOW_LOGOUT);
        // This container joins the stage after the box and so lies above it. The Cover is made
        // before the button, which keeps the button on top where the tap can reach it.
        auto& message = program.stage.make();
        message.make<display::Cover>();
        auto& answer = message.make<controls::Button>("Yes");
        program.settle();
        QSignalSpy presses(&answer, &controls::Button::pressed);
        tap(program, answer);
        // One tap must be enough: if the box below used it up for closing, the count would be 0.
        QCOMPARE(presses.size(), 1);
    }

    void highlightFollowsTheView()
    {
        Program program;
        program.signIn();
        tap(program, *buttonOf(program, "updateBtn"));
        QVERIFY(buttonOf(program, "updateBtn")->isSelected());
        // Somebody else goes back, and the student presses the same button again.
        program.bus().run(SharedActions::SWITCH_VIEW, ViewTypeEnum::COURSE);
        // The header did not cause this change and has to follow it. If it still took updateBtn
        // for the current one, the next press would count as a press on the view already shown,
        // and no SWITCH_VIEW would come.
        QVERIFY(buttonOf(program, "courseBtn")->isSelected());
        program.ran.clear();
        tap(program, *buttonOf(program, "updateBtn"));
        QVERIFY(program.ran.contains("SWITCH_VIEW"));
    }

    // The student's data come once more while the dictionary is open, now without its button.
    void activitiesLeadOutOfADictionaryThatIsSwitchedOff()
    {
        Program program;
        program.signIn();
        program.bus().run(HeaderActions::SET_HEADER_BUTTONS, app::makeHeaderButtons(false, true));
        program.settle();
        tap(program, *buttonOf(program, "conceptSearchBtn"));
        // This sign-in replaces the buttons while the dictionary's view is still open, so the
        // button that belongs to the current view is gone. The press on courseBtn must
        // nevertheless count as a change of view.
        program.signIn();
        QVERIFY(!buttonOf(program, "conceptSearchBtn"));
        program.ran.clear();
        tap(program, *buttonOf(program, "courseBtn"));
        QVERIFY(program.ran.contains("SWITCH_VIEW"));
        QVERIFY(buttonOf(program, "courseBtn")->isSelected());
    }

    // With positive, 12 gets a badge, while 0 does not, nor does a value that is not a number,
    // which compares false with everything. With all, or with no condition, even 0 is shown. The
    // text has no decimals: 12.0 becomes 12.
    void badge_data()
    {
        QTest::addColumn<QString>("condition");
        QTest::addColumn<double>("value");
        QTest::addColumn<QString>("badge");
        QTest::newRow("positive 12") << "positive" << 12.0 << "12";
        QTest::newRow("positive 0") << "positive" << 0.0 << "";
        QTest::newRow("positive, not a number") << "positive" << qQNaN() << "";
        QTest::newRow("all 0") << "all" << 0.0 << "0";
        QTest::newRow("negative") << "negative" << -2.0 << "";
        QTest::newRow("no condition") << "" << 0.0 << "0";
    }
    void badge()
    {
        QFETCH(QString, condition);
        QFETCH(double, value);
        // The result is optional. Here no value and an empty text count as the same thing, namely
        // no badge.
        QTEST(badgeOf({.id = {},
                       .label = {},
                       .styleName = {},
                       .viewEnum = {},
                       .badgeDisplayCondition = condition,
                       .badgeValue = value})
                  .value_or(QString()),
              "badge");
    }

    void pointsAndUpdates()
    {
        Program program;
        program.signIn();
        // Sends a number over the bus and reads back the text that the button's entry holds
        // afterwards: 120 gives "120", while -5 is raised to "0".
        const auto points = [&](double value) {
            program.bus().run(HeaderActions::UPDATE_HEADER_POINT, value);
            return infoOf(program, "progressReportBtn").labelMessage;
        };
        QCOMPARE(points(0), "0");
        QCOMPARE(points(120), "120");
        QCOMPARE(points(-5), "0");
        program.bus().run(HeaderActions::UPDATE_HEADER_DOWNLOAD, 3);
        QCOMPARE(partOf<controls::ButtonBadge>(*buttonOf(program, "updateBtn"))->label(), "3");
        // The student's data come once more, with new buttons.
        points(120);
        // The new buttons must take over the 3 and the 120 from the old ones, because neither
        // number is sent again after this sign-in.
        program.signIn();
        QCOMPARE(partOf<controls::ButtonBadge>(*buttonOf(program, "updateBtn"))->label(), "3");
        QCOMPARE(infoOf(program, "progressReportBtn").labelMessage, "120");
        program.bus().run(SharedActions::SWITCH_TO_OFFLINE, true);
        // A value that is not a number gives a single space, so it cannot be mistaken for zero
        // points.
        QCOMPARE(points(qQNaN()), " ");
    }

    // Whoever signs in next sees nothing of the one before, not even while their own data are missing.
    void nextStudent()
    {
        Program program;
        program.signIn();
        program.bus().run(HeaderActions::UPDATE_HEADER_POINT, 120);
        program.bus().run(HeaderActions::UPDATE_HEADER_DOWNLOAD, 3);
        program.bus().run(SharedActions::LOG_OFF);
        // With no answer for Tom there are no data of his own to cover up what was left behind, so
        // leftovers of Mia's would still be seen.
        FakeCourses::answer = FakeCourses::Answer::None;
        program.signIn(false, "tom");
        program.bus().run(HeaderActions::SHOW_HEADER);
        program.settle();
        QVERIFY(!program.header().getSelectedClass());
        QVERIFY(!buttonOf(program, "progressReportBtn"));
        const QStringList shownBefore{"Mia Novak", "Willow Street", "3 Blue"};
        // A hidden object passes together with everything below it. A visible one fails if its own
        // text is among the three, or if one of its children fails.
        const std::function<bool(display::DisplayObject&)> isClean = [&](display::DisplayObject& object) {
            const auto* label = dynamic_cast<controls::Label*>(&object);
            return !object.isVisible() ||
                   ((!label || !shownBefore.contains(label->text())) &&
                    std::ranges::all_of(object.children(), [&](auto* child) { return isClean(*child); }));
        };
        QVERIFY(isClean(program.header()));
        // The counter-check: with Mia's name put back the search has to fail, which shows that it
        // can find such a label at all.
        program.bus().run("showHeader", {true, "Mia Novak", "Willow Street"});
        QVERIFY(!isClean(program.header()));
    }

    void changeClass()
    {
        Program program;
        program.signIn();
        auto& selector = *partOf<CallOutComboBox>(program.header());
        tap(program, selector);
        QVERIFY(selector.isOpen());
        program.settle();
        // Two heights below the selector's centre lies the second row of the open list, here Maths
        // club. The press is sent by hand because tap can only aim at the centre of an object.
        const QPointF second = selector.boundsIn(program.stage).center() + QPointF(0, 2 * selector.height());
        program.ran.clear();
        program.stage.pointer().press(second);
        program.stage.pointer().release(second);
        QVERIFY(!selector.isOpen());
        QCOMPARE(program.header().getSelectedClass()->ClassroomName, "Maths club");
        // The report comes first and the change of class directly after it. SWITCH_CLASS only has
        // to appear somewhere later.
        QCOMPARE(program.ran.first(2), QStringList({"LOG_USAGE", "CLASS_CHANGED"}));
        QVERIFY(program.ran.contains("SWITCH_CLASS"));
    }

    // Whoever had the tablet before may have opened a list of other classes.
    void theListIsAsWideAsItsClassesNeed()
    {
        Program program;
        // Signs in with the given classes, opens the list and measures it. The second tap and its
        // settle close the list completely, so that the next call starts from a closed one.
        const auto widthFor = [&](const QStringList& classes) {
            FakeCourses::classNames = classes;
            program.signIn();
            auto& selector = *partOf<CallOutComboBox>(program.header());
            tap(program, selector);
            program.settle();
            const double width = partOf<controls::Callout>(program.stage)->width();
            tap(program, selector);
            program.settle();
            return width;
        };
        const double width = widthFor({"3 Blue", "Maths club"});
        QVERIFY(widthFor({"3 Blue", "Mathematics 5B"}) > width);
        // The first classes once more, now after a wider list. A width kept from Mathematics 5B
        // would be too large here.
        QCOMPARE(widthFor({"3 Blue", "Maths club"}), width);
    }

    void pressTheSelectorTwice()
    {
        Program program;
        program.signIn();
        auto& selector = *partOf<CallOutComboBox>(program.header());
        tap(program, selector);
        // Comes without a settle after the first tap, before the opening has been given time to
        // finish, and must still close the list. isOpen stays true while the list rolls up and
        // turns false only once that has ended.
        tap(program, selector);
        QVERIFY(selector.isOpen()); // rolling up
        program.settle();
        QVERIFY(!selector.isOpen());
    }

    void changeClassOffline()
    {
        Program program;
        program.signIn(true);
        auto& selector = *partOf<CallOutComboBox>(program.header());
        program.ran.clear();
        tap(program, selector);
        QVERIFY(!selector.isOpen());
        // Offline the press is still reported, but a message takes the place of the list.
        // Comparing the whole list of actions also rules out a change of class.
        QCOMPARE(program.ran, QStringList({"LOG_USAGE", "CHANGE_CLASS_OFFLINE"}));
    }

    void oneClass()
    {
        Program program;
        FakeCourses::classNames = {"3 Blue"};
        program.signIn();
        // With a single class there is nothing to choose. The selector is hidden but stays in the
        // tree, and the class counts as selected all the same.
        QVERIFY(!partOf<CallOutComboBox>(program.header())->isVisible());
        QCOMPARE(program.header().getSelectedClass()->ClassroomName, "3 Blue");
    }

    void takenOutOfAllClasses()
    {
        Program program;
        program.signIn();
        QVERIFY(partOf<CallOutComboBox>(program.header())->isVisible());
        // Run without arguments, this must not be taken for a header without classes.
        program.bus().run(HeaderActions::SHOW_HEADER); // back from an activity
        QVERIFY(partOf<CallOutComboBox>(program.header())->isVisible());
        FakeCourses::classNames = {};
        // Signing in again with an empty list must clear both the selector and the selected class,
        // not keep those of the first sign-in.
        program.signIn();
        QVERIFY(!partOf<CallOutComboBox>(program.header())->isVisible());
        QVERIFY(!program.header().getSelectedClass());
    }

    void namesAreCutOnlyWhereThereIsNoRoom_data()
    {
        QTest::addColumn<QStringList>("classes");
        QTest::addColumn<QString>("name");
        QTest::addColumn<bool>("isCut");
        QTest::addColumn<bool>("isClassCut");
        // Ninety characters, too long for the header even with only one class beside the name.
        const QString longest = QString("Alexandra ").repeated(9);
        const QStringList two{"3 Blue", "Maths club"};
        QTest::newRow("one class") << QStringList{"3 Blue"} << "Alexandra Papadopoulou" << false << false;
        QTest::newRow("one class, no room") << QStringList{"3 Blue"} << longest << true << false;
        QTest::newRow("two classes") << two << "Alexandra Novak" << false << false;
        QTest::newRow("two classes, no room") << two << longest << true << false;
        // The student is the same as before: only the classes have changed.
        QTest::newRow("longer classes")
            << QStringList{"3 Blue", "Mathematics 5B"} << "Mia Novak" << false << false;
        QTest::newRow("longest classes") << QStringList{"3 Blue", longest} << "Mia Novak" << false << true;
    }
    void namesAreCutOnlyWhereThereIsNoRoom()
    {
        QFETCH(QStringList, classes);
        QFETCH(QString, name);
        Program program;
        program.signIn();
        MobileHeaderBox::Classes records;
        for (const QString& each : classes) {
            records.append(std::make_shared<app::wire::MobileStudentClassroomCourse>());
            records.last()->ClassroomName = each;
        }
        // The last argument selects a class by its index, here the last one: 1 for two classes, 0
        // for one. That is why classes.last() is the text looked for below.
        program.bus().run(HeaderActions::SHOW_HEADER, true, name, QString("Willow Street"), QString(),
                          records, int(classes.size()) - 1);
        program.settle();
        const controls::Label* label = nullptr;
        const controls::Label* classLabel = nullptr;
        // Visits hidden objects as well and keeps the last label with a matching text. The name
        // and the selected class must therefore differ in each row, and both must be found, since
        // they are used without a check.
        const std::function<void(const display::DisplayObject&)> search = [&](const auto& object) {
            const auto* found = dynamic_cast<const controls::Label*>(&object);
            label = found && found->text() == name ? found : label;
            classLabel = found && found->text() == classes.last() ? found : classLabel;
            std::ranges::for_each(object.children(), [&](const auto* child) { search(*child); });
        };
        search(program.header());
        QTEST(label->isTruncated(), "isCut");
        QTEST(classLabel->isTruncated(), "isClassCut");
        // Whatever stands in the header does so beside the others.
        double end = 0;
        // Relies on the children being in order from left to right. A part at x = 10 with width
        // 100 moves end to 110, so the next may not begin before 110. Parts outside the layout are
        // passed over, as they take no room in the row.
        for (const auto* part : program.header().children()) {
            if (!part->isVisible() || !part->includeInLayout())
                continue;
            QVERIFY(part->x() >= end);
            end = part->x() + part->width();
        }
        QVERIFY(end <= program.header().width());
        // The classes belong to the name.
        const auto& selector = *partOf<CallOutComboBox>(program.header());
        // A label may be wider than its text, so the smaller width tells where the text ends. A
        // text of 80 in a label of 200 puts the selector at 80 plus the gap; a text of 400 cut to
        // 150 puts it at 150 plus the gap.
        const double nameWidth = std::min(label->width(), label->preferredSize().width());
        if (selector.isVisible()) {
            QCOMPARE(selector.x(), label->container()->x() + nameWidth + program.header().gap());
            QVERIFY(selector.width() >= program.header().styleNumber("classSelectorWidth"));
        }
    }

    // The status follows from the chosen mode and the network together. With a network, working
    // offline gives READY_ONLINE; without one, both modes give OFFLINE. Only ONLINE offers the way
    // to offline, the other states offer the way back.
    void connection_data()
    {
        QTest::addColumn<bool>("isOffline");
        QTest::addColumn<bool>("hasNetwork");
        QTest::addColumn<QString>("status");
        QTest::addColumn<QString>("offer");
        QTest::newRow("online") << false << true << ConnectionStatusButton::ONLINE << "SHOW_TO_OFFLINE_MSG";
        QTest::newRow("could go online")
            << true << true << ConnectionStatusButton::READY_ONLINE << "SHOW_TO_ONLINE_MSG";
        QTest::newRow("offline") << true << false << ConnectionStatusButton::OFFLINE << "SHOW_TO_ONLINE_MSG";
        QTest::newRow("lost") << false << false << ConnectionStatusButton::OFFLINE << "SHOW_TO_ONLINE_MSG";
    }
    void connection()
    {
        QFETCH(bool, isOffline);
        QFETCH(bool, hasNetwork);
        Program program;
        program.signIn(isOffline);
        if (!hasNetwork)
            program.device.givenInterfaces.clear();
        // Sent in each row, even where the network is still there, so that the status is worked
        // out from the current interfaces.
        emit program.device.networkChanged();
        auto& indicator = *partOf<ConnectionStatusButton>(program.header());
        QTEST(indicator.indicatorStatus(), "status");
        tap(program, indicator);
        QTEST(program.ran.last(), "offer");
    }

    void testersPressByName()
    {
        // Only the version text differs between the two rounds. With "1.2 QA" both test actions
        // take effect; with "1.2" they must leave the highlight and the connection alone.
        for (const bool isQA : {true, false}) {
            Program program(isQA ? "1.2 QA" : "1.2");
            program.signIn();
            program.bus().run(TestActions::TEST_HEADER_CLICK, ViewTypeEnum::DOWNLOAD);
            program.settle();
            QCOMPARE(buttonOf(program, "updateBtn")->isSelected(), isQA);
            program.bus().run(TestActions::TEST_CHANGE_CONNECTION);
            QCOMPARE(program.ran.contains("SHOW_TO_OFFLINE_MSG"), isQA);
        }
    }
};

QTEST_MAIN(HeaderTest)
#include "HeaderTest.moc"
