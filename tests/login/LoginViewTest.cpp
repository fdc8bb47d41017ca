/*
 * Puts a LoginView on a stage, works it with pointer presses and key events, and checks which
 * actions reach the commander and what the view then holds. Screen builds the scene; its handlers
 * write the actions they listen for into heard, and touch() empties that list, presses, lets
 * things settle and returns what came. Time is a manual clock, so animations get no further until
 * settle() or a test advances it. Tests build their own Screen and share no state. Fixed points
 * such as 870, 236 belong to the default size of 1280 by 752.
 */
#include "login/view/LoginView.h"

#include "app/actions/FlurryActions.h"
#include "app/actions/LoginActions.h"
#include "app/actions/SharedActions.h"
#include "app/actions/WebBrowserActions.h"
#include "platform/display/SharedClock.h"
#include "platform/display/StageView.h"
#include "platform/style/Texts.h"
#include "preferences/OfflineFileManager.h"
#include "support/ManualClock.h"

#include <QLineEdit>
#include <QTemporaryDir>
#include <QTest>

// The login screen on a stage, touched where its controls stand.
struct Screen
{
    // The order of these members counts: the clock is in scope before the stage and the view are
    // made, and the view is given files and testSettings, which must exist by then. Destruction
    // runs backwards, so the view goes before everything it was handed.
    values::ManualClock clock;
    display::ClockScope scope{clock};
    QTemporaryDir folder;
    preferences::OfflineFileManager files{folder.path() + '/'};
    app::Commander bus;
    display::Stage stage;
    display::StageView window;
    app::TestSettings testSettings;
    login::LoginView view{files, testSettings};
    // One entry for each action run, its name first and then its arguments, parted by spaces.
    QStringList heard;

    explicit Screen(QSizeF size = {1280, 752})
        : stage(size)
        , window(stage)
    {
        // Listening starts before the view gets the bus, so nothing it runs from then on is
        // missed.
        listen();
        view.setCommander(&bus);
        view.setSize(size.width(), size.height());
        stage.add(view);
        window.show();
        window.activateWindow(); // only then a field can have the keyboard
        settle();
    }

    // Posted work is handled first, so that what it starts is already there when the clock jumps;
    // the second round handles what the jump itself has posted.
    void settle()
    {
        QCoreApplication::processEvents();
        clock.advance(5000);
        QCoreApplication::processEvents();
    }

    // Searches depth first, the object itself before its children, and returns the first match or
    // null. Visibility is not looked at, so a hidden control is found as well. A Label is compared
    // by text(), every other control type by label(); if constexpr keeps the call that a type may
    // lack from being compiled for it.
    template <typename Control>
    static Control* findLabelled(display::DisplayObject& object, const QString& text)
    {
        if (auto* control = dynamic_cast<Control*>(&object)) {
            if constexpr (std::is_same_v<Control, controls::Label>) {
                if (control->text() == text)
                    return control;
            } else if (control->label() == text) {
                return control;
            }
        }
        for (display::DisplayObject* child : object.children()) {
            if (auto* found = findLabelled<Control>(*child, text))
                return found;
        }
        return nullptr;
    }

    // The label must be there: the result of the search is dereferenced unchecked.
    controls::Button& button(const QString& label) { return *findLabelled<controls::Button>(view, label); }

    // What the touch leads to.
    QStringList press(const display::DisplayObject& object)
    {
        // The touch goes to a place, not to the object. If something lies over the middle of a
        // button, that gets the touch, which is how termsPage() notices that the open page covers
        // the sign-in.
        const QPointF middle = object.toGlobal(object.contentBounds().center());
        return touch(middle.x(), middle.y());
    }
    QStringList press(const QString& label) { return press(button(label)); }
    QStringList touch(double x, double y)
    {
        // Emptied first, so the result holds what this touch led to and nothing from before.
        // Actions that come without a touch have to be told apart by clearing heard by hand.
        heard.clear();
        stage.pointer().press({x, y});
        stage.pointer().release({x, y});
        settle();
        return heard;
    }

