#pragma once

#include "platform/controls/Styled.h"
#include "platform/display/Group.h"

namespace controls {

// A container with a filled, rounded and outlined box behind its content, all by style: backgroundColor,
// backgroundAlpha, borderVisible, borderColor, borderWeight, borderAlpha, cornerRadius.
class BorderBox : public display::Group, public Styled
{
    Q_OBJECT

public:
    explicit BorderBox(const QString& kind = "BorderBox");

    const display::PropertyTable& properties() const override { return baseProperties(); }
    static const display::PropertyTable& baseProperties();

protected:
    QRectF drawingArea() const override { return {{0, 0}, boxSize()}; }
    void arrange(QSizeF size) override;
    void draw(QPainter& painter) override;
};

// The box that the styles of a component describe.
style::Box boxOf(const Styled& styled);

} // namespace controls
