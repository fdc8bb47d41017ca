#pragma once

#include "platform/display/Layout.h"

namespace render {

// Lays the parts of a label out in rows, from left to right. The activities' positions count on its habits:
// the tallest part so far gives the height of every further row, and the height to align in is divided by the
// index of the row's first part.
class CustomFlowLayout : public display::Layout
{
public:
    double horizontalGap = 5;
    Qt::Alignment alignment = Qt::AlignLeft | Qt::AlignBottom;

    QSizeF measure(const display::Group& group) const override;
    void arrange(display::Group& group, QSizeF size) override;
};

} // namespace render
