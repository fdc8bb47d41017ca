#pragma once

#include "platform/controls/Label.h"

namespace render {

// A text label whose looks activity files set by name.
class CustomLabel : public controls::Label
{
    Q_OBJECT

public:
    using Label::Label;

    // As it was set here, whatever the style sheet says.
    QColor color() const { return m_colour; }
    void setColor(const QColor& colour);
    void setTextAlign(const QString& alignment) { setStyle("textAlign", alignment); }
    void setFontSize(const QString& size) { setStyle("fontSize", size); }
    void setBackgroundColor(const QColor& colour);

    const display::PropertyTable& properties() const override;

protected:
    void draw(QPainter& painter) override;

private:
    QColor m_colour = Qt::white;
    QColor m_background;
};

} // namespace render
