#pragma once

#include "platform/display/Component.h"

namespace render {

// Fills its box with a repeated tile: a dot, then a spacer. By default one row of white dots needs a box as
// high as a dot.
class DottedLine : public display::Component
{
    Q_OBJECT

public:
    struct Part
    {
        QColor colour;
        double alpha;
        double width = 3;
        double height = 3;
    };

    DottedLine();

    void setDot(const Part& dot);
    void setSpacer(const Part& spacer);
    // Empty space on each side of a dot.
    void setPadding(double padding);

    // One tile, at two pixels to a point.
    QImage lineSegment() const;

protected:
    void arrange(QSizeF size) override;

private:
    Part m_dot{Qt::white, 1};
    Part m_spacer{Qt::white, 0};
    double m_padding = 0;
};

} // namespace render
