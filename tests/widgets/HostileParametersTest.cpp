/*
 * Feeds each of seventeen widget types hostile property values, answers, operations and drags, and
 * checks that it can still be drawn and stays small. Each data row builds one widget on a stage
 * and keeps that same widget through sixty rounds, so damage left by one round meets the next. A
 * round sets properties, initialises, sets them again, calls operations, drags, advances the clock
 * and then draws and counts. The clock is a manual one, put in place for the row by a scope.
 */
#include "platform/display/SharedClock.h"
#include "platform/display/Stage.h"
#include "platform/display/Tween.h"
#include "platform/values/Random.h"
#include "render/WidgetTypes.h"
#include "support/ManualClock.h"
#include "widgets/Widgets.h"

#include <QCoreApplication>
#include <QTest>

using display::DisplayObject;

// Counts descendants at every depth but not the object itself: one child that has two children
// gives 3.
static int countBelow(const DisplayObject& object)
{
    int count = 0;
    for (const DisplayObject* child : object.children())
        count += 1 + countBelow(*child);
    return count;
}

// Whatever a file says, a widget is set up, drawn and touched without harm and without end.
class HostileParametersTest : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase() { widgets::registerAll(); }

    void nothingHarmsAWidget_data()
    {
        QTest::addColumn<QString>("type");
        for (const char* type :
             {"AngleChart", "BarChart", "BarGraph", "Calendar", "CarrollDiagram", "ChanceClock", "Clock",
              "ClockClue", "ColumnChart", "DragAndDrop", "FractionChart", "HowHeavyScale", "MarblesInJars",
              "NumLineWithBall", "NumberLine", "PieChart", "WeightScale"})
            QTest::addRow("%s", type) << type;
    }

    void nothingHarmsAWidget()
    {
        QFETCH(QString, type);
        const QVariantList values{"",
                                  0.0,
                                  -1.0,
                                  "NaN",
                                  "-Infinity",
                                  1e9,
                                  -1e9,
                                  2147483647.0,
                                  -2147483648.0,
                                  1e-300,
                                  0.1,
                                  "true",
                                  ",",
                                  "3",
                                  "1,,x,-5",
                                  "0,1000000000,0.000001",
                                  "1e9,1e300,-1e300,NaN",
                                  "<math><mi>x</mi>",
                                  QStringList(3000, "7").join(',')};
        // Locals go in reverse order, so the widget ends before the stage, and the scope before
        // the clock it was given.
        values::ManualClock clock;
        const display::ClockScope scope(clock);
        values::Random random(7);
        display::Stage stage;
        const auto widget = render::widgetType(type)->make({});
        stage.add(*widget);
        widget->setSize(400, 300);
        widget->setPos(100, 200);
        const display::PropertyTable& table = widget->properties();
        QStringList names = table.names();
        names.removeIf([](const QString& name) { return render::IWidget::baseProperties().has(name); });
        // The random values are dealt out in the order of the names, so sorting keeps the same
        // value with the same name from run to run.
        names.sort();
        // With no properties of its own, the loops below would set nothing and the row would pass
        // without testing anything.
        QVERIFY(!names.isEmpty());
        QVERIFY(table.hasOperation("cleanup"));

        const auto setMixed = [&] {
            for (const QString& name : names)
                table.set(*widget, name, values[random.below(int(values.size()))]);
        };
        for (int round = 0; round < 60; ++round) {
            // At first all the same, then mixed.
            setMixed();
            // There are 19 values, so rounds 0 to 18 give every property the same one, and rounds
            // 19 to 59 keep the random mix.
            for (const QString& name : names) {
                if (round < values.size())
                    table.set(*widget, name, values[round]);
            }
            // Odd rounds give an answer and even rounds take it away. Round 21, for example,
            // answers with values[2], as 21 % 19 is 2. The correct answer is taken five places
            // further on, so the two never come from the same entry.
            widget->setUserAnswer(round % 2 ? std::optional(values[round % values.size()].toString())
                                            : std::nullopt);
            widget->initialise();
            widget->setCorrectAnswer(values[(round + 5) % values.size()].toString());
            // Scripts change them while the widget is shown, too.
            setMixed();
            for (const char* operation :
                 {"MoveTheBalls", "showCurves", "DrawSpot", "startHighLightRegions", "HighLighTextRed",
                  "drawAnsLine", "makeTxtRed", "hideAnsLine", "highlightUserAns", "resetClockScale",
                  "nextMonth", "getClear", "showWeightScale", "createInterface", "cleanup", "Cleanup"}) {
                // A cleaned widget has nothing left to touch.
                const bool isCleanup = QString(operation).endsWith("leanup");
                if (table.hasOperation(operation) && (!isCleanup || round % 2 == 0))
                    table.call(*widget, operation, values[round % values.size()]);
            }
            // The places are gathered before any touch, because a drag may change the children.
            // Three are fixed, so first(3) is always possible; without children, last(3) gives the
            // same three again.
            QList<QPointF> places{{130, 180}, {170, 90}, {240, 363}};
            for (const DisplayObject* child : widget->children())
                places.append(child->bounds().center());
            // What can be dragged was mostly put there last.
            for (const QPointF inWidget :
                 places.first(3) + places.last(std::min<qsizetype>(3, places.size()))) {
                const QPointF place = widget->toGlobal(inWidget);
                stage.pointer().press(place);
                stage.pointer().move(place + QPointF(150, 60));
                stage.pointer().release(place + QPointF(150, 60));
            }
            clock.advance(3000);
            static_cast<void>(widget->getAnswer());
            QVERIFY(!widget->snapshot(QRectF(0, 0, 400, 300)).isNull());
            // Stops values that make a widget grow without end. The longest list has 3000 items,
            // so one object for each still passes, but two for each do not.
            QVERIFY2(countBelow(*widget) < 5000, "too much to draw");
            // No event loop runs between rounds, so objects given to deleteLater() would pile up
            // until the end unless they are deleted here.
            QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        }
        // Tweens are stopped while the widget, stage and clock they may use still exist.
        display::stopAllTweens();
    }
};

QTEST_MAIN(HostileParametersTest)
#include "HostileParametersTest.moc"
