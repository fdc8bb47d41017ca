/*
 * Plays presses, moves and releases into a stage's pointer and checks which objects hear of them,
 * in what order and at what positions. A press picks the object that owns the pointer; events then
 * start there and rise through its containers until something stops them, and another object may
 * take the pointer over in between. No view is involved: points go straight to the pointer, and
 * the handlers have run by the time the call returns.
 */
#include "platform/display/DragGesture.h"
#include "platform/display/SharedClock.h"
#include "platform/display/Stage.h"
#include "support/ManualClock.h"

#include <QTest>

using namespace display;

// Adds a child whose square is drawn from its own origin, so (x, y) is the square's top left
// corner in the container's coordinates.
static DisplayObject& square(DisplayObject& container, double x, double y, double size = 50)
{
    auto& object = container.make();
    object.graphics().beginFill(Qt::red);
    object.graphics().drawRect(0, 0, size, size);
    object.setPos(x, y);
    return object;
}

class PointerTest : public QObject
{
    Q_OBJECT

private slots:
    void pressedObjectOwnsThePointerUntilTheRelease()
    {
        Stage stage;
        auto& a = square(stage, 0, 0);
        auto& b = square(stage, 100, 0);
        QStringList heard;
        const auto listen = [&](DisplayObject& object, const QString& name) {
            // The name is copied into each handler, since the parameter is gone once listen()
            // returns; heard lasts for the whole test and may be a reference.
            connect(&object, &DisplayObject::pressed, this, [&heard, name] { heard << name + " press"; });
            connect(&object, &DisplayObject::moved, this, [&heard, name] { heard << name + " move"; });
            connect(&object, &DisplayObject::released, this, [&heard, name] { heard << name + " release"; });
            connect(&object, &DisplayObject::tapped, this, [&heard, name] { heard << name + " tap"; });
        };
        listen(a, "a");
        listen(b, "b");
        stage.pointer().press({10, 10});
        stage.pointer().move({110, 10});
        stage.pointer().release({110, 10});
        // The finger lifts over b, yet b hears nothing, and a is not tapped as the release lies
        // 100 away from the press.
        QCOMPARE(heard, QStringList({"a press", "a move", "a release"}));
        heard.clear();
        stage.pointer().press({110, 10});
        stage.pointer().release({115, 10});
        QCOMPARE(heard, QStringList({"b press", "b release", "b tap"}));
    }

    void draggingKeepsTheGripAndTheBounds()
    {
        Stage stage;
        auto& board = stage.make();
        board.setPos(100, 100);
        board.setScales(2, 2);
        auto& item = square(board, 10, 10);
        connect(&item, &DisplayObject::pressed, this, [&] { item.startDrag({0, 0, 100, 20}); });
        stage.pointer().press({130, 130});
        stage.pointer().move({170, 140});
        // The board is shifted by 100 and doubled, so the press at 130 is 15 on the board and 5
        // inside the item. At (170, 140) the finger is at (35, 20) on the board, which less the
        // grip of 5 gives (30, 15).
        QCOMPARE(item.pos(), QPointF(30, 15));
        stage.pointer().move({-500, 900});
        // The finger is at (-300, 400) on the board, and the drag's bounds hold the item at x 0
        // and y 20.
        QCOMPARE(item.pos(), QPointF(0, 20));
        stage.pointer().release({130, 130});
        QCOMPARE(item.pos(), QPointF(10, 10));
        stage.pointer().move({170, 140});
        // The release has ended the drag, so this last move must change nothing.
        QCOMPARE(item.pos(), QPointF(10, 10));
    }

    void whatTakesTouches_data()
    {
        QTest::addColumn<QString>("property");
        QTest::addColumn<QString>("reached");
        QTest::newRow("plain") << ""
                               << "top";
        QTest::newRow("transparent") << "alpha"
                                     << "top";
        QTest::newRow("hidden") << "visible"
                                << "bottom";
        // A disabled holder still shields what lies behind it: the press goes neither to top nor
        // to bottom but to their container. A hidden or untouchable holder lets it through.
        QTest::newRow("disabled") << "enabled"
                                  << "container";
        QTest::newRow("untouchable") << "touchable"
                                     << "bottom";
    }

    void whatTakesTouches()
    {
        QFETCH(QString, property);
        Stage stage;
        auto& container = stage.make();
        container.setName("container");
        square(container, 0, 0).setName("bottom");
        auto& holder = container.make();
        square(holder, 0, 0).setName("top");
        if (property == "touchable")
            holder.setTouchable(false);
        else if (!property.isEmpty())
            holder.properties().set(holder, property, 0);
        stage.pointer().press({10, 10});
        QTEST(stage.pointer().owner()->name(), "reached");
    }

