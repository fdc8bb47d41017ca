#pragma once

#include "platform/display/DisplayObject.h"

namespace display {

// A display object with a box: its width and height are given by its user, by the layout it stands in, or
// else are those its content asks for. Writing them scales nothing.
//
// Changes are worked off in three passes, once per turn of the event loop: properties (outer components
// first), sizes (inner first), positions (outer first). A class says what became stale and does the work in
// the passes.
class Component : public DisplayObject
{
    Q_OBJECT

public:
    Component();

    double width() const override;
    double height() const override;
    void setWidth(double width) override;
    void setHeight(double height) override;
    std::optional<double> explicitWidth() const { return m_explicitWidth; }
    std::optional<double> explicitHeight() const { return m_explicitHeight; }
    // The box in own coordinates, that is before scaling.
    QSizeF boxSize() const { return m_size; }

    QRectF contentBounds() const override { return {{0, 0}, m_size}; }
    QSizeF preferredSize() const override;
    void takeSize(QSizeF size) override;

    void invalidateProperties();
    void invalidateSize();
    void invalidateLayout();
    // Works off at once what is stale in this component and all below it.
    void validateNow();

    // Whether it was laid out once while on a stage.
    bool isCreated() const { return m_isCreated; }
    // Whether the whole box takes touches, or only what is drawn in it.
    void setTouchBox(bool touchBox) { m_touchBox = touchBox; }

    const PropertyTable& properties() const override { return baseProperties(); }
    static const PropertyTable& baseProperties();

signals:
    // Once, after the first layout on a stage; inner components first.
    void created();
    void resized();

protected:
    virtual void updateProperties() {}
    // The size that the content needs, in own coordinates.
    virtual QSizeF measure() { return {}; }
    // For content that wraps: the height it needs at that width. Layouts then give it this height.
    virtual std::optional<double> heightFor(double width)
    {
        Q_UNUSED(width)
        return {};
    }
    // Places children and draws for this size, in own coordinates.
    virtual void arrange(QSizeF size) { Q_UNUSED(size) }

    // The children changed, other than by arrange(): for classes whose size depends on them.
    virtual void contentChanged() {}

    void childrenChanged() override;
    void childMoved() override {}
    bool drawingContains(QPointF point) const override;

private:
    friend class LayoutQueue;

    void setBox(QSizeF size);
    QSizeF measureAtWidth();
    void arrangeInBox();

    std::optional<double> m_explicitWidth;
    std::optional<double> m_explicitHeight;
    QSizeF m_size{0, 0};
    QSizeF m_measured{0, 0};
    std::optional<double> m_givenWidth; // by a layout, where the content wraps differently than measured
    QPointer<DisplayObject> m_sizedBy;  // the container whose layout gave the size
    bool m_propertiesStale = true;
    bool m_sizeStale = true;
    bool m_layoutStale = true;
    bool m_isArranging = false;
    bool m_isCreated = false;
    bool m_isWaiting = false; // in the layout queue
    bool m_touchBox = true;
};

} // namespace display
