/*
 * Shows a box on the stage beside an anchor object, with an arrow drawn towards it. open() adds
 * the box, lays it out, places it and then listens for presses and for covering; close() undoes
 * this and tells closed(). moveToAnchor() chooses the side and leaves the arrow's tip in m_tip,
 * and draw() reads the side back from the sign of its y.
 */
#include "platform/controls/Callout.h"

#include "platform/display/Stage.h"

#include <QPainter>

namespace controls {

Callout::Callout()
    : BorderBox("Callout")
{
    const double padding = styleNumber("padding");
    layOutInColumn(Qt::AlignLeft | Qt::AlignTop, {padding, padding, padding, padding});
}

void Callout::open(DisplayObject& anchor)
{
    display::Stage* stage = anchor.stage();
    if (!stage || isOpen())
        return;
    m_anchor = &anchor;
    stage->add(*this);
    // The size has to be known before the box is placed, as moveToAnchor() reads boxSize().
    validateNow();
    moveToAnchor();
    connect(&stage->pointer(), &display::Pointer::pressed, this, [this, stage](QPointF position) {
        const auto isIn = [&](const DisplayObject& object) {
            return object.contentBounds().contains(object.fromGlobal(position));
        };
        // A press on the anchor is left alone, so that its tap can close the callout through
        // toggle(). Closing here already would make that tap open it again.
        if (isIn(*this) || (m_anchor && isIn(*m_anchor)))
            return;
        stage->pointer().keepPress();
        close();
    });
    connect(stage, &display::Stage::coverChanged, this, [this, stage] {
        if (!m_anchor || !stage->isReachable(*m_anchor))
            close();
    });
}

void Callout::close()
{
    display::Stage* stage = this->stage();
    if (!stage)
        return;
    // Without this, a callout that is opened again would hear every press twice.
    stage->disconnect(this);
    stage->pointer().disconnect(this);
    removeFromContainer();
    emit closed();
}

void Callout::arrange(QSizeF size)
{
    BorderBox::arrange(size);
    moveToAnchor();
}

void Callout::moveToAnchor()
{
    const display::Stage* stage = this->stage();
    if (!stage || !m_anchor)
        return;
    constexpr double edge = 8;
    const QRectF anchor = m_anchor->boundsIn(*stage);
    const QRectF room = stage->contentBounds().adjusted(edge, edge, -edge, -edge);
    const double arrow = styleNumber("arrowSize");
    const QSizeF size = boxSize();
    const double below = anchor.bottom() + arrow;
    // Where the box doesn't fit below, the larger room decides, and a tie goes below.
    const bool isBelow = below + size.height() <= room.bottom() ||
                         room.bottom() - anchor.bottom() >= anchor.top() - room.top();
    // The left edge wins when the box is wider than the room. An anchor centred at 20 and a box
    // 100 wide give -30, which becomes 8; the tip then lies at 20 - 8 = 12 in the box.
    const double x =
        std::max(room.left(), std::min(anchor.center().x() - size.width() / 2, room.right() - size.width()));
    setPos(std::round(x), std::round(isBelow ? below : anchor.top() - arrow - size.height()));
    m_tip = {anchor.center().x() - this->x(), isBelow ? -arrow : size.height() + arrow};
    drawingChanged();
}

QRectF Callout::drawingArea() const
{
    const double arrow = styleNumber("arrowSize");
    return QRectF({0, 0}, boxSize()).adjusted(0, -arrow, 0, arrow);
}

void Callout::draw(QPainter& painter)
{
    const style::Box box = boxOf(*this);
    const double arrow = styleNumber("arrowSize");
    const double half = box.borderWeight / 2;
    const QRectF area = QRectF({0, 0}, boxSize()).adjusted(half, half, -half, -half);
    const double foot = m_tip.y() < 0 ? area.top() : area.bottom();
    // The foot keeps clear of the rounded corners while the tip stays at the anchor, so the arrow
    // leans near a corner. In a narrow box the inner max() keeps the upper bound from falling
    // below the lower one, which std::clamp() requires.
    const double middle = std::clamp(m_tip.x(), box.radius + arrow,
                                     std::max(box.radius + arrow, area.right() - box.radius - arrow));
    QPainterPath bubble;
    bubble.addRoundedRect(area, box.radius, box.radius);
    QPainterPath pointer;
    pointer.addPolygon(QPolygonF{{middle - arrow, foot},
                                 {m_tip.x(), m_tip.y() + (m_tip.y() < 0 ? half : -half)},
                                 {middle + arrow, foot},
                                 {middle - arrow, foot}});
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(box.borderWeight > 0 ? QPen(box.border, box.borderWeight) : QPen(Qt::NoPen));
    painter.setBrush(box.fill);
    painter.drawPath(arrow > 0 ? bubble.united(pointer) : bubble);
}

} // namespace controls
