/*
 * Keeps the makers of widgets by type name, both kinds under one signature; registering a name
 * again replaces its maker.
 */
#include "render/WidgetTypes.h"

#include <QHash>

namespace render {

static QHash<QString, WidgetType>& widgetTypes()
{
    // Built at first use, so it is ready even for registrations during static initialisation.
    static QHash<QString, WidgetType> types;
    return types;
}

void registerWidget(const QString& typeName, std::function<std::unique_ptr<IWidget>()> make)
{
    widgetTypes().insert(typeName, {[make = std::move(make)](const WidgetSource&) { return make(); }, false});
}

void registerWidget(const QString& typeName,
                    std::function<std::unique_ptr<IWidget>(const WidgetSource&)> make)
{
    widgetTypes().insert(typeName, {std::move(make), true});
}

const WidgetType* widgetType(const QString& typeName)
{
    const auto type = widgetTypes().constFind(typeName);
    // Points into the hash, so a later registration may invalidate it.
    return type == widgetTypes().constEnd() ? nullptr : &*type;
}

} // namespace render
