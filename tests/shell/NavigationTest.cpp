/*
 * Drives the shell through sign-ins, view switches, the back key, faults and changes between
 * online and offline, and checks which actions follow. Each test builds its own Program, runs
 * actions on its bus and then looks at two records: program.ran, the actions seen on that bus, and
 * asked, the calls that reached the fakes. Both keep growing, so a test clears them right before
 * the step it examines. Time moves only when the clock is advanced or settle() runs, so a check
 * before settle() covers what happens at once and one after it covers delayed work. Slots that end
 * in _data supply the rows for the slot of the same name.
 */
#include "app/actions/ActivityCommanderEnum.h"
#include "app/actions/MessageActions.h"
#include "app/communication/ErrorCode.h"
#include "shell/Program.h"
#include "storage/SynchronizeActions.h"

#include <QTest>

namespace View = ViewTypeEnum;
namespace Shared = SharedActions;

// The root of the program: views, sessions and faults.
class NavigationTest : public QObject
{
    Q_OBJECT

private:
    // The list comes in by value, so the caller's record stays whole and can be filtered again.
    // What is left keeps its order, which the exact comparisons depend on.
    static QStringList without(QStringList actions, const QStringList& names)
    {
        actions.removeIf([&](const QString& name) { return names.contains(name); });
        return actions;
    }

    // Usage reports aside.
    static QStringList traffic(const Program& program)
    {
        // An exact comparison would otherwise depend on where these reports happen to fall. Tests
        // that merely look for one action can read program.ran directly.
        return without(program.ran, {"LOG_PERIOD", "LOG_USAGE"});
    }

    // The part that online and offline sign-ins have in common, kept in one place so that both
    // tests demand the same actions in the same order. SET_HEADER_BUTTONS and
    // UPDATE_HEADER_HIGHLIGHT are in it twice: once as the area opens and once more after the data
    // have come.
    static const QStringList& areaOpens()
    {
        static const QStringList actions{"SET_HEADER_BUTTONS", "SWITCH_TO_OFFLINE", "UPDATE_HEADER_HIGHLIGHT",
                                         "RESET_QUORRA", "HIDE_CONCEPT_SEARCH", "SET_DEFAULT_BACKGROUND",
                                         // The student's data arrive.
                                         "UPDATE_MENU_ITEMS", "GET_HEADER_RESULT_ACTION",
                                         "SET_HEADER_BUTTONS", "UPDATE_HEADER_HIGHLIGHT", "SHOW_HEADER",
                                         "SHOW_NOTIFICATION", "INIT_CLASS_DATA_READY", "VIEW_COMPLETE",
                                         "RETRIEVE_DEFAULT_CLASS", "SHOW_THEME",
                                         // Once all boxes are in place.
                                         "SHOW_CURRENT_VIEW_CONTENT"};
        return actions;
    }

private slots:
    // QtTest calls this after each test function and each data row, even if a failed check left
    // the test early. The flag is static, so a test that raises it would otherwise change the
    // tests after it.
    void cleanup() { LogMessage::qaEnvironment = false; }

    void onlineSignIn()
    {
        Program program;
        program.signIn();
        // The first two actions are run by signIn() itself, the rest follow from them. Online, the
        // token is passed on and the synchronisation completes before the area opens.
        QCOMPARE(traffic(program),
                 QStringList({"SWITCH_TO_OFFLINE", "LOGIN_SUCCESS_HANDLER", "UPDATE_USER_TOKEN",
                              "START_SYNC_OFFLINE_DATA", "SYNC_DATA_COMPLETE_ACTION"}) +
                     areaOpens());
        QVERIFY(asked.contains("course.show"));
        QCOMPARE(program.root->studentViewType(), View::COURSE);
        // At 0 the header has slid all the way in. It is negative while an activity has the
        // screen.
        QCOMPARE(program.header().y(), 0);
    }

    void offlineSignIn()
    {
        Program program;
        program.signIn(true);
        // Offline there is neither a token to update nor a synchronisation to wait for; the
        // offline timeout starts instead, and the area opens just as it does online.
        QCOMPARE(traffic(program),
                 QStringList({"SWITCH_TO_OFFLINE", "LOGIN_SUCCESS_HANDLER", "ENABLE_OFFLINE_TIMEOUT"}) +
                     areaOpens());
    }

