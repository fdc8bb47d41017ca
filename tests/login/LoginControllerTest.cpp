/*
 * Drives the login controller through LoginFixture and judges it by the actions heard on the bus,
 * the requests sent and the state of a plain view. A typical test sets the service's answer or the
 * configuration, signs in through a helper and compares the lines heard. Offline sign-ins build on
 * an earlier online one in the same fixture, since that is what leaves a student, a password hash
 * and a starting time on the device. Days and retry delays pass on the manual clock.
 */
#include "login/LoginFixture.h"

#include "app/actions/LoginActions.h"
#include "app/logging/LogMessage.h"
#include "platform/style/Texts.h"

using namespace app::LoginActions;

// In milliseconds, the unit of addMSecs and of the manual clock.
static constexpr qint64 HOUR = 60 * 60 * 1000;
static constexpr qint64 DAY = 24 * HOUR;

// Builds the line that the fixture records when the student is asked to sign in again: the title's
// text, then the name. The name is fixed, so this serves just those tests in which Ann signs in.
static QString reloginTitled(const QString& key)
{
    return "SHOW_RELOGIN " + style::text(key) + ", Ann";
}

class LoginControllerTest : public QObject
{
    Q_OBJECT
private slots:
    // Qt Test calls this before each test function and before each data row, so nothing kept in
    // the singleton passes from one case to the next.
    void init() { app::RemoteSingleton::instance() = app::RemoteSingleton(); }

    void onlineSignInStoresBeforeItSucceeds();
    void tokenSignIn();
    void accountsThatMayComeIn_data();
    void accountsThatMayComeIn();
    void refusalsAreToldInTheServicesWords();
    void blankNameSendsNothing();
    void missingAddressEndsTheSignIn();
    void offlineAge_data();
    void offlineAge();
    void warningIsGoodForOneContinuation();
    void offlineNeedsTheRightStudent();
    void anyNameSignsInOffline();
    void studentsTakeTurns();
    void wrongPasswordsEndTheSession();
    void reloginCountsOnlyWrongPasswordsInARow();
    void offlineSessionGoesOn();
    void startupShowsWhatTheServiceOffers();
    void missingOffersAreAskedForAgain();
    void schoolButtonsStayWhileTheirListIsMissing();
    void aWrongPasswordLeavesTheName();
    void namesAreSentAsTyped();
    void filesHoldNoPassword();
    void testersWorkElsewhere();
};

void LoginControllerTest::onlineSignInStoresBeforeItSucceeds()
{
    LoginFixture login;
    // The view trims the name, so the blanks must not turn up in what is stored.
    login.type(" Ann ", "apple7");
    login.bus.run(ONLINE_LOGIN_CLICKED);
    // The request is still unanswered here: the fields lock when the sign-in starts, not when it
    // ends.
    QVERIFY(!login.view.areFieldsEnabled);
    login.deliver();
    const QString now = login.clock.now().toString(Qt::ISODateWithMs);
    // The comparison covers the order too. Storing has to come before the success handler.
    QCOMPARE(login.heard, (QStringList{"UPDATE_CONFIG …", "SWITCH_TO_OFFLINE false",
                                       "STORE_LOGIN_USER_DATA Ann, apple7, " + now,
                                       "LOGIN_SUCCESS_HANDLER false, Ann, token, false"}));
    QCOMPARE(login.network.requests.last().url, QUrl("https://login/Gateway.aspx"));
}

// A sign-in by token has no typed name, so SSO takes its place. Afterwards that name must appear
// neither in the field nor in the list of offline users.
void LoginControllerTest::tokenSignIn()
{
    LoginFixture login;
    login.bus.run(app::SharedActions::LOGIN_WITH_TOKEN, QString("from school"));
    login.deliver();
    // The fixture cuts missing arguments at the end, so the bare SSO says that no password was
    // handed over for storing.
    QCOMPARE(login.heard,
             (QStringList{"UPDATE_CONFIG …", "SWITCH_TO_OFFLINE false", "STORE_LOGIN_USER_DATA SSO",
                          "LOGIN_SUCCESS_HANDLER false, SSO, from school, false"}));
    login.controller->reset();
    QCOMPARE(login.view.userName, QString());
    QCOMPARE(login.view.offlineUsers, QStringList());
}

