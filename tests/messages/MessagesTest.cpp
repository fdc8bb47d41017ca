
/*
 * Drives the message controller over its command bus and checks which boxes come up, in what
 * order, what their buttons run, and which lost or refused service calls are sent again. Before
 * each test a new set of objects is built: a stage with one layer for the boxes, a service that
 * records calls, a device dialog and a clock, both moved by the test. A test runs actions on the
 * bus, reads the visible texts, clicks through the stage's pointer and compares the actions heard
 * in reply. The table methods supply the rows for the test that follows them.
 */
#include "app/Orvendel/Records.h"
#include "app/actions/ActivityCommanderEnum.h"
#include "app/actions/LoginMessageActions.h"
#include "app/actions/MessageActions.h"
#include "app/actions/SharedActions.h"
#include "app/actions/TestActions.h"
#include "app/communication/ErrorCode.h"
#include "app/communication/RemoteSingleton.h"
#include "app/logging/LogMessage.h"
#include "messages/MainMessageController.h"
#include "platform/alert/Dialog.h"
#include "platform/device/Settings.h"
#include "platform/display/SharedClock.h"
#include "platform/display/Stage.h"
#include "player/FakeFramework.h"
#include "preferences/DataPreferenceManager.h"
#include "preferences/DevicePreferenceKeyEnum.h"
#include "preferences/OfflineFileManager.h"
#include "support/ManualClock.h"

#include <QtTest>

using namespace app;
using namespace messages;
using PopupActions::SHOW_MSG_BOX;

// The device's own dialog, in the hand of the test.
class FakeDialog : public alert::Dialog
{
public:
    // With false, the boxes are drawn on the layer, where shown() and press() can reach them. Only
    // tests of the device's dialogs switch it on.
    bool supported = false;
    // The result of show(). With false the device has refused the dialog, and the controller has
    // to bring up its own box instead.
    bool works = true;
    QString shown;
    QList<alert::Button> buttons;
    // Kept from the last show(), so that a test can play the back key at a moment of its choice.
    std::function<void()> dismiss;

    bool isSupported() const override { return supported; }
    bool show(const QString& title, const QString& text, const QList<alert::Button>& given,
              const std::function<void()>& dismissed) override
    {
        // Returns at once and presses nothing. The test reads the title and text as "title|text"
        // and later calls a button's handler or the dismissal itself. Another show() overwrites
        // all three, which is why callers copy a handler before they run it.
        shown = title + '|' + text;
        buttons = given;
        dismiss = dismissed;
        return works;
    }
};

class MessagesTest : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase() { wire::registerRecords(); }
    void init();
    void cleanup();

    void creditsOfATotal_data();
    void creditsOfATotal();
    void whatIsAskedMeanwhile_data();
    void whatIsAskedMeanwhile();
    void everyMessage_data();
    void everyMessage();
    void pressedButtonRunsItsOwnAction();
    void whatWaitsStaysAwayAfterTheSignOut_data();
    void whatWaitsStaysAwayAfterTheSignOut();
    void aLongMessageCanBeClosed();
    void countDownEndsWithTheDefaultAction();
    void pointsOfASingleSignOn();
    void deviceDialogs();
    void heldPopupsWait();
    void boxesOfTheStudentGoWithTheSession();
    void reloginSendsWhatWasTyped();
    void testersAnswerTheRelogin();
    void lostCallsAreSentAgain_data();
    void lostCallsAreSentAgain();
    void lostCallsAreSentAgainWhileTheStudentWorksOn();
    void lostCompletionsAreLeftToTheSynchronisation();
    void sessionComesBackWithAnotherToken();
    void signInFailsAfterALostAnswer();
    void callsKeptUntilTheSignOutOrTheEnd();
    void lostAnswersThatCameWithLaterOnes_data();
    void lostAnswersThatCameWithLaterOnes();
    void refusedAnswersThatGoWithOthers_data();
    void refusedAnswersThatGoWithOthers();

private:
    // The first visible box of this type on the layer, or null. A hidden layer counts as no box at
    // all, even if its children are still marked visible.
    template <typename Type>
    Type* open() const
    {
        for (auto* child : m_layer->children()) {
            if (auto* box = dynamic_cast<Type*>(child); box && box->isVisible() && m_layer->isVisible())
                return box;
        }
        return nullptr;
    }
    // The texts of all labels and buttons of the open box, in order.
    QString shown() const;
    void press(const QString& label);
    void hear(const QString& action);
    // Plays the loss of a call with an answer that never came. An empty token stands for a call
    // that carries none, such as a sign-in.
    void lose(const QString& method, const QString& token = "old", bool isLoginView = false,
              bool mayResend = true, const QString& alias = "alias");

    // Each object is declared after those it refers to, so that it is destroyed before them. The
    // controller comes last, as it uses nearly all the others.
    std::unique_ptr<QTemporaryDir> m_folder;
    std::unique_ptr<preferences::OfflineFileManager> m_files;
    std::unique_ptr<MainConfigModel> m_config;
    std::unique_ptr<values::ManualClock> m_clock;
    std::unique_ptr<display::ClockScope> m_clockScope;
    std::unique_ptr<display::Stage> m_stage;
    std::unique_ptr<display::Group> m_layer;
    std::unique_ptr<FakeFramework> m_service;
    std::unique_ptr<FakeDialog> m_dialog;
    std::unique_ptr<Commander> m_bus;
    std::unique_ptr<MainMessageController> m_messages;
    // Read anew at each question of the controller, so a test may change it after init().
    bool m_isConnected = true;
    // One entry for each action heard, its name followed by the arguments: "SWITCH_VIEW course".
    QStringList m_heard;
    // The addresses that the controller wants opened end up here, so no test starts a browser.
    QList<QUrl> m_pages;
};