    void swipeOverAButtonIsNoTap()
    {
        values::ManualClock clock;
        // Time comes from this clock while scope lives, so a stroke can last two seconds without
        // any waiting.
        const ClockScope scope(clock);
        Stage stage;
        auto& page = stage.make();
        // Wide enough for both ends of each stroke to lie on it, so that a stroke which is no
        // swipe can still be a tap.
        auto& button = square(page, 0, 0, 300);
        QStringList heard;
        connect(&button, &DisplayObject::tapped, this, [&] { heard << "tap"; });
        connect(&page, &DisplayObject::swiped, this,
                [&](PointerEvent& event) { heard << QString::number(event.swipe); });
        const auto draw = [&](QPointF from, QPointF to, qint64 milliseconds) {
            stage.pointer().press(from);
            clock.advance(milliseconds);
            stage.pointer().release(to);
        };
        // 150 to the left and 20 down in 200 milliseconds is told as -1, the stroke to the right
        // as 1.
        draw({200, 50}, {50, 70}, 200);
        draw({50, 50}, {200, 30}, 200);
        draw({200, 50}, {50, 70}, 2000); // slow
        draw({200, 50}, {50, 200}, 200); // aslant
        QCOMPARE(heard, QStringList({"-1", "1", "tap", "tap"}));
        // Where nothing listens for a swipe, the hasty finger has tapped.
        disconnect(&page, &DisplayObject::swiped, this, nullptr);
        draw({200, 50}, {50, 70}, 200);
        QCOMPARE(heard.mid(4), QStringList("tap"));
    }

    void listThatScrollsTakesTheRowsPointer()
    {
        Stage stage;
        auto& list = stage.make();
        auto& row = square(list, 0, 0);
        int taps = 0, cancelled = 0;
        connect(&row, &DisplayObject::tapped, this, [&] { ++taps; });
        connect(&row, &DisplayObject::cancelled, this, [&] { ++cancelled; });
        // The cancel is meant for the row and must not rise to the list. QFAIL leaves only this
        // handler, but the test is marked as failed.
        connect(&list, &DisplayObject::cancelled, this, [&] { QFAIL("the list now has the pointer"); });
        connect(&list, &DisplayObject::moved, this, [&](PointerEvent& event) { event.takeOver(list); });
        stage.pointer().press({10, 10});
        stage.pointer().move({10, 30});
        QCOMPARE(stage.pointer().owner(), &list);
        // Back at the point of the press, so nothing but the takeover keeps the row from being
        // tapped.
        stage.pointer().release({10, 10});
        QCOMPARE(taps, 0);
        QCOMPARE(cancelled, 1);
    }

    void handlersMayDeleteTheirObjectOrItsContainer()
    {
        // First the button alone is deleted, then its container, both from within the button's
        // press handler and with a drag just begun.
        for (const bool all : {false, true}) {
            Stage stage;
            auto* page = new DisplayObject;
            stage.add(*page);
            auto* button = &square(*page, 0, 0);
            int heard = 0;
            connect(button, &DisplayObject::pressed, this, [&, all](PointerEvent&) {
                button->startDrag();
                delete (all ? page : button);
            });
            connect(&stage, &DisplayObject::pressed, this, [&](PointerEvent& event) {
                // The press still rises to the stage, with the target set to null instead of
                // pointing at a deleted object.
                QCOMPARE(event.target, nullptr);
                ++heard;
            });
            stage.pointer().press({10, 10});
            // Pointer and drag must have let go of the deleted object by now, or these calls would
            // reach it.
            stage.pointer().move({20, 10});
            stage.pointer().release({20, 10});
            QCOMPARE(heard, 1);
            if (!all)
                delete page;
        }
    }

