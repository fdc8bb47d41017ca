/*
 * Keeps the place of an item apart from what is seen of it: the position jumps to its destination
 * at once, while the face inside slides after it. Tests against zones thus work with the
 * destination even during a slide. pick and letGo enclose a drag and swap the pictures.
 */
#include "widgets/DragAndDrop/DropItem.h"

#include "platform/display/Tween.h"
#include "widgets/DragAndDrop/DropZone.h"
#include "widgets/parts/Parts.h"

namespace widgets {

DropItem::DropItem(const QString& name, std::unique_ptr<DisplayObject> picture, QPointF start)
    : startPosition(start)
    , m_face(make<DisplayObject>())
    , m_picture(&addOwned(m_face, std::move(picture)))
    , m_box(m_picture->bounds())
{
    setName(name.toLower());
    setPos(start);
    setTouchedAsWhole(true);
    // Small things are hard to get hold of.
    constexpr double fingertip = 48;
    // A shorter side of 30 gives a margin of 9, one of 20 gives 14 cut to 10, and 48 or more gives
    // 0.
    setTouchMargin(std::clamp((fingertip - std::min(m_box.width(), m_box.height())) / 2, 0.0, 10.0));
}

bool DropItem::isLaidInto(const DropZone& place) const
{
    return !zone && place.box.contains(box());
}

void DropItem::moveTo(QPointF position, double seconds)
{
    const QPointF seen = pos() + m_face.pos();
    // A slide still running would go on shifting the face after the new place is set.
    display::stopTweens(m_face);
    setPos(position);
    // Going from x 100 to 300, the face starts at -200, where it was seen, and runs to 0.
    m_face.setPos(seconds > 0 ? seen - position : QPointF());
    if (seconds > 0)
        display::play(display::Tween{&m_face, seconds, {{"x", 0}, {"y", 0}}});
}

void DropItem::turn(double degrees)
{
    m_picture->rotateAroundMiddle(degrees);
    m_box = m_picture->bounds();
}

void DropItem::setHeldPicture(std::unique_ptr<DisplayObject> picture)
{
    // Set even without a picture: the item's own one then vanishes while held, with nothing in its
    // place.
    m_changesWhileHeld = true;
    if (!picture)
        return;
    m_heldPicture = &addOwned(m_face, std::move(picture));
    m_heldPicture->hide();
    m_face.setIndexOf(*m_heldPicture, 0);
}

// A finger takes the item where it sees it.
void DropItem::pick()
{
    moveTo(pos() + m_face.pos());
    startDrag(dragBounds.value_or(QRectF(0, 0, 790 - m_box.width(), 690 - m_box.height())));
    m_picture->setAlpha(m_changesWhileHeld ? 0 : 1);
    if (m_heldPicture)
        m_heldPicture->show();
}

void DropItem::letGo()
{
    m_picture->setAlpha(1);
    if (m_heldPicture)
        m_heldPicture->hide();
}

} // namespace widgets
