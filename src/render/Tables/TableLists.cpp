/*
 * Turns the lists of a table line into records. Widths and borders are matched entry by entry from
 * the front, and a range such as 2-4 becomes one record per number; at the first text that does
 * not fit, reading stops and what was read so far is kept. Cells are first cut at commas, then
 * each piece loses its suffixes from the end.
 */
#include "render/Tables/TableLists.h"

#include "model/language/Trace.h"
#include "platform/values/Numbers.h"
#include "platform/values/Pattern.h"

namespace render {

using model::Trace;

// Empty text counts as 0. The limit is applied before the conversion, so a long run of digits
// still fits an int, with room to add mostTableCells.
static int wholeNumber(const QString& text)
{
    return int(std::clamp(numbers::leadingInteger(text.isEmpty() ? "0" : text, 10), 0.0, 1e9));
}

// Calls back for each number from the smaller to the larger one.
static void forRange(const QString& from, const QString& to, auto callback)
{
    const int first = wholeNumber(from);
    const int last = to.isNull() ? first : wholeNumber(to);
    // "5-2000" runs from 5 to 1000 and leaves a trace; a lone 1500 gives an end of 1000, below its
    // start, so nothing is called back.
    const int end = std::min({std::max(first, last), std::min(first, last) + mostTableCells, mostTableCells});
    if (end < std::max(first, last))
        Trace::log("FlexQuestionRenderer - a table has no column or row ", std::max(first, last));
    for (int number = std::min(first, last); number <= end; ++number)
        callback(number);
}

// Reads entry after entry, up to the first text that is none.
static void forEntries(QString text, const values::Pattern& entry, auto callback)
{
    for (auto match = entry.match(text); match; match = entry.match(text)) {
        callback(match->captures);
        text = text.mid(match->end);
    }
}

QList<TableCellWidthDetails> parseTableWidths(const QString& text)
{
    static const values::Pattern entry(
        "^\\s*<\\s*(\\d+)(?:\\s*-\\s*(\\d+))?\\s+(\\d+(?:\\.\\d+)?)\\s*(%?)>\\s*");
    QList<TableCellWidthDetails> widths;
    forEntries(text, entry, [&](const QStringList& parts) {
        // "25%" becomes 0.25, while "0.2" stays as it is; "<2-4 0.2>" gives three records.
        const double width = numbers::fromText(parts[3]) / (parts[4].isEmpty() ? 1 : 100);
        forRange(parts[1], parts[2], [&](int column) { widths.append({column, width}); });
    });
    return widths;
}

QList<TableBorderDetails> parseTableBorders(const QString& text)
{
    static const values::Pattern hyphen("\\s*-\\s*");
    static const values::Pattern entry(
        "^\\s*<\\s*(\\d+)?(?:-(\\d+))?\\s*#([0-9a-fA-F]+)\\s+(\\d+)?\\s*>\\s*");
    QList<TableBorderDetails> borders;
    // The entry pattern takes a hyphen only right before its second number, so "2 - 3" is first
    // drawn together to "2-3".
    forEntries(
        hyphen.replace(text, "-", values::Pattern::Replace::All), entry, [&](const QStringList& parts) {
            // Eight hex digits are the most that fit 32 bits; the mask then keeps the lower six,
            // so "#0" is black.
            const QColor colour = QColor::fromRgb(parts[3].right(8).toUInt(nullptr, 16) & 0xFFFFFF);
            const int weight = std::min(wholeNumber(parts[4]), 100);
            // Without a number the range is just 0, which gives one record of index 0.
            forRange(parts[1], parts[2], [&](int number) { borders.append({number, colour, weight}); });
        });
    return borders;
}

// Takes the end off the text when it has the form, and gives its parts.
static QStringList takeEnd(QString& text, const values::Pattern& form)
{
    // The forms end in "$", so cutting at the start of the match removes nothing but the match.
    const auto match = form.match(text);
    if (!match)
        return {};
    text.truncate(match->start);
    return match->captures;
}

// A comma after a backslash does not cut, and the backslash stays in the piece. Empty text gives
// one empty piece, hence one cell.
static QStringList cutAtCommas(const QString& text)
{
    QStringList pieces{""};
    for (qsizetype i = 0; i < text.size(); ++i) {
        if (text[i] == ',' && (i == 0 || text[i - 1] != '\\'))
            pieces.append("");
        else
            pieces.last() += text[i];
    }
    for (QString& piece : pieces)
        piece = numbers::trimmed(piece);
    return pieces;
}

QList<TableCellEntry> cutTableCells(const QString& text)
{
    static const values::Pattern alignment(":([a-z]+)$");
    static const values::Pattern colours(
        "<\\s*(?:#|0x)([0-9a-fA-F]{6})\\s*on\\s*(?:#|0x)([0-9a-fA-F]{6})\\s*>\\s*$");
    static const values::Pattern split("/([^/]*)/\\s*$");
    QList<TableCellEntry> entries;
    for (QString rest : cutAtCommas(text)) {
        const QString whole = rest;
        TableCellEntry entry;
        // Each form is tied to the end of the text, so the order is fixed: alignment stands last,
        // colours before it, the split pattern before those. An unknown alignment is taken off
        // too, and "left" remains.
        if (const QStringList parts = takeEnd(rest, alignment); !parts.isEmpty()) {
            if (parts[1] == "left" || parts[1] == "right" || parts[1] == "center")
                entry.alignment = parts[1];
            else
                Trace::log("FlexQuestionRenderer.parseTableCells() - unknown alignment name ",
                           Trace::quoted(parts[1]), " ignored in ... ", whole);
        }
        if (const QStringList parts = takeEnd(rest, colours); !parts.isEmpty()) {
            entry.foregroundColour = QColor("#" + parts[1]);
            entry.backgroundColour = QColor("#" + parts[2]);
        }
        // A comma in the pattern has to be written "\," to survive the cutting; here it becomes a
        // plain comma again.
        if (const QStringList parts = takeEnd(rest, split); !parts.isEmpty())
            entry.splitPattern = QString(parts[1]).replace("\\,", ",");
        entry.value = rest;
        entries.append(entry);
    }
    return entries;
}

} // namespace render
