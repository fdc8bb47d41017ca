/*
 * Lays out a table in two passes. Alignment and spacing go down from table to row to cell in
 * copyParentStyle, which has to run before calculate uses them. Then each row measures its cells,
 * the table takes the greatest width per column, and the rows place their cells again by these
 * common widths.
 */
#include "plumeris/mathml/formula/TableBox.h"

#include <cmath>

namespace formula {

namespace {

// A spacing as written, or the usual one where there is none or none that can be read.
double spacingOr(double written, double usual)
{
    return written == -1 || std::isnan(written) ? usual : written;
}

} // namespace

// A cell's own alignment wins over the row's, and a row's own over the table's.
void TrBox::copyParentStyle(const Style& parent)
{
    for (const auto& part : parts) {
        auto& cell = static_cast<TdBox&>(*part);
        if (cell.columnalign.isEmpty())
            cell.columnalign = columnalign;
    }
    Box::copyParentStyle(parent);
}

void TrBox::calculate(const Setting& setting)
{
    std::vector<double> widths;
    for (const auto& cell : parts) {
        cell->calculate(setting);
        widths.push_back(cell->width);
    }
    setColumnWidths(widths, setting);
}

void TrBox::setColumnWidths(const std::vector<double>& widths, const Setting& setting)
{
    if (parts.empty())
        return;
    const double spacing = spacingOr(columnspacing, 0.5 * getWidth(setting.measure, style, "X"));
    double x = 0;
    double lowest = parts.front()->bottom();
    top = parts.front()->top;
    for (size_t column = 0; column < parts.size(); ++column) {
        auto& cell = static_cast<TdBox&>(*parts[column]);
        const double room = widths[column] - cell.width;
        // With a column of 30 and a cell of 20 the room is 10: left gives 0, right 10, and
        // anything else, an empty alignment too, 5.
        const double indent = cell.columnalign == u"left"    ? 0
                              : cell.columnalign == u"right" ? room
                                                             : room / 2;
        cell.origin = {x + indent, 0};
        x += widths[column] + spacing;
        top = qMin(top, cell.top);
        lowest = qMax(lowest, cell.bottom());
    }
    // Ends at the last cell, not at its column's edge. The row that holds the widest cell of the
    // last column still reaches the full width.
    width = parts.back()->origin.x() + parts.back()->width;
    height = lowest - top;
}

void TableBox::copyParentStyle(const Style& parent)
{
    for (const auto& part : parts) {
        auto& row = static_cast<TrBox&>(*part);
        if (row.columnalign.isEmpty())
            row.columnalign = columnalign;
        row.columnspacing = columnspacing;
    }
    Box::copyParentStyle(parent);
}

void TableBox::calculate(const Setting& setting)
{
    std::vector<double> columnWidths;
    for (const auto& row : parts) {
        row->calculate(setting);
        // Rows may differ in length; a column seen for the first time starts at 0.
        columnWidths.resize(qMax(columnWidths.size(), row->parts.size()));
        for (size_t column = 0; column < row->parts.size(); ++column)
            columnWidths[column] = qMax(columnWidths[column], row->parts[column]->width);
    }

    const double frame = spacingOr(framespacing, 0.2 * getWidth(setting.measure, style, "X"));
    const double spacing = spacingOr(rowspacing, 0.5 * getHeight(setting.measure, style, "X"));
    // Three rows of 20 with frame 2 and spacing 5 give 4 + 10 + 60 = 74. The count is a double
    // before 1 is taken off, since an unsigned 0 would wrap round.
    height = 2 * frame + spacing * qMax(0.0, double(parts.size()) - 1);
    for (const auto& part : parts) {
        static_cast<TrBox&>(*part).setColumnWidths(columnWidths, setting);
        width = qMax(width, part->width);
        height += part->height;
    }
    width += 2 * frame;
    top = -height / 2;

    double y = top + frame;
    for (const auto& row : parts) {
        row->origin = {frame, y + row->height / 2};
        y += row->height + spacing;
    }
}

} // namespace formula
