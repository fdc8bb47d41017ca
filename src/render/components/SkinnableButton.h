#pragma once

#include "model/page/DisplayItem.h"
#include "platform/controls/Button.h"
#include "platform/display/Group.h"

namespace controls {
class RichText;
}

namespace render {

class CustomFlowLayout;

// The one component through which a question page shows text: its labels, questions and buttons. The caption
// is a list of parts, each plain text, HTML or a formula, in rows from left to right. In label mode there is
// no button picture, and only actions make it take touches.
class SkinnableButton : public controls::Button
{
    Q_OBJECT

public:
    enum class Mode { Button, Label };

    explicit SkinnableButton(Mode mode = Mode::Button, const QString& css = {});

    bool isLabel() const { return m_mode == Mode::Label; }

    // Shows these parts behind those already there.
    void setLabels(const QList<model::ButtonLabel>& labels);
    // The readable text of the parts last given, without formulas.
    QString text() const;

    // All of these hold for every part, whatever its own markup says.
    void setFontSize(int size);
    QColor fontColor() const { return styleColour("color", Qt::black); }
    void setFontColor(const QColor& colour);
    // "bold", "italics" (only for HTML) or "normal".
    void setFontWeight(const QString& weight);
    void setTextAlign(const QString& alignment);
    void setVerticalAlign(const QString& alignment);
    void setBackgroundColor(const QColor& colour);

    const display::PropertyTable& properties() const override { return baseProperties(); }
    static const display::PropertyTable& baseProperties();

protected:
    style::Picture skin() const override;
    void arrange(QSizeF size) override;
    void draw(QPainter& painter) override;
    void childrenChanged() override;

private:
    void addText(const model::ButtonLabel& part);
    void addHtmlText(const model::ButtonLabel& part);
    void addMathML(const model::ButtonLabel& part);
    bool isQuestion() const { return styleName() == ".Question"; }
    QString textAlign() const { return isLabel() ? "left" : "center"; }

    Mode m_mode;
    bool m_isArranging = false;
    QList<model::ButtonLabel> m_labels;
    CustomFlowLayout* m_layout; // belongs to the group
    display::Group m_parts;
    QColor m_background;
};

} // namespace render
