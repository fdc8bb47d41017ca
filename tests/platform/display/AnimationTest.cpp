/*
 * Plays tweens, sequences, repeating timers and state transitions against a clock moved by hand,
 * so that values at a given moment can be checked exactly. Each test gets its own clock, and the
 * scope makes it the shared one before anything is played. Advancing the clock runs the frames and
 * timers due in that span. The finishing functions bring tweens to their end without it.
 */
#include "platform/display/Group.h"
#include "platform/display/ObjectTimer.h"
#include "platform/display/SharedClock.h"
#include "platform/display/Stage.h"
#include "platform/display/ViewStates.h"
#include "support/ManualClock.h"

#include <QTest>

using namespace display;

class AnimationTest : public QObject
{
    Q_OBJECT

private:
    std::optional<values::ManualClock> m_clock;
    std::optional<ClockScope> m_scope;

private slots:
    void init()
    {
        m_clock.emplace();
        m_scope.emplace(*m_clock);
    }

    void cleanup()
    {
        // The scope goes before the clock it was set up with.
        m_scope.reset();
        m_clock.reset();
    }

    void numbersAndColoursGlide()
    {
        DisplayObject object;
        object.setTint(Qt::black);
        int ended = 0;
        auto& animation = play({.target = &object,
                                .seconds = 1,
                                .values = {{"x", "100"}, {"color", "#FF0000"}, {"visible", false}},
                                .easing = QEasingCurve::Linear,
                                .delay = 0.16});
        connect(&animation, &Animation::ended, this, [&] { ++ended; });
        m_clock->advance(150);
        QVERIFY(object.isVisible());
        // Time stands at 150 + 494 = 644 ms, which is 484 after the delay. With frames of 16 ms
        // the latest one falls at 480, so x is 48 and red is 0.48 * 255 = 122.4, read as 122. A
        // boolean has no value in between and is already set.
        m_clock->advance(170 + 16 * 21 + 4 - 16);
        QCOMPARE(object.x(), 48.0);
        QCOMPARE(object.tint().red(), 122);
        QVERIFY(!object.isVisible());
        m_clock->advance(2000);
        QCOMPARE(object.x(), 100.0);
        QCOMPARE(object.tint(), QColor(Qt::red));
        QCOMPARE(ended, 1);
        QVERIFY(!hasTweens(object));
    }

    void laterTweenTakesThePropertyOver()
    {
        DisplayObject object;
        play({.target = &object, .seconds = 1, .values = {{"x", 100}, {"y", 100}}});
        m_clock->advance(100);
        play({.target = &object, .seconds = 0.1, .values = {{"x", 0}}});
        m_clock->advance(2000);
        // The second tween takes over x alone: y still reaches 100 through the first, which no
        // longer pulls x back although it lasts longer.
        QCOMPARE(object.pos(), QPointF(0, 100));
    }

    void sequencePlaysOneAfterAnother()
    {
        DisplayObject a, b;
        play({{.target = &a, .seconds = 1, .values = {{"x", 10}}},
              {.target = &b, .seconds = 1, .values = {{"x", 10}}}});
        m_clock->advance(1000);
        QCOMPARE(b.x(), 0.0);
        m_clock->advance(1100);
        QCOMPARE(a.x(), 10.0);
        QCOMPARE(b.x(), 10.0);
    }

    void everythingCanBeRunToItsEnd()
    {
        DisplayObject a, b;
        play({{.target = &a, .seconds = 1, .values = {{"x", 10}}},
              {.target = &b, .seconds = 1, .values = {{"x", 10}}}});
        // Finishing includes the later parts of a sequence, which have not started yet; otherwise
        // b would stay at 0.
        finishAllTweens();
        QCOMPARE(a.x() + b.x(), 20.0);
        int ticks = 0;
        QPointer<ObjectTimer> timer = &every(
            a, 100, [&] { ++ticks; }, 5);
        m_clock->advance(250);
        QCOMPARE(ticks, 2);
        // Two of five ticks have passed, at 100 and 200 ms. finish() makes up the remaining three
        // at once, and none may follow.
        timer->finish();
        QCOMPARE(ticks, 5);
        m_clock->advance(1000);
        QCOMPARE(ticks, 5);
    }

    void allWithinOneObjectCanBeRunToItsEnd()
    {
        Group page;
        auto& ball = page.make<DisplayObject>();
        DisplayObject beside;
        play({.target = &beside, .seconds = 1, .values = {{"x", 10}}});
        // One hop sets off the next.
        connect(&play({.target = &ball, .seconds = 1, .values = {{"x", 10}}}), &Animation::ended, &ball, [&] {
            // This tween starts while finishTweensIn() is already at work, so the function has to
            // pick up tweens added on the way. The object beside the page keeps its place.
            play({.target = &ball, .seconds = 1, .values = {{"x", 20}}});
        });
        finishTweensIn(page);
        QCOMPARE(ball.x(), 20.0);
        QCOMPARE(beside.x(), 0.0);

        // As live, the later of two moves takes over, and the next one of a sequence takes over again.
        play({.target = &ball, .seconds = 1, .values = {{"x", 30}, {"y", 30}}});
        play({.target = &ball, .seconds = 0.1, .values = {{"x", 50}, {"y", 50}}});
        // The first part has no values and changes nothing; the second takes over y only. That
        // leaves x at 50 from the short tween and y at 40.
        play({{.target = &ball, .seconds = 1, .values = {}},
              {.target = &ball, .seconds = 1, .values = {{"y", 40}}}});
        finishTweensIn(page);
        QCOMPARE(ball.pos(), QPointF(50, 40));
        // The tween of the object outside the page is still running and is stopped here, before
        // its target goes out of scope.
        stopAllTweens();
    }

