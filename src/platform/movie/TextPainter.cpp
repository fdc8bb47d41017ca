/*
 * Draws the two kinds of text. Static text comes with its glyphs already placed, so each outline
 * is only transformed and filled. A field is laid out afresh by linesOf on each call, then drawn
 * line by line from the top, with its pieces side by side on a common baseline.
 */
#include "platform/movie/TextPainter.h"

#include "platform/movie/TextLine.h"

#include <QPainter>

namespace movie {

namespace {

// Between the bounds of a field and its text.
constexpr double gutter = 2;

// Scales the outline, which is in units of the font size, and moves it to its position.
QTransform placeOf(const PlacedGlyph& glyph)
{
    return {glyph.size, 0, 0, glyph.size, glyph.position.x(), glyph.position.y()};
}

// How far the line's trailing blanks reach; they do not count when it is aligned.
double trailingSpace(const TextLine& line)
{
    double width = 0;
    for (auto piece = line.pieces.crbegin(); piece != line.pieces.crend() && piece->isSpace(); ++piece)
        width += piece->width();
    return width;
}

double startOf(const TextLine& line, double left, double right)
{
    // Adding the trailing blanks back lets them hang over the edge. With edges at 2 and 102 and a
    // width of 60 of which 5 are blanks, the room is 45; aligned right, the line starts at 47 and
    // its letters end at 102.
    const double room = right - left - line.indent - line.width + trailingSpace(line);
    if (line.alignment == Qt::AlignRight)
        return left + line.indent + room;
    if (line.alignment == Qt::AlignHCenter)
        return left + line.indent + room / 2;
    return left + line.indent;
}

} // namespace

void paintText(QPainter& painter, const StaticText& text, const Movie& movie, const ColorTransform& color)
{
    for (const PlacedGlyph& placed : text.glyphs) {
        // The font and the glyph must exist, as there is no check here; readStaticText keeps only
        // glyphs for which both do.
        const Glyph& glyph = movie.find<Font>(placed.font)->glyphs[placed.glyph];
        const QTransform matrix = placeOf(placed) * text.matrix;
        painter.fillPath(matrix.map(glyph.outline), QColor::fromRgba(color.map(placed.color)));
    }
}

QRectF textBounds(const StaticText& text, const Movie& movie)
{
    QRectF bounds = text.bounds;
    for (const PlacedGlyph& placed : text.glyphs) {
        const Glyph& glyph = movie.find<Font>(placed.font)->glyphs[placed.glyph];
        // Outlines may reach beyond the bounds stored in the file, so what is drawn is united with
        // them.
        bounds |= (placeOf(placed) * text.matrix).map(glyph.outline).boundingRect();
    }
    return bounds;
}

void paintText(QPainter& painter, const TextField& field, const Movie& movie, const ColorTransform& color)
{
    if (field.border) {
        QPen line(QColor::fromRgba(color.map(qRgb(0, 0, 0))));
        // A cosmetic pen keeps its width on the screen however the movie is scaled.
        line.setCosmetic(true);
        painter.save();
        painter.setRenderHint(QPainter::Antialiasing, false);
        painter.setPen(line);
        painter.setBrush(QColor::fromRgba(color.map(qRgb(255, 255, 255))));
        painter.drawRect(field.bounds);
        painter.restore();
    }
    const double left = field.bounds.left() + gutter + field.leftMargin;
    const double right = field.bounds.right() - gutter - field.rightMargin;
    double top = field.bounds.top() + gutter;
    for (const TextLine& line : linesOf(field, movie, right - left)) {
        double x = startOf(line, left, right);
        for (const TextPiece& piece : line.pieces) {
            // The highest piece sets the baseline for the whole line, so sizes can be mixed.
            piece.draw(painter, QPointF(x, top + line.ascent()), color);
            x += piece.width();
        }
        top += line.ascent() + line.descent() + field.leading;
    }
}

} // namespace movie
