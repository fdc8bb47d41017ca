/*
 * Drives a list, a wheel list and a scroll area with touches, mouse wheel turns and a clock moved
 * by hand, then checks scrolling, selection and the use of rows. Each test starts with a new stage
 * that holds a list of 1000 numbers. Rows appear only while events are processed, so the tests
 * call settle() before they ask for a row. Motion after a release needs the clock to be advanced
 * as well.
 */
#include "platform/controls/List.h"
#include "platform/controls/ScrollArea.h"
#include "platform/controls/Toggle.h"
#include "platform/controls/WheelList.h"
#include "platform/display/Group.h"
#include "platform/display/SharedClock.h"
#include "platform/display/StageView.h"
#include "support/ManualClock.h"

#include <QSignalSpy>
#include <QTest>
#include <QWheelEvent>

using namespace controls;

static std::shared_ptr<Collection> numbers(int count)
{
    auto array = std::make_shared<QVariantList>();
    for (int i = 0; i < count; ++i)
        array->append(i);
    return std::make_shared<Collection>(array);
}

static void removeAll(controls::Collection& items)
{
    // The array is a plain QVariantList and announces nothing, so the collection learns of the
    // change only through refresh().
    items.array()->clear();
    items.refresh();
}

class ListTest : public QObject
{
    Q_OBJECT

    values::ManualClock m_clock;
    // Declared after the clock so that it is destroyed before it. Both live through the whole run,
    // so time carries on from one test to the next.
    display::ClockScope m_scope{m_clock};
    std::unique_ptr<display::Stage> m_stage;
    std::unique_ptr<List> m_list;
    int m_rowsMade = 0;

    void settle() { QCoreApplication::processEvents(); }

    void drag(QPointF from, QPointF to, int milliseconds)
    {
        m_stage->pointer().press(from);
        // Ten even moves, each after a tenth of the time, give the movement a speed. The division
        // is whole: 60 ms makes steps of 6 ms. No time passes between the last move and the
        // release, so a quick drag is let go while still fast.
        for (int step = 1; step <= 10; ++step) {
            m_clock.advance(milliseconds / 10);
            m_stage->pointer().move(from + (to - from) * step / 10);
        }
        m_stage->pointer().release(to);
        settle();
    }

    void tapRow(int index)
    {
        // The place is worked out first and the list is not touched after the release, because a
        // handler of the tap may empty or destroy it. The row must be on display, as rowAt() gives
        // null otherwise.
        const QPointF place = m_list->rowAt(index)->toGlobal({10, 10});
        m_stage->pointer().press(place);
        m_stage->pointer().release(place);
    }

private slots:
    void init()
    {
        m_rowsMade = 0;
        m_stage = std::make_unique<display::Stage>();
        m_list = std::make_unique<List>([this] {
            ++m_rowsMade;
            return std::make_unique<TextRow>();
        });
        m_list->setItems(numbers(1000));
        m_list->setSize(300, 480); // ten rows of 48
        m_stage->add(*m_list);
    }

    void cleanup()
    {
        m_list.reset();
        m_stage.reset();
    }

    void rowsAreMadeLateAndUsedAgain()
    {
        QCOMPARE(m_rowsMade, 0);
        settle();
        QVERIFY(m_rowsMade >= 10 && m_rowsMade <= 12);
        for (int position = 0; position < 40'000; position += 700) {
            m_list->setScrollPosition(position);
            settle();
        }
        QVERIFY(m_rowsMade <= 13);
        // The last position is 57 * 700 = 39900. Divided by 48 that is 831.25, so row 832 is the
        // first to lie wholly inside.
        const int first = int(m_list->scrollPosition() / 48) + 1;
        QCOMPARE(m_list->rowAt(first)->item(), QVariant(first));
        QVERIFY(!m_list->rowAt(0));
    }

