#pragma once

#include "platform/display/Component.h"
#include "render/Tables/TableLists.h"

#include <variant>

namespace render {

struct TableCellTextDetails
{
    QString content;
    QColor foregroundColour = Qt::black;
    QColor backgroundColour = Qt::white;
    QString alignment = "left";
};

// A text; an answer box or picture of the page, which moves into the cell (none where it was not built); or
// nothing, where the file's lists are too short.
using TableCell = std::variant<std::monostate, TableCellTextDetails, display::DisplayObject*>;
using TableCells = QList<TableCell>;

struct TableContent
{
    TableCells headings;
    QList<TableCells> columns; // from left to right; rows take precedence
    QList<TableCells> rows;
    QList<TableCellWidthDetails> columnWidths;
    int headingHeight = 0; // 0: as high as a row
    int fontSize = 23;
    QList<TableBorderDetails> tableBorder; // the first one counts
    QList<TableBorderDetails> columnBorders;
    QList<TableBorderDetails> rowBorders;
};

// A grid of texts, answer boxes and pictures, built once.
class CustomTable : public display::Component
{
    Q_OBJECT

public:
    CustomTable(QSizeF size, const TableContent& content);

private:
    void addCell(const TableCell& cell, const QRectF& area);
    void addGround(const QColor& colour, const QRectF& area);
    void addText(const TableCellTextDetails& text, const QRectF& area, int maxLines);
    void addBorders(const QRectF& body, double rowHeight);

    const TableContent m_content;
    QList<TableCells> m_rows;
    QList<double> m_columnWidths;
};

// The width of each column; those that no entry names share what is left.
QList<double> tableColumnWidths(int columns, double tableWidth, const QList<TableCellWidthDetails>& entries);

} // namespace render
