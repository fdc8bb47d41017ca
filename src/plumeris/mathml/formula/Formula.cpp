/*
 * Wraps a finished drawing in a margin and paints it from its top left corner, moving the painter
 * down to the axis and, for mirrored formulas, flipping x.
 */
#include "plumeris/mathml/formula/Formula.h"

#include "plumeris/mathml/formula/TokenBox.h"

#include <QPainter>

namespace formula {

Formula::Formula(Drawing drawing, double top, const QSizeF& extent, double size, bool mirrored)
    : m_drawing(std::make_shared<Drawing>(std::move(drawing)))
    , m_size(extent + QSizeF(6, 4))
    , m_axis(2 - top)
    , m_baseline(m_axis + baselineOf(size))
    , m_mirrored(mirrored)
{
}

void Formula::paint(QPainter& painter, const QColor& tint) const
{
    if (!m_drawing)
        return;
    painter.save();
    painter.translate(2, m_axis);
    if (m_mirrored) {
        // Flipped this way, a point at x lands on width - 1 - x.
        painter.translate(m_size.width() - 3, 0);
        painter.scale(-1, 1);
    }
    m_drawing->paint(painter, tint);
    painter.restore();
}

} // namespace formula
