#include "app/actions/MessageActions.h"
#include "app/actions/SharedActions.h"
#include "app/actions/StudentAreaActions.h"
#include "platform/controls/Button.h"
#include "platform/controls/TextInput.h"
#include "road/Road.h"

#include <QtTest>

using controls::Button;
using controls::TextInput;
using service::Trouble;

// Whatever goes wrong at a sign-in, a student is never stuck: by pressing what the screen offers they come
// back to a login screen that works.
class WaysOutTest : public QObject
{
    Q_OBJECT

private:
    static bool isLoginUsable(Road& road)
    {
        TextInput* name = road.findObject<TextInput>();
        return road.application().view().isLogin() && name && name->isEnabled() && road.isTouchable(*name);
    }

    // In a message the button that leaves, else the last one; without a message the way out of the header.
    static Button* wayOut(Road& road)
    {
        QList<Button*> found;
        static_cast<void>(road.findObject<Button>([&](Button& button) {
            if (road.isTouchable(button) && road.application().view().popUpContainer().contains(button))
                found.prepend(&button);
            return false;
        }));
        static const QRegularExpression leaves("Exit|Sign out|Sign in",
                                               QRegularExpression::CaseInsensitiveOption);
        for (Button* button : found) {
            if (leaves.match(button->label()).hasMatch())
                return button;
        }
        if (!found.isEmpty())
            return found.last();
        if (road.isInSight("Do you want to sign out?"))
            return road.findObject<Button>([](Button& button) { return button.label() == "Sign out"; });
        return road.findObject<Button>([](Button& button) { return button.styleName() == "Button_Logout"; });
    }

private slots:
    void signIn_data()
    {
        QTest::addColumn<QString>("call");
        QTest::addColumn<int>("trouble");
        const auto add = [](const QString& call, Trouble trouble, const char* name) {
            QTest::addRow("%s: %s", qPrintable(call), name) << call << int(trouble);
        };
        add("GetConfigurations", Trouble::HttpError, "failure");
        add("MobileFastLogin", Trouble::ErrorAnswer, "refusal");
        add("MobileFastLogin", Trouble::CutOff, "half an answer");
        add("GetMobileInitialisationData", Trouble::ErrorAnswer, "refusal");
        add("GetMobileInitialisationData", Trouble::Fault, "fault");
        add("GetMobileInitialisationData", Trouble::CutOff, "half an answer");
        add("GetMobileInitialisationData", Trouble::SessionTaken, "session taken");
    }
    void signIn()
    {
        QFETCH(QString, call);
        QFETCH(int, trouble);
        Road road;
        road.waitUntil("the login screen", [&] { return isLoginUsable(road); });
        road.settle();
        road.school.expectTrouble(call, Trouble(trouble), 100);
        road.signIn("mia", "apple7");
        road.waitUntil("the trouble", [&] { return !isLoginUsable(road); });
        for (int step = 0; step < 6 && !isLoginUsable(road); ++step) {
            road.settle();
            if (Button* button = wayOut(road); button && !isLoginUsable(road))
                road.press(*button);
        }
        QVERIFY(isLoginUsable(road));
    }

    // The student is told, and works on with the class that they had.
    void goingOnlineFails_data()
    {
        QTest::addColumn<QString>("call");
        QTest::addColumn<int>("trouble");
        QTest::newRow("no configuration") << "GetConfigurations" << int(Trouble::HttpError);
        QTest::newRow("sign-in lost") << "MobileFastLogin" << int(Trouble::CutOff);
        QTest::newRow("no data") << "GetMobileInitialisationData" << int(Trouble::CutOff);
    }
    void goingOnlineFails()
    {
        QFETCH(QString, call);
        QFETCH(int, trouble);
        Road road;
        road.waitUntil("the login screen", [&] { return isLoginUsable(road); });
        road.settle();
        road.signIn("mia", "apple7");
        road.waitFor("Adding");
        road.settle();
        app::Commander& bus = road.application().controller().core().commander;
        bus.run(app::SharedActions::SWITCH_TO_OFFLINE, true);
        road.settle();

        road.school.expectTrouble(call, Trouble(trouble), 100);
        bus.run(app::MessageActions::SHOW_TO_ONLINE_MSG);
        road.press("Go online");
        road.waitFor("Close");
        road.settle();
        road.picture("000-not-online");
        road.press("Close");
        road.settle();
        bus.run(app::StudentAreaActions::RESET_CLASS_DATA); // as after each activity
        road.settle();
        QVERIFY(road.isInSight("Adding"));
    }

    void startWithoutNetwork()
    {
        Road road;
        road.setConnected(false);
        road.restart();
        road.waitUntil("the login screen", [&] { return isLoginUsable(road); });
        road.settle();
        road.picture("000-without-network");
    }
};

QTEST_MAIN(WaysOutTest)
#include "WaysOutTest.moc"
