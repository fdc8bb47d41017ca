#pragma once

#include "platform/controls/Label.h"

namespace controls {

// Shows one item of a list. A list makes few rows and gives them ever other items, so a row's looks must
// follow from its item alone. Its background is filled, by style, with downColor, selectionColor,
// rollOverColor or one of alternatingItemColors; only a pressed or selected row lets it be seen.
class Row : public Control
{
    Q_OBJECT

public:
    explicit Row(const QString& kind = "Row");

    const QVariant& item() const { return m_item; }
    int index() const { return m_index; }
    // From the list.
    void bind(int index, const QVariant& item);

    bool isSelected() const { return m_isSelected; }
    // Overridden by rows that refuse to be selected.
    virtual void setSelected(bool selected);
    bool isPressed() const { return m_isPressed; }
    bool isHovered() const { return m_isHovered; }

protected:
    // The row got another item, or the same one after a change.
    virtual void itemChanged() {}
    QSizeF measure() override;
    void draw(QPainter& painter) override;

private:
    QColor background() const;

    QVariant m_item;
    int m_index = -1;
    bool m_isSelected = false;
    bool m_isPressed = false;
    bool m_isHovered = false;
};

// A row with one line of text.
class TextRow : public Row
{
    Q_OBJECT

public:
    // Tells the text of an item; without it the item is its own text.
    using TextOf = std::function<QString(const QVariant&)>;

    explicit TextRow(TextOf textOf = {}, const QString& kind = "Row");

protected:
    void itemChanged() override;
    QSizeF measure() override;
    void arrange(QSizeF size) override;

private:
    TextOf m_textOf;
    Label m_label;
};

} // namespace controls
