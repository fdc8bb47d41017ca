#pragma once

#include "platform/display/Component.h"

namespace render {

// Fills its box with dots three points wide and as far apart: one row needs a box as high as a dot.
class DottedLine : public display::Component
{
    Q_OBJECT

public:
    DottedLine();

    void setColour(const QColor& colour);

protected:
    void arrange(QSizeF size) override;

private:
    QColor m_colour = Qt::white;
};

} // namespace render
