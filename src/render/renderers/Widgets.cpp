/*
 * Turns the widget items of a page layout into live widgets. Each item's type goes to a
 * WidgetCache, which hands back a kept or a fresh widget; this then gets its parameters, place,
 * answers and parent, and is initialised last. Parameters named "set_..." are resolved and written
 * to the widget's properties, the others go through processParameter. The finished widgets and the
 * last item drawn are noted in m_frame.
 */
#include "model/language/Trace.h"
#include "platform/values/Numbers.h"
#include "platform/values/Pattern.h"
#include "render/ActivityAssets.h"
#include "render/renderers/PageBuilder.h"
#include "render/renderers/WidgetCache.h"

namespace render {

using display::Component;
using model::Trace;

// Needs parser.data to be set. Built once for each call of renderWidgets and shared by all its
// items, so the widgets of one page differ in type and parameters but not in this model.
static WidgetModel modelOf(const model::Parser& parser, int rendererIndex)
{
    const model::ActivityData& data = *parser.data;
    return {.data = data.data,
            .text = data.text,
            .questions = data.questions,
            .answersLocal = data.answersLocal,
            .answersEnglish = data.answersEnglish,
            .answerHashEnglish = data.answerHashEnglish,
            .answerHashLocal = data.answerHashEnglish,
            .activityId = parser.activitySpec.activityID,
            .level = data.level,
            .currentType = data.subtype,
            .guid = data.guid,
            .index = rendererIndex};
}

void PageBuilder::renderWidgets(const std::optional<QStringList>& answers)
{
    // Returns before keepOnly, so a page without widgets leaves the kept ones in place.
    if (m_layout.widgets.empty())
        return;
    // With two caches, the keepOnly of a support page cannot drop the widgets kept for activities.
    WidgetCache& cache = m_frame.isSupport ? WidgetCache::forSupport() : WidgetCache::forPages();
    const WidgetSource source{m_frame.assets, modelOf(m_frame.parser, m_frame.rendererIndex)};
    QSet<QString> typeNames;
    for (model::Widget* item : m_layout.widgets) {
        typeNames.insert(item->type);
        // Only the exact text "false" opts out of keeping; other values keep the widget.
        const auto widget = cache.widget(item->type, source, item->parameter("cache"_name) != "false");
        if (widget)
            renderWidget(*item, widget, answers);
    }
    // Only after the loop are all types of this page known.
    cache.keepOnly(typeNames);
}

// Most parameters reach a widget twice, before and after its answers: setters rely on either.
void PageBuilder::renderWidget(model::Widget& item, const std::shared_ptr<IWidget>& widget,
                               const std::optional<QStringList>& answers)
{
    m_frame.widgets.push_back(widget);
    for (auto parameter = item.parameters.cbegin(); parameter != item.parameters.cend(); ++parameter)
        setWidgetParameter(*widget, parameter.key(), parameter->toText());
    placeAt(*widget, item);
    // No answers and an empty list differ: the first gives nullopt, the second an empty text. The
    // answers "3" and "4" arrive as "3,4".
    widget->setUserAnswer(answers ? std::optional(answers->join(',')) : std::nullopt);
    const QStringList& answersLocal = m_frame.parser.data->answersLocal;
    if (m_frame.isSupport && !answersLocal.isEmpty())
        widget->setCorrectAnswer(answersLocal[0]);
    finish(item, *widget);
    addItemToParent(item.parentName, *widget);
    // The size set afterwards ignores the sign of the scale: a mirrored widget 200 wide with
    // scaleX -0.5 takes 100.
    widget->initialise();
    // In a row, what is scaled takes the room that it shows, as with buttons; but only once it is drawn,
    // since charts go by their width.
    if (!item.parentName.isEmpty())
        widget->setSize(widget->width() * std::abs(widget->scaleX()),
                        widget->height() * std::abs(widget->scaleY()));
    // With several widgets on a page, the last one drawn stays here.
    m_frame.activity.widget = &item;
}

void PageBuilder::setWidgetParameter(Component& widget, const QString& name, const QString& value)
{
    // Matches list setters: "set_values[]" and "set_values [0]" both capture "values", and what
    // stands in the brackets is ignored.
    static const values::Pattern listName("^set_(.*?)\\s*\\[[^\\]]*\\]$");
    static const values::Pattern commas("\\s*,\\s*");
    const auto& properties = widget.properties();
    if (!name.startsWith("set_")) {
        processParameter(widget, name, value);
    } else if (const auto match = listName.match(name)) {
        QStringList texts;
        // The text is cut before it is resolved, so commas inside a resolved value do not split
        // it. A piece that resolves to a list adds its elements one by one: "1" and a list of 2
        // and 3 give three texts.
        for (const QString& piece : commas.split(value)) {
            const model::Value resolved = resolver().resolveToValue(piece);
            if (const auto list = resolved.list()) {
                for (const model::Value& element : *list)
                    texts.append(element.toText());
            } else {
                texts.append(resolved.toText());
            }
        }
        properties.set(widget, match->captures[1], QVariantList{m_frame.rendererIndex, texts});
    } else {
        // Drops "set_", so "set_scaleX" writes "scaleX".
        const QString property = name.mid(4);
        const QString expression = resolver().resolveVariableInterpolations(value, model::Mode::Executing);
        const model::Value resolved = resolver().resolveToValue(expression);
        // Scales are turned into numbers from their text; other properties keep the kind of value
        // that was resolved.
        const bool isScale = property == "scaleX" || property == "scaleY";
        properties.set(widget, property,
                       isScale ? QVariant(numbers::fromText(resolved.toText())) : toVariant(resolved));
    }
}

} // namespace render
