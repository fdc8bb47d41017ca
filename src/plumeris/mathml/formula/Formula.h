#pragma once

#include "platform/values/Result.h"
#include "plumeris/mathml/formula/Drawing.h"

#include <QSizeF>

#include <memory>

namespace formula {

// A formula, laid out and ready to be drawn. Copies share the drawing.
class Formula
{
public:
    Formula() = default; // nothing, of no size
    // The drawing of a formula around its axis, which lies at y = 0.
    Formula(Drawing drawing, double top, const QSizeF& extent, double size, bool mirrored);

    // With the margin that belongs to it.
    QSizeF size() const { return m_size; }
    // Where the axis and the baseline of its main line lie, from the top.
    double axis() const { return m_axis; }
    double baseline() const { return m_baseline; }

    // Paints with the top left corner at the painter's origin: in the colours of the document, or all but
    // backgrounds in the tint given.
    void paint(QPainter& painter, const QColor& tint = {}) const;

private:
    std::shared_ptr<const Drawing> m_drawing;
    QSizeF m_size;
    double m_axis = 0;
    double m_baseline = 0;
    bool m_mirrored = false;
};

} // namespace formula