    // Into the field that was touched.
    void type(const QString& text)
    {
        // The events carry text but no key code and go to the scene, which passes them to whatever
        // has the keyboard. The clock stands still between the characters and moves only after the
        // last one.
        for (const QChar character : text) {
            QKeyEvent key(QEvent::KeyPress, 0, Qt::NoModifier, QString(character));
            QCoreApplication::sendEvent(window.scene(), &key);
        }
        settle();
    }

private:
    void listen()
    {
        using namespace app::LoginActions;
        using namespace app::SharedActions;
        using namespace app::WebBrowserActions;
        // Actions that are not in this list leave no trace in heard, so an empty result means none
        // of these was run.
        for (const QString& name :
             {ONLINE_LOGIN_CLICKED.name(), OFFLINE_LOGIN_CLICKED.name(), LAUNCH_TERMS_CONDITIONS.name(),
              SHOW_ONLINE_NO_INTERNET_MESSAGE.name(), KEEP_SSO_SIGN_IN.name(), CLOSE_TERMS_CONDITIONS.name(),
              OPEN_SSO_LOGIN_VIEW.name(), CLOSE_SSO_LOGIN_VIEW.name(), INITIALIZE.name(),
              UPDATE_QA_SERVICE_TYPE.name(), LOAD_SERVICE_URL.name(), app::FlurryActions::LOG_USAGE.name()}) {
            // The name is captured by value because the list it comes from is gone when the loop
            // ends, while the handler lives on in the bus.
            bus.registerAction(name, app::Host(this), app::Handler([this, name](const QVariantList& given) {
                                   QStringList texts{name};
                                   for (const QVariant& argument : given)
                                       texts << textOf(argument);
                                   // Arguments without text would leave spaces at the end;
                                   // trimming them lets a test expect the bare name.
                                   heard << texts.join(' ').trimmed();
                               }));
        }
    }

    // Gives rectangles as "x,y widthxheight", for example "142,139.2 996x523.6". Of a map just the
    // value of its first key in sorted order is shown, in braces, so the map must not be empty.
    static QString textOf(const QVariant& value)
    {
        if (value.typeId() == QMetaType::QRectF) {
            const QRectF area = value.toRectF();
            return QString("%1,%2 %3x%4").arg(area.x()).arg(area.y()).arg(area.width()).arg(area.height());
        }
        if (value.typeId() == QMetaType::QVariantMap)
            return QString("{%1}").arg(value.toMap().first().toString());
        return value.toString();
    }
};

class LoginViewTest : public QObject
{
    Q_OBJECT
private slots:
    void signInButtons_data();
    void signInButtons();
    void impatienceChangesNothing();
    void namesToChooseFrom();
    void typingNarrowsTheNames();
    void otherNamesBeginAtTheFirst();
    void enterLeadsToThePasswordBelowTheNames();
    void oneNameNeedsNoList();
    void termsPage();
    void schoolPage();
    void panelsStandInTheMiddle_data();
    void panelsStandInTheMiddle();
    void styleSheetPlacesTheLogo();
    void keyboardMovesThePanels();
    void testersChooseTheEnvironment();
    void testersRemoveContent();
};

// A row says which actions each of the two buttons must lead to. Without a network the online
// button leads to a message and is not logged as a login, while the offline button works as usual.
// With the terms refused both lead to nothing.
void LoginViewTest::signInButtons_data()
{
    QTest::addColumn<bool>("hasInternet");
    QTest::addColumn<bool>("isAgreed");
    QTest::addColumn<QStringList>("online");
    QTest::addColumn<QStringList>("offline");
    const QStringList online{"LOG_USAGE Press login online {2}", "ONLINE_LOGIN_CLICKED"};
    const QStringList offline{"LOG_USAGE Press login offline {2}", "OFFLINE_LOGIN_CLICKED"};
    QTest::newRow("ready") << true << true << online << offline;
    QTest::newRow("no network") << false << true << QStringList{"SHOW_ONLINE_NO_INTERNET_MESSAGE"} << offline;
    QTest::newRow("terms refused") << true << false << QStringList() << QStringList();
}