// One profile that may come in is enough, whatever stands beside it: 4 alone would be a parent,
// but 4 with 1 succeeds. In the two mixed refusals the reason fits the last profile, so 3, 4 gives
// IsParent and 4, 6 gives IsAdmin.
void LoginControllerTest::accountsThatMayComeIn_data()
{
    QTest::addColumn<QList<int>>("profiles");
    QTest::addColumn<int>("errorCode");
    QTest::addColumn<QString>("outcome");
    const QString success = "LOGIN_SUCCESS_HANDLER false, Ann, token, false";
    QTest::newRow("student") << QList{1} << 0 << success;
    QTest::newRow("teacher") << QList{2} << 0 << success;
    QTest::newRow("home student") << QList{5} << 0 << success;
    QTest::newRow("parent, student") << QList{4, 1} << 0 << success;
    QTest::newRow("school admin, parent") << QList{3, 4} << 0 << "LOGIN_ERROR_HANDLER IsParent";
    QTest::newRow("parent, district admin") << QList{4, 6} << 0 << "LOGIN_ERROR_HANDLER IsAdmin";
    QTest::newRow("internal user") << QList{7} << 0 << "LOGIN_ERROR_HANDLER UNKNOWN_ERROR";
    QTest::newRow("wrong password") << QList<int>{} << 1 << "LOGIN_ERROR_HANDLER WrongUserNameOrPassword";
}

void LoginControllerTest::accountsThatMayComeIn()
{
    QFETCH(QList<int>, profiles);
    QFETCH(int, errorCode);
    QFETCH(QString, outcome);
    LoginFixture login;
    login.answer = LoginFixture::accepted(profiles, errorCode);
    login.signInOnline("Ann", "apple7");
    QVERIFY2(login.heard.contains(outcome), qPrintable(login.heard.join('\n')));
    // A refusal opens the fields for another try, while success leaves them locked.
    QCOMPARE(login.view.areFieldsEnabled, outcome.startsWith("LOGIN_ERROR"));
}

// When the answer is marked as an error, its message travels as the second argument of the error
// handler, and the profiles, which would be good enough here, do not count.
void LoginControllerTest::refusalsAreToldInTheServicesWords()
{
    LoginFixture login;
    login.answer->IsError = true;
    login.answer->ResponseMessage = "Back at noon";
    login.signInOnline("Ann", "apple7");
    QVERIFY(login.heard.contains("LOGIN_ERROR_HANDLER ONLINE_LOGIN_ERROR, Back at noon"));
    QVERIFY(login.view.areFieldsEnabled);
}

void LoginControllerTest::blankNameSendsNothing()
{
    LoginFixture login;
    // Building the fixture has already sent requests, so the test compares with this count and not
    // with zero.
    const auto sent = login.network.requests.size();
    // The fixture records just the actions it registers, and CLEAR_CLASS_SWITCH_ONLINE is not
    // among them. The bus's own signal is needed to notice it.
    QStringList ran;
    connect(&login.bus, &app::Commander::ran, this, [&](const QString& name) { ran << name; });
    login.type("   ", "apple7");
    login.bus.run(ONLINE_LOGIN_CLICKED);
    QVERIFY(!ran.contains("CLEAR_CLASS_SWITCH_ONLINE")); // whoever works offline keeps their class
    login.bus.run(OFFLINE_LOGIN_CLICKED);
    QCOMPARE(login.network.requests.size(), sent);
    QVERIFY(login.view.areFieldsEnabled);
    QVERIFY(login.heard.isEmpty());
}

void LoginControllerTest::missingAddressEndsTheSignIn()
{
    LoginFixture login;
    // The controller got the full configuration at startup. Taking the entry out now has an effect
    // because a sign-in asks for the configuration again and the fixture answers from this map at
    // that moment.
    login.configuration.remove("Shared.QuorraResultsServicePathUrl");
    const QStringList failure{"LOGIN_ERROR_HANDLER CONFIG_NULL_ERROR", "REENABLE_LOGIN_TEXTINPUT"};
    login.signInOnline("Ann", "apple7");
    // The whole list is compared, so neither UPDATE_CONFIG nor SWITCH_TO_OFFLINE may run with an
    // incomplete configuration.
    QCOMPARE(login.heard, failure);
    login.heard.clear();
    login.bus.run(app::SharedActions::LOGIN_WITH_TOKEN, QString("from school"));
    login.deliver();
    QCOMPARE(login.heard, failure);
}

