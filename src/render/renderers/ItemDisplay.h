#pragma once

#include "model/page/DrawnObject.h"
#include "model/page/ParameterName.h"
#include "platform/display/DisplayObject.h"

namespace render {

using model::operator""_name;

// Lets the activity language reach one object of a page: by the names of the object's property table, and by
// the steps that pages know. Once the object is gone, nothing happens any more.
class ItemDisplay : public model::DrawnObject
{
public:
    explicit ItemDisplay(display::DisplayObject& object)
        : m_object(&object)
    {
    }

    display::DisplayObject* object() const { return m_object; }

    Kind kind() const override;
    bool hasProperty(const QString& name) const override;
    model::Value property(const QString& name) const override;
    void setProperty(const QString& name, const model::Value& value) override;
    model::Value restorable(const QString& name) const override;
    std::shared_ptr<DrawnObject> child(const QString& name) const override;
    int childIndex() const override;
    void setChildIndex(int index) override;
    void moveToFront() override;
    void startDrag(const QRectF& bounds) override;
    void stopDrag() override;
    std::shared_ptr<DrawnObject> symbolInstance() const override;
    void showFrame(const QString& frame) override;
    bool isTextField() const override;
    std::optional<QString> answer() const override;
    bool okToSubmit() const override;
    void call(const QString& name, const model::Value& value) override;

private:
    std::shared_ptr<DrawnObject> part(display::DisplayObject* object) const;

    QPointer<display::DisplayObject> m_object;
    // Actions hold parts weakly, and tell them apart by their address.
    mutable QHash<display::DisplayObject*, std::shared_ptr<ItemDisplay>> m_parts;
};

// The display object of a page item; none when it was not built or is gone.
display::DisplayObject* shown(const model::DisplayItem& item);
template <typename T>
T* shownAs(const model::DisplayItem& item)
{
    return dynamic_cast<T*>(shown(item));
}

QVariant toVariant(const model::Value& value);
model::Value fromVariant(const QVariant& value);

} // namespace render