    void countdownKeepsItsOwnCount()
    {
        Stage stage;
        QList<int> counted;
        // The handler changes its own copy of left, so the timer must keep calling the same copy;
        // a new one for each tick would give 2, 2, 2.
        every(
            stage, 10, [&, left = 3]() mutable { counted << --left; }, 3);
        m_clock->advance(100);
        QCOMPARE(counted, QList<int>({2, 1, 0}));
    }

    void failingTweenEndsAndLeavesTheOthersAlone()
    {
        Stage stage;
        int ended = 0;
        const auto fail = [](double) { throw std::runtime_error("broken"); };
        connect(&play({.target = &stage, .seconds = 0.03, .step = fail}), &Animation::ended, this,
                [&] { ++ended; });
        connect(&play({.target = &stage, .seconds = 0.03, .values = {{"x", 9}}}), &Animation::ended, this,
                [&] { ++ended; });
        // A test fails if an expected message does not come. In 0.03 seconds there are two frames,
        // at 16 and 32 ms, so the step is called again after its first failure and the tween still
        // ends.
        for (int frame = 0; frame < 2; ++frame)
            QTest::ignoreMessage(QtWarningMsg, "A handler failed: broken");
        m_clock->advance(1000);
        QCOMPARE(ended, 2);
        QCOMPARE(stage.x(), 9.0);
    }

    void emptyingThePageEndsItsTweensAndTimers()
    {
        Stage stage;
        auto* page = &stage.make();
        auto* item = &page->make();
        auto* other = &page->make();
        int ended = 0, ticks = 0;
        connect(&play({.target = item, .seconds = 1, .values = {{"x", 100}}}), &Animation::ended, this,
                [&] { ++ended; });
        play({{.target = item, .seconds = 1}, {.target = other, .seconds = 1, .values = {{"x", 100}}}});
        every(*item, 30, [&] { ++ticks; });
        // Empties the page in the middle of a frame, from within a tween of one of its objects.
        play({.target = other, .seconds = 1, .step = [&](double part) {
                  // Deleting the page destroys both its objects, including the target of the tween
                  // now running. The exchange clears the pointer, so the page cannot be deleted
                  // twice and the check below can see that it went.
                  if (part > 0.5)
                      delete std::exchange(page, nullptr);
              }});
        m_clock->advance(3000);
        QVERIFY(!page);
        QCOMPARE(ended, 0);
        // In 3000 ms a timer of 30 ms would tick about 100 times; fewer than 20 shows that it
        // stopped with its object.
        QVERIFY(ticks > 5 && ticks < 20);
    }

    void transitionTurnsBackHalfWay()
    {
        DisplayObject view;
        auto& panel = view.make();
        panel.setX(-100);
        panel.hide();
        ViewStates states(view, "off");
        states.define("on", {{&panel, "x", 0.0}, {&panel, "visible", true}});
        states.setTransition(1, QEasingCurve::Linear);
        states.setAutoReverse(true);
        QStringList arrived;
        connect(&states, &ViewStates::arrived, this, [&](const QString& state) { arrived << state; });

        states.go("on");
        m_clock->advance(320);
        // 320 ms of one second is 0.32 of the way from -100 to 0, hence -68.
        QCOMPARE(panel.x(), -68.0);
        states.go("off");
        QCOMPARE(panel.x(), -68.0);
        QVERIFY(panel.isVisible());
        // The way back takes as long as the way out, 320 ms, with one frame of 16 to spare. "on"
        // was given up before it was reached, so only "off" is reported.
        m_clock->advance(336);
        QCOMPARE(panel.x(), -100.0);
        QVERIFY(!panel.isVisible());
        QCOMPARE(arrived, QStringList("off"));

        states.go("on");
        m_clock->advance(2000);
        QCOMPARE(panel.x(), 0.0);
        states.setAutoReverse(false);
        states.go("off");
        states.go("on");
        // Without reversing, a change during a transition first jumps to the end of the running
        // one, here -100, and starts from there. The "off" cut short in this way is not reported
        // as reached.
        QCOMPARE(panel.x(), -100.0);
        m_clock->advance(2000);
        QCOMPARE(panel.x(), 0.0);
        QCOMPARE(arrived, QStringList({"off", "on", "on"}));
    }
};

QTEST_MAIN(AnimationTest)
#include "AnimationTest.moc"
