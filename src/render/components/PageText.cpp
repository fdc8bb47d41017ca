/*
 * Builds a caption from parts and keeps their looks in step. setLabels() adds a child to m_parts
 * for each part of a known format: a plain label, a rich text field or a formula. The style
 * setters write to the button's own style and then go through the children that do not simply
 * follow it, so they affect such parts only if these already exist. Alignment goes to the flow
 * layout as well, and arrange() hands the button's size on to the group.
 */
#include "render/components/PageText.h"

#include "model/language/Trace.h"
#include "platform/controls/RichText.h"
#include "platform/values/Numbers.h"
#include "platform/values/Pattern.h"
#include "plumeris/mathml/formula/MathML.h"
#include "render/components/CustomFlowLayout.h"
#include "render/components/FormulaPart.h"

#include <QPainter>
#include <QTextCharFormat>

namespace render {

using controls::Label;
using controls::RichText;
using model::ButtonLabel;
using model::Trace;

// Question texts and formulas stand out in this colour.
static const QColor questionInk(0x0E, 0x2B, 0x8D);

// The group takes ownership of the layout, while m_layout remains a plain pointer for the
// alignment setters. It must stay declared before m_parts, which is built from it.
PageText::PageText(const QString& css, const Manner& manner)
    : m_manner(manner)
    , m_layout(new CustomFlowLayout)
    , m_parts(std::unique_ptr<display::Layout>(m_layout))
{
    add(m_parts);
    // A null name, the default in both subclasses, keeps the style name the button already has.
    if (!css.isNull())
        setStyleName(css);
    setStyle("fontSize", 20);
    setTextAlign(m_manner.textAlign);
    setVerticalAlign(m_manner.verticalAlign);
}

void PageText::setLabels(const QList<ButtonLabel>& labels)
{
    m_labels = labels;
    const bool hasHtml =
        std::ranges::any_of(labels, [](const ButtonLabel& part) { return part.format == "html"; });
    for (const ButtonLabel& part : labels) {
        if (part.format == "text")
            addText(part);
        else if (part.format == "html")
            addHtmlText(part);
        else if (part.format == "mathml")
            addMathML(part);
    }
    // These come after the loop because they reach only fields that exist by then. One HTML part
    // sets the size for the whole caption: in a PageLabel plain parts beside it grow from 23 to 28
    // too.
    setFontSize(hasHtml ? m_manner.htmlSize : 23);
    setTextAlign(m_manner.textAlign);
    setVerticalAlign(m_manner.verticalAlign);
}

// Authors mix up the formats; the part is shown as it was asked for.
static void warn(const char* operation, const ButtonLabel& part, const char* finding)
{
    Trace::log("SkinnableButton.", operation, "() - WARNING: this text from the ", part.parentType,
               " on line ", part.lineNumber, finding, part.text);
}

void PageText::addText(const ButtonLabel& part)
{
    if (part.text.contains("<math"))
        warn("addText", part, " of the spec looks like it's actually MathML ... ");
    else if (part.text.contains('<'))
        warn("addText", part, " of the spec looks like it's actually HTML ... ");
    auto& label = m_parts.make<Label>(part.text);
    label.setMaxLines(m_manner.mostLines);
    label.setMaxWidth(boxSize().width());
    label.setStyle("verticalAlign", "middle");
    label.setStyle("fontWeight", "normal");
}

void PageText::addHtmlText(const ButtonLabel& part)
{
    static const values::Pattern startTag("<actQuestionText[^>]*>");
    static const values::Pattern endTag("</actQuestionText[^>]*>");
    static const values::Pattern lineBreak("\\s*[\\r\\n]\\s*");
    // The word boundary keeps "<p" from matching the start of "<pre>", whose blanks would then be
    // lost.
    static const values::Pattern block("\\s*(</?(?:p|div|li|br)\\b[^>]*>)\\s*");
    static const values::Pattern markup("^\\s*<");
    // The steps build on each other. "<p>", a line break, two blanks, "Find x", a line break and
    // "</p>" first become "<p> Find x </p>", then "<p>Find x</p>". Of the wrapping tag only the
    // first start and the first end are removed.
    QString text = endTag.replace(startTag.replace(part.text, "", values::Pattern::Replace::First), "",
                                  values::Pattern::Replace::First);
    text = lineBreak.replace(text, " ", values::Pattern::Replace::All);
    // Question files are indented, and the field would show the blanks at the ends of paragraphs.
    text = numbers::trimmed(block.replace(text, "$1", values::Pattern::Replace::All));
    if (!markup.matches(text))
        warn("addHtmlText", part, " of the spec doesn't look like it's HTML ... ");
    const QString colour = isQuestion() ? questionInk.name() : "#000000";
    auto& field =
        m_parts.make<RichText>("<font face=\"Arial\" color=\"" + colour + "\">" + text + " </font>");
    field.setSize(boxSize().width(), boxSize().height());
    field.setStyle("fontWeight", "normal");
    field.alignAll(Qt::AlignHCenter);
}

void PageText::addMathML(const ButtonLabel& part)
{
    static const values::Pattern size("mathsize\\s*=\\s*(\"[^\"]*\"|'[^']*')");
    QString text = part.text;
    // Bare content gets the root element it lacks: "<mi>x</mi>" becomes "<math><mi>x</mi></math>".
    if (!text.contains("<math")) {
        warn("addMathML", part, " doesn't look like it's MathML ... ");
        text = "<math>" + text + "</math>";
    }
    // Only the first mathsize is replaced, in either kind of quotes; a formula without one is left
    // as it is.
    if (isQuestion())
        text = size.replace(text, "mathsize=\"14\"", values::Pattern::Replace::First);
    setLabel("");
    if (const auto formula = formula::parse(text, m_direction == Qt::LeftToRight)) {
        m_parts.make<FormulaPart>(*formula, isQuestion() ? questionInk : QColor(Qt::black));
        return;
    }
    // A formula that cannot be read shows its text, so that the rest of the page stays of use.
    Trace::log("SkinnableButton.addMathML() - this formula cannot be drawn ... ", text);
    // A copy, so that warnings still name the part's place in the file, and m_labels keeps the
    // MathML that text() leaves out.
    ButtonLabel readable = part;
    readable.text = formula::plainText(text);
    addText(readable);
}

QString PageText::text() const
{
    static const values::Pattern tag("<[^>]*>");
    QString text;
    for (const ButtonLabel& part : m_labels) {
        // The blank keeps words of neighbouring parts apart. Nothing precedes the first text, even
        // when a formula stands before it.
        if (!text.isEmpty())
            text += ' ';
        if (part.format == "text")
            text += part.text;
        else if (part.format == "html")
            text += tag.replace(part.text, "", values::Pattern::Replace::All);
        else if (part.format == "mathml")
            Trace::log("SkinnableButton.text() - we should not include MathML in audio");
    }
    return text;
}

// Visits the direct children of one class. qobject_cast needs Part to carry Q_OBJECT.
template <typename Part>
static void forEach(const display::Group& parts, auto change)
{
    for (display::DisplayObject* part : parts.children()) {
        if (auto* found = qobject_cast<Part*>(part))
            change(*found);
    }
}

// Plain text follows the style of the button it stands in.
void PageText::setFontSize(int size)
{
    // Sizes from files are brought into range: 0 becomes 1 and 900 becomes 500.
    setStyle("fontSize", std::clamp(size, 1, 500));
    QTextCharFormat format;
    // QTextCharFormat has a setter for point sizes only, so the pixel size is written as a
    // property.
    format.setProperty(QTextFormat::FontPixelSize, std::clamp(size, 1, 500));
    forEach<RichText>(m_parts, [&](RichText& field) { field.formatAll(format); });
}

void PageText::setFontFamily(const QString& family)
{
    setStyle("fontFamily", family);
    QTextCharFormat format;
    format.setFontFamilies({family});
    forEach<RichText>(m_parts, [&](RichText& field) { field.formatAll(format); });
}

void PageText::setFontColor(const QColor& colour)
{
    setStyle("color", colour);
    QTextCharFormat format;
    format.setForeground(colour);
    forEach<RichText>(m_parts, [&](RichText& field) { field.formatAll(format); });
    // A formula paints with the colour it was given when made and does not look at the style.
    forEach<FormulaPart>(m_parts, [&](FormulaPart& formula) { formula.setColour(colour); });
}

void PageText::setFontWeight(const QString& weight)
{
    setStyle("fontWeight", weight);
    // addText() gave each plain label a weight of its own, so the button's style alone is not
    // enough.
    forEach<Label>(m_parts, [&](Label& label) { label.setStyle("fontWeight", weight); });
    QTextCharFormat format;
    // Italics leave the weight out of the format. A word other than "italics" or "bold" counts as
    // normal.
    if (weight == "italics")
        format.setFontItalic(true);
    else
        format.setFontWeight(weight == "bold" ? QFont::Bold : QFont::Normal);
    forEach<RichText>(m_parts, [&](RichText& field) { field.formatAll(format); });
}

void PageText::setTextAlign(const QString& alignment)
{
    const Qt::Alignment horizontal = alignment == "center"  ? Qt::AlignHCenter
                                     : alignment == "right" ? Qt::AlignRight
                                                            : Qt::AlignLeft;
    // Replaces the horizontal half of the flags and keeps the vertical one, which
    // setVerticalAlign() looks after. Unknown words mean left.
    m_layout->alignment = (m_layout->alignment & Qt::AlignVertical_Mask) | horizontal;
    setStyle("textAlign", alignment);
    // Beside other parts an HTML field keeps the centring from addHtmlText(), and the layout
    // places the row.
    if (m_parts.children().size() == 1)
        forEach<RichText>(m_parts, [&](RichText& field) { field.alignAll(horizontal); });
    // The layout's alignment is a mere field, so the group must be told that it changed.
    m_parts.invalidateLayout();
}

void PageText::setVerticalAlign(const QString& alignment)
{
    const Qt::Alignment vertical = alignment == "middle"   ? Qt::AlignVCenter
                                   : alignment == "bottom" ? Qt::AlignBottom
                                                           : Qt::AlignTop;
    m_layout->alignment = (m_layout->alignment & Qt::AlignHorizontal_Mask) | vertical;
    // Plain labels are left out and keep the "middle" that addText() gave them.
    forEach<RichText>(m_parts, [&](RichText& field) { field.setStyle("verticalAlign", alignment); });
    m_parts.invalidateLayout();
}

void PageText::setBackgroundColor(const QColor& colour)
{
    m_background = colour;
    drawingChanged();
}

void PageText::arrange(QSizeF size)
{
    Button::arrange(size);
    // A subclass may shift the rows: in a pressed SkinnableButton with a press depth of 3 and
    // paddings of 8 below and 4 above, they begin at 3 - 4 / 2 = 1. The size passed on stays the
    // full one.
    m_parts.setPos(0, partsTop());
    m_parts.takeSize(size);
}

void PageText::draw(QPainter& painter)
{
    // Painted before the button, whose picture and caption must lie above it. Until a colour is
    // set it is invalid and nothing is filled.
    if (m_background.isValid())
        painter.fillRect(QRectF({0, 0}, boxSize()), m_background);
    Button::draw(painter);
}

const display::PropertyTable& PageText::baseProperties()
{
    // Built at the first call and shared by all objects. "fontColor", "color" and "colour" lead to
    // the same pair of functions, so a change to one must be made to all three.
    static const auto table = display::PropertyTable(Button::baseProperties())
                                  .getter("text", &PageText::text)
                                  .setter("fontSize", &PageText::setFontSize)
                                  .setter("fontFamily", &PageText::setFontFamily)
                                  .property("fontColor", &PageText::fontColor, &PageText::setFontColor)
                                  .property("color", &PageText::fontColor, &PageText::setFontColor)
                                  .property("colour", &PageText::fontColor, &PageText::setFontColor)
                                  .setter("fontWeight", &PageText::setFontWeight)
                                  .setter("textAlign", &PageText::setTextAlign)
                                  .setter("verticalAlign", &PageText::setVerticalAlign)
                                  .setter("layout", &PageText::setLayout)
                                  .setter("backgroundColor", &PageText::setBackgroundColor);
    return table;
}

} // namespace render
