#pragma once

#include "plumeris/mathml/formula/RowBoxes.h"

namespace formula {

// The contents of a cell, in a row.
class TdBox : public RowBox
{
public:
    QString columnalign;
};

// A table's row, whose parts are its cells. Outside a table, its columns are as wide as its own cells.
class TrBox : public Box
{
public:
    QString columnalign;
    double columnspacing = -1; // -1: in proportion to the font, as in the table

    void copyParentStyle(const Style& parent) override;
    void calculate(const Setting& setting) override;
    void setColumnWidths(const std::vector<double>& widths, const Setting& setting);
};

// Columns as wide as their widest cell; the whole table is centred on the axis.
class TableBox : public Box
{
public:
    QString columnalign;
    double rowspacing = -1;
    double columnspacing = -1;
    double framespacing = -1;

    void copyParentStyle(const Style& parent) override;
    void calculate(const Setting& setting) override;
};

} // namespace formula