    void tapSelectsBeforeOthersHearOfIt()
    {
        settle();
        int seen = -1;
        connect(m_list->rowAt(3), &Row::tapped, this, [&] { seen = m_list->selectedIndex(); });
        QSignalSpy selections(m_list.get(), &List::selected);
        QSignalSpy taps(m_list.get(), &List::rowTapped);
        tapRow(3);
        QCOMPARE(seen, 3);
        tapRow(3);
        // The second tap on the same row changes no selection and counts as a tap only.
        QCOMPARE(selections.size(), 1);
        QCOMPARE(taps.size(), 2);
        QVERIFY(m_list->rowAt(3)->isSelected());
    }

    void theWheelOfAMouseScrolls()
    {
        settle();
        display::StageView window(*m_stage);
        const auto turn = [&](int notches) {
            // A notch is 120 units of angle, and the pixel delta stays empty. Two notches scroll
            // by 180, so 90 each; five back would lead to -270 and stop at 0.
            QWheelEvent event({100, 200}, {100, 200}, {}, {0, 120 * notches}, Qt::NoButton, {},
                              Qt::NoScrollPhase, false);
            QCoreApplication::sendEvent(window.viewport(), &event);
        };
        turn(-2);
        QCOMPARE(m_list->scrollPosition(), 180.0);
        turn(5);
        QCOMPARE(m_list->scrollPosition(), 0.0);
    }

    void scrollingByTouchSelectsNothing()
    {
        settle();
        drag({100, 400}, {100, 300}, 300);
        QCOMPARE(m_list->selectedIndex(), -1);
        const double atRelease = m_list->scrollPosition();
        // Up to 20 of the 100 pixels may be lost before the movement counts as scrolling.
        QVERIFY(atRelease > 80 && atRelease <= 100);
        m_clock.advance(3000);
        const double atRest = m_list->scrollPosition();
        QVERIFY(atRest > atRelease); // it ran on
        m_clock.advance(1000);
        QCOMPARE(m_list->scrollPosition(), atRest);
        settle();
        drag({100, 100}, {100, 5000}, 200);
        QVERIFY(m_list->scrollPosition() < 0);
        m_clock.advance(3000);
        QCOMPARE(m_list->scrollPosition(), 0.0);
    }

    void sidewaysDragLeavesTheListAlone()
    {
        settle();
        drag({50, 100}, {200, 130}, 300);
        QCOMPARE(m_list->scrollPosition(), 0.0);
    }

    void selectionStaysWithItsItem()
    {
        settle();
        m_list->setSelectedIndex(7);
        // Among the multiples of 7 the item 7 comes second, hence index 1. In falling order 994 =
        // 142 * 7 leads.
        m_list->items()->setFilter([](const QVariant& item) { return item.toInt() % 7 == 0; });
        QCOMPARE(m_list->selectedIndex(), 1);
        m_list->items()->setOrder([](const QVariant& a, const QVariant& b) { return a.toInt() > b.toInt(); });
        QCOMPARE(m_list->selectedItem(), QVariant(7));
        settle();
        QCOMPARE(m_list->rowAt(0)->item(), QVariant(994));
        m_list->items()->setFilter([](const QVariant&) { return false; });
        QCOMPARE(m_list->selectedIndex(), -1);
        settle();
        QVERIFY(!m_list->rowAt(0));
    }

    void otherRowsBeginAtTheFirst()
    {
        settle();
        m_list->setScrollPosition(960);
        m_list->items()->array()->removeFirst();
        m_list->items()->refresh();
        settle();
        // Refreshing the same collection keeps the position, even with one item fewer; a new
        // collection goes back to the top.
        QCOMPARE(m_list->scrollPosition(), 960.0);
        m_list->setItems(numbers(1000));
        settle();
        QCOMPARE(m_list->scrollPosition(), 0.0);
    }

    void arrayIsShared()
    {
        const auto array = m_list->items()->array();
        array->append(-5);
        m_list->items()->refresh();
        QCOMPARE(m_list->items()->length(), 1001);
        removeAll(*m_list->items());
        settle();
        QVERIFY(!m_list->rowAt(0));
    }