void MessagesTest::init()
{
    m_isConnected = true;
    m_heard.clear();
    m_pages.clear();
    // A new folder for each test, since preferences are written to it and must not reach the next
    // one.
    m_folder = std::make_unique<QTemporaryDir>();
    m_files = std::make_unique<preferences::OfflineFileManager>(m_folder->path() + '/', "Veltrano/");
    m_config = std::make_unique<MainConfigModel>(device::Settings(), m_folder->path() + '/');
    m_config->setDevicePref(std::make_shared<preferences::DataPreferenceManager>(*m_files));
    m_clock = std::make_unique<values::ManualClock>();
    // The controller is not handed the clock. Its count-downs follow the manual one through this
    // scope, which therefore has to stand before the boxes are made.
    m_clockScope = std::make_unique<display::ClockScope>(*m_clock);
    m_stage = std::make_unique<display::Stage>();
    m_layer = std::make_unique<display::Group>();
    m_stage->add(*m_layer);
    m_service = std::make_unique<FakeFramework>();
    m_dialog = std::make_unique<FakeDialog>();
    m_bus = std::make_unique<Commander>();
    m_messages = std::make_unique<MainMessageController>(MainMessageController::Surroundings{
        .isNetworkAvailable = [this] { return m_isConnected; },
        .service = *m_service,
        .config = *m_config,
        .dialog = *m_dialog,
        .layer = *m_layer,
        .openPage = [this](const QUrl& page) { m_pages << page; },
    });
    // The surroundings name no bus, so this is what connects the controller to the actions that
    // the tests run.
    m_messages->setCommander(m_bus.get());
}

void MessagesTest::cleanup()
{
    // A static switch that outlives the test's objects; left on, it would change the tests that
    // follow.
    LogMessage::qaEnvironment = false;
    // The controller goes first. While it is destroyed, the receipts of calls it still keeps may
    // run actions on the bus, and it holds references to the layer and the configuration. The
    // stage goes after the layer that was added to it.
    m_messages.reset();
    m_bus.reset();
    m_layer.reset();
    m_stage.reset();
    m_clockScope.reset();
    m_config.reset();
}

// Goes through the tree depth first, parents before children, so the texts come in the order of
// the display list. The label inside a button supplies the button's text.
static void collectTexts(const display::DisplayObject& object, QStringList& texts)
{
    // Leaves out the whole branch: the children of a hidden object may still be marked visible
    // themselves.
    if (!object.isVisible())
        return;
    // Empty labels are skipped, or they would leave gaps such as "title||Close" in the joined
    // text.
    if (const auto* label = dynamic_cast<const controls::Label*>(&object); label && !label->text().isEmpty())
        texts << label->text();
    for (const auto* child : object.children())
        collectTexts(*child, texts);
}

QString MessagesTest::shown() const
{
    QStringList texts;
    for (const auto* child : m_layer->children()) {
        // The walk starts below the layer, so the layer's own visibility has to be asked for here.
        if (m_layer->isVisible())
            collectTexts(*child, texts);
    }
    return texts.join('|');
}

// Returns the first button with exactly this label, depth first, or null. Hidden children are
// passed over with all they contain; the object given at the start is not checked, so the caller
// does that.
static controls::Button* findButton(display::DisplayObject& object, const QString& label)
{
    auto* button = dynamic_cast<controls::Button*>(&object);
    if (button && button->label() == label)
        return button;
    for (auto* child : object.children()) {
        if (auto* found = child->isVisible() ? findButton(*child, label) : nullptr)
            return found;
    }
    return nullptr;
}

void MessagesTest::press(const QString& label)
{
    // The box may have been filled just now. Without a layout the middle of the button would be
    // taken from an old or empty area, and the click would miss.
    m_layer->validateNow();
    auto* button = m_layer->isVisible() ? findButton(*m_layer, label) : nullptr;
    // A failure leaves only this method. The calling test goes on, already marked as failed.
    QVERIFY2(button, qPrintable(label + " in " + shown()));
    // The click goes through the stage at global coordinates and not straight to the button's
    // handler, so the button also has to be where a finger can reach it.
    const QPointF middle = button->toGlobal(button->contentBounds().center());
    m_stage->pointer().press(middle);
    m_stage->pointer().release(middle);
}

void MessagesTest::hear(const QString& action)
{
    // Without arguments the entry would end in a space, which trimmed() takes off: "LOG_OFF", but
    // "OFFLINE_LOGIN_CLICKED true". Several arguments are joined by commas.
    m_bus->registerAction(action, Host(this), Handler([this, action](const QVariantList& arguments) {
                              QStringList texts;
                              for (const QVariant& argument : arguments)
                                  texts << argument.toString();
                              m_heard << (action + ' ' + texts.join(',')).trimmed();
                          }));
}

void MessagesTest::creditsOfATotal_data()
{
    QTest::addColumn<int>("total");
    QTest::addColumn<QList<int>>("lines"); // certificate kind and points, high score, game
    // A total of 115 gives certificate 1 with its 100 points, and the other 15 split into 10 for
    // the high score and 5 for the game. The lines need not add up: 105 shows the certificate
    // alone, 90 shows no line, and 300 shows 250, 10 and 5.
    for (const auto& [total, lines] : std::initializer_list<std::pair<int, QList<int>>>{
             {5, {0, 0, 0, 5}},
             {10, {0, 0, 10, 0}},
             {15, {0, 0, 10, 5}},
             {90, {0, 0, 0, 0}},
             {100, {1, 100, 0, 0}},
             {105, {1, 100, 0, 0}},
             {115, {1, 100, 10, 5}},
             {150, {2, 150, 0, 0}},
             {160, {2, 150, 10, 0}},
             {250, {3, 250, 0, 0}},
             {265, {3, 250, 10, 5}},
             {300, {3, 250, 10, 5}},
         })
        QTest::addRow("%d", total) << total << lines;
}

void MessagesTest::creditsOfATotal()
{
    QFETCH(int, total);
    const ShopCreditLines lines = shopCreditLines(total, -1, nullptr);
    // The total is handed on as it came, also where the lines add up to less.
    QCOMPARE(lines.total, total);
    QTEST((QList<int>{lines.certificate, lines.certificatePoints, lines.highScore, lines.game}), "lines");
}

// While a first pop-up is open, others are asked for; then each is closed, and what comes up is noted.
void MessagesTest::whatIsAskedMeanwhile_data()
{
    QTest::addColumn<QString>("first");
    QTest::addColumn<QStringList>("others");
    QTest::addColumn<QStringList>("order");
    // Without buttons of its own a message is a mere notice, and does not queue behind an ordinary
    // message. Questions do, as the next row shows.
    QTest::newRow("a notice after a message is dropped")
        << "ask A" << QStringList{"tell B"} << QStringList{"A"};
    QTest::newRow("questions wait") << "ask A" << QStringList{"ask B", "ask C"} << QStringList{"A", "B", "C"};
    QTest::newRow("the same text again") << "ask A" << QStringList{"ask A"} << QStringList{"A"};
    // "tell A 2" has the text A and the title "A 2". The equal text makes it take the place of the
    // waiting "tell A", ahead of B, instead of joining at the end.
    QTest::newRow("replaced in its place")
        << "relogin" << QStringList{"tell A", "tell B", "tell A 2"} << QStringList{"relogin", "A 2", "B"};
    QTest::newRow("a notice waits for the re-login")
        << "relogin" << QStringList{"tell B"} << QStringList{"relogin", "B"};
    QTest::newRow("one re-login") << "relogin" << QStringList{"relogin"} << QStringList{"relogin"};
    // B is waiting already, so the credits are dropped. In the next row they come first, are
    // queued, and B lines up behind them.
    QTest::newRow("credits enter only an empty queue")
        << "ask A" << QStringList{"ask B", "credit"} << QStringList{"A", "B"};
    QTest::newRow("credits wait alone")
        << "ask A" << QStringList{"credit", "ask B"} << QStringList{"A", "credit", "B"};
    QTest::newRow("everything waits for a count-down")
        << "count A" << QStringList{"tell B"} << QStringList{"A", "B"};
}

