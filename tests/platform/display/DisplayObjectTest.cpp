/*
 * Checks the geometry, ownership, lookup and drawing of display objects, with small rectangles
 * whose results can be worked out by hand. Sizes come from what is drawn and from the children,
 * and writing a size changes the scale. Children made by an object belong to it, while those added
 * to it are only borrowed. The later tests cover access to properties by name and pictures taken
 * of an object with its children.
 */
#include "platform/display/Stage.h"

#include <QPainter>
#include <QTest>

using namespace display;

class DisplayObjectTest : public QObject
{
    Q_OBJECT

private slots:
    void sizeIsMeasuredOverDrawingAndChildren()
    {
        DisplayObject object;
        object.graphics().beginFill(Qt::red);
        object.graphics().drawRect(0, 0, 40, 20);
        auto& child = object.make();
        child.graphics().beginFill(Qt::blue);
        child.graphics().drawRect(-5, 0, 10, 10);
        child.setPos(50, 25);
        // The child covers 45 to 55 across and 25 to 35 down, which stretches the drawn 40 by 20
        // to 55 by 35.
        QCOMPARE(object.contentBounds(), QRectF(0, 0, 55, 35));

        object.setScaleX(-2);
        object.setPos(100, 0);
        // Mirrored and doubled, the width of 55 reaches 110 to the left of x = 100, so the box
        // starts at -10.
        QCOMPARE(object.bounds(), QRectF(-10, 0, 110, 35));
        object.setWidth(55);
        // Writing a width keeps the mirroring: 55 / 55 gives 1, and the sign stays negative.
        QCOMPARE(object.scaleX(), -1.0);
        child.hide();
        // A hidden child still counts towards the size.
        QCOMPARE(object.width(), 55.0);
    }

    void writtenSizeScalesAlsoWhatWasScaledToNothingOrTurned()
    {
        DisplayObject object;
        object.setWidth(50); // nothing to scale yet
        QCOMPARE(object.scaleX(), 1.0);
        object.graphics().beginFill(Qt::red);
        object.graphics().drawRect(0, 0, 40, 20);
        object.setWidth(0);
        QCOMPARE(object.width(), 0.0);
        // The scale is 0 at this point, so it cannot be derived from the present width; the
        // unscaled 40 is needed, and 80 / 40 gives 2.
        object.setWidth(80);
        QCOMPARE(object.scaleX(), 2.0);
        object.setRotation(90);
        QCOMPARE(object.width(), 20.0);
        object.setWidth(10);
        // After a quarter turn the width on screen is the drawn height, so writing it changes
        // scaleY, 10 / 20 = 0.5, and leaves the other side at 80.
        QCOMPARE(object.scaleY(), 0.5);
        QCOMPARE(object.height(), 80.0);
    }

    void turningAboutTheMiddleLeavesItInPlace()
    {
        DisplayObject object;
        object.graphics().beginFill(Qt::red);
        object.graphics().drawRect(0, 0, 40, 20);
        object.setPos(100, 100);
        object.rotateAroundMiddle(90);
        // The middle was at 100 + 20 and 100 + 10. Turning happens about the origin of the object,
        // so the position has to shift to make up for it.
        QCOMPARE(object.bounds().center(), QPointF(120, 110));
        QCOMPARE(object.bounds().size(), QSizeF(20, 40));
    }

    void matrixBecomesPositionScalesAndRotation_data()
    {
        QTest::addColumn<QTransform>("matrix");
        // Qt Test runs the test of the same name once for each of these rows.
        QTest::newRow("turned and mirrored") << QTransform().translate(5, 6).rotate(200).scale(2, -3);
        QTest::newRow("mirrored sideways") << QTransform::fromScale(-1, 1);
        QTest::newRow("skewed") << QTransform().translate(1, 2).rotate(30).shear(0.5, 0).scale(2, 3);
    }

    void matrixBecomesPositionScalesAndRotation()
    {
        QFETCH(QTransform, matrix);
        DisplayObject object;
        object.setMatrix(matrix);
        const QPointF corner(10, 20);
        QVERIFY(QLineF(object.toGlobal(corner), matrix.map(corner)).length() < 1e-6);
        object.setScaleX(object.scaleX() * 2);
        // With scaleX doubled, half the x lands on the same point. This holds only if the scale
        // acts along the object's own axis, before rotation and skew, and if the skew is kept.
        QVERIFY(QLineF(object.toGlobal({5, 20}), matrix.map(corner)).length() < 1e-6);
    }