    void itemsMayGoInTheHandlerOfATap()
    {
        settle();
        connect(m_list.get(), &List::selected, this, [this] { removeAll(*m_list->items()); });
        tapRow(2);
        settle();
        QCOMPARE(m_list->selectedIndex(), -1);
        m_list->setItems(numbers(20));
        settle();
        // The list is destroyed while it emits its own signal, so whatever emits rowTapped() must
        // not use the list afterwards.
        connect(m_list.get(), &List::rowTapped, this, [this] { m_list.reset(); });
        tapRow(1);
        QVERIFY(!m_list);
    }

    void wheelSelectsWhatRestsInItsMiddle()
    {
        WheelList wheel;
        m_list->removeFromContainer();
        m_stage->add(wheel);
        wheel.setItems(numbers(200));
        wheel.setSize(200, 240); // five rows of 48
        settle();
        QCOMPARE(wheel.selectedIndex(), 0);
        const auto middleRow = [&] {
            settle();
            // The middle one of five rows starts at 2 * 48 = 96. The distance from there is
            // rounded in tenths of a pixel, so 0 means it is off by less than 0.05.
            return int(std::lround((wheel.rowAt(wheel.selectedIndex())->y() - 96) * 10));
        };
        QCOMPARE(middleRow(), 0);
        QSignalSpy selections(&wheel, &WheelList::selected);
        wheel.setSelectedIndex(7);
        QCOMPARE(middleRow(), 0);
        // An index set from code is not announced through selected().
        QCOMPARE(selections.size(), 0);

        drag({100, 200}, {100, 100}, 2000); // slowly, by two rows and a bit
        m_clock.advance(2000);
        QCOMPARE(wheel.selectedIndex(), 9);
        QCOMPARE(middleRow(), 0);
        drag({100, 200}, {100, 50}, 60); // a flick runs on
        m_clock.advance(3000);
        // The 150 pixels of the drag alone make about three rows, up to 12; more than 13 shows
        // that the wheel ran on. Two drags gave two signals, so rows passed on the way are not
        // announced.
        QVERIFY(wheel.selectedIndex() > 13);
        QCOMPARE(middleRow(), 0);
        QCOMPARE(selections.size(), 2);

        // 230 / 48 = 4.8 is the fifth visible row, two below the middle, so the tap moves the
        // selection on by two.
        m_stage->pointer().press({100, 230});
        m_stage->pointer().release({100, 230});
        const int before = selections.last().first().toInt();
        m_clock.advance(2000);
        QCOMPARE(selections.last().first().toInt(), before + 2);

        wheel.items()->setFilter([](const QVariant& item) { return item.toInt() < 3; });
        QCOMPARE(middleRow(), 0);
        removeAll(*wheel.items());
        settle();
        QCOMPARE(wheel.selectedIndex(), -1);
    }

    void scrolledButtonsArePressedByTapsAlone()
    {
        display::Group column;
        column.layOutInColumn();
        for (int i = 0; i < 50; ++i)
            column.make<Toggle>("choice");
        ScrollArea area(column);
        area.setPos(400, 0);
        area.setSize(200, 300);
        m_stage->add(area);
        settle();
        auto* first = static_cast<Toggle*>(column.children().first());
        // Both points are worked out before the drag starts, so they do not follow the button as
        // it scrolls.
        drag(first->toGlobal({10, 10}), first->toGlobal({10, -100}), 500);
        QVERIFY(area.scrollPosition() > 0);
        QVERIFY(!first->isSelected());
        area.setScrollPosition(0);
        settle();
        m_stage->pointer().press(first->toGlobal({10, 10}));
        m_stage->pointer().release(first->toGlobal({10, 12}));
        QVERIFY(first->isSelected());
    }
};

QTEST_MAIN(ListTest)
#include "ListTest.moc"