    void noticesOfAnotherStudent()
    {
        Program program;
        // Tom signs in online, then mia and tom offline on the same device. Mia must not be shown
        // a notice, while tom must be shown his again.
        program.signIn(false, "tom");
        program.bus().run(Shared::LOG_OFF);
        program.ran.clear();
        program.signIn(true, "mia");
        QVERIFY(!program.ran.contains("SHOW_NOTIFICATION"));
        program.bus().run(Shared::LOG_OFF);
        program.signIn(true, "tom");
        // The record was not cleared before this sign-in, but the check on mia has shown that the
        // action was not in it yet.
        QVERIFY(program.ran.contains("SHOW_NOTIFICATION"));
    }

    void signOutWhileAnOfflineSignInOpens()
    {
        Program program;
        program.root->core().config.devicePref()->setPreference("default", "mia");
        // Run directly, because signIn() would settle and so finish the opening that this test
        // wants to interrupt.
        program.bus().run(Shared::LOGIN_SUCCESS_HANDLER, true, QString("mia"), QString(), false);
        program.clock.advance(199);
        program.bus().run(Shared::LOG_OFF);
        // Gives any delayed step of the interrupted sign-in 3000 ms more to fire. None of them may
        // bring the student area back over the login.
        program.settle();
        QVERIFY(program.view->isLogin());
    }

    void signOut()
    {
        Program program;
        program.signIn();
        // Opens the live match, an assessment and the single sign-on page, so that the sign-out
        // has something to close in each place. Concept search is not opened and therefore does
        // not appear among the calls expected below.
        program.bus().run(Shared::SWITCH_VIEW, View::QUORRA);
        program.bus().run(Shared::OPEN_ASSESSMENT, std::make_shared<wire::EmberwingScheduledChallengeInfo>(),
                          QString());
        program.bus().run(Shared::OPEN_SSO_LOGIN_VIEW, QString(), QVariant(), false, QRectF());
        program.ran.clear();
        asked.clear();

        program.bus().run(Shared::LOG_OFF);
        QCOMPARE(traffic(program),
                 QStringList({"LOG_OFF", "HIDE_LOGOUT", "PLAY_SOUND", "HIDE_HEADER", "SET_BACKGROUND"}));
        // Compared before settle(), so all of this has to happen within LOG_OFF itself. The order
        // counts: components and pages are closed first, and the login is hidden and reset before
        // it is shown.
        QCOMPARE(asked, QStringList({"quorra.cleanUp", "player.cleanUp", "sso.close", "assessment.close",
                                     "browser.cleanUp", "messages.cleanUp", "login.hide", "login.reset",
                                     "login.show"}));
        QCOMPARE(program.browser.student, 2); // nothing of the first one's pages is left
        program.settle();
        QVERIFY(program.view->isLogin());
        // The first student left from the live match; the next one must begin at the course view
        // all the same.
        program.signIn(false, "tom");
        QCOMPARE(program.root->studentViewType(), View::COURSE);
    }

    // A handler of something that the sign-out takes away.
    void signOutFromWithinTheStudentArea()
    {
        Program program;
        program.signIn();
        const int owner = 0;
        // The handler carries on after LOG_OFF has returned and still asks the header for its
        // class. The sign-out must therefore keep the header alive until the running action is
        // over; destroying it at once would turn the second call into a use of freed memory.
        program.bus().registerAction("DEEP", &owner, [&](const QVariantList&) {
            program.bus().run(Shared::LOG_OFF);
            program.header().getSelectedClass();
        });
        program.bus().run("DEEP");
        program.settle();
        QVERIFY(program.view->isLogin());
    }