    void childrenMoveBetweenContainersAndKeepTheirOrder()
    {
        DisplayObject first, second, a, b, c;
        for (DisplayObject* child : {&a, &b, &c})
            first.add(*child);
        a.bringToFront();
        QCOMPARE(first.children(), QList<DisplayObject*>({&b, &c, &a}));
        first.setIndexOf(a, 0);
        QCOMPARE(first.children(), QList<DisplayObject*>({&a, &b, &c}));
        QVERIFY(a.zValue() < b.zValue() && b.zValue() < c.zValue());
        a.setDepth(1);
        // Depth outranks the order of children for stacking but does not change that order: a is
        // still listed first below.
        QVERIFY(a.zValue() > c.zValue());
        second.add(b);
        QCOMPARE(first.children(), QList<DisplayObject*>({&a, &c}));
        QCOMPARE(b.container(), &second);
    }

    void whatWasOnlyBorrowedOutlivesThePage()
    {
        DisplayObject borrowed;
        QPointer<DisplayObject> made;
        {
            DisplayObject page;
            made = &page.make();
            page.add(borrowed);
        }
        QVERIFY(!made);
        QVERIFY(!borrowed.container());

        DisplayObject page;
        made = &page.make();
        page.add(borrowed);
        // clear() may leave the deletion of made children to the event loop. None is running here,
        // so the pending deletions are carried out by hand before the check.
        page.clear();
        QVERIFY(page.children().isEmpty());
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        QVERIFY(!made);
    }

    void lookupFollowsNames()
    {
        DisplayObject clock;
        auto& face = clock.make();
        face.setName("face");
        auto& hand = face.make();
        hand.setName("hourhand_mc");
        QCOMPARE(clock.find("face.hourhand_mc"), &hand);
        // A missing name in the middle of a path ends the search with null, even when more names
        // follow.
        QCOMPARE(clock.find("face.none.x"), nullptr);
    }

    void boxesOverlapAcrossContainers()
    {
        DisplayObject page;
        auto& left = page.make();
        auto& right = page.make();
        right.setPos(100, 0);
        auto& item = left.make();
        auto& zone = right.make();
        for (DisplayObject* object : {&item, &zone}) {
            object->graphics().beginFill(Qt::red);
            object->graphics().drawRect(0, 0, 20, 20);
        }
        QVERIFY(!item.overlaps(zone));
        item.setX(80);
        // The item ends at 80 + 20 = 100, exactly where the zone begins. Touching edges do not
        // overlap; one pixel further they do. Seen from the right container, the item then starts
        // at 81 - 100 = -19.
        QVERIFY(!item.overlaps(zone));
        item.setX(81);
        QVERIFY(item.overlaps(zone));
        QCOMPARE(item.boundsIn(right), QRectF(-19, 0, 20, 20));
    }

    void namesFromFilesReachOnlyTheTable()
    {
        DisplayObject object;
        const PropertyTable& names = object.properties();
        QVERIFY(names.set(object, "x", "12.5"));
        QCOMPARE(names.get(object, "x").toDouble(), 12.5);
        QVERIFY(names.set(object, "visible", "false"));
        QVERIFY(!object.isVisible());
        // Text that is not wholly a number is refused and the old value stays. objectName and
        // deleteLater exist on a QObject, but names outside the table are not reachable.
        QVERIFY(!names.set(object, "x", "12px"));
        QVERIFY(!names.set(object, "objectName", "found"));
        QVERIFY(!names.call(object, "deleteLater"));
        QCOMPARE(object.x(), 12.5);
    }

    void snapshotShowsWhatTheSceneWould()
    {
        DisplayObject object;
        object.graphics().beginFill(Qt::white);
        object.graphics().drawRect(-10, 0, 20, 10);
        auto& child = object.make();
        child.graphics().beginFill(Qt::blue);
        child.graphics().drawRect(0, 0, 30, 10);
        child.setMask(QRectF(0, 0, 5, 10));
        child.setTint(QColor(0x12, 0x34, 0x56));
        child.setX(-10);
        auto& hidden = object.make();
        hidden.graphics().beginFill(Qt::red);
        hidden.graphics().drawRect(0, 0, 10, 10);
        hidden.hide();
        const QImage picture = object.snapshot();
        // The picture starts at x = -10, so pixel 2 is at -8, inside the masked child, where the
        // tint replaces blue. Pixel 7 is past the mask and shows white. Pixel 15 lies under the
        // hidden red box and stays white. Pixel 25 could show only the part of the child that is
        // masked away, so it is clear.
        QCOMPARE(picture.pixelColor(2, 5), QColor(0x12, 0x34, 0x56));
        QCOMPARE(picture.pixelColor(7, 5), QColor(Qt::white));
        QCOMPARE(picture.pixelColor(15, 5), QColor(Qt::white));
        QCOMPARE(picture.pixelColor(25, 5).alpha(), 0);

        // At this scale the picture would be millions of pixels wide; its longer side is held at
        // 4096.
        const QSize largest = object.snapshot({}, 1e6).size();
        QCOMPARE(std::max(largest.width(), largest.height()), 4096);
    }
};

QTEST_MAIN(DisplayObjectTest)
#include "DisplayObjectTest.moc"
