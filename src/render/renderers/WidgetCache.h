#pragma once

#include "platform/display/Component.h"
#include "render/WidgetModel.h"

#include <QSet>
#include <functional>
#include <memory>

namespace render {

class ActivityAssets;
class IWidget;

// What a widget can be made from.
struct WidgetSource
{
    std::shared_ptr<ActivityAssets> assets;
    WidgetModel model;
};

// The component must fulfil IWidget.
using WidgetMaker = std::function<std::unique_ptr<display::Component>(const WidgetSource&)>;

// Whether later pages may show the same widget with other properties, or only pages of the question and the
// asset library that it was made for.
enum class WidgetUse { AnyQuestion, OneQuestion };

// Makes a type of widget known to activity files. The libraries that hold widgets call it once at the start.
void registerWidget(const QString& typeName, WidgetMaker maker, WidgetUse use = WidgetUse::AnyQuestion);

// Keeps one widget of each type from page to page.
class WidgetCache
{
public:
    // For activity and results pages, and for support pages. They last as long as the program.
    static WidgetCache& forPages();
    static WidgetCache& forSupport();

    // The kept widget, or a new one, which is kept when asked for. None for a type that nobody registered.
    std::shared_ptr<display::Component> widget(const QString& typeName, const WidgetSource& source,
                                               bool keep);
    // Lets go of all others.
    void keepOnly(const QSet<QString>& typeNames);

private:
    struct Kept
    {
        std::shared_ptr<display::Component> widget;
        QString question;
        std::weak_ptr<ActivityAssets> assets;
    };
    QHash<QString, Kept> m_kept;
};

} // namespace render
