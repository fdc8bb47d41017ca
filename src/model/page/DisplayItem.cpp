/*
 * Gives the items of a page their parameters, their tables of named fields and their descriptions
 * as text, and reads font descriptions. A type with fields of its own copies the table of
 * baseFields and adds to it, and its toText usually extends that of DisplayItem in the same way.
 * Each table is static: it is built at the first call and shared by all items of the type, so it
 * holds pointers to members and no values of a single item.
 */
#include "model/page/DisplayItem.h"

#include "model/page/ItemFields.h"
#include "platform/values/Numbers.h"
#include "platform/values/Pattern.h"

using namespace Qt::StringLiterals;

namespace model {

using values::Pattern;

// The pieces may come in any order, as each is recognised by its form: "serif, 14, bold" gives a
// family, a size and a weight. Of two pieces of one kind the later wins, so "bold, italic" leaves
// italic. What is neither digits alone nor one of the three words in lower case is taken as the
// family. Null gives the default font.
DisplayFont DisplayFont::parse(const QString& text)
{
    static const Pattern separator("\\s*,\\s*");
    static const Pattern number("^\\d+$");
    DisplayFont font;
    if (text.isNull())
        return font;
    for (const QString& piece : separator.split(text)) {
        if (number.matches(piece))
            font.size = numbers::toInt32(numbers::fromText(piece));
        else if (piece == "bold"_L1 || piece == "italic"_L1 || piece == "normal"_L1)
            font.weight = piece;
        else
            font.family = piece;
    }
    return font;
}

QString DisplayFont::asStyle() const
{
    return u"fontFamily: "_s + family + u";  fontSize: "_s + QString::number(size) + u"; fontWeight: "_s +
           weight + u';';
}

void DisplayFont::setStyleForLabel(DrawnObject& label) const
{
    label.setProperty(u"fontFamily"_s, family);
    label.setProperty(u"fontSize"_s, size);
    label.setProperty(u"fontWeight"_s, weight);
}

QString DisplayFont::toText() const
{
    return u"DisplayFont family=\""_s + family + u"\" size="_s + QString::number(size) + u" weight=\""_s +
           weight + u'"';
}

// A missing parameter gives a null string, which intParameter relies on to tell it from one that
// is there.
QString DisplayItem::parameter(const ParameterName& name) const
{
    const auto found = parameters.constFind(name);
    return found == parameters.constEnd() ? QString() : found->toText();
}

// The fallback stands in for a missing parameter only, not for a text that holds no number.
int DisplayItem::intParameter(const ParameterName& name, int fallback) const
{
    const QString text = parameter(name);
    return text.isNull() ? fallback : numbers::toInt32(numbers::leadingInteger(text));
}

// The index parameter counts from 1 and positions from 0, so index 3 is position 2. The caller
// chooses what a missing index gives, which lets it tell an unset position from the first.
int DisplayItem::answerPosition(int unset) const
{
    return hasParameter("index"_name) ? intParameter("index"_name, 0) - 1 : unset;
}

// The common part of the tables. Types copy it before adding their own fields, so this one stays
// unchanged.
const ItemFields& DisplayItem::baseFields()
{
    static const auto table = ItemFields()
                                  .field("type", &DisplayItem::type)
                                  .field("id", &DisplayItem::id)
                                  .field("lineNumber", &DisplayItem::lineNumber)
                                  .field("x", &DisplayItem::x)
                                  .field("y", &DisplayItem::y)
                                  .field("width", &DisplayItem::width)
                                  .field("height", &DisplayItem::height)
                                  .field("parameters", &DisplayItem::parameters)
                                  .field("displayObject", &DisplayItem::displayObject)
                                  .field("parentName", &DisplayItem::parentName)
                                  .field("droppedItem", &DisplayItem::droppedItem)
                                  .field("droppedOn", &DisplayItem::droppedOn);
    return table;
}

QString DisplayItem::toText() const
{
    QString text = u"DisplayItem:"_s + type;
    if (hasParameter("id"_name))
        text += u'{' + id() + u'}';
    // One coordinate is enough to print the bracket, and the size appears only with a width. A
    // line with the id a can read DisplayItem:Line{a} (10, 20, 30 x 40).
    if (!x.isNull() || !y.isNull()) {
        text += u" ("_s + x + u", "_s + y;
        if (!width.isNull())
            text += u", "_s + width + u" x "_s + height;
        text += u')';
    }
    return text;
}

// The constructor fixes the type text that toText prints and the type field offers; the other
// constructors here do the same.
Question::Question()
    : DisplayItem(u"Question"_s)
{
}

const ItemFields& Question::fields() const
{
    static const auto table =
        ItemFields(baseFields()).field("index", &Question::index).field("font", &Question::font);
    return table;
}

QString Question::toText() const
{
    return DisplayItem::toText() + u" index=\""_s + QString::number(index) + u'"';
}

const ItemFields& BaseGroup::fields() const
{
    // The parent's name can be read as parent here, besides the parentName that comes from the
    // base table.
    static const auto table =
        ItemFields(baseFields()).field("parent", &BaseGroup::parentName).field("border", &BaseGroup::border);
    return table;
}

QString BaseGroup::toText() const
{
    return DisplayItem::toText() + u" {parent: \""_s + (parentName.isNull() ? u"NONE"_s : parentName) +
           u"\"}"_s;
}

Line::Line()
    : DisplayItem(u"Line"_s)
{
}

const ItemFields& Line::fields() const
{
    static const auto table = ItemFields(baseFields())
                                  .field("startX", &Line::startX)
                                  .field("startY", &Line::startY)
                                  .field("endX", &Line::endX)
                                  .field("endY", &Line::endY);
    return table;
}

const ItemFields& BaseImage::fields() const
{
    static const auto table =
        ItemFields(baseFields()).field("index", &BaseImage::index).field("actions", &BaseImage::actions);
    return table;
}

QString BaseImage::toText() const
{
    QString text = DisplayItem::toText();
    if (hasParameter("name"_name))
        text += u" name=\""_s + parameter("name"_name) + u'"';
    // The index of an image is a text and is joined as it is, unlike the number that Question
    // converts.
    return text + u" index=\""_s + index + u"\" x = \""_s + x + u"\" y = \""_s + y + u"\" width = \""_s +
           width + u"\" height = \""_s + height + u'"';
}

const ItemFields& Widget::fields() const
{
    // Activity::answeringWidget goes by this flag: a widget with an external answer doesn't count
    // as the one that gives the answer.
    static const auto table = ItemFields(baseFields()).field("externalAnswer", &Widget::externalAnswer);
    return table;
}

Rectangle::Rectangle()
    : DisplayItem(u"Rectangle"_s)
{
}

Table::Table()
    : DisplayItem(u"Table"_s)
{
}

TextLabel::TextLabel()
    : DisplayItem(u"TextLabel"_s)
{
}

// Labels of another format are left out: the texts 3 and 4 with such a label between them give "3
// 4". Without any text label the result is empty. toText, in contrast, lists all labels.
QString TextLabel::text() const
{
    QStringList texts;
    for (const ButtonLabel& label : labels) {
        if (label.format == "text"_L1)
            texts << label.text;
    }
    return texts.join(u' ');
}

const ItemFields& TextLabel::fields() const
{
    // The entry text refers to the method above, so it offers the joined text of the labels.
    static const auto table = ItemFields(baseFields())
                                  .field("originalText", &TextLabel::originalText)
                                  .field("labels", &TextLabel::labels)
                                  .field("font", &TextLabel::font)
                                  .field("text", &TextLabel::text);
    return table;
}

QString TextLabel::toText() const
{
    QString text = DisplayItem::toText() + u" labels ="_s;
    for (const ButtonLabel& label : labels)
        text += u' ' + label.toText();
    return text;
}

Input::Input()
    : DisplayItem(u"Input"_s)
{
}

const ItemFields& Input::fields() const
{
    static const auto table = ItemFields(baseFields())
                                  .field("index", &Input::index)
                                  .field("chars", &Input::chars)
                                  .field("font", &Input::font);
    return table;
}

ShowAnswers::ShowAnswers()
    : DisplayItem(u"ShowAnswers"_s)
{
}

const ItemFields& ShowAnswers::fields() const
{
    static const auto table = ItemFields(baseFields()).field("actions", &ShowAnswers::actions);
    return table;
}

SupportStep::SupportStep()
    : DisplayItem(u"SupportStep"_s)
{
}

const ItemFields& SupportStep::fields() const
{
    // The name of a field need not be that of its member: milliseconds stands for
    // pauseMilliseconds. Renaming the member must leave the name in the table alone.
    static const auto table = ItemFields(baseFields())
                                  .field("items", &SupportStep::items)
                                  .field("undoStack", &SupportStep::undoStack)
                                  .field("previousSpeech", &SupportStep::previousSpeech)
                                  .field("milliseconds", &SupportStep::pauseMilliseconds);
    return table;
}

QString SupportStep::toText() const
{
    QString text = DisplayItem::toText();
    // A step without a pause prints no duration.
    if (pauseMilliseconds)
        text += u" for "_s + QString::number(pauseMilliseconds) + u"ms"_s;
    text += u" (items: "_s + QString::number(items.size()) + u')';
    // Each item starts a new line and prints itself, so the items must not be null. Their number
    // stands in the line above them, where an empty step shows 0.
    for (const auto& item : items)
        text += u'\n' + item->toText();
    return text;
}

// Shares the type text of SupportStep, so the type field and toText don't tell the two apart.
Hint::Hint()
    : DisplayItem(u"SupportStep"_s)
{
}

} // namespace model
