#pragma once

#include "render/Flag.h"
#include "render/IWidget.h"
#include "widgets/parts/Parameters.h"

namespace widgets {

// Bars over a labelled x axis, measured on a y axis, with a line that joins them. Fills its box.
class BarGraph : public render::IWidget
{
    Q_OBJECT

public:
    void initialise() override;
    void cleanup();

    const display::PropertyTable& properties() const override;

private:
    // As written in files: start, end, increment.
    struct Axis
    {
        double start, end, increment;
        explicit Axis(const Texts& texts);
        // The points that one step of the axis takes of the room, in whole ones.
        int step(double room) const;
    };

    double left() const; // of the first bar
    // The text is as large as the room between it and the next one allows.
    void addLabel(const QString& text, const QRectF& box, const QString& alignment, int room);
    void drawXAxis(const Axis& axis);
    void drawYAxis(const Axis& axis);
    void drawBars();
    void drawLine();

    Texts m_xValues;
    Texts m_yValues;
    Texts m_data; // counted in y steps
    double m_xLabelOffset = 6;
    QColor m_barColor = QColor(0xFF, 0xFF, 0x00);
    Whole m_padding{10};
    render::Flag m_hasLine{true};
    render::Flag m_lineJoinsMiddles;
    render::Flag m_hasBars{true};
    QString m_bottomLabel;

    int m_barWidth = 0;
    int m_stepHeight = 0;
};

} // namespace widgets
