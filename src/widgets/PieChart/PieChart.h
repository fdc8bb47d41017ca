#pragma once

#include "render/Flag.h"
#include "render/IWidget.h"
#include "widgets/parts/Parameters.h"

namespace widgets {

// A pie whose pieces are given in degrees, with a label on each piece and a legend to its left.
class PieChart : public render::IWidget
{
    Q_OBJECT

public:
    void initialise() override;

    const display::PropertyTable& properties() const override;

private:
    QColor colour(qsizetype piece) const;
    void addLegendRow(const QString& text, const QColor& colour, double y);

    Texts m_degrees;
    Texts m_colours; // places in the table of colours
    Texts m_pieText;
    Texts m_labels;
    render::Flag m_isLegendHidden;
    QString m_border;  // any text draws it
    Given m_isSupport; // it looks the same
};

} // namespace widgets
