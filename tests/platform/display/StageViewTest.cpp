/*
 * Shows stages in real windows and sends them mouse, touch and key events through Qt, which covers
 * the way from the window to the object: scaling, painting and keyboard focus. Apart from the one
 * about a failing key handler, the tests wait until the window is exposed or active before they go
 * on, as events and pictures could otherwise come too early. Results are read from what handlers
 * heard, from painted pixels or from the text that reached a line edit.
 */
#include "platform/display/StageView.h"
#include "platform/display/Cover.h"

#include <QGraphicsProxyWidget>
#include <QLineEdit>
#include <QTest>

using namespace display;

class StageViewTest : public QObject
{
    Q_OBJECT

private slots:
    void mouseAndTouchPressAlikeOnTheScaledStage()
    {
        Stage stage;
        auto& button = stage.make();
        button.graphics().beginFill(Qt::red);
        button.graphics().drawRect(0, 0, 100, 100);
        button.setPos(600, 300);
        // Full transparency must not keep the button from being pressed.
        button.setAlpha(0);
        QList<QPointF> presses;
        int taps = 0;
        connect(&button, &DisplayObject::pressed, this,
                [&](PointerEvent& event) { presses << event.positionIn(button); });
        connect(&button, &DisplayObject::tapped, this, [&] { ++taps; });
        StageView view(stage);
        // At half size the button's middle, (650, 350) on the stage, lies at (325, 175) in the
        // window.
        view.resize(640, 376);
        view.show();
        QVERIFY(QTest::qWaitForWindowExposed(&view));

        QTest::mouseClick(view.viewport(), Qt::LeftButton, {}, {325, 175});
        // Qt sends a double click in place of the second press, so it must count as a press. On a
        // widget mouseDClick() sends no release, hence the next line.
        QTest::mouseDClick(view.viewport(), Qt::LeftButton, {}, {325, 175});
        QTest::mouseRelease(view.viewport(), Qt::LeftButton, {}, {325, 175});
        QCOMPARE(taps, 2);
        auto* finger = QTest::createTouchDevice();
        // The temporary sends its event when it is destroyed at the end of the statement.
        QTest::touchEvent(view.viewport(), finger).press(1, {325, 175}, view.viewport());
        QTest::touchEvent(view.viewport(), finger).release(1, {325, 175}, view.viewport());
        // One more and not two: the touch must not count again as a mouse click.
        QCOMPARE(taps, 3);
        for (const QPointF& press : presses)
            QVERIFY2(QLineF(press, {50, 50}).length() < 3, qPrintable(QString::number(press.x())));
    }

    // As the header does while a question is played.
    void whatWaitsBesideTheStageIsNeitherSeenNorTouched()
    {
        Stage stage;
        auto& waiting = stage.make();
        waiting.graphics().beginFill(Qt::red);
        waiting.graphics().drawRect(0, -84, 1280, 84);
        bool isPressed = false;
        connect(&waiting, &DisplayObject::pressed, this, [&] { isPressed = true; });
        StageView view(stage);
        view.resize(1024, 768);
        view.show();
        QVERIFY(QTest::qWaitForWindowExposed(&view));
        const QPoint above = view.mapFromScene(QPointF(640, -40));
        // Makes sure that this window shape leaves room above the stage. A point outside the
        // window would make the checks below prove nothing.
        QVERIFY(above.y() > 0);
        QVERIFY(view.grab().toImage().pixelColor(above) != QColor(Qt::red));
        QTest::mouseClick(view.viewport(), Qt::LeftButton, {}, above);
        QVERIFY(!isPressed);
    }

    // Slid out from between two rows of points, it would leave a line at the edge.
    void aTintedPictureIsDrawnWhereItStands()
    {
        Stage stage;
        auto& header = stage.make();
        auto& hills = header.make();
        hills.graphics().beginFill(Qt::red);
        hills.graphics().drawRect(0, 0, 1280, 84);
        hills.setTint(Qt::blue);
        header.setY(-40.3);
        StageView view(stage);
        view.show();
        QVERIFY(QTest::qWaitForWindowExposed(&view));
        // The hills end at 84 - 40.3 = 43.7, so this pixel shows the bare stage.
        const QColor empty = view.grab().toImage().pixelColor(640, 200);
        // Now their lower edge just meets the top of the stage, and the first row of pixels must
        // look bare too.
        header.setY(-84);
        QCOMPARE(view.grab().toImage().pixelColor(640, 0), empty);
    }

