#pragma once

#include <QFont>
#include <QGlyphRun>
#include <QList>
#include <QSharedPointer>

class QPainter;

namespace text {

// How one run of text is set. The size is in pixels and may be a fraction.
struct Style
{
    QString family; // as asked for, see Fonts.h
    double size = 12;
    bool bold = false;
    bool italic = false;
    Qt::LayoutDirection direction = Qt::LeftToRight;

    bool operator==(const Style&) const = default;
};

// One line of text, measured and ready to be drawn at exactly its size. Copies share the measured glyphs.
// For the interface thread only.
class Run
{
public:
    Run() = default;
    // Measured runs are kept, so asking for the same text again costs a look-up.
    Run(const QString& text, const Style& style);

    double width() const; // the advance width
    double height() const { return ascent() + descent(); }
    double ascent() const;
    double descent() const;

    // Draws in the painter's pen colour, beginning at this point of the baseline.
    void draw(QPainter& painter, const QPointF& baseline) const;

private:
    struct Measured;
    static QSharedPointer<const Measured> measure(const QString& text, const Style& style);

    QSharedPointer<const Measured> m_measured;
};

} // namespace text
