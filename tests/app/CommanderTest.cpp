/*
 * Exercises the bus that calls registered handlers by action name, and the component base class
 * that joins and leaves it. Listeners append their names to one list owned by the test object, so
 * the order of calls can be compared as text. A hook in the listener lets a test change the bus or
 * throw while a run is under way. Later tests follow arguments from a loose list or a typed action
 * into handler parameters.
 */
#include "app/communication/util/ComponentBaseClass.h"

#include <QtTest>

using namespace app;

// Notes its calls in a list shared with others, and may then do something more.
class Listener
{
public:
    Listener(const QString& name, QStringList& calls)
        : m_name(name)
        , m_calls(calls)
    {
    }

    // The name is noted before the hook runs, so a listener that throws still shows up in the
    // list.
    void hear()
    {
        m_calls << m_name;
        if (then)
            then();
    }
    // A second handler on the same host, so that two registrations can differ by handler alone.
    void other() {}

    // Empty unless a test sets it; hear() tests it first because calling an empty std::function
    // throws.
    std::function<void()> then;

private:
    QString m_name;
    // A reference, so listeners share one list and their calls keep their relative order.
    QStringList& m_calls;
};

class Unrelated
{
public:
    virtual ~Unrelated() = default;
    // Gives this base data of its own, which keeps the second base of Component away from address
    // zero of the object.
    int filler = 0;
};

// The bus reaches this component through its second base, at another address.
class Component : public Unrelated, public ComponentBaseClass
{
public:
    void shout(const QVariantList& arguments = {}) { runCommander("shout", arguments); }
    // Replaces the whole list, so an empty list means that the handler was not called.
    void take(bool flag, const QString& text, int number) { taken = {flag, text, number}; }
    QVariantList taken;

protected:
    void registerLocalCommanderActions(Commander& commander) override
    {
        // The host is passed as a Component pointer, whose address differs from that of the
        // ComponentBaseClass part; leaving the bus must still find it.
        commander.registerAction("shout", this, &Component::take);
    }
};

class CommanderTest : public QObject
{
    Q_OBJECT

private slots:
    // Qt Test calls this before each test function and each data row.
    void init() { m_calls.clear(); }

    void runsInOrderOfRegistration();
    void registrationsAreDistinctByNameHostAndHandler();
    void changesDuringARun_data();
    void changesDuringARun();
    void failingHandlerIsReportedAndEndsTheRun();
    void componentJoinsAndLeaves();
    void argumentsBecomeParameters_data();
    void argumentsBecomeParameters();
    void actionsTellWhatTheyCarry();

private:
    Listener listener(const QString& name) { return {name, m_calls}; }

    QStringList m_calls;
};

void CommanderTest::runsInOrderOfRegistration()
{
    Commander bus;
    Listener first = listener("first");
    Listener second = listener("second");
    QVERIFY(!bus.run("go"));
    // Registered in the opposite order to the names, so the expected result can come only from the
    // order of registration.
    bus.registerAction("go", &second, &Listener::hear);
    bus.registerAction("go", &first, &Listener::hear);
    QVERIFY(bus.run("go"));
    // Action names are case-sensitive.
    QVERIFY(!bus.run("Go"));
    QCOMPARE(m_calls, (QStringList{"second", "first"}));
}

void CommanderTest::registrationsAreDistinctByNameHostAndHandler()
{
    Commander bus;
    Listener first = listener("first");
    Listener second = listener("second");
    QVERIFY(bus.registerAction("go", &first, &Listener::hear));
    QVERIFY(!bus.registerAction("go", &first, &Listener::hear));
    // This and the next two registrations each differ from the first in one part: handler, name,
    // then host.
    QVERIFY(bus.registerAction("go", &first, &Listener::other));
    QVERIFY(bus.registerAction("again", &first, &Listener::hear));
    QVERIFY(bus.registerAction("go", &second, &Listener::hear));

    // Built separately from the registered one, yet equal to it, because handlers compare by host
    // and member function.
    const Handler hear(&first, &Listener::hear);
    QVERIFY(bus.hasAction("again", &first, hear));
    QVERIFY(bus.unregisterAction("go", &first, hear)); // under both names
    QVERIFY(!bus.hasAction("again", &first, hear));
    QVERIFY(!bus.run("again"));

    // The first listener still has other() under "go"; clearing the host removes it and leaves the
    // second listener alone.
    bus.clear(&first);
    QVERIFY(bus.run("go"));
    QCOMPARE(m_calls, QStringList{"second"});
}

void CommanderTest::changesDuringARun_data()
{
    QTest::addColumn<QString>("change");
    QTest::addColumn<QString>("calls");
    QTest::addColumn<QString>("callsOfNextRun");
    QTest::newRow("none") << ""
                          << "a b c"
                          << "a b c";
    // A handler appended during a run is reached by that same run.
    QTest::newRow("register another") << "register"
                                      << "a b c d"
                                      << "a b c d";
    // With a gone, b slides into position 0 while the run moves on to position 1, which now holds
    // c.
    QTest::newRow("remove itself: the next one is passed over") << "remove a"
                                                                << "a c"
                                                                << "b c";
    QTest::newRow("remove a later one") << "remove c"
                                        << "a b"
                                        << "a b";
    QTest::newRow("clear") << "clear"
                           << "a"
                           << "";
    // d lands in position 0, which the run has already passed, so it is first heard in the next
    // run.
    QTest::newRow("clear and register") << "clear register"
                                        << "a"
                                        << "d";
}

