#pragma once

#include "platform/controls/List.h"

namespace controls {

// A wheel of rows, all of one height, that is turned by touch and comes to rest with a row in its middle. The
// row in the middle is the selected one, also while the wheel turns; selected() tells of it when the wheel
// stands still. A tap on another row turns the wheel to it. As long as there are items, one is selected.
//
// Style: visibleRows, the height it asks for; bandColor, behind the middle row.
class WheelList : public List
{
    Q_OBJECT

public:
    explicit WheelList(MakeRow makeRow = {}, const QString& kind = "WheelList");

    void setSelectedIndex(int index) override;

protected:
    void choose(int index) override;
    void itemsChanged() override;
    double margin() const override { return std::max(0.0, (boxSize().height() - rowStep()) / 2); }
    QSizeF measure() override;
    void arrange(QSizeF size) override;
    void draw(QPainter& painter) override;

private:
    void follow();
    void tellSelection();

    int m_told = -1; // what others know to be selected
};

} // namespace controls