    void aKeyWhoseHandlerFailsEndsNothing()
    {
        Stage stage;
        StageView view(stage);
        connect(&stage, &Stage::keyPressed, this, [] { throw std::runtime_error("no such key"); });
        // The warning must come, or the test fails. Qt does not support exceptions passing through
        // its event handling, so this one has to be caught before.
        QTest::ignoreMessage(QtWarningMsg, "A handler failed: no such key");
        QTest::keyClick(&view, Qt::Key_A);
    }

    // A window paints only what has changed; grab() would paint everything.
    void changesWithinAMaskArePainted()
    {
        Stage stage;
        auto& masked = stage.make();
        masked.setMask(QRectF(0, 0, 400, 400));
        auto& child = masked.make();
        child.graphics().beginFill(Qt::red);
        child.graphics().drawRect(200, 200, 100, 100);
        StageView view(stage);
        view.show();
        QVERIFY(QTest::qWaitForWindowExposed(&view));
        QImage picture(1280, 752, QImage::Format_RGB32);
        picture.fill(Qt::white);
        // The region lies wholly inside the child and away from the mask's edges. The offset keeps
        // its coordinates the same in the picture, where white would mean that the child was not
        // painted.
        view.viewport()->render(&picture, {220, 220}, QRegion(220, 220, 40, 40));
        QCOMPARE(picture.pixelColor(240, 240), QColor(Qt::red));
    }

    void textFieldGetsItsEventsFromTheSceneAndLosesTheFocusToATouchElsewhere()
    {
        Stage stage;
        auto& field = stage.make();
        field.setPos(100, 100);
        auto* proxy = new QGraphicsProxyWidget(&field);
        auto* edit = new QLineEdit;
        proxy->setWidget(edit);
        proxy->resize(200, 40);
        bool isPressed = false;
        connect(&field, &DisplayObject::pressed, this, [&] { isPressed = true; });
        StageView view(stage);
        view.show();
        view.activateWindow();
        QVERIFY(QTest::qWaitForWindowActive(&view));
        QTest::mouseClick(view.viewport(), Qt::LeftButton, {}, {150, 120});
        // One click does both: it is heard as a press on the field and gives the line edit the
        // focus.
        QVERIFY(isPressed);
        QTest::keyClicks(view.viewport(), "12");
        QCOMPARE(edit->text(), "12");
        QTest::mouseClick(view.viewport(), Qt::LeftButton, {}, {600, 500});
        QVERIFY(!edit->hasFocus());
    }

    // Of two covers the upper one counts, whichever came first.
    void whatCoversTheScreenKeepsKeysFromWhatIsBelow()
    {
        Stage stage;
        auto& page = stage.make();
        auto* proxy = new QGraphicsProxyWidget(&page);
        auto* edit = new QLineEdit;
        proxy->setWidget(edit);
        auto& message = page.make();
        auto& popUps = stage.make();
        // Made after page, popUps lies above it; while it is hidden its cover does not count.
        popUps.hide();
        message.make<Cover>();
        popUps.make<Cover>();
        // The cover leaves message itself reachable, although message is a child of the page that
        // it covers.
        QVERIFY(stage.isCovered() && stage.isReachable(message) && !stage.isReachable(page));
        message.hide();
        QVERIFY(!stage.isCovered() && stage.isReachable(page));
        message.show();
        bool isCovered = true;
        const auto noted =
            connect(&stage, &Stage::coverChanged, this, [&] { isCovered = stage.isCovered(); });
        // Taking a cover off the stage must be told just as hiding it is.
        page.remove(message);
        QVERIFY(!isCovered);
        page.add(message);
        QVERIFY(isCovered);
        message.hide();
        disconnect(noted);

        StageView view(stage);
        view.show();
        view.activateWindow();
        QVERIFY(QTest::qWaitForWindowActive(&view));
        proxy->setFocus();
        QTest::keyClicks(view.viewport(), "1");
        int changes = 0;
        connect(&stage, &Stage::coverChanged, this, [&] { ++changes; });
        popUps.show();
        message.show();
        // The second signal comes although the stage was covered already.
        QCOMPARE(changes, 2);
        QVERIFY(stage.isReachable(popUps) && !stage.isReachable(message));
        QTest::keyClicks(view.viewport(), "2");
        popUps.hide();
        message.hide();
        // The focus has to come back by itself, as setFocus() is not called again. The 2 typed
        // under the covers is lost, not kept for later.
        QTest::keyClicks(view.viewport(), "3");
        QCOMPARE(edit->text(), "13");
        page.setEnabled(false);
        QTest::keyClicks(view.viewport(), "4");
        QCOMPARE(edit->text(), "13");
    }
};

QTEST_MAIN(StageViewTest)
#include "StageViewTest.moc"
