/*
 * Draws an angle as a filled mark at the origin, with arrows and labels laid over it. Each set-up
 * clears the widget and builds everything anew from the stored settings. Directions are running
 * sums: they begin at the second arrow's rotation and grow by the size of each further part, both
 * for the arrows and for the labels between them.
 */
#include "widgets/AngleChart/AngleChart.h"

#include "widgets/parts/Parts.h"

namespace widgets {

// Children added later lie on top, so the mark comes first and the arrows last. A clockwise angle
// of 60 with parts of 30 and 20 gives arrows at 0, 60, 90 and 110.
void AngleChart::initialise()
{
    clear();
    addMark();
    addPartLabels();
    auto& arms = make<DisplayObject>();
    addArm(arms, 0);
    double rotation = turn();
    addArm(arms, rotation);
    for (qsizetype i = 0; i < m_angles.size(); ++i)
        addArm(arms, rotation += m_angles.number(i));
}

void AngleChart::addMark()
{
    const double radius = bounded(m_radius);
    display::Graphics& drawing = make<DisplayObject>().graphics();
    drawing.beginFill(m_wedgeColor);
    // The y axis points down, so the square lies below the first arrow when clockwise and above it
    // otherwise.
    if (m_angle == 90 && m_hasSquare)
        drawing.drawRect(0, m_isClockwise ? 0 : -radius, radius, radius);
    else
        drawSector(drawing, radius, 0, turn());
}

// The arrow is drawn along the x axis and then rotated about the origin. With a width of 200 and a
// height of 20 the shaft is 180 long and 10 thick, and the tip fills the last 20. Without tips the
// shaft still ends at 180.
void AngleChart::addArm(DisplayObject& arms, double rotation) const
{
    const double length = width();
    const double head = height();
    auto& arm = arms.make<DisplayObject>();
    arm.graphics().beginFill(m_arrowColor);
    arm.graphics().drawRect(0, -head / 4, length - head, head / 2);
    if (m_hasTips) {
        arm.graphics().moveTo(length - head, -head / 2);
        arm.graphics().lineTo(length, 0);
        arm.graphics().lineTo(length - head, head / 2);
    }
    arm.setRotation(rotation);
}

// More than three numbers would find no room.
void AngleChart::addPartLabels()
{
    // This leaves out the label of the main angle as well.
    if (m_angles.isEmpty())
        return;
    double start = turn();
    for (qsizetype i = 0; i < m_angles.size() && (m_angles.size() == 2 || m_angles.size() == 3); ++i) {
        const double size = m_angles.number(i);
        // Each number stands halfway between its two arrows, 90 short of their ends: after an
        // angle of 60, parts of 30 and 40 have theirs at 75 and 110.
        const QPointF middle = pointAt(width() - 90, start + size / 2);
        addText(*this, m_angles[i] + u'°', {middle - QPointF(50, 25), QSizeF(100, 50)},
                {.size = 22, .colour = m_arrowColor, .isMiddle = true});
        start += size;
    }
    // In a narrow angle the label moves further from the corner, to where the arrows are wider
    // apart.
    if (!m_labelText.isEmpty())
        addText(*this, m_labelText, QRectF(m_angle < 70 ? 44 : 10, m_angle < 70 ? -10 : 0, 100, 50),
                {.size = 20, .alignment = "left", .isMiddle = true, .lines = 0});
}

// These are plain fields that the drawing reads, so setting one does not redraw by itself.
const display::PropertyTable& AngleChart::properties() const
{
    static const auto table = display::PropertyTable(baseProperties())
                                  .field("angle", &AngleChart::m_angle)
                                  .field("radius", &AngleChart::m_radius)
                                  .field("arrowColor", &AngleChart::m_arrowColor)
                                  .field("wedgeColor", &AngleChart::m_wedgeColor)
                                  .field("arrowTips", &AngleChart::m_hasTips)
                                  .field("rightAngleSquare", &AngleChart::m_hasSquare)
                                  .field("clockwise", &AngleChart::m_isClockwise)
                                  .field("labelText", &AngleChart::m_labelText)
                                  .field("angles", &AngleChart::m_angles)
                                  .operation("cleanup", &DisplayObject::clear);
    return table;
}

} // namespace widgets