void CommanderTest::changesDuringARun()
{
    QFETCH(QString, change);
    Commander bus;
    Listener a = listener("a"), b = listener("b"), c = listener("c"), d = listener("d");
    for (Listener* each : {&a, &b, &c})
        bus.registerAction("go", each, &Listener::hear);
    a.then = [&] {
        // Clearing comes before registering, so the row that asks for both ends with d on the bus.
        if (change.contains("clear"))
            bus.clearAll();
        if (change.contains("register"))
            bus.registerAction("go", &d, &Listener::hear);
        if (change.startsWith("remove"))
            bus.clear(change.endsWith('a') ? &a : &c);
    };
    bus.run("go");
    QTEST(m_calls.join(' '), "calls");
    m_calls.clear();
    // The second run must only record, without repeating the change.
    a.then = nullptr;
    bus.run("go");
    QTEST(m_calls.join(' '), "callsOfNextRun");
}

void CommanderTest::failingHandlerIsReportedAndEndsTheRun()
{
    Commander bus;
    QSignalSpy reports(&bus, &Commander::handlerFailed);
    Listener first = listener("first");
    Listener second = listener("second");
    bus.registerAction("go", &first, &Listener::hear);
    bus.registerAction("go", &second, &Listener::hear);
    first.then = [] { throw std::runtime_error("It broke."); };
    // The exception reaches the caller after it has been reported, and the second listener is not
    // called.
    QVERIFY_EXCEPTION_THROWN(bus.run("go"), std::runtime_error);
    QCOMPARE(m_calls, QStringList{"first"});
    QCOMPARE(reports.size(), 1);
    QCOMPARE(reports.at(0).at(0).toString(),
             "Commander.run() - the call to the handler for action 'go' failed in 'Listener'.\nIt broke.");
}

void CommanderTest::componentJoinsAndLeaves()
{
    Commander bus;
    Component component;
    component.shout(); // without a bus: nothing
    component.setCommander(&bus);
    // Joining the same bus twice must not leave a registration behind after one cleanUp().
    component.setCommander(&bus);
    QVERIFY(bus.run("shout"));
    component.cleanUp();
    component.cleanUp();
    QVERIFY(!bus.run("shout"));

    {
        // A component destroyed before its bus takes its handlers with it.
        Component shortLived;
        shortLived.setCommander(&bus);
        QVERIFY(bus.run("shout"));
    }
    QVERIFY(!bus.run("shout"));

    // The reverse order: the bus goes first, and the component must notice before it tries to run
    // an action.
    Component survivor;
    {
        Commander shortLived;
        survivor.setCommander(&shortLived);
    }
    survivor.shout();
}

void CommanderTest::argumentsBecomeParameters_data()
{
    QTest::addColumn<QVariantList>("arguments");
    QTest::addColumn<QVariantList>("taken");
    // A whole double is accepted for an int parameter: 7.0 arrives as 7.
    QTest::newRow("all") << QVariantList{true, "text", 7.0} << QVariantList{true, "text", 7};
    QTest::newRow("missing") << QVariantList{true} << QVariantList{true, QString(), 0};
    QTest::newRow("null") << QVariantList{amf::null(), amf::null(), amf::null()}
                          << QVariantList{false, QString(), 0};
    // An empty expected list marks the rows that must throw before the handler is reached.
    QTest::newRow("too many") << QVariantList{true, "text", 7, 8} << QVariantList{};
    QTest::newRow("another type") << QVariantList{true, "text", "seven"} << QVariantList{};
}

void CommanderTest::argumentsBecomeParameters()
{
    QFETCH(QVariantList, arguments);
    QFETCH(QVariantList, taken);
    Commander bus;
    Component component;
    component.setCommander(&bus);
    if (taken.isEmpty())
        QVERIFY_EXCEPTION_THROWN(component.shout(arguments), std::invalid_argument);
    else
        component.shout(arguments);
    QCOMPARE(component.taken, taken);
}

void CommanderTest::actionsTellWhatTheyCarry()
{
    // The action's type lists its parameters, so a run may leave out trailing ones that have a
    // default or are optional.
    constexpr ActionType<void(QString title, Default<true> animated, Default<-1> type,
                              Optional<std::optional<int>> limit)>
        SHOW{"SHOW"};
    struct Screen
    {
        void show(const QString& title, bool animated, int type, std::optional<int> limit)
        {
            shown << QString("%1 %2 %3 %4").arg(title).arg(animated).arg(type).arg(limit.value_or(0));
        }
        void showTitle(const QString& title) { shown << title; }
        QStringList shown;
    } screen;
    Commander bus;
    bus.registerAction(SHOW, &screen, &Screen::show);
    // A handler may take fewer parameters than the action carries; it gets the leading ones.
    bus.registerAction(SHOW, &screen, &Screen::showTitle);
    bus.run(SHOW, "a");
    bus.run(SHOW, "b", false, 3, 7);
    // Run by plain text, the defaults still apply: "c" arrives as c, true, -1 and no limit, shown
    // as "c 1 -1 0".
    bus.run("SHOW", {"c"}); // named at run time
    QCOMPARE(screen.shown, (QStringList{"a 1 -1 0", "a", "b 0 3 7", "b", "c 1 -1 0", "c"}));
    // Text is not converted to bool, even through the untyped call.
    QVERIFY_EXCEPTION_THROWN(bus.run("SHOW", {"d", "yes"}), std::invalid_argument);
}

QTEST_GUILESS_MAIN(CommanderTest)
#include "CommanderTest.moc"