void MessagesTest::whatIsAskedMeanwhile()
{
    QFETCH(QString, first);
    QFETCH(QStringList, others);
    // The first word chooses the kind of box, the second is the text, and everything after the
    // first is the title. So "ask B" gives B for both, while "tell A 2" gives the text A and the
    // title "A 2". A word that fits no branch, here "credit", asks for the credits.
    const auto ask = [&](const QString& what) {
        const QString text = what.section(' ', 1, 1);
        const QString title = what.section(' ', 1);
        if (what.startsWith("ask"))
            m_bus->run(SHOW_MSG_BOX, text, title, MessageButtons{{"Yes", "YES"}});
        else if (what.startsWith("tell"))
            m_bus->run(SHOW_MSG_BOX, text, title);
        else if (what.startsWith("count"))
            m_bus->run(SHOW_MSG_BOX, text, title, MessageButtons(), 5);
        else if (what == "relogin")
            m_bus->run(SharedActions::SHOW_RELOGIN, "Again", "mia");
        else
            m_bus->run(ActivityCommanderEnum::SHOW_CREDIT_EVENT, "10");
    };
    ask(first);
    for (const QString& other : others)
        ask(other);
    QStringList order;
    // The limit of 9 ends the loop if a box does not close; the order then differs and the test
    // fails instead of hanging.
    while (m_layer->isVisible() && order.size() < 9) {
        // Messages are told apart by their title, which is the first text shown. The two special
        // boxes are known by their type.
        order << (open<ReLoginBox>()           ? "relogin"
                  : open<ShopCreditsMessage>() ? "credit"
                                               : shown().section('|', 0, 0));
        QVERIFY(m_stage->isCovered());
        m_bus->registerAction("LOG_OFF", Host(this), Handler([](const QVariantList&) {}));
        // Each kind of box is closed by the button it has: questions by "Yes", notices and credits
        // by "Close".
        press(open<ReLoginBox>() ? "Log in" : shown().contains("Yes") ? "Yes" : "Close");
    }
    QTEST(order, "order");
    QVERIFY(!m_stage->isCovered());
}