// Without a usable number the period is 14 days, and the warning starts at 10. Its argument is the
// count of whole days left: 14 - 10 gives 4, while 13 days and 1 hour leave 23 hours, which count
// as 0. The limit itself is already too late, as the rows for 14 and 7 days show, and a negative
// age counts as expired.
void LoginControllerTest::offlineAge_data()
{
    QTest::addColumn<qint64>("age");
    QTest::addColumn<QString>("expiryDays");
    QTest::addColumn<QString>("outcome");
    const QString success = "LOGIN_SUCCESS_HANDLER true, ann, -, false";
    const QString expired = "LOGIN_ERROR_HANDLER OFFLINE_REQ_SYNC_EXPIRED";
    QTest::newRow("9 days 23 hours") << 9 * DAY + 23 * HOUR << "" << success;
    QTest::newRow("10 days") << 10 * DAY << ""
                             << "LOGIN_ERROR_HANDLER OFFLINE_REQ_SYNC_WARNING, 4";
    QTest::newRow("13 days 1 hour") << 13 * DAY + HOUR << ""
                                    << "LOGIN_ERROR_HANDLER OFFLINE_REQ_SYNC_WARNING, 0";
    QTest::newRow("14 days") << 14 * DAY << "" << expired;
    QTest::newRow("clock set back") << -HOUR << "" << expired;
    QTest::newRow("short period") << 7 * DAY << "7" << expired;
    QTest::newRow("no number") << 9 * DAY << "soon" << success;
}

void LoginControllerTest::offlineAge()
{
    QFETCH(qint64, age);
    QFETCH(QString, expiryDays);
    QFETCH(QString, outcome);
    LoginFixture login;
    login.configuration["OfflineMobile.ExpiryDays"] = expiryDays;
    login.signInOnline("Ann", "apple7");
    // The clock is set and not advanced, because one of the ages is negative.
    login.clock.set(login.clock.now().addMSecs(age));
    QStringList heard = login.signInOffline("ann", "apple7");
    QVERIFY2(heard.contains(outcome), qPrintable(heard.join('\n')));
    QCOMPARE(heard.first(), "SWITCH_TO_OFFLINE true");
    if (!outcome.endsWith("EXPIRED"))
        return;
    // Only an online sign-in helps, whatever the clock says later.
    login.clock.set(login.clock.now().addMSecs(DAY - age));
    // The clock now stands one day after the online sign-in: for an age of 14 days it went back by
    // 13. By its date the sign-in would be fresh, so the refusal shows that the expiry was
    // remembered.
    heard = login.signInOffline("ann", "apple7");
    QVERIFY(heard.contains(outcome));
    login.signInOnline("Ann", "apple7");
    login.clock.advance(DAY);
    QVERIFY(login.signInOffline("ann", "apple7").last().startsWith("LOGIN_SUCCESS_HANDLER"));
}

// The wish to skip the checks counts just once, and just for the student who was warned
// immediately before. At 11 of 14 days the warning names 3 days left.
void LoginControllerTest::warningIsGoodForOneContinuation()
{
    LoginFixture login;
    login.signInOnline("Ann", "apple7");
    login.signInOnline("bob", "river4");
    login.clock.advance(11 * DAY);
    const QString warning = "LOGIN_ERROR_HANDLER OFFLINE_REQ_SYNC_WARNING, 3";

    QCOMPARE(login.signInOffline("ann", "apple7").last(), warning);
    // A warning leaves the attempt open for a decision, so the fields stay locked, unlike after a
    // refusal.
    QVERIFY(!login.view.areFieldsEnabled);
    // Somebody else's name after the warning gets no further than without it.
    QVERIFY(login.signInOffline("bob", "apple7", true)
                .contains("LOGIN_ERROR_HANDLER OFFLINE_PASSWORD_NOT_MATCH"));
    // Bob's attempt came in between and cancelled Ann's warning, so she is warned anew although
    // she asks to skip the checks. The next call follows directly on that warning and gets in, and
    // the one after finds it used up.
    QCOMPARE(login.signInOffline("ann", "apple7", true).last(), warning);
    const QString success = "LOGIN_SUCCESS_HANDLER true, ann, -, false";
    QCOMPARE(login.signInOffline("ann", "apple7", true).last(), success);
    QCOMPARE(login.signInOffline("ann", "apple7", true).last(), warning);
}

