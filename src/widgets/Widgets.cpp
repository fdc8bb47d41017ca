/*
 * Enters the widget classes into the registry of the renderer, each under a type name and with a
 * function that makes a new object on demand. registerAll() does this through two templates: one
 * for classes that are built without arguments, the other for classes whose constructor takes the
 * question's source. No widget is built while registering.
 */
#include "widgets/Widgets.h"

#include "render/WidgetTypes.h"
#include "widgets/AnalogClock/ChanceClock.h"
#include "widgets/AnalogClock/Clock.h"
#include "widgets/AngleChart/AngleChart.h"
#include "widgets/BarChart/BarChart.h"
#include "widgets/BarGraph/BarGraph.h"
#include "widgets/Calendar/Calendar.h"
#include "widgets/CarrollDiagram/CarrollDiagram.h"
#include "widgets/ColumnChart/ColumnChart.h"
#include "widgets/DragAndDrop/DragAndDrop.h"
#include "widgets/FractionChart/FractionChart.h"
#include "widgets/MarblesInJars/MarblesInJars.h"
#include "widgets/NumberLine/NumLineWithBall.h"
#include "widgets/NumberLine/NumberLine.h"
#include "widgets/PieChart/PieChart.h"
#include "widgets/WeightScale/HowHeavyScale.h"
#include "widgets/WeightScale/WeightScale.h"

namespace widgets {

using render::registerWidget;

// Widgets that are made from nothing.
template <typename Widget>
static void registerPlain(const QString& typeName)
{
    // Each call makes another object, and the unique pointer hands its ownership to the caller.
    registerWidget(typeName, [] { return std::make_unique<Widget>(); });
}

// Widgets that are made from the question.
template <typename Widget>
static void registerFed(const QString& typeName)
{
    // The source comes in anew with each call, so the widget type must be constructible from it.
    registerWidget(typeName,
                   [](const render::WidgetSource& source) { return std::make_unique<Widget>(source); });
}

void registerAll()
{
    registerPlain<AngleChart>("AngleChart");
    registerPlain<BarChart>("BarChart");
    registerPlain<BarGraph>("BarGraph");
    registerPlain<Calendar>("Calendar");
    registerPlain<ChanceClock>("ChanceClock");
    registerPlain<Clock>("Clock");
    registerPlain<ColumnChart>("ColumnChart");
    registerPlain<FractionChart>("FractionChart");
    registerPlain<HowHeavyScale>("HowHeavyScale");
    registerPlain<MarblesInJars>("MarblesInJars");
    registerPlain<NumLineWithBall>("NumLineWithBall");
    registerPlain<NumberLine>("NumberLine");
    registerPlain<PieChart>("PieChart");
    registerPlain<WeightScale>("WeightScale");
    registerFed<CarrollDiagram>("CarrollDiagram");
    registerFed<DragAndDrop>("DragAndDrop");
    // It shares its class with "Clock" and differs by the form given to the constructor, which
    // registerPlain() has no way to pass.
    registerWidget("ClockClue", [] { return std::make_unique<Clock>(Clock::Form::Clue); });
}

} // namespace widgets