void MessagesTest::everyMessage_data()
{
    QTest::addColumn<QString>("action");
    QTest::addColumn<QVariantList>("arguments");
    QTest::addColumn<bool>("connected");
    QTest::addColumn<QString>("text"); // a part of it; empty: nothing is shown
    QTest::addColumn<QString>("button");
    QTest::addColumn<QStringList>("heard"); // after a press on the button
    // The defaults fit a plain message, closed by "Close" with none of the listed actions run.
    const auto row = [](const char* name, const QString& action, const QVariantList& arguments,
                        bool connected, const QString& text, const QString& button = "Close",
                        const QStringList& heard = {}) {
        QTest::newRow(name) << action << arguments << connected << text << button << heard;
    };
    const QString failed = SharedActions::LOGIN_ERROR_HANDLER.name();
    row("unknown student", failed, {"OFFLINE_USER_NOT_FOUND"}, false, "not signed in on this tablet", "Close",
        {"CLEAN_PASSWORD_DISPLAY", "REENABLE_LOGIN_TEXTINPUT"});
    row("offline password", failed, {"OFFLINE_PASSWORD_NOT_MATCH"}, false, "do not belong together");
    row("store", failed, {"OFFLINE_DATABASE_OPEN_ERROR"}, true, "cannot be opened", "Back to sign-in",
        {"LOG_OFF"});
    row("expired", failed, {"OFFLINE_REQ_SYNC_EXPIRED"}, true, "too long");
    // The 2.9 days left are cut to 2, not rounded. "Cancel" here turns down going online, and so
    // goes on with the offline sign-in.
    row("expires, go on", failed, {"OFFLINE_REQ_SYNC_WARNING", 2.9}, true, "work offline: 2", "Cancel",
        {"OFFLINE_LOGIN_CLICKED true"});
    row("expires, go online", failed, {"OFFLINE_REQ_SYNC_WARNING", 2.9}, true, "work offline: 2", "Go online",
        {"ONLINE_LOGIN_CLICKED"});
    // Without a network there is no choice to offer, so "Close" itself goes on offline. The
    // missing number of days reads as 0.
    row("expires, no network", failed, {"OFFLINE_REQ_SYNC_WARNING"}, false, "work offline: 0", "Close",
        {"OFFLINE_LOGIN_CLICKED true"});
    row("configuration", failed, {"ConfigFailed"}, true, "try again later");
    row("initialisation", failed, {"InitializationDataFailed"}, true, "did not work", "Back to sign-in",
        {"LOG_OFF"});
    // The same failure as above, but the missing network is the better explanation, and the
    // student is not sent back to the sign-in.
    row("initialisation, no network", failed, {"InitializationDataFailed"}, false, "not connected");
    // The message of the service goes before the app's own wording, and its tags have to arrive in
    // the label unchanged. An empty one, as in the next row, falls back to a general text.
    row("own words", failed, {"ONLINE_LOGIN_ERROR", QVariantMap{{"message", "Ask Ms <b>Lee</b>"}}}, true,
        "Ask Ms <b>Lee</b>");
    row("no words", failed, {"ONLINE_LOGIN_ERROR", QVariantMap{{"message", ""}}}, true, "try again later");
    row("wrong password", failed, {"WrongUserNameOrPassword"}, true, "do not belong together", "Close",
        {"CLEAN_OFFLINE_PASSWORD_SWITCH_ONLINE"});
    row("teacher", failed, {"IsAdmin"}, true, "students only");
    row("parent", failed, {"IsParent"}, true, "your child's user name");
    row("teacher, no network", failed, {"IsAdmin"}, false, "not connected");
    row("anything else", failed, {}, true, "unexpected");
    row("low storage", "LOW_STORAGE_SPACE", {}, true, "room");
    row("terms", "TERMS_CONDITION_NO_INTERNET", {}, false, "terms");
    row("page", "REQUIRE_INTERNET", {}, false, "internet");
    row("wait", "WAIT_FOR_ONLINE_DETECTION", {}, false, "not connected");
    row("token", "SSO_INVALID_TOKEN", {"Elsewhere."}, true, "Elsewhere.", "Sign in", {"LOG_OFF"});
    row("sync, no answer", "SYNC_DATA_NO_RESPONSE_FAILURE_MSG", {}, true, "They are safe");
    row("sync, failed", "SYNC_DATA_FAILURE_MSG", {}, true, "They are safe");
    row("no room", "RESULT_WAITS_FOR_ROOM_MSG", {}, true, "keep the app open");
    row("sync, corrupted", "SYNC_DATA_CORRUPTED_MSG", {}, true, "tell your teacher");

    row("points", "SHOW_PROGRESS_REPORT_MSG", {false}, true, "this week");
    row("points offline", "SHOW_PROGRESS_REPORT_MSG", {true}, true, "newest points", "Cancel");
    row("points, no network", "SHOW_PROGRESS_REPORT_MSG", {true}, false, "counted when", "Cancel");
    const QStringList goneOnline{"SWITCH_ONLINE"};
    // One press runs both actions, in this order.
    const QStringList goneOffline{"ENABLE_OFFLINE_TIMEOUT true", "SWITCH_TO_OFFLINE true"};
    row("class", "CHANGE_CLASS_OFFLINE", {}, true, "change your class", "Go online", goneOnline);
    row("class, no network", "CHANGE_CLASS_OFFLINE", {}, false, "change your class");
    row("live match", "SHOW_QUORRA_OFFLINE_MSG", {}, true, "go online?", "Go online", goneOnline);
    row("go online, no network", "SHOW_TO_ONLINE_MSG", {}, false, "There is no internet at the moment.");
    row("go offline", "SHOW_TO_OFFLINE_MSG", {}, true, "work offline?", "Work offline", goneOffline);
    row("lost", "LOST_CONNECTION_MSG", {}, false, "not connected");

    row("resume", "RESUME_DOWNLOAD_ACTIVITIES_MSG", {}, true, "interrupted", "OK",
        {"RESUME_DOWNLOAD_ACTIVITIES"});
    row("forget downloads", "RESUME_DOWNLOAD_ACTIVITIES_MSG", {}, true, "interrupted", "Cancel",
        {"RESUME_DOWNLOAD_ACTIVITIES false"});
    row("download offline", "OFFLINE_DOWNLOAD_ACTIVITIES_MESSAGE", {}, true, "Go online to", "Go online",
        goneOnline);
    row("download, no network", "OFFLINE_DOWNLOAD_ACTIVITIES_MESSAGE", {}, false, "not connected", "Close",
        {"SWITCH_VIEW course"});
    row("download failed", "DOWNLOAD_ACTIVITY_FAILED", {7, "en-AU"}, true, "missing");
    row("download lost", "DOWNLOAD_ACTIVITY_FAILED", {}, false, "connection was lost");
    row("again", "REDOWNLOAD_ACTIVITY", {}, true, "download it again", "Update now",
        {"SWITCH_VIEW download"});

    row("service", "SERVICECALL_ERROR_UNKNOWN", {"only for testers"}, true, "did not work", "Back to sign-in",
        {"LOG_OFF"});
    // The arguments are those that lose() passes: whether the login view is up, the user name, a
    // text left empty here, whether the call may be sent again, its method, and whether it carried
    // a token.
    row("no network", "NO_INTERNET_CONNECTION", {false, "mia", "", true, "RefreshData", true}, false,
        "not connected", "Close", goneOffline);
    // The empty text expects silence: a call without a token that is no sign-in is lost without a
    // word.
    row("no network, token-free", "NO_INTERNET_CONNECTION", {false, "mia", "", true, "RefreshData", false},
        false, {});
    row("no network, sign-in", "NO_INTERNET_CONNECTION", {true, "mia", "", true, "MobileFastLogin", false},
        false, "need the internet to sign in", "Back to sign-in", {"LOG_OFF"});
    // With a network the student can try again at once, so "Close" empties the password and
    // enables the fields, where the row above goes back to the sign-in.
    row("sign-in lost", "NO_INTERNET_CONNECTION", {true, "mia", "", true, "MobileFastLogin", false}, true,
        "did not work", "Close", {"CLEAN_PASSWORD_DISPLAY", "REENABLE_LOGIN_TEXTINPUT"});
    row("sign-in lost on the way online", "NO_INTERNET_CONNECTION",
        {false, "mia", "", true, "MobileFastLogin", false}, true, "did not work");
    row("answer lost", "NO_INTERNET_CONNECTION", {false, "mia", "", false, "SubmitActivityAnswer", true},
        true, "school did not answer", "Close", goneOffline);
    // For this user name "Close" does not go offline, unlike for mia in the row above.
    row("answer lost, single sign-on", "NO_INTERNET_CONNECTION",
        {false, "sso", "", false, "SubmitActivityAnswer", true}, true, "are kept");
}

void MessagesTest::everyMessage()
{
    QFETCH(QString, action);
    QFETCH(QVariantList, arguments);
    QFETCH(QString, text);
    QFETCH(QString, button);
    QFETCH(bool, connected);
    m_isConnected = connected;
    m_bus->run(action, arguments);
    // An unexpected box would show its texts here. There is no button to press then, so the rest
    // is skipped.
    if (text.isEmpty()) {
        QCOMPARE(shown(), "");
        return;
    }
    QVERIFY2(shown().contains(text), qPrintable(shown()));
    QVERIFY2(!shown().contains('['), qPrintable(shown())); // a text that the bundle lacks
    // Listening starts only after the box is up, so that m_heard holds what the press caused and
    // nothing that ran while the message was opened.
    for (const char* heard :
         {"CLEAN_PASSWORD_DISPLAY", "REENABLE_LOGIN_TEXTINPUT", "LOG_OFF", "OFFLINE_LOGIN_CLICKED",
          "ONLINE_LOGIN_CLICKED", "CLEAN_OFFLINE_PASSWORD_SWITCH_ONLINE", "ENABLE_OFFLINE_TIMEOUT",
          "SWITCH_ONLINE", "SWITCH_TO_OFFLINE", "RESUME_DOWNLOAD_ACTIVITIES", "SWITCH_VIEW"})
        hear(heard);
    press(button);
    QTEST(m_heard, "heard");
    // One press has to be enough: no second message may follow.
    QVERIFY(!m_messages->isOpen());
}

