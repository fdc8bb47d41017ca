/*
 * Finds the value of a style property for a component and tells components when their looks may
 * have changed. styleValue() asks the component's own sources first, then, for inherited
 * properties, its containers from the nearest outwards, and last the global declaration. The typed
 * getters build on it and fall back to the given default. Each change of style, style name or
 * parent goes through announce(), which invalidates the component and everything styled below it.
 */
#include "platform/controls/Styled.h"

#include "platform/text/Fonts.h"

namespace controls {

using display::DisplayObject;
using style::Declaration;
using style::StyleSheet;

// The properties that text takes over from the containers it stands in.
static bool isInherited(const QString& property)
{
    static const QSet<QString> inherited{"color",      "fontFamily", "fontSize", "fontStyle",
                                         "fontWeight", "textAlign",  "direction"};
    return inherited.contains(property);
}

Styled::Styled(display::Component& component, const QString& kind)
    : m_component(component)
    , m_kind(kind)
{
    // Another container may pass on other looks.
    m_moves =
        QObject::connect(&component, &QGraphicsObject::parentChanged, &component, [this] { announce(); });
}

Styled::~Styled()
{
    // The component can outlive this part: in Control it is the first base and so is destroyed
    // last. Its signal must not reach the lambda, which holds this object, after that.
    QObject::disconnect(m_moves);
}

void Styled::setStyleName(const QString& names)
{
    m_styleName = names;
    // Names are resolved once, here, and those the sheet doesn't know are skipped. Prepending puts
    // the last name first: "a b" is searched as .b, then .a.
    m_declarations.clear();
    for (const QString& name : names.split(' ', Qt::SkipEmptyParts)) {
        if (const auto* declaration =
                StyleSheet::application().find(name.startsWith('.') ? name : "." + name))
            m_declarations.prepend(declaration);
    }
    announce();
}

void Styled::setStyle(const QString& property, const QVariant& value)
{
    // A missing entry reads as invalid, so taking away a setting that isn't there also ends here,
    // without a needless round of layouts.
    if (m_own.value(property) == value)
        return;
    if (value.isValid())
        m_own.insert(property, value);
    else
        m_own.remove(property);
    announce();
}

QVariant Styled::ownValue(const QString& property) const
{
    if (const auto own = m_own.constFind(property); own != m_own.cend())
        return *own;
    for (const Declaration* declaration : m_declarations) {
        if (declaration->has(property))
            return declaration->value(property);
    }
    const Declaration* kind = StyleSheet::application().find(m_kind);
    // A kind that the sheet doesn't declare sets nothing.
    return kind ? kind->value(property) : QVariant();
}

QVariant Styled::styleValue(const QString& property) const
{
    if (const QVariant own = ownValue(property); own.isValid())
        return own;
    if (!isInherited(property))
        return {};
    // Containers are asked with ownValue(), not styleValue(); otherwise the nearest one would
    // answer with the global value before a farther one had its say. Objects without style are
    // passed over.
    for (const DisplayObject* object = m_component.container(); object; object = object->container()) {
        const auto* styled = dynamic_cast<const Styled*>(object);
        if (const QVariant value = styled ? styled->ownValue(property) : QVariant(); value.isValid())
            return value;
    }
    // Looked up on first need and then kept.
    static const Declaration* everywhere = StyleSheet::application().find("global");
    return everywhere->value(property);
}

double Styled::styleNumber(const QString& property, double unset) const
{
    bool isNumber = false;
    const double number = styleValue(property).toDouble(&isNumber);
    // A set 0 is a number and holds; the default is for values that are missing or can't be read
    // as numbers.
    return isNumber ? number : unset;
}

bool Styled::styleFlag(const QString& property, bool unset) const
{
    const QVariant value = styleValue(property);
    return value.isValid() ? value.toBool() : unset;
}

QString Styled::styleText(const QString& property, const QString& unset) const
{
    const QVariant value = styleValue(property);
    return value.isValid() ? value.toString() : unset;
}

QColor Styled::styleColour(const QString& property, const QColor& unset) const
{
    const QColor colour = style::colourOf(styleValue(property));
    return colour.isValid() ? colour : unset;
}

style::Picture Styled::stylePicture(const QString& property) const
{
    return StyleSheet::application().picture(styleText(property));
}

QFont Styled::font() const
{
    // The size is rounded to whole numbers and never falls below 1: 0.4 would round to 0.
    return text::font(styleText("fontFamily"), std::max(1, qRound(styleNumber("fontSize", 20))),
                      styleText("fontWeight") == "bold", styleText("fontStyle") == "italic");
}

Qt::Alignment Styled::textAlignment() const
{
    static const QHash<QString, Qt::Alignment> meanings{
        {"left", Qt::AlignLeft},      {"center", Qt::AlignHCenter}, {"right", Qt::AlignRight},
        {"top", Qt::AlignTop},        {"middle", Qt::AlignVCenter}, {"bottom", Qt::AlignBottom},
        {"justify", Qt::AlignJustify}};
    // Joins one horizontal and one vertical flag; a missing or unknown word means left or top.
    return meanings.value(styleText("textAlign"), Qt::AlignLeft) |
           meanings.value(styleText("verticalAlign"), Qt::AlignTop);
}

void Styled::styleChanged()
{
    // Any property may have changed, so values, size and layout are all worked out again.
    m_component.invalidateProperties();
    m_component.invalidateSize();
    m_component.invalidateLayout();
}

void Styled::announce()
{
    styleChanged();
    announceBelow(m_component);
}

void Styled::announceBelow(DisplayObject& object)
{
    // Goes down through unstyled children too, as styled ones may stand below them. It calls
    // styleChanged() rather than announce(), which would walk each subtree again from every level.
    for (DisplayObject* child : object.children()) {
        if (auto* styled = dynamic_cast<Styled*>(child))
            styled->styleChanged();
        announceBelow(*child);
    }
}

// Component stands first among the bases, so it is already built when Styled connects to its
// signal.
Control::Control(const QString& kind)
    : Styled(static_cast<Component&>(*this), kind)
{
}

void Control::arrange(QSizeF)
{
    // A new size needs a new drawing, because drawingArea() follows the box.
    drawingChanged();
}

const display::PropertyTable& Control::baseProperties()
{
    static const auto table = display::PropertyTable(Component::baseProperties())
                                  .property("styleName", &Control::styleName, &Control::setStyleName);
    return table;
}

} // namespace controls