void LoginControllerTest::offlineNeedsTheRightStudent()
{
    LoginFixture login;
    login.signInOnline("Ann", "apple7");
    login.clock.advance(HOUR);
    QVERIFY(login.signInOffline("eve", "apple7").contains("LOGIN_ERROR_HANDLER OFFLINE_USER_NOT_FOUND"));
    // Case is ignored in the name, as ann finds Ann, but not in the password.
    QVERIFY(login.signInOffline("ann", "APPLE7").contains("LOGIN_ERROR_HANDLER OFFLINE_PASSWORD_NOT_MATCH"));
    // A stored password is not enough: without the student's own preference file there is nothing
    // to work with offline.
    login.files.removeFile("preferences/", "ann.pref");
    QVERIFY(login.signInOffline("ann", "apple7").contains("LOGIN_ERROR_HANDLER OFFLINE_USER_NOT_FOUND"));

    // The service refused the password that the device still knows.
    login.type("ann", "apple7");
    // The action takes its student from the name field, hence the typing before it. Nothing here
    // has put ann.pref back, yet the answer is now about the password.
    login.bus.run(CLEAN_OFFLINE_PASSWORD);
    QVERIFY(login.signInOffline("ann", "apple7").contains("LOGIN_ERROR_HANDLER OFFLINE_PASSWORD_NOT_MATCH"));
}

// The names hold characters that are special in paths, in escapes or in lines of key and value,
// along with letters outside ASCII. Each has to work both as typed and as the list shows it, and
// success must report the typed form.
void LoginControllerTest::anyNameSignsInOffline()
{
    for (const QString name :
         {"riverbank\\tom", "a/b", "C:tom", "100%", "a=b", ".tom", "müller.anna@school 3", "Strauß"}) {
        LoginFixture login;
        login.signInOnline(name, "river4");
        // A second student makes sure that the name is really looked up and not just the sole
        // entry taken.
        login.signInOnline("eve", "apple7");
        login.clock.advance(HOUR);
        login.controller->reset();
        // Capitals cannot simply be lowered again: Strauß becomes STRAUSS, and that gives strauss.
        QStringList names = login.view.offlineUsers; // as the list shows them
        names.removeAll("EVE");
        for (const QString& given : names + QStringList{name})
            QCOMPARE(login.signInOffline(given, "river4").last(),
                     QString("LOGIN_SUCCESS_HANDLER true, %1, -, false").arg(name));
    }
}

void LoginControllerTest::studentsTakeTurns()
{
    LoginFixture login;
    login.signInOnline("Ann", "apple7");
    login.signInOnline("bob", "river4");
    login.clock.advance(HOUR);
    login.controller->reset();
    QCOMPARE(login.view.offlineUsers, (QStringList{"ANN", "BOB"}));
    // The name field offers whoever signed in last, which is bob here and Ann after her offline
    // sign-in below.
    QCOMPARE(login.view.userName, "bob");
    QCOMPARE(login.view.password, QString());

    QCOMPARE(login.signInOffline("ANN", "apple7").last(), "LOGIN_SUCCESS_HANDLER true, Ann, -, false");
    login.controller->reset();
    QCOMPARE(login.view.userName, "Ann");
    // Ann's password is known on the device but must not open Bob's account.
    QVERIFY(login.signInOffline("bob", "apple7").contains("LOGIN_ERROR_HANDLER OFFLINE_PASSWORD_NOT_MATCH"));
    QCOMPARE(login.signInOffline("bob", "river4").last(), "LOGIN_SUCCESS_HANDLER true, bob, -, false");
}

void LoginControllerTest::wrongPasswordsEndTheSession()
{
    LoginFixture login;
    login.signInOnline("Ann", "apple7");
    // The last argument is true for signing in again and false for a first sign-in.
    QCOMPARE(login.relogin("Ann", "apple7").last(), "LOGIN_SUCCESS_HANDLER false, Ann, token, true");
    login.answer = LoginFixture::accepted({}, 1);
    const QString again = reloginTitled("Try_Again");
    // Wrong passwords one and two ask to try again, the third announces the last chance and the
    // fourth logs off. Logging off also restarts the count, so a fifth is treated as the first.
    QCOMPARE(login.relogin("Ann", "x"), QStringList{again});
    QCOMPARE(login.relogin("Ann", "x"), QStringList{again});
    QCOMPARE(login.relogin("Ann", "x"), QStringList{reloginTitled("Last_Chance")});
    QCOMPARE(login.relogin("Ann", "x"), QStringList{"LOG_OFF"});
    QCOMPARE(login.relogin("Ann", "x"), QStringList{again});
}