void MessagesTest::pressedButtonRunsItsOwnAction()
{
    hear("FIRST");
    hear("SECOND");
    // A second handler for FIRST under another host, so both run, in the order they were
    // registered: hear() notes the name, then this one notes what is on the screen at that moment.
    m_bus->registerAction("FIRST", Host(m_bus.get()),
                          Handler([this](const QVariantList&) { m_heard << shown(); }));
    // Both boxes have a button "Go". If the action were looked up by label, or only after the next
    // box is up, the first press could run SECOND.
    m_bus->run(SHOW_MSG_BOX, "a", "A", MessageButtons{{"Go", "FIRST"}});
    m_bus->run(SHOW_MSG_BOX, "b", "B", MessageButtons{{"Go", "SECOND"}});
    press("Go");
    QCOMPARE(m_heard, (QStringList{"FIRST", "B|b|Go"})); // the next one is up by then
    press("Go");
    QCOMPARE(m_heard.last(), "SECOND");
}

void MessagesTest::whatWaitsStaysAwayAfterTheSignOut_data()
{
    QTest::addColumn<QString>("box");
    for (const char* box : {"message", "device dialog", "re-login"})
        QTest::newRow(box) << box;
}

void MessagesTest::whatWaitsStaysAwayAfterTheSignOut()
{
    QFETCH(QString, box);
    // Plays the sign-out, which calls cleanUp() while the press is still being handled and another
    // message waits. That one must not come up when the handler returns.
    m_bus->registerAction("LOG_OFF", Host(this), Handler([this](const QVariantList&) {
                              m_heard << "LOG_OFF";
                              m_messages->cleanUp();
                          }));
    // The same must hold whether the box is drawn on the layer or by the device, so the button is
    // pressed in two different ways below.
    m_dialog->supported = box == "device dialog";
    if (box == "re-login")
        m_bus->run(SharedActions::SHOW_RELOGIN, "Again", "mia");
    else
        m_bus->run(MessageActions::SERVICECALL_ERROR_UNKNOWN);
    m_bus->run(SHOW_MSG_BOX, "waits", "title", MessageButtons{{"Go", "GO"}});
    if (m_dialog->supported)
        alert::Button(m_dialog->buttons[0]).pressed(); // a copy, since another dialog may follow
    else
        press(box == "re-login" ? "Sign out" : "Back to sign-in");
    QCOMPARE(m_heard, QStringList{"LOG_OFF"});
    QVERIFY(!m_messages->isOpen());
}

void MessagesTest::aLongMessageCanBeClosed()
{
    // The box is laid out within the layer, which here gets the size of the stage, so that "inside
    // the stage" is a fair demand.
    m_layer->setSize(m_stage->width(), m_stage->height());
    // Parts with different parents can be compared only in one common system, that of the stage.
    const auto areaOf = [this](const display::DisplayObject& part) { return part.boundsIn(*m_stage); };
    // One line fits as it is; forty are more than the box can hold and have to scroll.
    for (const int notices : {1, 40}) {
        m_bus->run(SHOW_MSG_BOX, QString("The school is closed on Monday.\n").repeated(notices), "Notices");
        m_layer->validateNow();
        const auto& box = *open<AlertBox>();
        QVERIFY(m_stage->contentBounds().contains(areaOf(box)));
        QVERIFY(areaOf(box).contains(areaOf(*findButton(*m_layer, "Close"))));
        // The bar that shows the place lies beside the text.
        const auto isText = [](const auto* part) { return dynamic_cast<const controls::ScrollArea*>(part); };
        const auto& text = **std::ranges::find_if(box.children(), isText);
        // Collects the visible parts without children. For the short text that is the text alone,
        // for the long one the text and the bar.
        QList<QRectF> areas;
        const std::function<void(const display::DisplayObject&)> collect = [&](const auto& part) {
            if (part.children().isEmpty() && part.isVisible())
                areas << areaOf(part);
            std::ranges::for_each(part.children(), [&](const auto* child) { collect(*child); });
        };
        collect(text);
        QCOMPARE(areas.size(), notices == 1 ? 1 : 2);
        // With a single area value(1) is an empty rectangle, which intersects nothing, so the
        // check holds for the short text too.
        QVERIFY(!areas.first().intersects(areas.value(1)));
        press("Close");
        QVERIFY(!m_messages->isOpen());
    }
}

void MessagesTest::countDownEndsWithTheDefaultAction()
{
    hear("GO");
    const MessageButtons buttons{{"Stay"}, {"Go", "GO"}};
    // Two seconds, then button 1, which is "Go" as the count starts at 0. The last argument is a
    // text that takes the place of the first one, here when one second is left. "Stay" has no
    // action and only closes the box.
    m_bus->run(SHOW_MSG_BOX, "text", "title", buttons, 2.0, 1, "Close");
    QCOMPARE(shown(), "title|text|2|Stay|Go");
    m_clock->advance(1000);
    QCOMPARE(shown(), "title|Close|1|Stay|Go");
    // The time is up: the default button's action runs and the box closes, with no press at all.
    m_clock->advance(1000);
    QCOMPARE(m_heard, QStringList{"GO"});
    QVERIFY(!m_messages->isOpen());

    // Less than a second still opens the box and does not run the action at once.
    m_bus->run(SHOW_MSG_BOX, "text", "title", buttons, 0.3, 1);
    QVERIFY(m_messages->isOpen());
    press("Stay");
    // A press ends the count-down. If it went on after the box had closed, GO would be heard a
    // second time.
    m_clock->advance(5000);
    QCOMPARE(m_heard.size(), 1);
}

// Going online takes a password, which nobody typed here.
void MessagesTest::pointsOfASingleSignOn()
{
    m_config->setUserName("sso");
    m_bus->run(MessageActions::SHOW_PROGRESS_REPORT_MSG, true);
    QVERIFY2(shown().endsWith("|Cancel"), qPrintable(shown()));
}