void LoginViewTest::signInButtons()
{
    QFETCH(bool, hasInternet);
    QFETCH(bool, isAgreed);
    Screen screen;
    screen.view.setOfflineUserList({"ANN", "BOB"});
    screen.view.initSSOButtons({{"ButtonList", QVariantList{QVariantMap{{"label", "School"}}}}});
    screen.view.enableOnlineButton(hasInternet);
    screen.settle();
    // Agreement is given from the start, so a single press withdraws it.
    if (!isAgreed)
        screen.press("I agree to the");
    QTEST(screen.press("Sign in"), "online");
    QTEST(screen.press("No internet"), "offline");
    // A school without a page has nothing to open.
    const bool saysWhy = isAgreed && !hasInternet;
    // Just the row "no network" expects an entry, the message about the missing internet. With a
    // network the school has no address to open, and with the terms refused the press is ignored.
    QCOMPARE(screen.press("School").size(), saysWhy ? 1 : 0);
}

// Switching the fields off outranks the switches of single controls: turning the online button or
// the terms on meanwhile has no effect until the fields are on again.
void LoginViewTest::impatienceChangesNothing()
{
    Screen screen;
    screen.view.enableLoginFields(false);
    screen.view.enableOnlineButton(true); // the network comes and goes meanwhile
    QCOMPARE(screen.press("Sign in"), QStringList());
    QCOMPARE(screen.press("No internet"), QStringList());
    // Nor does a page open, which would stay over the course.
    auto& terms = *Screen::findLabelled<controls::Label>(screen.view, "terms and conditions");
    screen.view.enableTermsAndConditions(true); // its address arrives meanwhile
    QCOMPARE(screen.press(terms), QStringList());
    screen.view.enableLoginFields(true);
    QCOMPARE(screen.press(terms), QStringList{"LAUNCH_TERMS_CONDITIONS"});
    // The two entries are the usage log and the click itself, as in signInButtons().
    QCOMPARE(screen.press("Sign in").size(), 2);
}

void LoginViewTest::namesToChooseFrom()
{
    Screen screen;
    screen.view.setOfflineUserList({"zed", "Anna", "bob"});
    screen.settle();
    screen.touch(870, 236); // the button beside the name
    // Anna, bob, zed: the second row lies over the password.
    screen.touch(700, 350);
    // A name picked from the list keeps its case, whereas oneNameNeedsNoList() shows that
    // setUsernameInputData() turns it into capitals.
    QCOMPARE(screen.view.usernameInputData(), "bob");
    // A press elsewhere closes the list, and then the button beneath it can be reached.
    screen.touch(870, 236);
    // This touch is spent on closing the list; the press after it is the one that must reach the
    // offline button.
    screen.touch(100, 700);
    QCOMPARE(screen.press("No internet").size(), 2);
}

void LoginViewTest::typingNarrowsTheNames()
{
    Screen screen;
    screen.view.setOfflineUserList({"ANNA", "JO.ANNE", "JOANNA"});
    screen.settle();
    // Gives the name field the keyboard, without which the typed text would not arrive there.
    screen.touch(600, 236);
    // Small letters have to find names in capitals: the second row is still JO.ANNE after this.
    screen.type("an");
    screen.touch(870, 236);
    screen.touch(700, 350);
    QCOMPARE(screen.view.usernameInputData(), "JO.ANNE");
    // New names must drop the old narrowing. The field still holds JO.ANNE, which fits neither BOB
    // nor TOM, yet the second row has to be TOM.
    screen.view.setOfflineUserList({"BOB", "TOM"}); // for the next student
    screen.touch(870, 236);
    screen.touch(700, 350);
    QCOMPARE(screen.view.usernameInputData(), "TOM");
}