void LoginControllerTest::reloginCountsOnlyWrongPasswordsInARow()
{
    LoginFixture login;
    login.signInOnline("Ann", "apple7");
    const auto wrong = LoginFixture::accepted({}, 1);
    // Profile 7 is refused for a reason other than the password. That must reset the count:
    // otherwise the fourth answer would be the third wrong password and bring Last_Chance.
    const auto other = LoginFixture::accepted({7});
    for (const auto& answer : {wrong, wrong, other, wrong, wrong}) {
        login.answer = answer;
        QCOMPARE(login.relogin("Ann", "x"), QStringList{reloginTitled("Try_Again")});
    }
}

void LoginControllerTest::offlineSessionGoesOn()
{
    LoginFixture login;
    login.signInOnline("Ann", "apple7");
    // The age runs from the online sign-in, not from the offline one below: 9 days here, 11 after
    // the next step and 14 after the last, when the session has to end. Counted from the offline
    // sign-in it would be just 5.
    login.clock.advance(9 * DAY);
    login.signInOffline("Ann", "apple7");
    // The days of warning have begun, which is no reason to stop a student at work.
    login.clock.advance(2 * DAY);
    QCOMPARE(login.relogin("Ann", "x"), QStringList{reloginTitled("Try_Again")});
    QCOMPARE(login.relogin("Ann", "apple7").last(), "LOGIN_SUCCESS_HANDLER true, Ann, -, true");
    login.clock.advance(3 * DAY);
    QCOMPARE(login.relogin("Ann", "apple7"),
             (QStringList{"CLEAR_DEFAULTUSER_LOGIN_INFO Ann, OFFLINE_REQ_SYNC_EXPIRED", "LOG_OFF"}));
}

void LoginControllerTest::startupShowsWhatTheServiceOffers()
{
    LoginFixture login;
    // The view starts with both offers on, so the controller must have switched them off at
    // startup, when the configuration held neither address.
    QVERIFY(!login.view.hasTerms);
    QVERIFY(!login.view.hasTrial);
    login.configuration["Mobile.TermsConditionsURL"] = "https://terms";
    login.bus.run(app::SharedActions::UPDATE_CONNECTION_INDICATOR, true);
    login.deliver();
    QVERIFY(login.view.hasTerms);
    QVERIFY(!login.view.hasTrial);
    login.bus.run(app::SharedActions::UPDATE_CONNECTION_INDICATOR, false);
    QVERIFY(!login.view.hasOnlineButton);
}