void MessagesTest::deviceDialogs()
{
    hear("GO");
    m_dialog->supported = true;
    m_bus->run(SHOW_MSG_BOX, "text", "title", MessageButtons{{"Stay"}, {"Go", "GO"}});
    QCOMPARE(m_dialog->shown, "title|text");
    // The message must appear once only, so the app's own layer stays hidden while the device
    // shows it.
    QVERIFY(!m_layer->isVisible());
    m_dialog->buttons[1].pressed();
    QCOMPARE(m_heard, QStringList{"GO"});

    m_bus->run(SHOW_MSG_BOX, "dismissed", "title");
    // Dismissing a notice counts as closing it; otherwise the controller would wait for ever and
    // hold back what follows.
    m_dialog->dismiss();
    QVERIFY(!m_messages->isOpen());

    // The back key declines a question, and presses a button that is there alone.
    hear("RESUME_DOWNLOAD_ACTIVITIES");
    hear("LOG_OFF");
    m_bus->run(SharedActions::RESUME_DOWNLOAD_ACTIVITIES_MSG);
    std::function(m_dialog->dismiss)(); // a copy, since another dialog may follow
    // The only button here signs out, so dismissing the dialog runs LOG_OFF. The question before
    // it had a "Cancel", whose action runs with false.
    m_bus->run(MessageActions::SERVICECALL_ERROR_UNKNOWN);
    std::function(m_dialog->dismiss)();
    QVERIFY(!m_messages->isOpen());
    QCOMPARE(m_heard, (QStringList{"GO", "RESUME_DOWNLOAD_ACTIVITIES false", "LOG_OFF"}));

    // The device supports dialogs but cannot show this one. The message must not be lost, so it
    // comes up on the layer with the same button.
    m_dialog->works = false;
    m_bus->run(SHOW_MSG_BOX, "failed", "title", MessageButtons{{"Go", "GO"}});
    QCOMPARE(shown(), "title|failed|Go");
    press("Go");
    // Three entries from the dialogs above, and the fourth from this press.
    QCOMPARE(m_heard.size(), 4);
}

void MessagesTest::heldPopupsWait()
{
    // Holds back the credits but not the messages: the box below comes up at once, and closing it
    // does not let the credits through. They appear when the mode is switched on again.
    m_bus->run(SharedActions::ALLOW_POP_UP_MODE, false);
    m_bus->run(ActivityCommanderEnum::SHOW_CREDIT_EVENT, "10");
    QVERIFY(!m_messages->isOpen());
    m_bus->run(SHOW_MSG_BOX, "now", "title");
    press("Close");
    QVERIFY(!m_messages->isOpen());
    m_bus->run(SharedActions::ALLOW_POP_UP_MODE, true);
    QVERIFY(open<ShopCreditsMessage>());
}

void MessagesTest::boxesOfTheStudentGoWithTheSession()
{
    // Credits and the re-login belong to the student who was signed in, so cleanUp() closes both
    // and hides the layer.
    for (const bool isCredit : {true, false}) {
        if (isCredit)
            m_bus->run(ActivityCommanderEnum::SHOW_CREDIT_EVENT, "10");
        else
            m_bus->run(SharedActions::SHOW_RELOGIN, "Again");
        QVERIFY(m_layer->isVisible());
        m_messages->cleanUp();
        QVERIFY(!m_layer->isVisible());
    }
    // A message stays open across cleanUp(), since it may tell the student why the session ended.
    m_bus->run(SHOW_MSG_BOX, "why", "title");
    m_messages->cleanUp();
    QVERIFY(shown().contains("why"));
}

void MessagesTest::reloginSendsWhatWasTyped()
{
    // The re-login below is asked for without a user name, so it takes this one. The spaces around
    // it must not be sent.
    m_config->devicePref()->setPreference(preferences::DevicePreferenceKeyEnum::DEFAULT_USERNAME, " mia ");
    hear("RELOGIN_CLICKED");
    m_bus->run(SharedActions::SHOW_RELOGIN, "Again");
    m_bus->run(SHOW_MSG_BOX, "waits", "title");
    open<ReLoginBox>()->setPassword("apple7");
    press("Log in");
    QCOMPARE(m_heard, QStringList{"RELOGIN_CLICKED mia,apple7"});
    // The message had to wait behind the re-login and comes up once that is answered.
    QVERIFY(shown().contains("waits"));
}

void MessagesTest::testersAnswerTheRelogin()
{
    LogMessage::qaEnvironment = true;
    // init() connected the controller while the switch was off. It is connected again here, so
    // that it finds the switch on when it takes up its actions.
    m_messages->setCommander(m_bus.get());
    m_config->devicePref()->setPreference(preferences::DevicePreferenceKeyEnum::DEFAULT_USERNAME, "mia");
    hear("RELOGIN_CLICKED");
    hear("LOG_OFF");
    // True fills in the password and logs in, false signs out. Each needs a box of its own, as
    // either answer closes it.
    for (const bool login : {true, false}) {
        m_bus->run(SharedActions::SHOW_RELOGIN, "Again");
        m_bus->run(TestActions::TEST_RELOGIN_BOX_ACTIONS, "apple7", login);
    }
    QCOMPARE(m_heard.size(), 2);
    QCOMPARE(m_heard[0], "RELOGIN_CLICKED mia,apple7");
    // Only the start is compared, as arguments may follow the name.
    QVERIFY(m_heard[1].startsWith("LOG_OFF"));
}

void MessagesTest::lose(const QString& method, const QString& token, bool isLoginView, bool mayResend,
                        const QString& alias)
{
    const auto request = std::make_shared<wire::RefreshDataRequest>();
    request->UserAuthToken = token;
    FrameworkFaultEvent fault;
    fault.operation = method;
    fault.alias = alias;
    fault.args = {amf::toValue(request)};
    // The order matters: the call is recorded first, so that the controller still has it when the
    // second action decides between sending it again and showing a message.
    m_bus->run(MessageActions::RECORD_FAILED_REQUEST, fault);
    m_bus->run(MessageActions::NO_INTERNET_CONNECTION, isLoginView, "mia", "", mayResend, method,
               !token.isEmpty());
}

// A small letter loses a call of that name, a capital one answers it.
void MessagesTest::lostCallsAreSentAgain_data()
{
    QTest::addColumn<QString>("steps");
    QTest::addColumn<QString>("sent");
    QTest::addColumn<bool>("message");
    // The first three losses are each answered by sending the call again; the fourth brings the
    // message instead.
    QTest::newRow("four times") << "aaaa"
                                << "aaa" << true;
    // The answer starts the count anew, so three more losses are allowed and no message comes up.
    QTest::newRow("an answer between") << "aaaAaaa"
                                       << "aaaaaa" << false;
    // The message starts the count anew too: three calls before it, and one more for the fifth
    // loss.
    QTest::newRow("after the message") << "aaaaa"
                                       << "aaaa" << true;
    // Calls that take turns are not stopped after three losses each, but they do not go on for
    // ever: twelve are sent again, and the thirteenth loss brings the message.
    QTest::newRow("two in turn") << "ababababababa"
                                 << "abababababab" << true;
}