    void pendingSwitch_data()
    {
        // The requests are run in order. The second column is the view still waiting after the
        // last of them, empty if none is.
        QTest::addColumn<QStringList>("requests");
        QTest::addColumn<QString>("pending");
        QTest::newRow("another view") << QStringList{"download"} << "download";
        // The first request holds its place: download stays pending and problem_solving does not
        // replace it.
        QTest::newRow("one while another is pending")
            << QStringList{"download", "problem_solving"} << "download";
        QTest::newRow("the same view again") << QStringList{"course"} << "";
        QTest::newRow("live match") << QStringList{"quorra"} << "";
        QTest::newRow("dictionary") << QStringList{"concept_search"} << "";
        QTest::newRow("completed") << QStringList{"download", "VIEW_COMPLETE"} << "";
        QTest::newRow("class changed") << QStringList{"download", "CLASS_CHANGED"} << "";
        QTest::newRow("login") << QStringList{"download", "login"} << "";
    }
    void pendingSwitch()
    {
        QFETCH(QStringList, requests);
        Program program;
        program.signIn();
        program.bus().run(Shared::SWITCH_VIEW, View::COURSE);
        // Nobody reports the end of a switch.
        program.bus().clear(program.view->studentContent());
        // The area has a commander of its own, so it is cut off as well. A switch then stays
        // pending until the row itself sends an action that ends it. The lookup relies on the area
        // being the first child of the content.
        const auto area = program.view->studentContent()->children().first();
        dynamic_cast<StudentNavigatorView*>(area)->setCommander(nullptr);
        for (const QString& request : requests) {
            // These two words are actions in their own right, the others are views to switch to.
            // For "completed" this means that download becomes pending in the first round and the
            // second round ends it, which leaves an empty name.
            if (request == "VIEW_COMPLETE" || request == "CLASS_CHANGED")
                program.bus().run(request);
            else
                program.bus().run(Shared::SWITCH_VIEW, request);
        }
        QTEST(program.root->pendingView(), "pending");
    }

    void assessmentLeadsBackToWhereItBegan()
    {
        Program program;
        program.signIn();
        program.bus().run(Shared::SWITCH_VIEW, View::DOWNLOAD);
        program.settle();
        // Cleared once the switch has settled, so RESET_CLASS_DATA can come from closing the
        // assessment and from nothing before it.
        program.ran.clear();
        program.bus().run(Shared::CLOSE_ASSESSMENT);
        program.settle();
        QVERIFY(program.ran.contains("RESET_CLASS_DATA"));
        QCOMPARE(program.root->studentViewType(), View::DOWNLOAD);
    }

    // Only an activity on the screen hears that the application comes and goes.
    void activityRests()
    {
        Program program;
        program.signIn();
        // The course view is on the screen here, so the call must go no further. As it leaves no
        // ACTIVATE_ACTIVITY in the record, nothing has to be cleared before the second call.
        program.bus().run(StudentAreaActions::ACTIVATE_STUDENT, false);
        QVERIFY(!program.ran.contains("ACTIVATE_ACTIVITY"));
        program.bus().run(StudentAreaActions::CHANGE_SELECTED_VIEW, View::ACTIVITY);
        program.settle();
        program.bus().run(StudentAreaActions::ACTIVATE_STUDENT, false);
        QVERIFY(program.ran.contains("ACTIVATE_ACTIVITY"));
    }

    void backKey_data()
    {
        QTest::addColumn<QString>("view");
        // The complete traffic of one key press in its order, not just actions that have to be
        // among it.
        QTest::addColumn<QStringList>("actions");
        QTest::newRow("topics") << "course" << QStringList{"SHOW_LOGOUT", "PLAY_SOUND"};
        QTest::newRow("activity") << "activity" << QStringList{"ACTIVITY_BACK"};
        QTest::newRow("live match") << "quorra" << QStringList{"QUORRA_BACK_HANDLER"};
        // Here the key goes back by way of a regular view switch, so the row lists all that such a
        // switch runs at once.
        QTest::newRow("update") << "download"
                                << QStringList{
                                       "SWITCH_VIEW",         "UPDATE_HEADER_HIGHLIGHT", "RESET_QUORRA",
                                       "HIDE_CONCEPT_SEARCH", "CHANGE_SELECTED_VIEW",    "VIEW_COMPLETE",
                                       "SHOW_THEME"};
    }
    void backKey()
    {
        QFETCH(QString, view);
        Program program;
        program.signIn();
        // Rows other than the topics request the download view first and then change to their own
        // view, with no settling in between.
        if (view != View::COURSE)
            program.bus().run(Shared::SWITCH_VIEW, View::DOWNLOAD);
        program.bus().run(StudentAreaActions::CHANGE_SELECTED_VIEW, view);
        program.settle();
        program.ran.clear();
        program.root->androidBackButtonHandler();
        // Read without settle(), so the comparison covers just what the key sets off immediately.
        QTEST(traffic(program), "actions");
    }

