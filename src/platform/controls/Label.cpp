/*
 * Breaks a plain text into lines for a given width and paints them. measure(), heightFor() and
 * arrange() go through breakInto(), which keeps the lines for one width at a time, and draw()
 * paints those that were made last. The setters leave the lines alone and call styleChanged(); it
 * is updateProperties() that takes the new font and marks the lines as out of date.
 */
#include "platform/controls/Label.h"

#include <QFontMetricsF>
#include <QPainter>
#include <QTextLayout>
#include <cmath>

namespace controls {

Label::Label(const QString& text)
    : Control("Label")
    , m_text(text)
{
    setTouchable(false);
}

void Label::setText(const QString& text)
{
    if (text == m_text)
        return;
    m_text = text;
    styleChanged();
}

void Label::setMaxLines(int lines)
{
    m_maxLines = lines;
    styleChanged();
}

void Label::setMaxWidth(double width)
{
    m_maxWidth = width;
    styleChanged();
}

void Label::setSmallestFontSize(int size)
{
    m_smallestFontSize = size;
    styleChanged();
}

void Label::updateProperties()
{
    m_font = font();
    // No real width equals -1, so the next breakInto() can't take the old lines for current ones.
    m_brokenAt = -1;
}

double Label::lineHeight() const
{
    return std::ceil(QFontMetricsF(m_shownFont).height());
}

void Label::breakInto(double width)
{
    if (width == m_brokenAt)
        return;
    m_brokenAt = width;
    m_shownFont = m_font;
    breakLines(width);
    // With a font of 20 pixels and a smallest size of 16 this tries 19, 18, 17 and 16 and stops at
    // the first that isn't cut off. Until a smallest size is set it is the largest int, so nothing
    // is tried.
    for (int size = m_font.pixelSize() - 1; m_isTruncated && size >= m_smallestFontSize; --size) {
        m_shownFont.setPixelSize(size);
        breakLines(0.9 * width); // and doesn't touch its neighbours
    }
    // Where even the smallest size is cut off, the text goes back to its full size and is cut
    // there.
    if (m_isTruncated && m_shownFont != m_font) {
        m_shownFont = m_font;
        breakLines(width);
    }
}

// Breaks the text at the ends of words. A line more than allowed is left out, and the last one is cut off.
void Label::breakLines(double width)
{
    m_lines.clear();
    m_isTruncated = false;
    const QFontMetricsF metrics(m_shownFont);
    QString text = m_text;
    text.replace('\n', QChar::LineSeparator);
    QTextLayout layout(text, m_shownFont);
    QTextOption option;
    option.setWrapMode(m_maxLines == 1 ? QTextOption::ManualWrap : QTextOption::WrapAtWordBoundaryOrAnywhere);
    layout.setTextOption(option);
    Qt::LayoutDirection direction = Qt::LeftToRight;
    layout.beginLayout();
    for (QTextLine line = layout.createLine(); line.isValid(); line = layout.createLine()) {
        // A hair more, so that a text fits the width it was measured at: here the last letter's overhang
        // counts.
        line.setLineWidth(width + std::max(0.01, -metrics.minRightBearing()));
        const qsizetype start = line.textStart();
        // A direction holds for a whole paragraph: a line that begins by wrapping keeps that of
        // the line before.
        if (start == 0 || text[start - 1] == QChar::LineSeparator)
            direction = QStringView(text).mid(start).isRightToLeft() ? Qt::RightToLeft : Qt::LeftToRight;
        const bool isLast = m_lines.size() + 1 == m_maxLines;
        // The last allowed line takes all the rest of the text, so that the cut shows in it; with
        // one line, two paragraphs "a" and "b" become "a b". If m_maxLines is 0, isLast stays
        // false and the text gets as many lines as it needs.
        QString part = text.mid(start, isLast ? -1 : line.textLength());
        part.replace(QChar::LineSeparator, ' ');
        while (part.endsWith(' ') && part.size() > 1)
            part.chop(1);
        if (isLast && metrics.horizontalAdvance(part) > width + 0.01) {
            part = metrics.elidedText(part, Qt::ElideRight, width);
            m_isTruncated = true;
        }
        m_lines.append({part, metrics.horizontalAdvance(part), direction});
        if (isLast)
            break;
    }
    layout.endLayout();
}

double Label::textHeight() const
{
    // A label without lines is still one line high.
    return lineHeight() * std::max<qsizetype>(1, m_lines.size());
}

double Label::availableWidth() const
{
    constexpr double unlimited = 100'000;
    return explicitWidth().value_or(m_maxWidth > 0 ? m_maxWidth : unlimited);
}

QSizeF Label::measure()
{
    breakInto(availableWidth());
    double width = 0;
    for (const Line& line : m_lines)
        width = std::max(width, line.width);
    // Rounded up, so that the lines still fit when arrange() gets this width back.
    return {std::ceil(width), textHeight()};
}

std::optional<double> Label::heightFor(double width)
{
    // The height of a single line doesn't depend on the width.
    if (m_maxLines == 1)
        return {};
    breakInto(width);
    return textHeight();
}

void Label::arrange(QSizeF size)
{
    breakInto(size.width());
    Control::arrange(size);
}

void Label::draw(QPainter& painter)
{
    Control::draw(painter);
    const QFontMetricsF metrics(m_shownFont);
    const Qt::Alignment alignment = textAlignment();
    const QSizeF box = boxSize();
    // Negative when the lines are taller than the box; centred text then sticks out both above and
    // below.
    const double room = box.height() - lineHeight() * m_lines.size();
    double y = alignment & Qt::AlignVCenter ? std::round(room / 2) : alignment & Qt::AlignBottom ? room : 0;
    painter.setFont(m_shownFont);
    painter.setPen(styleColour("color"));
    for (const Line& line : m_lines) {
        const double free = box.width() - line.width;
        const double x = alignment & Qt::AlignHCenter ? std::round(free / 2)
                         : alignment & Qt::AlignRight ? free
                                                      : 0;
        painter.setLayoutDirection(line.direction);
        // drawText() takes the baseline, which lies the ascent below the top of the line.
        painter.drawText(QPointF(x, y + std::round(metrics.ascent())), line.text);
        y += lineHeight();
    }
}

const display::PropertyTable& Label::baseProperties()
{
    static const auto table =
        display::PropertyTable(Control::baseProperties()).property("text", &Label::text, &Label::setText);
    return table;
}

} // namespace controls
