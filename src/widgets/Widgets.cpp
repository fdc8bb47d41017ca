#include "widgets/Widgets.h"

#include "render/WidgetTypes.h"

namespace widgets {

using render::registerWidget;

// Widgets that are made from nothing.
template <typename Widget>
static void registerPlain(const QString& typeName)
{
    registerWidget(typeName, [] { return std::make_unique<Widget>(); });
}

void registerAll() {}

} // namespace widgets