    // The first press has closed the activity, and the header is on its way back.
    void backKeyPressedTwice_data()
    {
        QTest::addColumn<int>("milliseconds");
        QTest::newRow("at once") << 0;
        QTest::newRow("while the header slides in") << 100;
    }
    void backKeyPressedTwice()
    {
        QFETCH(int, milliseconds);
        Program program;
        program.signIn();
        program.bus().run(StudentAreaActions::CHANGE_SELECTED_VIEW, View::ACTIVITY);
        program.settle();
        // Closes the activity the way the first press does. The key then comes before settle(), 0
        // or 100 ms into the closing, and has to lead to SHOW_LOGOUT instead of signing the
        // student out.
        program.bus().run(ActivityCommanderEnum::SWITCH_TO_WF_EVENT);
        program.clock.advance(milliseconds);
        program.root->androidBackButtonHandler();
        QVERIFY(!program.view->isLogin());
        QVERIFY(program.ran.contains("SHOW_LOGOUT"));
    }

    void backKeyWaitsForTheMessageBox()
    {
        Program program;
        program.signIn();
        program.bus().run(Shared::SWITCH_VIEW, View::DOWNLOAD);
        program.settle();
        program.ran.clear();
        program.view->popUpContainer().show();
        program.root->androidBackButtonHandler();
        // With the box up, the key may cause nothing beyond usage reports. The same press works
        // again once the box is hidden, which shows that the box was what held it back.
        QVERIFY(traffic(program).isEmpty());
        program.view->popUpContainer().hide();
        program.root->androidBackButtonHandler();
        QVERIFY(!traffic(program).isEmpty());
    }

    void backKeyOnTheLoginScreen()
    {
        Program program;
        int exits = 0;
        connect(program.root.get(), &MainNavigatorController::exitApplication, this, [&] { ++exits; });
        // The first press meets an open single sign-on page and the second a login that claims the
        // key, so neither may ask to exit. The third finds nobody to take it and raises
        // exitApplication exactly once.
        program.bus().run(Shared::OPEN_SSO_LOGIN_VIEW, QString(), QVariant(), false, QRectF());
        program.root->androidBackButtonHandler();
        FakeLogin::usesBackKey = true;
        program.root->androidBackButtonHandler();
        QCOMPARE(exits, 0);
        FakeLogin::usesBackKey = false;
        program.root->androidBackButtonHandler();
        QCOMPARE(exits, 1);
    }

    void faults_data()
    {
        QTest::addColumn<int>("code");
        QTest::addColumn<QString>("user");
        QTest::addColumn<QStringList>("actions");
        const QStringList lost{"NO_INTERNET_CONNECTION"};
        QTest::newRow("session taken")
            << int(ErrorCode::SESSION_TAKEN) << "mia" << QStringList{"RESET_TIMEOUT_RESEND", "SHOW_RELOGIN"};
        QTest::newRow("session expired") << int(ErrorCode::SESSION_EXPIRED) << "mia"
                                         << QStringList{"RESET_TIMEOUT_RESEND", "SHOW_RELOGIN"};
        // The code is that of the first row; with the user SSO it must lead to SSO_INVALID_TOKEN
        // in place of SHOW_RELOGIN.
        QTest::newRow("single sign-on")
            << int(ErrorCode::SESSION_TAKEN) << "SSO" << QStringList{"SSO_INVALID_TOKEN"};
        QTest::newRow("service failed")
            << int(ErrorCode::SERVICE_ERROR) << "mia" << QStringList{"SERVICECALL_ERROR_UNKNOWN"};
        QTest::newRow("lost connection") << int(ErrorCode::LOST_CONNECTION) << "mia" << lost;
        // A code that has no case of its own is treated like a lost connection.
        QTest::newRow("unknown") << 99 << "mia" << lost;
        QTest::newRow("synchronisation")
            << int(ErrorCode::SYNC_SERVICE_NO_RESPONSE) << "mia" << QStringList{"SYNC_SERVICE_ERROR_ACTION"};
    }
    void faults()
    {
        QFETCH(int, code);
        QFETCH(QString, user);
        QFETCH(QStringList, actions);
        Program program;
        program.signIn(false, user);
        program.ran.clear();
        FrameworkFaultEvent fault;
        fault.errorCode = code;
        // Faults come in through the remote service's own commander. The record covers the main
        // bus, so SERVICE_ERROR_TYPE itself is not expected below.
        program.root->core().remoteService.globalCommander().run("SERVICE_ERROR_TYPE",
                                                                 {QVariant::fromValue(fault)});
        // The length is one for RECORD_FAILED_REQUEST plus the row's actions: a row with two gives
        // 2 + 2 - 1 = 3. Later traffic is left out of the comparison. first() needs at least that
        // many entries to be there.
        QCOMPARE(traffic(program).first(2 + actions.size() - 1),
                 QStringList{"RECORD_FAILED_REQUEST"} + actions);
    }

