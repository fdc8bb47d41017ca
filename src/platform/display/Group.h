#pragma once

#include "platform/display/Component.h"
#include "platform/display/Layout.h"

namespace display {

// A component that holds others and places them by a layout, an absolute one at first. Its empty parts let
// touches through unless setTouchBox() says otherwise.
class Group : public Component
{
    Q_OBJECT

public:
    explicit Group(std::unique_ptr<Layout> layout = std::make_unique<AbsoluteLayout>());

    void setLayout(std::unique_ptr<Layout> layout);
    // One child after another; the gap between them is the group's.
    void layOutInRow(Qt::Alignment alignment = Qt::AlignLeft | Qt::AlignTop, Padding padding = {});
    void layOutInColumn(Qt::Alignment alignment = Qt::AlignLeft | Qt::AlignTop, Padding padding = {});
    double gap() const { return m_gap; }
    void setGap(double gap);
    // The children that the layout counts.
    QList<DisplayObject*> laidOutChildren() const;

    const PropertyTable& properties() const override { return baseProperties(); }
    static const PropertyTable& baseProperties();

protected:
    QSizeF measure() override { return m_layout->measure(*this); }
    void arrange(QSizeF size) override { m_layout->arrange(*this, size); }
    void contentChanged() override { invalidateSize(); }
    void childMoved() override;

private:
    std::unique_ptr<Layout> m_layout;
    double m_gap = 6;
};

} // namespace display
