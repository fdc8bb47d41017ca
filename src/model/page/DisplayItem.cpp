#include "model/page/DisplayItem.h"

#include "platform/values/Numbers.h"
#include "platform/values/Pattern.h"

using namespace Qt::StringLiterals;

namespace model {

using values::Pattern;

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

QString DisplayItem::parameter(const char* name) const
{
    const auto found = parameters.constFind(QLatin1String(name));
    return found == parameters.constEnd() ? QString() : found->toText();
}

int DisplayItem::intParameter(const char* name, int fallback) const
{
    const QString text = parameter(name);
    return text.isNull() ? fallback : numbers::toInt32(numbers::leadingInteger(text));
}

using TextField = QString DisplayItem::*;
static const std::pair<const char*, TextField> textFields[] = {
    {"type", &DisplayItem::type},     {"x", &DisplayItem::x},
    {"y", &DisplayItem::y},           {"width", &DisplayItem::width},
    {"height", &DisplayItem::height}, {"parentName", &DisplayItem::parentName}};

static TextField textField(const QString& name)
{
    for (const auto& [fieldName, field] : textFields) {
        if (name == QLatin1String(fieldName))
            return field;
    }
    return nullptr;
}

bool DisplayItem::hasField(const QString& name) const
{
    static const QStringList others{u"id"_s, u"lineNumber"_s, u"displayObject"_s, u"droppedItem"_s,
                                    u"droppedOn"_s};
    return textField(name) || others.contains(name);
}

Value DisplayItem::field(const QString& name) const
{
    if (const TextField text = textField(name))
        return (this->*text).isNull() ? Value() : Value(this->*text);
    if (name == "id"_L1)
        return hasParameter("id") ? Value(id()) : Value();
    if (name == "lineNumber"_L1)
        return lineNumber;
    if (name == "displayObject"_L1)
        return displayObject;
    if (name == "droppedItem"_L1)
        return droppedItem;
    if (name == "droppedOn"_L1)
        return droppedOn;
    return {};
}

void DisplayItem::setField(const QString& name, const Value& value)
{
    if (const TextField text = textField(name))
        this->*text = value.toText();
}

QString DisplayItem::toText() const
{
    QString text = u"DisplayItem:"_s + type;
    if (hasParameter("id"))
        text += u'{' + id() + u'}';
    if (!x.isNull() || !y.isNull()) {
        text += u" ("_s + x + u", "_s + y;
        if (!width.isNull())
            text += u", "_s + width + u" x "_s + height;
        text += u')';
    }
    return text;
}

Question::Question()
    : DisplayItem(u"Question"_s)
{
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

QString BaseImage::toText() const
{
    QString text = DisplayItem::toText();
    if (hasParameter("name"))
        text += u" name=\""_s + parameter("name") + u'"';
    return text + u" index=\""_s + index + u"\" x = \""_s + x + u"\" y = \""_s + y + u"\" width = \""_s +
           width + u"\" height = \""_s + height + u'"';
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

QString TextLabel::text() const
{
    QStringList texts;
    for (const ButtonLabel& label : labels) {
        if (label.format == "text"_L1)
            texts << label.text;
    }
    return texts.join(u' ');
}

Input::Input()
    : DisplayItem(u"Input"_s)
{
}

ShowAnswers::ShowAnswers()
    : DisplayItem(u"ShowAnswers"_s)
{
}

SupportStep::SupportStep()
    : DisplayItem(u"SupportStep"_s)
{
}

Hint::Hint()
    : DisplayItem(u"SupportStep"_s)
{
}

} // namespace model
