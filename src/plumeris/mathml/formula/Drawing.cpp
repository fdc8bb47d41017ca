/*
 * Records what boxes draw as a list of marks and replays them on a painter later. The recording
 * methods append, and paint goes through the list from front to back, so later marks cover earlier
 * ones. Painting leaves the list unchanged, so one drawing can be painted again with another tint.
 */
#include "plumeris/mathml/formula/Drawing.h"

#include <QPainter>

#include <cmath>

namespace formula {

void Drawing::stroke(const QPainterPath& path, double thickness, QRgb color, Qt::PenCapStyle cap)
{
    // A thickness that could not be read draws nothing.
    if (std::isfinite(thickness) && thickness > 0)
        m_marks.push_back({path, {}, {}, color, thickness, cap, Mark::Stroke});
}

void Drawing::fill(const QPainterPath& path, QRgb color)
{
    m_marks.push_back({path, {}, {}, color, 0, Qt::RoundCap, Mark::Fill});
}

void Drawing::background(const QRectF& area, QRgb color)
{
    QPainterPath path;
    path.addRect(area);
    m_marks.push_back({path, {}, {}, color, 0, Qt::RoundCap, Mark::Background});
}

void Drawing::text(const text::Run& run, const QPointF& baseline, QRgb color, bool mirrored)
{
    m_marks.push_back(
        {{}, run, baseline, color, 0, Qt::RoundCap, mirrored ? Mark::MirroredText : Mark::Text});
}

void Drawing::paint(QPainter& painter, const QColor& tint) const
{
    painter.setRenderHint(QPainter::Antialiasing);
    for (const Mark& mark : m_marks) {
        // An invalid tint, such as a default QColor, leaves every mark its own colour.
        const bool isTinted = tint.isValid() && mark.kind != Mark::Background;
        const QColor color = isTinted ? tint : QColor(mark.color);
        switch (mark.kind) {
        case Mark::Stroke:
            painter.strokePath(mark.path,
                               QPen(color, mark.thickness, Qt::SolidLine, mark.cap, Qt::RoundJoin));
            break;
        case Mark::Fill:
        case Mark::Background:
            painter.fillPath(mark.path, color);
            break;
        case Mark::Text:
            painter.setPen(color);
            mark.run.draw(painter, mark.baseline);
            break;
        case Mark::MirroredText: {
            // Put back after the text, or the marks that follow would be mirrored too.
            const QTransform before = painter.transform();
            painter.setPen(color);
            // The origin moves to the right end of the text before x is flipped. With a baseline
            // at x = 10 and a width of 30, the text begins at 40 and runs left to 10, the same
            // room as unmirrored.
            painter.translate(mark.baseline.x() + mark.run.width(), mark.baseline.y());
            painter.scale(-1, 1);
            mark.run.draw(painter, {});
            painter.setTransform(before);
            break;
        }
        }
    }
}

} // namespace formula