void LoginViewTest::otherNamesBeginAtTheFirst()
{
    Screen screen;
    screen.view.setOfflineUserList({"ANN A", "ANN B", "ANN C", "ANN D", "ANN E", "ANN F", "ANN G", "BOB"});
    screen.settle();
    screen.touch(600, 236);
    screen.touch(870, 236);
    // A drag of 100 upwards scrolls the list instead of picking a row, so the list no longer
    // stands at its beginning.
    screen.stage.pointer().press({700, 400});
    screen.stage.pointer().move({700, 300});
    screen.stage.pointer().release({700, 300});
    screen.settle();
    // Narrowing must bring the list back to its first row. Then the touch at 350 hits the second
    // one, ANN B; had the list stayed scrolled, a later name would lie there.
    screen.type("a");
    screen.touch(700, 350);
    QCOMPARE(screen.view.usernameInputData(), "ANN B");
}

void LoginViewTest::enterLeadsToThePasswordBelowTheNames()
{
    Screen screen;
    screen.view.setOfflineUserList({"ANNA", "BOB"});
    screen.settle();
    screen.touch(600, 236);
    screen.touch(870, 236);
    // Sent directly and not through type(), which gives no key code and lets the clock run
    // afterwards. Here the list must still be closing when the next characters come.
    QKeyEvent enter(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier);
    QCoreApplication::sendEvent(screen.window.scene(), &enter);
    screen.type("ap"); // before the list has rolled up
    screen.type("ple7");
    // All six characters have to arrive, the two typed during the closing as well as the four
    // after it.
    QCOMPARE(screen.view.passwordInputData(), "apple7");
}

void LoginViewTest::oneNameNeedsNoList()
{
    Screen screen;
    screen.view.setOfflineUserList({"ANN"});
    screen.settle();
    // With one name the button opens nothing, so the next touch, where a first row would lie,
    // leaves the field empty.
    screen.touch(870, 236);
    screen.touch(700, 296);
    QCOMPARE(screen.view.usernameInputData(), "");
    screen.view.setUsernameInputData("anna.b");
    QCOMPARE(screen.view.usernameInputData(), "ANNA.B");
}

void LoginViewTest::termsPage()
{
    Screen screen;
    auto& link = *Screen::findLabelled<controls::Label>(screen.view, "terms and conditions");
    QCOMPARE(screen.press(link), QStringList{"LAUNCH_TERMS_CONDITIONS"});
    // The page is opened by a call and not by a touch, so the earlier entry has to be cleared
    // here.
    screen.heard.clear();
    screen.view.showTermsAndConditions();
    screen.settle();
    // The rectangle is where the page belongs. It stands in the middle across: 142 on the left,
    // and 1280 - 142 - 996 = 142 on the right.
    QCOMPARE(screen.heard, QStringList{"INITIALIZE 142,139.2 996x523.6"});
    QCOMPARE(screen.press("Sign in"), QStringList());
    QCOMPARE(screen.press("Close"), QStringList{"CLOSE_TERMS_CONDITIONS"});
    // Going back reports false when no page is open, and true below, where it closes one. There
    // the action is heard at once, without settling.
    QVERIFY(!screen.view.termsConditionsBack());

    screen.heard.clear();
    screen.view.showTermsAndConditions();
    QVERIFY(screen.view.termsConditionsBack());
    QCOMPARE(screen.heard, QStringList{"CLOSE_TERMS_CONDITIONS"});
    screen.view.enableTermsAndConditions(false);
    QCOMPARE(screen.press(link), QStringList());
}

