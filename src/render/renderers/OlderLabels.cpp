/*
 * Builds labels for a page in three formats: plain text, HTML and MathML. addOlderLabel picks the
 * way by the item's format parameter; each way prepares the text or its style, places a component
 * by the item and adds it to the page. Plain text goes to the parent that the item names, while
 * the other two go straight into the frame's container. Plain text and formulas can get an audio
 * button, but for HTML the parameter is only traced.
 */
#include "model/language/Trace.h"
#include "platform/controls/RichText.h"
#include "platform/values/Pattern.h"
#include "plumeris/mathml/formula/MathML.h"
#include "render/components/CustomLabel.h"
#include "render/components/FormulaPart.h"
#include "render/renderers/PageBuilder.h"

namespace render {

using display::Component;
using model::DisplayItem;

static const QString questionInk = "#0E2B8D";

static QString valueOr(const DisplayItem& item, const model::ParameterName& parameter, const QString& unset)
{
    return item.hasParameter(parameter) ? item.parameter(parameter) : unset;
}

Component* PageBuilder::addOlderLabel(const DisplayItem& item, const QString& text, bool isRecoloured)
{
    // A null format means plain text, whereas an empty or unknown one makes no label. The
    // recolouring flag matters to formulas only.
    const QString format = item.parameter("format"_name);
    if (format.isNull())
        return &addOlderText(item, text);
    if (format == "html")
        return &addOlderHtml(item, text);
    if (format == "mathml")
        return &addOlderFormula(item, text, isRecoloured);
    return nullptr;
}

Component& PageBuilder::addOlderText(const DisplayItem& item, const QString& text)
{
    auto& label = make<CustomLabel>(text);
    placeAt(label, item);
    label.setName(text);
    label.setStyleName(item.parameter("css"_name));
    // Each of these is set only when the item gives it, so nothing is overridden by an empty
    // value.
    for (const auto& property : {"fontFamily"_name, "fontSize"_name, "fontWeight"_name}) {
        if (item.hasParameter(property))
            label.setStyle(property, item.parameter(property));
    }
    if (const QColor colour = style::colourOf(item.parameter("fontColor"_name)); colour.isValid())
        label.setColor(colour);
    if (const QColor colour = style::colourOf(item.parameter("backgroundColor"_name)); colour.isValid())
        label.setBackgroundColor(colour);
    addItemToParent(item.parentName, label);
    if (item.hasParameter("audio"_name)) {
        // The audioText parameter is the name of a symbol, whose value is spoken in place of the
        // label's text.
        const QString spoken = item.hasParameter("audioText"_name)
                                   ? m_frame.parser.symbols.get(item.parameter("audioText"_name)).toText()
                                   : text;
        addAudioButton(item.parentName, label, spoken, item.parameter("audio"_name));
    }
    return label;
}

Component& PageBuilder::addOlderHtml(const DisplayItem& item, const QString& text)
{
    static const values::Pattern enclosing("</?actQuestionText[^>]*>");
    static const values::Pattern lineBreak("\\s*[\\r\\n]\\s*");
    static const values::Pattern fontTag("<font[^>]*>");
    using Replace = values::Pattern::Replace;
    const QString colour = style::colourOf(valueOr(item, "fontColor"_name, questionInk)).name();
    const QString font = "<font face=\"" + valueOr(item, "fontFamily"_name, "Arial") + "\" color=\"" +
                         colour + "\" style=\"font-size:" + valueOr(item, "fontSize"_name, "28") + "px\">";
    // The enclosing tags go first; then each line break shrinks to one blank together with the
    // white space around it, so several breaks in a row also leave a single blank.
    QString html = lineBreak.replace(enclosing.replace(text, "", Replace::All), " ", Replace::All);
    // The first font tag is swapped for the new one and keeps its closing tag, while later font
    // tags stay as they are. Text without a font tag is wrapped as a whole.
    html = fontTag.matches(html) ? fontTag.replace(html, font, Replace::First) : font + html + "</font>";
    if (item.hasParameter("textAlign"_name))
        html = "<p align=\"" + item.parameter("textAlign"_name) + "\">" + html + "</p>";
    auto& field = make<controls::RichText>(html);
    placeAt(field, item);
    m_frame.container.add(field);
    if (item.hasParameter("audio"_name))
        model::Trace::log(
            "FlexQuestionRenderer.addLabel() - the \"audio\" parameter cannot be used for labels with "
            "format \"html\"");
    return field;
}

// Where a formula stands in its holder along one axis; the words are those for the near and the far edge.
static double offsetOf(const QString& alignment, const char* near, const char* far, double room)
{
    // With a room of 100, the near edge gives 5, the far edge 95, any other word 45 and no
    // alignment 0. A formula larger than its holder makes the room negative: at -20 the far edge
    // gives -25.
    return alignment.isNull() ? 0 : alignment == near ? 5 : alignment == far ? room - 5 : room / 2 - 5;
}

Component& PageBuilder::addOlderFormula(const DisplayItem& item, QString text, bool isRecoloured)
{
    static const values::Pattern colourAttribute("mathcolor\\s*=\\s*\"[^\"]*\"");
    static const values::Pattern sizeAttribute("mathsize\\s*=\\s*\"[^\"]*\"");
    // Both attribute patterns know double quotes only, so this has to come before they are used.
    text.replace('\'', '"');
    if (isRecoloured)
        text =
            colourAttribute.replace(text, "mathcolor=\"" + questionInk + "\"", values::Pattern::Replace::All);
    // Only the first size becomes 14; a formula without the attribute is left as it is.
    text = sizeAttribute.replace(text, "mathsize=\"14\"", values::Pattern::Replace::First);

    auto& holder = make<Component>();
    // Placing comes before the drawing and aligning below, which measure the holder's width and
    // height.
    placeAt(holder, item);
    if (const QColor colour = style::colourOf(item.parameter("backgroundColor"_name)); colour.isValid()) {
        holder.graphics().beginFill(colour);
        holder.graphics().drawRect(0, 0, holder.width(), holder.height());
    }
    const auto formula = formula::parse(text);
    if (formula) {
        const QColor tint = style::colourOf(valueOr(item, "fontColor"_name, questionInk));
        auto& part = holder.make<FormulaPart>(*formula, tint);
        const QSizeF room = QSizeF(holder.width(), holder.height()) - formula->size();
        part.setPos(offsetOf(item.parameter("textAlign"_name), "left", "right", room.width()),
                    offsetOf(item.parameter("verticalAlign"_name), "top", "bottom", room.height()));
    } else {
        // A formula that cannot be parsed still appears, as plain text in a label at the holder's
        // origin.
        holder.make<controls::Label>(formula::plainText(text));
    }
    m_frame.container.add(holder);
    // The text handed over is the rewritten one, with the quotes, colours and size changed above.
    if (item.hasParameter("audio"_name))
        addAudioButton({}, holder, text, item.parameter("audio"_name));
    return holder;
}

} // namespace render
