#pragma once

#include "platform/movie/Movie.h"
#include "platform/movie/RichText.h"
#include "platform/text/Run.h"

class QPainter;

namespace movie {

// A few letters of one style, measured: set in the movie's own glyphs where it brings them, otherwise in a
// font of the system.
class TextPiece
{
public:
    TextPiece(const QString& text, const TextStyle& style, const Movie& movie, const TextField& field);

    double width() const { return m_width; }
    double ascent() const { return m_ascent; }
    double descent() const { return m_descent; }
    bool isSpace() const { return m_isSpace; }
    void widen(double extra) { m_width += extra; }
    void draw(QPainter& painter, QPointF baseline, const ColorTransform& color) const;

private:
    void measureGlyphs(const QString& text, const Font& font);

    TextStyle m_style;
    QPainterPath m_glyphs;
    text::Run m_run;
    double m_width = 0;
    double m_ascent = 0;
    double m_descent = 0;
    bool m_isSpace = false;
};

struct TextLine
{
    QList<TextPiece> pieces;
    double width = 0;
    double indent = 0;
    Qt::AlignmentFlag alignment = Qt::AlignLeft;

    void append(const TextPiece& piece);
    // Widens the blanks between the words until they fill the room.
    void justify(double room);
    double ascent() const;
    double descent() const;
};

// The field's text in lines, wrapped where the field asks for it.
QList<TextLine> linesOf(const TextField& field, const Movie& movie, double width);

} // namespace movie