void LoginViewTest::schoolPage()
{
    Screen screen;
    const QVariantMap settings{
        {"ButtonList", QVariantList{QVariantMap{{"label", "School"}, {"url", "https://id"}}}},
        {"KeepSignIn", "true"}};
    screen.view.initSSOButtons(settings);
    screen.settle();
    QCOMPARE(screen.press("Remember me"), QStringList{"KEEP_SSO_SIGN_IN true"});
    QVERIFY(screen.press("School").first().startsWith("OPEN_SSO_LOGIN_VIEW https://id {"));
    // The settings in between are not compared, just what surrounds them: true for the ticked box
    // and the same rectangle as for the terms page.
    QVERIFY(screen.heard.first().endsWith("} true 142,139.2 996x523.6"));
    QCOMPARE(screen.press("Close"), QStringList{"CLOSE_SSO_LOGIN_VIEW"});

    // A token was taken: the frame is gone, and the panels wait for the sign-in.
    screen.press("School");
    // The second argument tells whether the panels may be used again. With false the frame goes
    // but "Sign in" stays dead; with true it answers.
    screen.bus.run(app::WebBrowserActions::SHOW_BROWSER_BG, false, false);
    QCOMPARE(screen.press("Sign in"), QStringList());
    screen.bus.run(app::WebBrowserActions::SHOW_BROWSER_BG, false, true);
    QCOMPARE(screen.press("Sign in").size(), 2);
    // Without the box nothing is kept, whatever was ticked before.
    screen.view.initSSOButtons({{"ButtonList", settings["ButtonList"]}});
    screen.settle();
    QVERIFY(screen.press("School").first().contains("} false "));
}

// Three widths with seven numbers of schools give 21 rows, from no school panel at all to nine
// buttons.
void LoginViewTest::panelsStandInTheMiddle_data()
{
    QTest::addColumn<double>("width");
    QTest::addColumn<int>("schools");
    for (const double width : {1280.0, 1366.0, 1920.0}) {
        for (const int schools : {0, 1, 3, 4, 6, 7, 9})
            QTest::addRow("%g points, %d schools", width, schools) << width << schools;
    }
}

// Whatever is offered is in sight, and nothing lies on anything else.
void LoginViewTest::panelsStandInTheMiddle()
{
    QFETCH(double, width);
    QFETCH(int, schools);
    Screen screen({width, 752});
    QVariantList buttons;
    for (int i = 1; i <= schools; ++i)
        buttons << QVariantMap{{"label", QString("School %1").arg(i)}, {"url", "https://id"}};
    // Switched on so that the panels hold as much as they can offer.
    screen.view.enableHomeTrialButton(true);
    screen.view.initSSOButtons({{"ButtonList", buttons}, {"KeepSignIn", true}});
    screen.settle();

    QStringList labels{"Sign in", style::text("HomeTrial")};
    if (schools > 0)
        labels << "Remember me";
    for (const QVariant& button : buttons)
        labels << button.toMap()["label"].toString();
    QList<QRectF> areas;
    for (const QString& label : labels) {
        const QRectF area = screen.button(label).boundsIn(screen.stage);
        QVERIFY2(screen.button(label).isVisible(), qPrintable(label));
        QVERIFY2(screen.stage.contentBounds().contains(area), qPrintable(label));
        // Each area is compared with those before it, so every pair is checked once. Areas that
        // merely share an edge do not count as intersecting.
        QVERIFY2(std::ranges::none_of(areas, [&](const QRectF& other) { return other.intersects(area); }),
                 qPrintable(label));
        areas << area;
    }
    // Climbs from the button to the part that is a direct child of the view, which is the whole
    // panel. The button must lie inside the view, or the climb would find no end.
    const auto panelOf = [&](const QString& label) {
        display::DisplayObject* part = &screen.button(label);
        while (part->container() != &screen.view)
            part = part->container();
        return part->boundsIn(screen.stage);
    };
    QCOMPARE(panelOf("Sign in").center().x(), width / 2);
    if (schools > 0)
        QCOMPARE(panelOf("School 1").center().x(), width / 2);
}

void LoginViewTest::styleSheetPlacesTheLogo()
{
    Screen screen;
    const auto& children = screen.view.children();
    // The logo is found by its type. The range holds pointers, hence the double dereference: once
    // for the iterator and once for the pointer.
    const auto& logo = **std::ranges::find_if(
        children, [](const auto* child) { return dynamic_cast<const login::LogoButton*>(child); });
    const QRectF usual = logo.boundsIn(screen.stage);
    screen.view.setStyle("logoXPos", 100);
    screen.view.setStyle("helloRatio", 0.5);
    screen.view.setIsAndroidIpadSize(false);
    screen.settle();
    const QRectF changed = logo.boundsIn(screen.stage);
    // The middle is compared because the left edge moves with the size too: a logo 200 wide
    // shrinks to 100, and its left edge would shift by 150 instead of 100.
    QCOMPARE(changed.center().x(), usual.center().x() + 100);
    QCOMPARE(changed.width(), usual.width() / 2);
}