    // Testers see what was sent, but neither password nor token.
    void faultDetails()
    {
        Program program;
        LogMessage::qaEnvironment = true;
        QString detail;
        connect(&program.bus(), &Commander::ran, this,
                [&](const QString& name, const QVariantList& arguments) {
                    // The details travel as the third argument. Program records names alone, hence
                    // the connection made here.
                    if (name == "NO_INTERNET_CONNECTION")
                        detail = arguments.value(2).toString();
                });
        auto request = std::make_shared<wire::MobileFastLoginRequest>();
        request->Username = "mia";
        request->Password = "apple7";
        FrameworkFaultEvent fault;
        fault.errorCode = ErrorCode::LOST_CONNECTION;
        fault.args = {amf::toValue(request)};
        program.root->core().remoteService.globalCommander().run(
            "SERVICE_ERROR_TYPE", {QVariant::fromValue(fault), QVariantMap(), "FLUORINE", true});
        // The name has to be found, because an empty text would pass the password check below too.
        QVERIFY2(detail.contains("mia"), qPrintable(detail));
        QVERIFY(!detail.contains("apple7"));
    }

    // The student's data never come: there is a way out, and one to ask again.
    void noData()
    {
        Program program;
        // The fake now takes requests without running any action, so the test has to report the
        // failure itself through LOGIN_ERROR_HANDLER.
        FakeCourses::answer = FakeCourses::Answer::None;
        program.signIn();
        program.bus().run(Shared::LOGIN_ERROR_HANDLER, QString("InitializationDataFailed"));
        program.settle();
        QCOMPARE(program.header().y(), 0);
        FakeCourses::answer = FakeCourses::Answer::Data;
        // Has to lead to a new request, which is now answered. If it did not, there would still be
        // no selected class at the end.
        program.header().refreshClass();
        program.settle();
        QVERIFY(program.header().getSelectedClass());
    }

    void goingOnlineFails()
    {
        Program program;
        // This sign-in gets its data and the online one after it does not, so the class found at
        // the end must be the one from here.
        program.signIn(true);
        FakeCourses::answer = FakeCourses::Answer::None;
        program.signIn(false);
        // Makes sure that the shell had really gone online; otherwise being offline after the
        // failure would prove nothing.
        QVERIFY(!program.root->core().config.isOffline());
        program.ran.clear();
        program.bus().run(Shared::LOGIN_ERROR_HANDLER, QString("InitializationDataFailed"));
        QVERIFY(program.root->core().config.isOffline());
        QVERIFY(program.ran.contains("ENABLE_OFFLINE_TIMEOUT"));
        // 201 is the first class that FakeCourses hands out.
        QCOMPARE(program.header().getSelectedClass()->ClassroomId, 201);
        QCOMPARE(program.root->studentViewType(), View::COURSE);
    }

    // The class is off the screen by then, and has to come back.
    void signInOnTheWayOnlineFails()
    {
        Program program;
        program.signIn(true);
        program.bus().run(Shared::CLEAR_CLASS_SWITCH_ONLINE);
        program.ran.clear();
        program.bus().run(Shared::LOGIN_ERROR_HANDLER, QString("ConfigFailed"));
        QVERIFY(program.ran.contains("RESET_CLASS_DATA"));
        program.ran.clear();
        // The class is back by now, so a second failure must not reset it again.
        program.bus().run(Shared::LOGIN_ERROR_HANDLER, QString("ConfigFailed"));
        QVERIFY(!program.ran.contains("RESET_CLASS_DATA"));
    }

    void sessionLostDuringTheSynchronisation()
    {
        Program program;
        program.ran.clear();
        // The last argument is true, where signIn() passes false. It has to send the handler to
        // REACTIVATE_SESSION.
        program.bus().run(Shared::LOGIN_SUCCESS_HANDLER, false, QString("mia"), QString("token"), true);
        QVERIFY(program.ran.contains("REACTIVATE_SESSION"));
    }

    void laterSynchronisationLeavesTheLiveMatchOpen()
    {
        Program program;
        program.signIn();
        program.bus().run(StudentAreaActions::CHANGE_SELECTED_VIEW, View::QUORRA);
        // The same action comes right before the area opens in an online sign-in. With the area
        // already open it must not lead back to the course view.
        program.bus().run(storage::SynchronizeActions::SYNC_DATA_COMPLETE_ACTION,
                          std::shared_ptr<wire::ShopCredit>(), 0);
        program.settle();
        QCOMPARE(program.root->studentViewType(), View::QUORRA);
    }

