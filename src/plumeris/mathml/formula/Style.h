#pragma once

#include "platform/text/Run.h"

#include <QColor>
#include <QSizeF>

#include <functional>

namespace formula {

// Measures a text set in one line: its advance width, and the height of the line.
using Measure = std::function<QSizeF(const QString& text, const text::Style& style)>;

// The text style of one box. What an element leaves unset (0 or null) comes from the box around it.
struct Style
{
    int size = 0; // an index into the table of font sizes, not a size
    QString color;
    QString font;
    QString fontweight;
    QString fontstyle;
    QString bgcolor; // never inherited

    void inherit(const Style& parent);
    Style smaller(int steps) const;

    bool isItalic() const { return fontstyle == u"italic"; }
    text::Style textStyle() const;
};

// Reads "#" with hexadecimal digits or one of sixteen names; black where there is nothing to read.
QRgb colorNumber(const QString& text);

// The size in pixels of an index; indexes beyond the table take its nearest end.
double fontSize(int index);

// The room that a text takes, with the margins that keep neighbours apart.
double getWidth(const Measure& measure, const Style& style, const QString& text);
double getWidthAdjusted(const Measure& measure, const Style& style, const QString& text, double pad);
double getHeight(const Measure& measure, const Style& style, const QString& text);

} // namespace formula