void MessagesTest::lostCallsAreSentAgain()
{
    QFETCH(QString, steps);
    for (const QChar step : steps) {
        // The answer is reported under the small letter, the name under which the call was lost.
        if (step.isUpper())
            m_bus->run(MessageActions::SERVICECALL_SUCCESSRESET, QString(step.toLower()));
        else
            lose(step);
    }
    QTEST(m_service->methods().join(""), "sent");
    QTEST(m_messages->isOpen(), "message");
}

// Also when the student has gone offline and online since, which ended the session of the call.
void MessagesTest::lostCallsAreSentAgainWhileTheStudentWorksOn()
{
    RemoteSingleton::instance().setUserToken("present");
    lose("GetActivityInfo", "old", false, true, RemoteSingleton::CurriculumService);
    // The call was recorded with "old", but it is sent with the token of the present session, or
    // the school would refuse it.
    QCOMPARE(m_service->request<wire::RefreshDataRequest>()->UserAuthToken, "present");
    // The student is busy with something else, so the repeated call must not cover the screen.
    QVERIFY(!m_service->calls.last().showBusy);
}

// Which sends them under an id, so that the school counts them once more at most.
void MessagesTest::lostCompletionsAreLeftToTheSynchronisation()
{
    // Not to be sent again, so it neither goes out nor brings a message.
    lose("CompleteActivity", "token", false, false);
    QVERIFY(m_service->calls.isEmpty());
    QVERIFY(!m_messages->isOpen());
}

void MessagesTest::sessionComesBackWithAnotherToken()
{
    struct AnswersReceipt : Receipt
    {
        void answered(const QVariant&) override {}
    };
    // Records a failed call without asking for a message, so each case below decides itself what
    // follows. The receipt goes with the call and does nothing here.
    const auto fail = [&](const QString& method, const std::shared_ptr<amf::Record>& request, int code) {
        FrameworkFaultEvent fault;
        fault.operation = method;
        fault.args = {QVariant::fromValue(request)};
        fault.errorCode = code;
        fault.receipt = std::make_shared<AnswersReceipt>();
        m_bus->run(MessageActions::RECORD_FAILED_REQUEST, fault);
    };
    // An expired session is no reason to give up these calls: they are kept until a new token
    // arrives.
    const auto waitForSession = [&] {
        for (const char* method : {"CompleteTestCollection", "SubmitTestCollectionAnswer"}) {
            const auto request = std::make_shared<wire::RefreshDataRequest>();
            request->UserAuthToken = "old";
            fail(method, request, ErrorCode::SESSION_EXPIRED);
        }
    };
    waitForSession();
    // The re-login is lost: it is asked for again, and the calls still wait.
    const auto signIn = std::make_shared<wire::MobileFastLoginRequest>();
    // This flag marks the sign-in as a re-login. When it is lost, the box comes back instead of a
    // plain message.
    signIn->IsReActivate = true;
    fail("MobileFastLogin", signIn, ErrorCode::LOST_CONNECTION);
    m_bus->run(MessageActions::NO_INTERNET_CONNECTION, false, "mia", "", true, "MobileFastLogin", false);
    QVERIFY(open<ReLoginBox>());
    m_bus->run(SharedActions::REACTIVATE_SESSION, "new");
    const QStringList sent{"CompleteTestCollection", "SubmitTestCollectionAnswer"};
    // Both go out in the order in which they failed, now with the new token.
    QCOMPARE(m_service->methods(), sent);
    QCOMPARE(m_service->request<wire::RefreshDataRequest>()->UserAuthToken, "new");
    QVERIFY(!m_service->calls.last().resendOnFail);
    // They were sent once already, so another token must not send them a second time.
    m_bus->run(SharedActions::REACTIVATE_SESSION, "newer");
    QCOMPARE(m_service->methods(), sent);

    waitForSession();
    // A full sign-in between the failure and the new token drops the waiting calls, so that they
    // do not go out under the token of another student.
    m_bus->run(SharedActions::LOGIN_SUCCESS_HANDLER, false, "tom", "other", false);
    m_bus->run(SharedActions::REACTIVATE_SESSION, "other");
    QCOMPARE(m_service->methods(), sent);
}

// It is not a session that was lost: the student hears what happened.
void MessagesTest::signInFailsAfterALostAnswer()
{
    lose("SubmitActivityAnswer", "old", false, false);
    press("Close");
    // The empty token makes it a sign-in without a session, and the request carries no re-login
    // flag. So a plain message is expected here and not the re-login box.
    lose("MobileFastLogin", "");
    QVERIFY2(shown().contains("did not work"), qPrintable(shown()));
}

// What they carried may be lost with them, and asks for a message: over the login screen, not later to the
// next student. At the end of the program nobody can show it any more.
void MessagesTest::callsKeptUntilTheSignOutOrTheEnd()
{
    // Tells by its destructor when the last owner lets go of the call. The fault that carried it
    // ends with loseCall(), so from then on the controller's copy decides. It refers to the bus,
    // which has to outlive it.
    struct LostResult : Receipt
    {
        explicit LostResult(Commander& given)
            : bus(given)
        {
        }
        ~LostResult() override { bus.run("RESULT_WAITS_FOR_ROOM_MSG"); }
        void answered(const QVariant&) override {}
        Commander& bus;
    };
    const auto loseCall = [&] {
        FrameworkFaultEvent fault;
        fault.errorCode = ErrorCode::LOST_CONNECTION;
        fault.receipt = std::make_shared<LostResult>(*m_bus);
        m_bus->run(MessageActions::RECORD_FAILED_REQUEST, fault);
    };
    loseCall();
    m_bus->run(SharedActions::SHOW_RELOGIN, "Again");
    // Closes the re-login and drops the kept call, whose receipt then asks for its message in the
    // middle of the clean-up. The message has to survive that.
    m_messages->cleanUp();
    QVERIFY2(shown().contains("keep the app open"), qPrintable(shown()));
    press("Close");

    loseCall();
    QStringList ran;
    // Notes every action that runs on the bus, so that the request can be seen even though nobody
    // answers it.
    connect(m_bus.get(), &Commander::ran, this, [&](const QString& action) { ran << action; });
    // The bus and the layer are still there, as in cleanup(). The receipt runs its action on the
    // bus, but the controller being destroyed must not open a box for it.
    m_messages.reset();
    QVERIFY(ran.contains("RESULT_WAITS_FOR_ROOM_MSG"));
    QVERIFY(!m_layer->isVisible());
}

