/*
 * Stands between the activity language and one display object: toVariant turns values on their way
 * to the object's property table, and fromVariant turns them on the way back. The object is held
 * weakly, so once it is deleted, steps do nothing and queries give an empty or default reply.
 * Children and the clip inside a symbol are wrapped in turn, and part keeps these wrappers so that
 * a living object is met again under the same one.
 */
#include "render/renderers/ItemDisplay.h"

#include "model/page/DisplayItem.h"
#include "platform/clips/TextPart.h"
#include "platform/display/Tween.h"
#include "render/IWidget.h"
#include "render/components/CustomInput.h"
#include "render/components/CustomMovieClip.h"
#include "render/components/PageLabel.h"
#include "render/components/SkinnableButton.h"

namespace render {

using model::Value;

QVariant toVariant(const Value& value)
{
    if (const auto* text = value.as<QString>())
        return *text;
    if (const auto* number = value.as<double>())
        return *number;
    if (const auto* flag = value.as<bool>())
        return *flag;
    if (const auto* constant = value.as<model::ConstantString>())
        return constant->text;
    if (const auto list = value.list()) {
        QVariantList items;
        for (const Value& item : *list) // which may be the list itself
            items.append(item.list() ? item.toText() : toVariant(item));
        return items;
    }
    return value.isNone() ? QVariant() : value.toText();
}

// Texts stay texts, even "12", which the default case would turn into a number. A colour becomes
// its RGB number without the alpha: opaque red, 0xFFFF0000, gives 0xFF0000, which is 16711680.
Value fromVariant(const QVariant& value)
{
    switch (value.typeId()) {
    case QMetaType::UnknownType:
        return {};
    case QMetaType::Bool:
        return value.toBool();
    case QMetaType::QColor:
        return double(value.value<QColor>().rgb() & 0xFFFFFF);
    case QMetaType::QString:
        return value.toString();
    default:
        return value.canConvert<double>() ? Value(value.toDouble()) : Value(value.toString());
    }
}

// The cast is unchecked, so whatever is put into displayObject of a page item has to be an
// ItemDisplay.
display::DisplayObject* shown(const model::DisplayItem& item)
{
    const auto display = std::static_pointer_cast<ItemDisplay>(item.displayObject);
    return display ? display->object() : nullptr;
}

// The first match wins, so the order of the tests decides for an object that fits several kinds. A
// deleted object passes none of them and counts as Other.
ItemDisplay::Kind ItemDisplay::kind() const
{
    if (dynamic_cast<CustomInput*>(object()))
        return Kind::AnswerBox;
    if (qobject_cast<CustomMovieClip*>(m_object))
        return Kind::Symbol;
    if (qobject_cast<IWidget*>(m_object))
        return Kind::Widget;
    if (qobject_cast<PageLabel*>(m_object))
        return Kind::Label;
    if (qobject_cast<SkinnableButton*>(m_object))
        return Kind::Button;
    return Kind::Other;
}

bool ItemDisplay::hasProperty(const QString& name) const
{
    return m_object && m_object->properties().has(name);
}

Value ItemDisplay::property(const QString& name) const
{
    // The totalFrames of a clip comes from its frame count and bypasses the property table.
    const auto* clip = qobject_cast<clips::Clip*>(m_object);
    if (clip && name == "totalFrames")
        return clip->frameCount();
    return m_object ? fromVariant(m_object->properties().get(*m_object, name)) : Value();
}

void ItemDisplay::setProperty(const QString& name, const Value& value)
{
    if (m_object)
        m_object->properties().set(*m_object, name, toVariant(value));
}

Value ItemDisplay::restorable(const QString& name) const
{
    if (!hasProperty(name))
        return property(name);
    const QVariant value = display::settledProperty(*m_object, name);
    // fromVariant drops the alpha, so a fully transparent black would come back as 0 and be
    // restored as a visible black. The word "transparent" keeps the two apart.
    const bool isNoColour = value.typeId() == QMetaType::QColor && value.value<QColor>().alpha() == 0;
    return isNoColour ? Value("transparent") : fromVariant(value);
}

std::shared_ptr<model::DrawnObject> ItemDisplay::part(display::DisplayObject* object) const
{
    if (!object)
        return nullptr;
    // This is a reference into the hash, so assigning to it below also stores the new wrapper for
    // the next request.
    auto& known = m_parts[object];
    // Another object may stand where a deleted one stood.
    if (!known || !known->object())
        known = std::make_shared<ItemDisplay>(*object);
    return known;
}

std::shared_ptr<model::DrawnObject> ItemDisplay::child(const QString& name) const
{
    return m_object ? part(m_object->child(name)) : nullptr;
}

int ItemDisplay::childIndex() const
{
    // The result is -1 both for an object that is gone and for one that is in no container.
    const auto* container = m_object ? m_object->container() : nullptr;
    return container ? int(container->children().indexOf(m_object)) : -1;
}

void ItemDisplay::setChildIndex(int index)
{
    if (m_object && m_object->container())
        m_object->container()->setIndexOf(*m_object, index);
}

void ItemDisplay::moveToFront()
{
    if (m_object)
        m_object->bringToFront();
}

void ItemDisplay::startDrag(const QRectF& bounds)
{
    if (m_object)
        m_object->startDrag(bounds);
}

void ItemDisplay::stopDrag()
{
    if (m_object)
        m_object->stopDrag();
}

std::shared_ptr<model::DrawnObject> ItemDisplay::symbolInstance() const
{
    // Only a CustomMovieClip has an instance to give. Going through part makes repeated calls
    // return the same wrapper while the clip lives.
    const auto* holder = qobject_cast<CustomMovieClip*>(m_object);
    return holder ? part(holder->clip()) : nullptr;
}

void ItemDisplay::showFrame(const QString& frame)
{
    if (auto* clip = qobject_cast<clips::Clip*>(m_object))
        clip->goTo(frame);
}

bool ItemDisplay::isTextField() const
{
    return qobject_cast<clips::TextPart*>(m_object);
}

std::optional<QString> ItemDisplay::answer() const
{
    const auto* widget = qobject_cast<const IWidget*>(m_object);
    return widget ? widget->getAnswer() : std::nullopt;
}

bool ItemDisplay::okToSubmit() const
{
    // An object that is no widget, or is gone, does not hold back the submission.
    const auto* widget = qobject_cast<const IWidget*>(m_object);
    return !widget || widget->okToSubmit();
}

void ItemDisplay::call(const QString& name, const Value& value)
{
    if (m_object)
        m_object->properties().call(*m_object, name, toVariant(value));
}

} // namespace render