// A service that was down when the program started is asked again, as long as the screen is there.
void LoginControllerTest::missingOffersAreAskedForAgain()
{
    LoginFixture login;
    const auto asked = [&] { return login.network.requests.size(); };
    login.bus.run(app::SharedActions::UPDATE_CONNECTION_INDICATOR, true);
    // Answering by hand does not move the fixture's own mark, so later deliveries have to be told
    // where to begin.
    login.network.answer(asked() - 1, tl::unexpected(net::statusFailure(503)));
    const auto before = asked();
    // The retry is due after 10 seconds: nothing happens at 9, and one request goes out with the
    // tenth.
    login.clock.advance(9'000);
    QCOMPARE(asked(), before);
    login.clock.advance(1'000);
    QCOMPARE(asked(), before + 1);
    login.network.answer(before, tl::unexpected(net::statusFailure(503)));
    // Off the screen, neither the elapsed delay nor activation may ask again. Once the screen is
    // back, reset asks at once without waiting.
    login.view.isOnScreen = false;
    login.clock.advance(10'000);
    login.controller->activated();
    QCOMPARE(asked(), before + 1);
    login.view.isOnScreen = true;
    login.controller->reset();
    QCOMPARE(asked(), before + 2);
    // The requests at before - 1 and before were answered by hand, so the first open one is at
    // before + 1. Once it succeeds, activation has no reason to ask again.
    login.deliverFrom(before + 1);
    login.controller->activated();
    QCOMPARE(asked(), before + 2);
}

void LoginControllerTest::schoolButtonsStayWhileTheirListIsMissing()
{
    LoginFixture login;
    // The fixture answers this host with 404, so the list of schools fails while the configuration
    // itself arrives.
    login.configuration["Mobile.SSOConfigurationURL"] = "https://missing/schools";
    login.view.ssoButtons = 2;
    login.bus.run(app::SharedActions::UPDATE_CONNECTION_INDICATOR, true);
    login.deliver();
    const auto before = login.network.requests.size();
    // Time moves in small steps with a delivery after each, because a new try can depend on the
    // failure of the last one having arrived.
    for (int second = 0; second < 3600; ++second) {
        login.clock.advance(1000);
        login.deliver();
    }
    QCOMPARE(login.view.ssoButtons, 2);
    // A round sends two requests, so the difference is halved. A steady 10 seconds would make 360
    // rounds in the hour; staying between 11 and 19 requires the pauses to grow.
    const auto asked = (login.network.requests.size() - before) / 2; // each time for the addresses, too
    QVERIFY2(asked > 10 && asked < 20, qPrintable(QString::number(asked)));
}

void LoginControllerTest::aWrongPasswordLeavesTheName()
{
    LoginFixture login;
    login.answer = LoginFixture::accepted({}, 1);
    login.signInOnline("tom", "river5");
    // Joined with a blank, one comparison checks both fields: the name is still there and nothing
    // follows the blank.
    QCOMPARE(login.view.userName + ' ' + login.view.password, "tom ");
}

// The screen shows names in capitals.
void LoginControllerTest::namesAreSentAsTyped()
{
    LoginFixture login;
    login.signInOnline("Ann", "apple7");
    login.signInOnline("bob", "river4");
    login.controller->reset(); // writes what is still under way
    // Known students are sent in the form they first typed, though the list shows capitals. CID
    // has never signed in here, so it goes out unchanged.
    for (const auto& [shown, sent] : {std::pair("ANN", "Ann"), {"BOB", "bob"}, {"CID", "CID"}}) {
        login.type(shown, "apple7");
        login.heard.clear();
        login.bus.run(app::LoginActions::ONLINE_LOGIN_CLICKED);
        login.deliver();
        QVERIFY2(login.heard.last().contains(sent), qPrintable(login.heard.join('\n')));
    }
}

void LoginControllerTest::filesHoldNoPassword()
{
    LoginFixture login;
    login.signInOnline("Ann", "apple7-in-clear");
    // The dot destroys the controller itself, whereas the arrow in other tests calls the
    // controller's own reset. The pointer is null from here on.
    login.controller.reset(); // writes what is still under way
    QFile file(login.folder.path() + "/Veltrano/preferences/users.data");
    QVERIFY(file.open(QIODevice::ReadOnly));
    const QByteArray content = file.readAll();
    // Checked first, since an empty file would pass the two searches below without proving
    // anything.
    QVERIFY(content.contains("passwordHash"));
    // A floor for the cost of guessing a password from the file; fewer rounds fail the test.
    QVERIFY(login::PasswordHash::of("apple7").rounds >= 200'000);
    QVERIFY(!content.contains("apple7-in-clear"));
    QVERIFY(!content.contains("token"));
}

void LoginControllerTest::testersWorkElsewhere()
{
    // The flag is static and would reach later tests. A failed comparison returns early, so a
    // guard puts it back and not a last line.
    const QScopeGuard release([] { app::LogMessage::qaEnvironment = false; });
    app::LogMessage::qaEnvironment = true;
    LoginFixture login;
    login.view.serviceName = "Input";
    login.view.serviceUrl = "https://mine";
    login.type("ann", "apple7");
    login.bus.run(DISABLE_LOGIN_TEXTINPUT);
    QVERIFY(!login.view.areFieldsEnabled);
    login.bus.run(RESET_LOGIN_SERVICE_TYPE);
    // The tester's own address replaces the configured entry point for the next request, and below
    // it is found in the device preferences as well.
    QCOMPARE(login.network.requests.last().url, QUrl("https://mine/GetConfigurations"));
    QCOMPARE(login.view.password, QString());
    const QVariant kept = login.model.devicePref()->getPreference("loginserviceurl");
    QCOMPARE(kept.toString(), "https://mine");
    // Sign-in data under the name sso must not fill the fields: the joined text is empty only if
    // both are.
    login.bus.run(SET_USER_LOGIN_DATA, QString("sso"), QString("x"));
    QCOMPARE(login.view.userName + login.view.password, QString());
}

// The class is declared in this source file, so its generated code has to be included here as
// well. The macro also creates the application whose events the waiting in the fixture depends on.
QTEST_MAIN(LoginControllerTest)
#include "LoginControllerTest.moc"
