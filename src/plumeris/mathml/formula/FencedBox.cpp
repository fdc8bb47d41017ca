/*
 * Lays out a row with a fence on either side and draws the fences as strokes. calculate lets the
 * row find its size first, since the fences take their width from its height, then widens the box
 * and places the parts again. draw relies on the widths stored there, so calculate must have run
 * before it.
 */
#include "plumeris/mathml/formula/FencedBox.h"

namespace formula {

namespace {

constexpr double Offset = 2; // to the right, of some shapes

// The shape of a fence in a place of this width and height, whose corner is the origin.
QPainterPath fence(const QString& text, double w, double h)
{
    QPainterPath path;
    const auto polyline = [&](std::initializer_list<QPointF> points) {
        path.moveTo(*points.begin());
        for (const QPointF& point : points)
            path.lineTo(point);
    };
    // Keeps the lower ends 2 above the bottom edge, so that the stroke has room for its thickness.
    const double low = h - 2;
    if (text == u"[") {
        // For w = 9 and h = 54 the line goes from (11, 2) to (5, 2), down to (5, 52) and back to
        // (11, 52).
        polyline({{w + Offset, 2}, {w / 3 + Offset, 2}, {w / 3 + Offset, low}, {w + Offset, low}});
    } else if (text == u"]") {
        polyline({{Offset, 2}, {2 * w / 3 + Offset, 2}, {2 * w / 3 + Offset, low}, {Offset, low}});
    } else if (text == u"|") {
        polyline({{w / 2, 1}, {w / 2, low}});
    } else if (text == u"&Verbar;") {
        polyline({{w / 3, 2}, {w / 3, low}});
        polyline({{2 * w / 3, 1}, {2 * w / 3, low}});
    } else if (text == u"&langle;") {
        polyline({{0.8 * w, 2}, {0, h / 2}, {0.8 * w, low}});
    } else if (text == u"&rangle;") {
        polyline({{0.2 * w, 2}, {w, h / 2}, {0.2 * w, low}});
    } else if (text == u"&lceil;" || text == u"\u2308") {
        polyline({{w, 2}, {w / 3, 2}, {w / 3, low}});
    } else if (text == u"&rceil;" || text == u"\u2309") {
        polyline({{0, 2}, {2 * w / 3, 2}, {2 * w / 3, low}});
    } else if (text == u"&lfloor;" || text == u"\u230A") {
        polyline({{w / 3, 2}, {w / 3, low}, {w, low}});
    } else if (text == u"&rfloor;" || text == u"\u230B") {
        polyline({{2 * w / 3, 2}, {2 * w / 3, low}, {0, low}});
    } else if (text == u"(") {
        path.moveTo(w + Offset, 1);
        // The curve gets only halfway to its control point: for w = 9 the ends are at x = 11, the
        // control point is at 2, and the leftmost point is at 6.5.
        path.quadTo(Offset, h / 2, w + Offset, h - 1);
    } else if (text == u")") {
        path.moveTo(Offset, 1);
        path.quadTo(w + Offset, h / 2, Offset, h - 1);
    } else if (text == u"{" || text == u"}") {
        // A right brace is the mirror image, without the offset.
        const bool opens = text == u"{";
        // For w = 9 the tip, x(0), is at 2 in a left brace and at 9 in a right one; the ends,
        // x(0.8), are at 9.2 and 1.8.
        const auto x = [&](double share) { return opens ? share * w + Offset : w - share * w; };
        path.moveTo(x(0.8), 1);
        path.quadTo(x(0.4), 1, x(0.4), h / 4);
        path.quadTo(x(0.4), h / 2 - 2, x(0), h / 2);
        path.quadTo(x(0.4), h / 2 + 2, x(0.4), 3 * h / 4);
        path.quadTo(x(0.4), h - 1, x(0.8), h - 1);
    }
    return path;
}

} // namespace

void FencedBox::calculate(const Setting& setting)
{
    RowBox::calculate(setting);
    if (height <= 0) {
        // Round nothing, fences are as high as round a letter.
        height = getHeight(setting.measure, style, "X");
        // Centres the empty box on the axis.
        top = -height / 2;
    }
    // An absent fence still takes a width of 1. A row 40 wide and 60 high with both fences gets 10
    // for each, and 40 + 10 + 10 + 2 = 62 in all.
    m_openWidth = open.isEmpty() ? 1 : height / 6;
    m_closeWidth = close.isEmpty() ? 1 : height / 6;
    width += m_openWidth + m_closeWidth + 2;
    placeParts(m_openWidth, 2);
}

void FencedBox::draw(Drawing& drawing, const QPointF& at) const
{
    RowBox::draw(drawing, at);
    // With no thickness written, a height of 60 gives 0.75 * 1.8 = 1.35, and the result stays
    // between 0.75 and 3. A written thickness is scaled by 0.75 too.
    const double thickness = 0.75 * lineThickness(linethickness, 0.03, height);
    // The origin lies on the axis, while the shapes are measured from the top of their place.
    const QPointF corner = at + QPointF(0, top);
    drawing.stroke(fence(open, m_openWidth, height).translated(corner), thickness, color());
    drawing.stroke(fence(close, m_closeWidth, height).translated(corner + QPointF(width - m_closeWidth, 0)),
                   thickness, color());
}

} // namespace formula
