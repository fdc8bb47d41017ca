/*
 * Draws a pie from a list of degrees, piece after piece, with a text on each and a legend beside
 * it. One loop fills two layers that have their origin at the centre: the pieces go into one and
 * their dividing lines into the other. The texts and the legend go straight onto the widget, which
 * is why the border is brought to the front at the end.
 */
#include "widgets/PieChart/PieChart.h"

#include "widgets/parts/Parts.h"

#include <cmath>

namespace widgets {

constexpr QPointF centre(310, 180);
constexpr double radius = 160;
const QList<QRgb> colours{0xFE0003, 0x0000FE, 0xFF00FE, 0xFD9B00, 0x993400, 0x999999, 0x993399};

QColor PieChart::colour(qsizetype piece) const
{
    // Piece and legend box both get their colour here, so they match.
    return m_colours.colour(piece, colours);
}

void PieChart::initialise()
{
    clear();
    auto& pie = make<DisplayObject>();
    auto& border = make<DisplayObject>();
    pie.setPos(centre);
    border.setPos(centre);
    border.graphics().lineStyle(2);

    // A piece begins half a degree before its first whole degree; that lies on the horizontal.
    double start = -0.5;
    double legendY = 100;
    for (qsizetype i = 0; i < m_degrees.size(); ++i) {
        // Pieces are rounded up to whole degrees: 89.2 is drawn as 90, and the next piece then
        // starts at 89.5.
        const double degrees = std::ceil(m_degrees.number(i));
        if (degrees > 0) {
            pie.graphics().beginFill(colour(i));
            drawSector(pie.graphics(), radius, start, degrees);
            pie.graphics().endFill();
            const QPointF edge = pointAt(radius, start);
            border.graphics().moveTo(0, 0);
            border.graphics().lineTo(edge.x(), edge.y());
        }
        // Half the piece, rounded, has to lie inside it. 90 gives 45 and gets its text; 1 gives 1,
        // which is not below 1, so a piece of exactly one degree has none. Zero and negative
        // values fail as well.
        if (const double middle = std::floor(m_degrees.number(i) / 2 + 0.5); middle < degrees) {
            // The added 0.5 makes up for the early start, so the text of a first piece of 90
            // degrees sits at 45.
            const QPointF place = centre + pointAt(0.65 * radius, start + 0.5 + middle);
            addText(*this, m_pieText.text(i), {place - QPointF(40, 15), QSizeF(80, 30)},
                    {.size = 18, .colour = Qt::white, .isMiddle = true, .isBold = true});
        }
        // A negative value must not turn the start back over the piece before.
        start = std::fmod(start + std::max(degrees, 0.0), 360);
        // A label needs at least two characters for a row. The height moves on only with a row, so
        // skipped labels leave no gap.
        if (m_labels.text(i).size() > 1 && !m_isLegendHidden) {
            addLegendRow(m_labels.text(i), colour(i), legendY);
            legendY += 60;
        }
    }
    // The outline is drawn only if some piece was; otherwise the layer stays empty.
    if (!border.graphics().isEmpty())
        border.graphics().drawCircle(0, 0, radius);
    border.setVisible(!m_border.isEmpty());
    border.bringToFront();
}

void PieChart::addLegendRow(const QString& text, const QColor& colour, double y)
{
    constexpr double side = 28;
    // y is the middle of the row for both: the box begins at 80, and the text ends at 70 to its
    // left.
    addBox(*this, QRectF(80, y - side / 2, side, side), colour);
    addText(*this, text, QRectF(-80, y - 20, 150, 40),
            {.size = 18, .alignment = "right", .isMiddle = true, .lines = 2});
}

const display::PropertyTable& PieChart::properties() const
{
    // percentages and percentage fill the same list, and its numbers are drawn as degrees.
    static const auto table = display::PropertyTable(baseProperties())
                                  .field("percentages", &PieChart::m_degrees)
                                  .field("percentage", &PieChart::m_degrees)
                                  .field("colourCodes", &PieChart::m_colours)
                                  .field("colorcode", &PieChart::m_colours)
                                  .field("pieText", &PieChart::m_pieText)
                                  .field("labels", &PieChart::m_labels)
                                  .field("legendHidden", &PieChart::m_isLegendHidden)
                                  .field("pieSegmentBorder", &PieChart::m_border)
                                  .field("isSupport", &PieChart::m_isSupport)
                                  .operation("cleanup", &DisplayObject::clear);
    return table;
}

} // namespace widgets