// The arguments of a submission: the request, then the attempt. The answers are empty pointers,
// since only their number counts here.
static QVariantList submission(int attempt, int answers)
{
    const auto request = std::make_shared<wire::ActivityAnswerRequest>();
    request->UserAuthToken = "token";
    request->ActivityAnswerList = QList<std::shared_ptr<wire::ActivityAnswer>>(answers);
    return {amf::toValue(request), attempt};
}

// Each submission carries all answers of its attempt so far.
void MessagesTest::lostAnswersThatCameWithLaterOnes_data()
{
    QTest::addColumn<int>("acceptedAttempt");
    QTest::addColumn<int>("acceptedAnswers");
    QTest::addColumn<QVariant>("result");
    QTest::addColumn<bool>("message");
    // The lost call was attempt 1 with 2 answers. An accepted one with 3 contains them, so nothing
    // is missing and no message is needed. With 1 answer, or from attempt 2, it does not cover
    // them.
    QTest::newRow("later") << 1 << 3 << QVariant() << false;
    QTest::newRow("earlier") << 1 << 1 << QVariant() << true;
    QTest::newRow("other attempt") << 2 << 3 << QVariant() << true;
    // A result of this kind does not count as accepted, however many answers the call carried.
    QTest::newRow("no answer of the service's") << 1 << 3 << QVariant("text") << true;
}

void MessagesTest::lostAnswersThatCameWithLaterOnes()
{
    QFETCH(int, acceptedAttempt);
    QFETCH(int, acceptedAnswers);
    QFETCH(QVariant, result);
    FrameworkResultEvent accepted;
    accepted.result = result;
    accepted.args = submission(acceptedAttempt, acceptedAnswers);
    // Results arrive on the commander of their service, under the name of the method with "Action"
    // added.
    m_service->retrieveCommander(RemoteSingleton::CurriculumService)
        ->run("SubmitActivityAnswerAction", {QVariant::fromValue(accepted)});
    FrameworkFaultEvent lost;
    lost.operation = "SubmitActivityAnswer";
    lost.args = submission(1, 2);
    m_bus->run(MessageActions::RECORD_FAILED_REQUEST, lost);
    // The call may not be sent again, so if its answers are not covered the message has to appear
    // at once.
    m_bus->run(MessageActions::NO_INTERNET_CONNECTION, false, "mia", "", false, lost.operation, true);
    QTEST(m_messages->isOpen(), "message");
}

// The older of two lists may arrive last, and take the later answers back. Calls are written as what they do
// (submit, complete or ask), their attempt and the number of its answers.
void MessagesTest::refusedAnswersThatGoWithOthers_data()
{
    QTest::addColumn<QString>("refused");
    QTest::addColumn<QString>("accepted"); // meanwhile
    QTest::addColumn<QString>("sent");
    // "s12" is a submission of attempt 1 with 2 answers. "s13" holds those and a third, so it
    // alone is sent, in whichever order the two were refused.
    QTest::newRow("later ones") << "s12 s13"
                                << ""
                                << "s13";
    QTest::newRow("later ones, refused first") << "s13 s12"
                                               << ""
                                               << "s13";
    QTest::newRow("the same") << "s12 s12"
                              << ""
                              << "s12";
    // The completion carries the same three answers and ends the test as well, so it replaces both
    // submissions.
    QTest::newRow("the end of a test") << "s12 c13 s13"
                                       << ""
                                       << "c13";
    QTest::newRow("other attempt") << "s12 s23"
                                   << ""
                                   << "s12 s23";
    // Three answers were accepted meanwhile. Sending the older two now could take the third back,
    // so nothing goes out.
    QTest::newRow("accepted") << "s12"
                              << "s13"
                              << "";
    // The accepted call had only two of the three answers, so the refused one is still needed.
    QTest::newRow("accepted before") << "s13"
                                     << "s12"
                                     << "s13";
    // Accepted answers make only submissions needless. These two calls do something else besides,
    // so they are sent all the same.
    QTest::newRow("more than answers") << "a10 c13"
                                       << "s13"
                                       << "a10 c13";
}

void MessagesTest::refusedAnswersThatGoWithOthers()
{
    QFETCH(QString, refused);
    QFETCH(QString, accepted);
    // Used both ways: from letter to method for the calls that go in, and back by key() for those
    // that come out.
    const QMap<QChar, QString> methods{
        {'s', "SubmitActivityAnswer"}, {'c', "CompleteActivity"}, {'a', "GetActivityInfo"}};
    const auto arguments = [](const QString& call) {
        return submission(call[1].digitValue(), call[2].digitValue());
    };
    for (const QString& call : refused.split(' ')) {
        FrameworkFaultEvent fault;
        fault.operation = methods[call[0]];
        fault.args = arguments(call);
        // The session was taken over elsewhere. Like an expired one, this keeps the calls until
        // REACTIVATE_SESSION brings a token.
        fault.errorCode = ErrorCode::SESSION_TAKEN;
        m_bus->run(MessageActions::RECORD_FAILED_REQUEST, fault);
    }
    if (!accepted.isEmpty()) {
        FrameworkResultEvent event;
        event.args = arguments(accepted);
        m_service->retrieveCommander(RemoteSingleton::CurriculumService)
            ->run(methods[accepted[0]] + "Action", {QVariant::fromValue(event)});
    }
    m_bus->run(SharedActions::REACTIVATE_SESSION, "new");
    QStringList sent;
    // Writes the calls that were sent in the notation of the table, with the attempt from the
    // second argument and the length of the list of answers, so that one comparison covers the
    // choice and the order.
    for (const ServiceRequest& call : m_service->calls) {
        const auto request = amf::record<wire::ActivityAnswerRequest>(call.arguments[0]);
        sent << QString("%1%2%3")
                    .arg(methods.key(call.method))
                    .arg(call.arguments[1].toInt())
                    .arg(request->ActivityAnswerList.size());
    }
    QTEST(sent.join(' '), "sent");
}

// Creates a GUI application where the build has Qt's GUI module, as the stage and its labels may
// need one.
QTEST_MAIN(MessagesTest)
#include "MessagesTest.moc"
