/*
 * Measures the processor time of each frame while an item is dragged over a full page. A data
 * table gives three cases, and each builds its own stage and window, presses item 25 and moves the
 * pointer 400 times. Every move is followed by a run of the event loop, and a filter on the
 * viewport counts paints to prove that the frames were really drawn.
 */
#include "platform/display/StageView.h"

#include <QApplication>
#include <QTest>
#include <algorithm>
#include <ctime>

using namespace display;

// Counts only this program's own work, since other programs may keep the machine busy.
static double processorMilliseconds()
{
    return 1000.0 * std::clock() / CLOCKS_PER_SEC;
}

// A full question page: 60 drawings of curves and gradients with a label each, on a background.
static QList<DisplayObject*> fill(Stage& stage)
{
    stage.graphics().beginFill(QColor(0xF4F8FF));
    stage.graphics().drawRect(0, 0, 1280, 752);
    QList<DisplayObject*> items;
    for (int i = 0; i < 60; ++i) {
        auto& item = stage.make();
        QLinearGradient gradient(0, 0, 0, 90);
        // The hue goes from 0 to 354 in steps of 6, within the 0 to 359 that fromHsv accepts.
        gradient.setColorAt(0, QColor::fromHsv(i * 6, 120, 255));
        gradient.setColorAt(1, QColor::fromHsv(i * 6, 200, 200));
        Graphics& graphics = item.graphics();
        graphics.lineStyle(2, QColor(0x334455));
        graphics.beginFill(gradient);
        graphics.drawRoundRect(0, 0, 110, 90, 16);
        // A second fill from here on: the rounded rectangle has the gradient, the wave and the
        // circle are translucent white over it.
        graphics.beginFill(QColor(255, 255, 255, 160));
        graphics.moveTo(20, 60);
        // Eight curves end at x = 29, 38 and so on to 92, all at y = 50, with control points in
        // turn below and above that line.
        for (int wave = 0; wave < 8; ++wave)
            graphics.curveTo(25 + wave * 9, wave % 2 ? 30 : 70, 29 + wave * 9, 50);
        graphics.lineTo(20, 60);
        graphics.drawCircle(55, 30, 14);
        item.setCached(true);
        // Ten to a row: item 25 is in column 5 of row 2, at 640, 254.
        item.setPos(10 + i % 10 * 126, 10 + i / 10 * 122);
        items.append(&item);
    }
    return items;
}

class DragBenchmark : public QObject
{
    Q_OBJECT

public:
    bool eventFilter(QObject*, QEvent* event) override
    {
        m_paints += event->type() == QEvent::Paint;
        return false;
    }

private:
    int m_paints = 0;

private slots:
    void frameWhileDragging_data()
    {
        QTest::addColumn<QString>("kind");
        for (const char* kind : {"one item", "one item, glowing", "all 60 items"})
            QTest::newRow(kind) << kind;
    }

    void frameWhileDragging()
    {
        QFETCH(QString, kind);
        Stage stage;
        const auto items = fill(stage);
        if (kind.endsWith("glowing"))
            items[25]->setGlow({});
        StageView view(stage);
        view.show();
        QVERIFY(QTest::qWaitForWindowExposed(&view));
        QCoreApplication::processEvents();

        view.viewport()->installEventFilter(this);
        // The counter belongs to the test object and would otherwise carry over from one case to
        // the next.
        m_paints = 0;
        std::vector<double> frames;
        // Connected before the press below, which is what starts the drag. The limits keep an item
        // of 110 x 90 on the page: 1280 - 110 = 1170 and 752 - 90 = 662.
        connect(items[25], &DisplayObject::pressed, this, [&] { items[25]->startDrag({0, 0, 1170, 662}); });
        stage.pointer().press(items[25]->bounds().center());
        for (int frame = 0; frame < 400; ++frame) {
            const double start = processorMilliseconds();
            // The pointer circles through x from 140 to 1140 and y from 76 to 676; the unequal
            // speeds keep it from repeating one simple loop.
            stage.pointer().move({640 + 500 * std::sin(frame * 0.05), 376 + 300 * std::cos(frame * 0.07)});
            if (kind.startsWith("all")) {
                // Items go 3 to the left for 20 frames, then 3 to the right for 20. The 400 frames
                // are ten such rounds, so the shifts cancel out. The dragged item is shifted too.
                for (auto* item : items)
                    item->setX(item->x() + (frame / 20 % 2 ? 3 : -3));
            }
            QCoreApplication::processEvents();
            frames.push_back(processorMilliseconds() - start);
        }
        stage.pointer().release({});
        QVERIFY(m_paints >= 390);
        std::ranges::sort(frames);
        // With 400 sorted times these are the entries 100, 200 and 360.
        qInfo("%s: a quarter of the frames under %.2f ms, half under %.2f ms, 9 of 10 under %.2f ms",
              qPrintable(kind), frames[frames.size() / 4], frames[frames.size() / 2],
              frames[frames.size() * 9 / 10]);
    }
};

QTEST_MAIN(DragBenchmark)
#include "DragBenchmark.moc"