    // Hours after the sign-in the rest of the results went out.
    void laterSynchronisationLeavesThePlayerAlone()
    {
        Program program;
        program.signIn();
        program.bus().run(StudentAreaActions::CHANGE_SELECTED_VIEW, View::ACTIVITY);
        // The header is gone before anything settles. Opening the area anew would bring it back to
        // 0, which the second check would notice.
        QVERIFY(program.header().y() < 0);
        program.bus().run(storage::SynchronizeActions::SYNC_DATA_COMPLETE_ACTION,
                          std::shared_ptr<wire::ShopCredit>(), 0);
        program.settle();
        QVERIFY(program.header().y() < 0);
    }

    void networkChanges()
    {
        Program program;
        emit program.device.networkChanged();
        // The interfaces are the same as at the start, so the signal alone causes nothing. The
        // record is compared unfiltered here: not even a usage report may appear.
        QCOMPARE(program.ran, QStringList());
        program.device.givenInterfaces.clear();
        emit program.device.networkChanged();
        QCOMPARE(program.ran, QStringList({"GET_CONNECTION_STATUS", "UPDATE_CONNECTION_INDICATOR"}));
        program.ran.clear();
        program.bus().run(Shared::SWITCH_TO_OFFLINE, true);
        emit program.device.networkChanged();
        // SWITCH_TO_OFFLINE is the test's own call. Once offline, a network change must not ask
        // for the connection status any more.
        QCOMPARE(program.ran, QStringList({"SWITCH_TO_OFFLINE", "UPDATE_CONNECTION_INDICATOR"}));
    }

    void environments()
    {
        Program program;
        LogMessage::qaEnvironment = true;
        // The controller was built before the flag was raised, so it is given its commander again.
        program.root->setCommander(&program.bus());
        const auto stored = [&](const QString& root) {
            return QFile::exists(program.folder.filePath(root + "/preferences/users.data"));
        };
        using preferences::IUserPreferences;
        // Later leaves the value unwritten when the environment changes. It has to be saved under
        // the folder it was set in, so users.data must appear under Veltrano and not under STAGE.
        program.root->core().config.devicePref()->setPreference("default", "mia",
                                                                IUserPreferences::Write::Later);
        // A name that leads out of the storage folder has to leave the root path as it was.
        program.bus().run(Shared::UPDATE_QA_SERVICE_TYPE, QString("../elsewhere"));
        QCOMPARE(program.root->core().config.rootPath(), "Veltrano/");
        program.bus().run(Shared::UPDATE_QA_SERVICE_TYPE, QString("STAGE"));
        QCOMPARE(program.root->core().config.rootPath(), "STAGE/");
        QVERIFY(stored("Veltrano"));
        QVERIFY(!stored("STAGE"));
        // One entry for two requests: the refused name must not reach the login.
        QCOMPARE(asked, QStringList{"login.config"});
        program.bus().run(Shared::UPDATE_QA_SERVICE_TYPE, QString("LIVE"));
        QCOMPARE(program.root->core().config.devicePref()->getPreference("default").toString(), "mia");
    }

    void busyOverlay()
    {
        Program program;
        program.bus().run(Shared::SHOW_BUSY_CURSOR, true, QString("first"));
        // Neither replaces the first text nor adds to a count: a single call with false ends the
        // busy state below.
        program.bus().run(Shared::SHOW_BUSY_CURSOR, true, QString("second"));
        QCOMPARE(program.view->busyBox().message(), "first");
        QVERIFY(!program.view->isEnabled());

        program.view->popUpContainer().show(); // can be read and closed
        QVERIFY(program.view->isEnabled());
        QVERIFY(!program.view->busyBox().isVisible());
        program.view->popUpContainer().hide();
        // The busy state lasted all the while behind the box, so the view is locked again with the
        // text it had before.
        QVERIFY(!program.view->isEnabled());
        QCOMPARE(program.view->busyBox().message(), "first");

        program.bus().run(Shared::SHOW_BUSY_CURSOR, false);
        QVERIFY(program.view->isEnabled());
    }
};

// The test class is defined in a source file, so its moc output is included below; without it the
// parts that Q_OBJECT declares would have no definition.
QTEST_MAIN(NavigationTest)
#include "NavigationTest.moc"
