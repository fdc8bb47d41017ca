#pragma once

#include <QList>
#include <QRectF>
#include <QTransform>
#include <optional>

namespace movie {

// Stretches a character so that its corners keep their size: it is cut into nine cells, each scaled by
// itself.
class NineSlice
{
public:
    struct Cell
    {
        QRectF target; // open outwards where it lies on the edge
        QTransform matrix;
    };

    // Nothing when the character is to be scaled as a whole.
    static std::optional<NineSlice> of(const QRectF& bounds, const QRectF& centre, const QTransform& matrix);

    QList<Cell> cells() const;

private:
    struct Axis
    {
        double source[4];
        double target[4];
    };

    Axis m_horizontal;
    Axis m_vertical;
};

} // namespace movie