    void fingersReachWhatLiesBesideThem()
    {
        Stage stage;
        auto& face = square(stage, 0, 0, 400);
        face.setName("face");
        const auto hand = [&](const QString& name, double x) {
            // The margin belongs to the holder, but the name goes to the line, since that is what
            // objectAt() answers with.
            auto& holder = face.make();
            holder.setTouchMargin(20);
            holder.setPos(x, 100);
            auto& line = holder.make();
            line.setName(name);
            line.graphics().lineStyle(2);
            line.graphics().moveTo(0, 0);
            line.graphics().lineTo(0, 200);
            return &holder;
        };
        DisplayObject* left = hand("left", 100);
        hand("right", 130);
        const auto nameAt = [&](QPointF point) { return stage.pointer().objectAt(point)->name(); };
        // The lines stand at x 100 and 130, with a margin of 20 around them. Where the margins
        // overlap the nearer line wins: 112 is 12 from the left one and 18 from the right, 118 the
        // other way round. 60 and 155 are 40 and 25 away, so the face gets them.
        for (const auto& [x, name] : {std::pair(60.0, "face"),
                                      {85.0, "left"},
                                      {100.0, "left"},
                                      {112.0, "left"},
                                      {118.0, "right"},
                                      {148.0, "right"},
                                      {155.0, "face"}})
            QVERIFY2(nameAt({x, 250}) == name, qPrintable(QString::number(x)));
        // A finger is as wide on a small clock.
        stage.setScales(0.5, 0.5);
        // The left line now stands at x 50, 15 from the finger. In the line's own units that is
        // 30, beyond the margin, so the margin must not shrink with the stage.
        QCOMPARE(nameAt({35, 125}), "left");
        left->setEnabled(false);
        QCOMPARE(nameAt({35, 125}), "face");
    }

    void dragGestureFollowsAndEndsOnce_data()
    {
        QTest::addColumn<bool>("isTakenOver");
        QTest::newRow("released") << false;
        QTest::newRow("taken over") << true;
    }

    void dragGestureFollowsAndEndsOnce()
    {
        QFETCH(bool, isTakenOver);
        Stage stage;
        auto& clock = stage.make();
        clock.setPos(500, 300);
        auto& hand = square(clock, 0, -50);
        DragGesture gesture(hand);
        QPointF finger;
        int ended = 0;
        connect(&gesture, &DragGesture::moved, this,
                [&](const DragStep& step) { finger = step.in(clock).position; });
        connect(&gesture, &DragGesture::ended, this, [&] { ++ended; });
        connect(&clock, &DisplayObject::moved, this, [] { QFAIL("a list around it would scroll"); });
        // The finger circles the clock's origin, starting at (10, -40), which lies on the hand's
        // square, and goes on for almost two turns.
        const auto at = [](double degrees) {
            return QPointF(500, 300) + QTransform().rotate(degrees).map(QPointF(10, -40));
        };
        stage.pointer().move(at(0));
        stage.pointer().press(at(0));
        for (int degrees = 0; degrees <= 700; degrees += 70)
            stage.pointer().move(at(degrees));
        if (isTakenOver)
            stage.pointer().takeOver(stage);
        stage.pointer().release(at(720));
        // A release counts as a last step, at 720 degrees. After a takeover it no longer concerns
        // the gesture, so the last position is that at 700. Rounding removes the small errors of
        // the rotation.
        QCOMPARE(finger.toPoint(), clock.fromGlobal(at(isTakenOver ? 700 : 720)).toPoint());
        QCOMPARE(ended, 1);
        stage.pointer().move(at(0));
        QCOMPARE(ended, 1);
    }

    void failingHandlerStopsNothingElse()
    {
        Stage stage;
        auto& button = square(stage, 0, 0);
        QStringList heard;
        connect(&button, &DisplayObject::released, this, [] { throw std::runtime_error("no such level"); });
        connect(&stage, &DisplayObject::released, this, [&] { heard << "release"; });
        connect(&button, &DisplayObject::tapped, this, [&] { heard << "tap"; });
        // The second round shows that a failed handler leaves the pointer ready for the next
        // press.
        for (int i = 0; i < 2; ++i) {
            // Holds for one message and fails the test if that message does not come, so it is set
            // again for each release.
            QTest::ignoreMessage(QtWarningMsg, "A handler failed: no such level");
            stage.pointer().press({10, 10});
            stage.pointer().release({10, 10});
        }
        QCOMPARE(heard, QStringList({"release", "tap", "release", "tap"}));
    }

    void customEventsRiseUntilStopped()
    {
        Stage stage;
        auto& page = stage.make();
        auto& widget = page.make();
        QStringList heard;
        page.listen("answered", this, [&](Event& event) {
            heard << event.data.toString();
            // Without this the event would rise on to the stage and heard would get a second
            // entry.
            event.stopped = true;
        });
        stage.listen("answered", this, [&](Event&) { heard << "stage"; });
        widget.notify("answered", "12");
        widget.notify("other", "13");
        QCOMPARE(heard, QStringList("12"));
    }
};

QTEST_MAIN(PointerTest)
#include "PointerTest.moc"
