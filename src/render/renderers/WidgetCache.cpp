#include "render/renderers/WidgetCache.h"

#include "model/language/Trace.h"
#include "platform/display/Tween.h"
#include "render/ActivityAssets.h"

namespace render {

using model::Trace;

// Never destroyed: at the end of the program there is no application left for a widget to be destroyed in.
WidgetCache& WidgetCache::forPages()
{
    static auto& cache = *new WidgetCache;
    return cache;
}

WidgetCache& WidgetCache::forSupport()
{
    static auto& cache = *new WidgetCache;
    return cache;
}

static auto kindOf(const WidgetModel& question)
{
    return std::tuple(question.activityId, question.level, question.currentType);
}

// What scripts made of a widget ends with their page.
static void showAsNew(IWidget& widget)
{
    display::stopTweens(widget);
    const display::DisplayObject untouched;
    const auto& properties = display::DisplayObject::baseProperties();
    for (const QString& name : properties.names())
        properties.set(widget, name, properties.get(untouched, name));
}

std::shared_ptr<IWidget> WidgetCache::widget(const QString& typeName, const WidgetSource& source, bool keep)
{
    const WidgetType* type = widgetType(typeName);
    if (!type) {
        Trace::log("FlexQuestionRenderer.renderWidgets() - unknown widget type ", Trace::quoted(typeName));
        return nullptr;
    }
    const Kept kept = m_kept.value(typeName);
    const bool isSameQuestion =
        kept.question.guid == source.model.guid && kept.assets.lock() == source.assets;
    const bool fits =
        kindOf(kept.question) == kindOf(source.model) && (isSameQuestion || !type->servesOneQuestion);
    if (keep && kept.widget && fits) {
        if (Trace::isOn("widgets"))
            Trace::log("FlexQuestionRenderer.renderWidgets() - re-using existing ", typeName);
        showAsNew(*kept.widget);
        return kept.widget;
    }
    if (Trace::isOn("widgets"))
        Trace::log("FlexQuestionRenderer.renderWidgets() - created a new instance of ", typeName);
    // A widget may be let go of inside one of its own handlers.
    const std::shared_ptr<IWidget> made(type->make(source).release(), [](IWidget* widget) {
        widget->removeFromContainer();
        widget->deleteLater();
    });
    // Most of its box is empty, and hides nothing of the page.
    made->setTouchBox(false);
    if (keep)
        m_kept.insert(typeName, {made, source.model, source.assets});
    return made;
}

void WidgetCache::keepOnly(const QSet<QString>& typeNames)
{
    m_kept.removeIf([&](const auto& kept) {
        const bool isUnused = !typeNames.contains(kept.key());
        if (isUnused && Trace::isOn("widgets"))
            Trace::log("FlexQuestionRenderer.renderWidgets() - removing ", kept.key(), " from the cache");
        return isUnused;
    });
}

} // namespace render
