#pragma once

#include "model/page/DisplayItem.h"
#include "platform/controls/Button.h"
#include "platform/display/Group.h"

namespace controls {
class RichText;
}

namespace render {

class CustomFlowLayout;

// All text of a question page: a caption of parts, each plain text, HTML or a formula, in rows from left to
// right. It is a SkinnableButton or a PageLabel.
class PageText : public controls::Button
{
    Q_OBJECT

public:
    // Shows these parts behind those already there.
    void setLabels(const QList<model::ButtonLabel>& labels);
    // The readable text of the parts last given, without formulas.
    QString text() const;

    // All of these hold for every part, whatever its own markup says.
    void setFontSize(int size);
    void setFontFamily(const QString& family);
    QColor fontColor() const { return styleColour("color", Qt::black); }
    void setFontColor(const QColor& colour);
    // "bold", "italics" (only for HTML) or "normal".
    void setFontWeight(const QString& weight);
    void setTextAlign(const QString& alignment);
    void setVerticalAlign(const QString& alignment);
    void setBackgroundColor(const QColor& colour);
    // Files may ask for rows or columns; the parts always stand in rows.
    void setLayout(const QString&) {}
    // Where buttons are mirrored for people who read from right to left, formulas added from now on are
    // mirrored too, so that they read as they should.
    void setLayoutDirection(Qt::LayoutDirection direction) { m_direction = direction; }

    const display::PropertyTable& properties() const override { return baseProperties(); }
    static const display::PropertyTable& baseProperties();

protected:
    // What differs between labels and buttons.
    struct Manner
    {
        QString textAlign;
        QString verticalAlign;
        int mostLines; // of one plain part; 0 for any number
        int htmlSize;  // of the font, once a part is HTML
    };
    PageText(const QString& css, const Manner& manner);

    // Where the rows of parts begin.
    virtual double partsTop() const { return 0; }
    void arrange(QSizeF size) override;
    void draw(QPainter& painter) override;

private:
    void addText(const model::ButtonLabel& part);
    void addHtmlText(const model::ButtonLabel& part);
    void addMathML(const model::ButtonLabel& part);
    bool isQuestion() const { return styleName() == ".Question"; }

    const Manner m_manner;
    QList<model::ButtonLabel> m_labels;
    CustomFlowLayout* m_layout; // belongs to the group
    display::Group m_parts;
    QColor m_background;
    Qt::LayoutDirection m_direction = Qt::LeftToRight;
};

} // namespace render
