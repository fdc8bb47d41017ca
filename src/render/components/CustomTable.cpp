/*
 * Lays out a grid once, in the constructor. The content is first brought into rows, whichever way
 * it was given; from these follow the number of columns, their widths and the row height. Cells
 * are then added column by column at fixed positions, and the lines come last, read from the same
 * widths and rows that the cells used. Nothing here lays the grid out again after a later change
 * of size.
 */
#include "render/components/CustomTable.h"

#include "model/language/Trace.h"
#include "platform/controls/Label.h"

namespace render {

using display::DisplayObject;

QList<double> tableColumnWidths(int columns, double tableWidth, const QList<TableCellWidthDetails>& entries)
{
    QList<double> widths(columns, 0.0);
    double left = tableWidth;
    for (const TableCellWidthDetails& entry : entries) {
        const bool isPart = entry.width > 0 && entry.width <= 1;
        // A width above 0 and up to 1 is a part of the table, rounded to a whole number: 0.25 of
        // 750 is 187.5 and becomes 188. Larger values are taken as they are.
        const double width = isPart ? std::floor(entry.width * tableWidth + 0.5) : entry.width;
        left -= width;
        if (entry.index >= 1 && entry.index <= columns)
            widths[entry.index - 1] = width;
    }
    const auto open = widths.count(0.0);
    const auto sharing = columns > entries.size() ? columns - entries.size() : std::max<qsizetype>(1, open);
    // Zero marks a column still open. With 4 columns in 600 and entries of 0.25 and 90, 360 is
    // left and the two open columns get 180 each. Where the entries use up more than the table,
    // open columns get 0 and not a negative width.
    std::ranges::replace(widths, 0.0, std::max(0.0, left) / double(sharing));
    return widths;
}

static qsizetype longest(const QList<TableCells>& lists)
{
    qsizetype length = 0;
    for (const TableCells& list : lists)
        length = std::max(length, list.size());
    return length;
}

// The first column says how many rows there are, unless it is empty.
static QList<TableCells> rowsOf(const TableContent& content)
{
    if (!content.rows.isEmpty() || content.columns.isEmpty())
        return content.rows;
    const qsizetype first = content.columns.first().size();
    QList<TableCells> rows(first > 0 ? first : longest(content.columns));
    for (qsizetype row = 0; row < rows.size(); ++row) {
        // Turns columns into rows. A column shorter than the first yields an empty cell here, so
        // that the cells after it keep their column.
        for (const TableCells& column : content.columns)
            rows[row].append(column.value(row));
    }
    return rows;
}

CustomTable::CustomTable(QSizeF size, const TableContent& content)
    : m_content(content)
    , m_rows(rowsOf(content))
{
    setSize(size.width(), size.height());
    setTouchBox(false);
    // The first row settles the number of columns, and further cells of longer rows are not shown.
    // Headings decide when there are no rows, the longest row when the first is empty.
    const qsizetype first = m_rows.isEmpty() ? content.headings.size() : m_rows.first().size();
    const int columns = int(first > 0 ? first : longest(m_rows));
    m_columnWidths = tableColumnWidths(columns, size.width(), content.columnWidths);

    const bool hasHeadings = !content.headings.isEmpty();
    // Headings without a height of their own count as one more row. With 4 rows in a height of 303
    // there are five bands of 60.6; the heading gets 60 and the body runs from 60 to 302.4.
    const bool sharesHeight = hasHeadings && content.headingHeight == 0;
    const double bands = double(m_rows.size() + (sharesHeight ? 1 : 0));
    const double rowHeight = std::max(0.0, size.height() - content.headingHeight) / std::max(1.0, bands);
    const double headingHeight = sharesHeight  ? std::floor(rowHeight)
                                 : hasHeadings ? content.headingHeight
                                               : 0;
    const QRectF body(0, headingHeight, size.width(), rowHeight * double(m_rows.size()));

    double x = 0;
    for (int column = 0; column < columns; ++column) {
        const double width = m_columnWidths[column];
        const TableCell cell = content.headings.value(column);
        // A heading that is not text, or is absent because the list is short, leaves its place
        // blank.
        if (const auto* heading = std::get_if<TableCellTextDetails>(&cell))
            addText(*heading, {x, 0, width, headingHeight}, 2);
        for (qsizetype row = 0; row < m_rows.size(); ++row)
            addCell(m_rows[row].value(column), {x, body.top() + double(row) * rowHeight, width, rowHeight});
        x += width;
    }
    addBorders(body, rowHeight);
}

void CustomTable::addGround(const QColor& colour, const QRectF& area)
{
    graphics().noLine();
    graphics().beginFill(colour);
    graphics().drawRect(area.x(), area.y(), area.width(), area.height());
}

void CustomTable::addText(const TableCellTextDetails& text, const QRectF& area, int maxLines)
{
    // Kept free on both sides of the text. A cell narrower than 16 gives its label a width of 0.
    constexpr double margin = 8;
    addGround(text.backgroundColour, area);
    auto& label = make<controls::Label>(text.content);
    label.setPos(area.x() + margin, area.y());
    label.setSize(std::max(0.0, area.width() - 2 * margin), area.height());
    label.setMaxLines(maxLines);
    label.setStyle("color", text.foregroundColour);
    label.setStyle("fontSize", m_content.fontSize);
    label.setStyle("textAlign", text.alignment);
    label.setStyle("verticalAlign", "middle");
}

// The boxes and pictures keep their own position and size, now inside their cell.
void CustomTable::addCell(const TableCell& cell, const QRectF& area)
{
    if (const auto* text = std::get_if<TableCellTextDetails>(&cell)) {
        addText(*text, area, 0);
    } else if (const auto* element = std::get_if<DisplayObject*>(&cell)) {
        addGround(Qt::white, area);
        // The holder stands at the cell's corner, so an element at (5, 5) in a cell at (200, 60)
        // appears at (205, 65). A null element leaves a white cell.
        auto& holder = make<DisplayObject>();
        holder.setPos(area.topLeft());
        if (*element)
            holder.add(**element);
    } else {
        model::Trace::log("CustomGridCellRenderer.data() - unknown cellValue type null");
        addText({"BAD TYPE", QColor(0x0000FF), QColor(0xFF0000), "center"}, area, 1);
    }
}

// Numbers count from 1, and the first of several entries with one number wins. The pointer leads
// into the list passed in, so that list must outlive it.
static const TableBorderDetails* borderOf(const QList<TableBorderDetails>& borders, int number)
{
    const auto found = std::ranges::find(borders, number, &TableBorderDetails::index);
    return found == borders.end() ? nullptr : &*found;
}

// They lie above the cells, so that no background covers them.
void CustomTable::addBorders(const QRectF& body, double rowHeight)
{
    auto& lines = make<DisplayObject>();
    // This object lies over the whole grid and would otherwise catch touches meant for the answer
    // boxes.
    lines.setTouchable(false);
    const auto draw = [&](const TableBorderDetails* border, double x1, double y1, double x2, double y2) {
        if (!border || border->weight == 0)
            return;
        lines.graphics().lineStyle(QPen(border->colour, border->weight, Qt::SolidLine, Qt::FlatCap));
        lines.graphics().moveTo(x1, y1);
        lines.graphics().lineTo(x2, y2);
    };
    double x = 0;
    // Border 1 lies between columns 1 and 2, so the outer edge is left to the table border. The
    // size is signed: without columns the limit is -1 and the loop does not run.
    for (int column = 0; column < m_columnWidths.size() - 1; ++column) {
        x += m_columnWidths[column];
        draw(borderOf(m_content.columnBorders, column + 1), x, 0, x, body.bottom());
    }
    for (int row = 0; row < m_rows.size() - 1; ++row) {
        const double y = body.top() + (row + 1) * rowHeight;
        draw(borderOf(m_content.rowBorders, row + 1), 0, y, body.width(), y);
    }
    // The line under the headings has no entry of its own and borrows the look of the first column
    // border in the list.
    if (body.top() > 0 && !m_content.columnBorders.isEmpty())
        draw(&m_content.columnBorders.first(), 0, body.top(), body.width(), body.top());
    if (!m_content.tableBorder.isEmpty() && m_content.tableBorder.first().weight > 0) {
        const TableBorderDetails& border = m_content.tableBorder.first();
        lines.graphics().lineStyle(
            QPen(border.colour, border.weight, Qt::SolidLine, Qt::FlatCap, Qt::MiterJoin));
        lines.graphics().drawRect(0, 0, width(), height());
    }
}

} // namespace render
