#pragma once

#include "platform/display/DisplayObject.h"
#include "platform/display/Pointer.h"

namespace display {

// The top of a display tree: the screen of 1280 x 752 points. Works without a window, which a StageView gives
// it.
class Stage : public DisplayObject
{
    Q_OBJECT

public:
    explicit Stage(QSizeF size = {1280, 752});

    Pointer& pointer() { return m_pointer; }
    QSizeF size() const { return m_size; }

    double width() const override { return m_size.width(); }
    double height() const override { return m_size.height(); }
    QRectF contentBounds() const override { return {{0, 0}, m_size}; }

signals:
    // A key that no text field took: one of Qt::Key, and what it types.
    void keyPressed(int key, const QString& text);

protected:
    bool drawingContains(QPointF point) const override { return contentBounds().contains(point); }

private:
    QSizeF m_size;
    Pointer m_pointer;
};

} // namespace display
