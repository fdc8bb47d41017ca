/*
 * Checks how groups size and place their children, and when a component tells that it was created
 * or resized. The first two tests lay out a lone group by calling validateNow() themselves. The
 * last two put groups on a Stage, where layout and signals wait for the next turn of the event
 * loop, so processEvents() comes before the results are read. Box serves as content whose natural
 * size a test can change.
 */
#include "platform/display/Group.h"
#include "platform/display/Stage.h"

#include <QTest>

using namespace display;

class Box : public Component
{
public:
    explicit Box(QSizeF natural = {30, 20})
        : m_natural(natural)
    {
    }
    void setNatural(QSizeF natural)
    {
        m_natural = natural;
        // Tells the layout that measure() now answers differently; positions follow with the next
        // validation.
        invalidateSize();
    }

protected:
    QSizeF measure() override { return m_natural; }

private:
    QSizeF m_natural;
};

class GroupTest : public QObject
{
    Q_OBJECT

private slots:
    void rowSharesTheRoomLeft()
    {
        Group row;
        row.layOutInRow(Qt::AlignVCenter, {10, 0, 10, 0});
        row.setGap(5);
        row.setSize(200, 100);
        auto& fixed = row.make<Box>();
        auto& quarter = row.make<Box>();
        quarter.place({.percentWidth = 25, .percentHeight = 100});
        auto& rest = row.make<Box>();
        rest.place({.percentWidth = 75});
        auto& away = row.make<Box>();
        away.setIncludeInLayout(false);
        row.validateNow();
        // Of 200, the padding takes 20, two gaps 10 and the fixed box 30. That leaves 140, so 25
        // percent is 35 and 75 percent is 105. A box 20 high is centred at (100 - 20) / 2 = 40.
        QCOMPARE(fixed.bounds(), QRectF(10, 40, 30, 20));
        QCOMPARE(quarter.bounds(), QRectF(45, 0, 35, 100));
        QCOMPARE(rest.bounds(), QRectF(85, 40, 105, 20));
        // Left out of the layout, it takes neither room nor a gap, yet still gets its natural
        // size.
        QCOMPARE(away.bounds(), QRectF(0, 0, 30, 20));
    }

    void absoluteLayoutHoldsEdgesAndMiddles()
    {
        Group group;
        auto& free = group.make<Box>();
        free.setPos(7, 8);
        auto& tied = group.make<Box>();
        tied.place({.right = 10, .bottom = 5});
        auto& middle = group.make<Box>();
        middle.place({.horizontalCentre = 0, .verticalCentre = 10});
        auto& filling = group.make<Box>();
        filling.place({.left = 1, .right = 2, .percentHeight = 50});
        group.validateNow();
        // The tied box needs 30 + 10 across. The middle one needs 20 + 2 * 10 down, as its centre
        // lies 10 below the group's.
        QCOMPARE(group.width(), 40.0);
        QCOMPARE(group.height(), 40.0);
        group.setSize(100, 60);
        group.validateNow();
        QCOMPARE(free.bounds(), QRectF(7, 8, 30, 20));
        QCOMPARE(tied.bounds(), QRectF(60, 35, 30, 20));
        QCOMPARE(middle.bounds(), QRectF(35, 30, 30, 20));
        QCOMPARE(filling.bounds(), QRectF(1, 0, 97, 30));
    }

    void changedContentReachesTheOutsideOncePerTurn()
    {
        Stage stage;
        auto& column = stage.make<Group>();
        column.layOutInColumn();
        column.setGap(0);
        auto& row = column.make<Group>();
        row.layOutInRow();
        auto& box = row.make<Box>();
        auto& below = column.make<Box>();
        QCoreApplication::processEvents();
        QCOMPARE(below.y(), 20.0);
        int resized = 0;
        connect(&column, &Component::resized, this, [&] { ++resized; });
        box.setNatural({30, 50});
        box.setNatural({30, 60});
        QCOMPARE(below.y(), 20.0);
        QCoreApplication::processEvents();
        QCOMPARE(below.y(), 60.0);
        QCOMPARE(column.height(), 80.0);
        // Both changes fell into one turn, so the size is told once, with the last value: 60 + 20
        // = 80.
        QCOMPARE(resized, 1);
    }

    void creationIsToldOnceAndOnStageOnly()
    {
        Stage stage;
        Group page;
        auto& box = page.make<Box>();
        QStringList created;
        connect(&page, &Component::created, this, [&] { created << "page"; });
        connect(&box, &Component::created, this, [&] { created << "box"; });
        QCoreApplication::processEvents();
        QVERIFY(created.isEmpty());
        stage.add(page);
        QCoreApplication::processEvents();
        // A child is told before its container.
        QCOMPARE(created, QStringList({"box", "page"}));
        stage.remove(page);
        stage.add(page);
        box.setNatural({1, 1});
        QCoreApplication::processEvents();
        QCOMPARE(created.size(), 2);
    }
};

QTEST_MAIN(GroupTest)
#include "GroupTest.moc"
