#pragma once

#include "platform/controls/Scroller.h"
#include "platform/controls/Styled.h"

namespace controls {

// The base of what shows a part of a longer content and is scrolled by touch. A thin bar shows the place,
// unless the style says scrollBarVisible false.
class ScrollView : public Control
{
    Q_OBJECT

public:
    ScrollView(Qt::Orientation orientation, const QString& kind);

    Qt::Orientation orientation() const { return m_orientation; }
    double scrollPosition() const { return m_scroller.position(); }
    void setScrollPosition(double position) { m_scroller.setPosition(position); }

protected:
    Scroller& scroller() { return m_scroller; }
    // Subclasses call this when they have placed their content.
    void setContentLength(double length);
    void arrange(QSizeF size) override;
    void draw(QPainter& painter) override;

    double along(QSizeF size) const { return m_orientation == Qt::Vertical ? size.height() : size.width(); }
    double across(QSizeF size) const { return m_orientation == Qt::Vertical ? size.width() : size.height(); }
    QSizeF sizeOf(double along, double across) const;
    QPointF pointAlong(double along) const;

private:
    void placeBar();

    Qt::Orientation m_orientation;
    Scroller m_scroller;
    DisplayObject m_bar;
};

} // namespace controls