void LoginViewTest::keyboardMovesThePanels()
{
    Screen screen;
    const double usual = screen.button("Sign in").toGlobal({}).y();
    // Measured anew at each call; a smaller y is higher on the stage.
    const auto isUp = [&] { return screen.button("Sign in").toGlobal({}).y() < usual; };
    screen.view.softKeyboardMoved(true);
    screen.settle();
    QVERIFY(isUp());
    // The keyboard goes and comes as the finger moves to the next field.
    screen.view.softKeyboardMoved(false);
    // Too short for the panels to come down. The touch that follows must keep them up, although
    // touch() then lets 5000 pass; without a touch the same call brings them down, as the last
    // lines check.
    screen.clock.advance(50);
    screen.touch(700, 140);
    QVERIFY(isUp());
    screen.view.softKeyboardMoved(false);
    screen.settle();
    QVERIFY(!isUp());
}

void LoginViewTest::testersChooseTheEnvironment()
{
    Screen screen;
    const auto service = [](const char* label, const char* url) {
        return QVariantMap{{"label", label}, {"url", url}};
    };
    screen.view.createSelectServicesPanel(
        {service("STAGE", "https://stage"), service("LIVE", "https://live"), service("Input", "")});
    screen.settle();
    // LIVE is chosen at first although it is second in the list.
    QCOMPARE(screen.view.selectedServiceUrl(), "https://live");
    QCOMPARE(screen.press("STAGE"), QStringList{"UPDATE_QA_SERVICE_TYPE STAGE"});
    // "Input" has no address of its own, so pressing it does not yet change the service. That
    // happens with "Go", after an address was entered, and blanks around the address are dropped.
    QCOMPARE(screen.press("Input"), QStringList{"LOAD_SERVICE_URL"});
    screen.view.setEntryPointInputData(" https://mine ");
    QCOMPARE(screen.view.selectedServiceUrl(), "https://mine");
    QCOMPARE(screen.press("Go"), QStringList{"UPDATE_QA_SERVICE_TYPE Input"});
    screen.view.updateSelectServicesPanel(true, "10.0.0.7:2000"); // as stored
    // The view writes into the settings object it was given, so the test can read the result
    // there.
    QCOMPARE(screen.testSettings.server, "10.0.0.7:2000");
}

void LoginViewTest::testersRemoveContent()
{
    Screen screen;
    screen.view.createSelectServicesPanel({});
    screen.settle();
    // Kept are 101_20, though 101 is in the typed list, 102_1, which was not typed, and x_1,
    // because x is not a number. Of 101 the folders 1 and 19 go, so the limit lies between 19 and
    // 20.
    const QStringList kept{"101_20/html", "102_1", "x_1/html"};
    const QStringList removed{"101_1/html", "101_19/html", "202_3/html", "common/4"};
    for (const QString& folder : kept + removed)
        QDir(screen.folder.path()).mkpath(folder);
    auto& remove = screen.button("Delete");
    // The field has no label to search for, so it is touched 20 to the left of the button's corner
    // and 10 below it.
    const QPointF beside = remove.toGlobal({-20, 10});
    screen.touch(beside.x(), beside.y());
    screen.type("101,202,x,../x");
    screen.press(remove);
    // The shared content has its own button and is not touched by the typed list.
    screen.press("common");
    for (const QString& folder : kept)
        QVERIFY2(QFileInfo::exists(screen.folder.filePath(folder)), qPrintable(folder));
    for (const QString& folder : removed)
        QVERIFY2(!QFileInfo::exists(screen.folder.filePath(folder)), qPrintable(folder));
}

// The generated file has to be included below because a class with Q_OBJECT is declared in this
// source file and not in a header.
QTEST_MAIN(LoginViewTest)
#include "LoginViewTest.moc"
