/*
 * Cuts a rectangle into a grid of three by three and works out how each part is mapped, so that
 * the corners keep their source size while the middle takes up the stretch. The factory first
 * decides whether a matrix allows this at all and keeps the cuts of each axis; the cells are then
 * derived from those cuts alone, row by row.
 */
#include "platform/movie/NineSlice.h"

namespace movie {

std::optional<NineSlice> NineSlice::of(const QRectF& bounds, const QRectF& centre, const QTransform& matrix)
{
    // Turned, sheared or mirrored matrices give nothing, and neither does one that only moves.
    const bool scaledOnly = matrix.type() == QTransform::TxScale && matrix.m11() > 0 && matrix.m22() > 0;
    if (!scaledOnly || centre.isEmpty() || !bounds.contains(centre))
        return {};
    const auto axis = [](double low, double firstCut, double secondCut, double high, double targetLow,
                         double targetHigh) {
        // Both borders keep their length: cuts at 0, 10, 90, 100 stretched to 0..200 become 0, 10,
        // 190, 200.
        return Axis{{low, firstCut, secondCut, high},
                    {targetLow, targetLow + firstCut - low, targetHigh - (high - secondCut), targetHigh}};
    };
    const QRectF target = matrix.mapRect(bounds);
    NineSlice slices;
    slices.m_horizontal =
        axis(bounds.left(), centre.left(), centre.right(), bounds.right(), target.left(), target.right());
    slices.m_vertical =
        axis(bounds.top(), centre.top(), centre.bottom(), bounds.bottom(), target.top(), target.bottom());
    // Squeezed to 0..15 the same cuts would land at 10 and 5 and cross, so there is no slicing.
    const auto fits = [](const Axis& cut) { return cut.target[1] <= cut.target[2]; };
    return fits(slices.m_horizontal) && fits(slices.m_vertical) ? std::optional(slices) : std::nullopt;
}

QList<NineSlice::Cell> NineSlice::cells() const
{
    constexpr double outside = 1e5;
    QList<Cell> cells;
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            const auto part = [](const Axis& axis, int i) {
                const double source = axis.source[i + 1] - axis.source[i];
                // A centre that touches the bounds leaves an empty strip, which must not be
                // divided by.
                const double scale = source > 0 ? (axis.target[i + 1] - axis.target[i]) / source : 1;
                return std::pair(scale, axis.target[i] - axis.source[i] * scale);
            };
            const auto [scaleX, moveX] = part(m_horizontal, column);
            const auto [scaleY, moveY] = part(m_vertical, row);
            const QRectF target(QPointF(m_horizontal.target[column], m_vertical.target[row]),
                                QPointF(m_horizontal.target[column + 1], m_vertical.target[row + 1]));
            const QRectF open = target.adjusted(column == 0 ? -outside : 0, row == 0 ? -outside : 0,
                                                column == 2 ? outside : 0, row == 2 ? outside : 0);
            cells.append({open, QTransform(scaleX, 0, 0, scaleY, moveX, moveY)});
        }
    }
    return cells;
}

} // namespace movie
