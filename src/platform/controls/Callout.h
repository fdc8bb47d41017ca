#pragma once

#include "platform/controls/BorderBox.h"

namespace controls {

// A bubble that points at another object and closes at the next press outside of both, which does nothing
// else, or when the other one is covered. Its content stands in a column; make() or add() it like that of any
// container.
class Callout : public BorderBox
{
    Q_OBJECT

public:
    Callout();

    // Comes up over everything on the anchor's stage: below the anchor, above it where there is more room.
    void open(display::DisplayObject& anchor);
    void close();
    // For the tap on the anchor.
    void toggle(display::DisplayObject& anchor) { isOpen() ? close() : open(anchor); }
    bool isOpen() const { return container() != nullptr; }

signals:
    void closed();

protected:
    void arrange(QSizeF size) override;
    QRectF drawingArea() const override;
    void draw(QPainter& painter) override;

private:
    void moveToAnchor();

    QPointer<DisplayObject> m_anchor;
    QPointF m_tip; // of the arrow, in own coordinates
};

} // namespace controls
