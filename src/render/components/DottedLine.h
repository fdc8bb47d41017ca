#pragma once

#include "platform/display/Component.h"

namespace render {

// Fills its box with a repeated tile: a dot, then a spacer. By default one row of white dots needs a box as
// high as a dot.
class DottedLine : public display::Component
{
    Q_OBJECT

public:
    struct Look
    {
        QColor dotColor = Qt::white;
        double dotAlpha = 1;
        double dotWidth = 3;
        double dotHeight = 3;
        QColor spacerColor = Qt::white;
        double spacerAlpha = 0;
        double spacerWidth = 3;
        double spacerHeight = 3;
        double padding = 0; // empty space on each side of the dot
    };

    DottedLine();

    void setLook(const Look& look);
    // One tile, at two pixels to a point.
    QImage lineSegment() const;

protected:
    void arrange(QSizeF size) override;

private:
    Look m_look;
};

} // namespace render
