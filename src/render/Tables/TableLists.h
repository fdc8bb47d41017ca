#pragma once

#include <QColor>
#include <QList>
#include <QString>
#include <optional>

// The small lists in which a table line of an activity file gives its widths, borders and cells.
namespace render {

// Numbers of columns and rows count from 1. What a file asks for beyond this many is left out.
constexpr int mostTableCells = 1000;

struct TableCellWidthDetails
{
    int index;
    double width; // up to 1 a part of the table's width, else pixels
};

struct TableBorderDetails
{
    int index; // 0 when the entry has no number
    QColor colour;
    int weight;
};

// One entry of a cell list, before its value is looked up.
struct TableCellEntry
{
    QString value;
    QString alignment = "left";
    QColor foregroundColour = Qt::black;
    QColor backgroundColour = Qt::white;
    QString splitPattern = {}; // null for none
};

// "<1 25%> <2-4 0.2>"
QList<TableCellWidthDetails> parseTableWidths(const QString& text);
// "<1 #FF0000 2> <2-3 #0 1>"
QList<TableBorderDetails> parseTableBorders(const QString& text);
// "name, 'text':right, 'a b' / / <#FFFFFF on #000000>"
QList<TableCellEntry> cutTableCells(const QString& text);

} // namespace render
