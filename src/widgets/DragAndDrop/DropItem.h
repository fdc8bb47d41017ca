#pragma once

#include "platform/display/DisplayObject.h"

#include <functional>

namespace widgets {

struct DropZone;

// A picture that the student drags. Its place is always the one it goes to: when it is moved, only the
// picture slides there.
class DropItem : public display::DisplayObject
{
    Q_OBJECT

public:
    DropItem(const QString& name, std::unique_ptr<DisplayObject> picture, QPointF start);

    QString kind;
    QPointF startPosition;
    QPointF dropOffset;               // from the middle of a zone
    std::optional<QRectF> dragBounds; // of its position; the page without it
    QPointF signOffset{-10, -10};
    QPointer<DisplayObject> sign; // the mark that it was given

    const DropZone* zone = nullptr;
    bool moved = false; // was put into a zone at least once
    // Puts another item like this one at the start. For items that never run out.
    std::function<void()> replace;

    // Whether it lies there without having been put there: the file laid it.
    bool isLaidInto(const DropZone& place) const;

    // Its room on the board.
    QRectF box() const { return m_box.translated(pos()); }
    void moveTo(QPointF position, double seconds = 0);
    void moveMiddleTo(QPointF middle, double seconds = 0) { moveTo(middle - m_box.center(), seconds); }

    DisplayObject& picture() { return *m_picture; }
    // Holds the picture and whatever else belongs to the item.
    DisplayObject& face() { return m_face; }
    // Turns the picture about its middle.
    void turn(double degrees);
    // Shown in place of the picture while the item is held; may be none.
    void setHeldPicture(std::unique_ptr<DisplayObject> picture);

    void pick();
    void letGo();

private:
    DisplayObject& m_face;
    DisplayObject* m_picture;
    DisplayObject* m_heldPicture = nullptr;
    bool m_changesWhileHeld = false;
    QRectF m_box; // from its position
};

} // namespace widgets
