/*
 * Connects names in activity files with code: one function registers the widget that holds a
 * diagram, the other creates the kind of diagram that its key asks for. A new kind needs its
 * header here and an entry in the table.
 */
#include "diagrams/Diagrams.h"

#include "diagrams/Diagram106.h"
#include "diagrams/Diagram626.h"
#include "diagrams/Diagram829.h"
#include "diagrams/DiagramBase.h"
#include "diagrams/DiagramGraphs.h"
#include "diagrams/DiagramGrids.h"
#include "diagrams/Figures.h"
#include "diagrams/LineDiagrams.h"
#include "diagrams/ValueGraphs.h"
#include "render/WidgetTypes.h"

namespace diagrams {

void registerAll()
{
    render::registerWidget(
        "Diagram", [](const render::WidgetSource& source) { return std::make_unique<DiagramBase>(source); });
}

using Make = std::unique_ptr<DiagramSubType> (*)(DiagramBase& widget);

// Gives all constructors the same signature, so that plain function pointers to them fit in one
// table.
template <typename Diagram>
static std::unique_ptr<DiagramSubType> make(DiagramBase& widget)
{
    return std::make_unique<Diagram>(widget);
}

std::unique_ptr<DiagramSubType> makeSubType(const QString& key, DiagramBase& widget)
{
    static const QHash<QString, Make> types{
        {"106", make<Diagram106>},       {"493", make<Diagram493>},    {"496", make<Diagram496>},
        {"538", make<Diagram538>},       {"539", make<Diagram539>},    {"626", make<Diagram626>},
        {"652", make<Diagram652>},       {"732", make<Diagram732>},    {"829", make<Diagram829>},
        {"897", make<Diagram897>},       {"915", make<Diagram915>},    {"919", make<Diagram919>},
        {"928", make<Diagram928>},       {"943", make<Diagram943>},    {"1024", make<Diagram1024>},
        {"graphs", make<DiagramGraphs>}, {"grids", make<DiagramGrids>}};
    // An unknown key gives a null pointer, as value() returns a default-made entry. From here on
    // the variable hides the template of the same name.
    const Make make = types.value(key);
    return make ? make(widget) : nullptr;
}

} // namespace diagrams
