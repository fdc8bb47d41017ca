/*
 * Resolves a box's text style and turns it into pixels, colours and room. Sizes stay table indexes
 * while styles are inherited and shrunk; fontSize makes them pixels when textStyle hands a style
 * to the measuring function. The width and height functions then add margins to what was measured.
 */
#include "plumeris/mathml/formula/Style.h"

#include <QHash>

#include <array>

namespace formula {

void Style::inherit(const Style& parent)
{
    if (size == 0 && parent.size > 0)
        size = parent.size;
    // Null means unset, so a text that is empty but not null is kept.
    if (color.isNull())
        color = parent.color;
    if (font.isNull())
        font = parent.font;
    if (fontweight.isNull())
        fontweight = parent.fontweight;
    if (fontstyle.isNull())
        fontstyle = parent.fontstyle;
}

Style Style::smaller(int steps) const
{
    Style style = *this;
    // The index may fall below 0, which fontSize takes as 0.
    style.size -= steps;
    return style;
}

text::Style Style::textStyle() const
{
    return {font, fontSize(size), fontweight == u"bold", isItalic()};
}

QRgb colorNumber(const QString& text)
{
    static const QHash<QString, QRgb> names{
        {"aqua", 0x00FFFF},   {"black", 0x000000}, {"blue", 0x0000FF},   {"fuchsia", 0xFF00FF},
        {"gray", 0x808080},   {"green", 0x008000}, {"lime", 0x00FF00},   {"maroon", 0x800000},
        {"navy", 0x000080},   {"olive", 0x808000}, {"purple", 0x800080}, {"red", 0xFF0000},
        {"silver", 0xC0C0C0}, {"teal", 0x008080},  {"white", 0xFFFFFF},  {"yellow", 0xFFFF00},
    };
    // The table holds no alpha, so it is added here to make the colour opaque.
    if (const auto named = names.find(text); named != names.end())
        return *named | 0xFF000000;
    QRgb number = 0;
    // The first character is skipped unread, and reading stops at the first that is no hexadecimal
    // digit. Each digit shifts in four bits; with none, the number stays 0, black.
    for (const QChar character : QStringView(text).mid(1)) {
        const int digit = QStringView(u"0123456789abcdef").indexOf(character.toLower());
        if (digit < 0)
            break;
        number = number << 4 | QRgb(digit);
    }
    return number | 0xFF000000;
}

double fontSize(int index)
{
    // Built once, on the first call. Each entry is a tenth larger than the last: 6, 6.6, 7.26, up
    // to about 247.
    static const std::array<double, 40> sizes = [] {
        std::array<double, 40> table;
        double size = 6;
        for (double& entry : table) {
            entry = size;
            size *= 1.1;
        }
        return table;
    }();
    return sizes[size_t(qBound(0, index, int(sizes.size()) - 1))];
}

double getWidth(const Measure& measure, const Style& style, const QString& text)
{
    // Italic text gets 3 more than upright text, as its slant leans out of its advance width.
    return measure(text, style.textStyle()).width() + (style.isItalic() ? 8 : 5);
}

double getWidthAdjusted(const Measure& measure, const Style& style, const QString& text, double pad)
{
    return measure(text, style.textStyle()).width() + pad + (style.isItalic() ? 2 : 0);
}

double getHeight(const Measure& measure, const Style& style, const QString& text)
{
    const double height = measure(text, style.textStyle()).height();
    // A height of 12 gives 16, 18 gives 25, and 31 gives 40.
    const int margin = int(0.3 * height);
    if (margin < 4)
        return height + 4;
    return height + (margin == 5 || margin == 6 ? 7 : margin);
}

} // namespace formula
