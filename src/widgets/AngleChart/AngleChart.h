#pragma once

#include "render/Flag.h"
#include "render/IWidget.h"
#include "widgets/parts/Parameters.h"

namespace widgets {

// An angle between two arrows that meet at the widget's origin, with further arrows that divide what lies
// beyond the second one. The widget's width is the length of the arrows, its height that of their heads.
class AngleChart : public render::IWidget
{
    Q_OBJECT

public:
    void initialise() override;

    const display::PropertyTable& properties() const override;

private:
    // The second arrow's rotation.
    double turn() const { return m_isClockwise ? m_angle : -m_angle; }
    void addMark();
    void addArm(display::DisplayObject& arms, double rotation) const;
    void addPartLabels();

    double m_angle = 0;
    double m_radius = 50;
    QColor m_arrowColor = QColor(0x00, 0x00, 0xCC);
    QColor m_wedgeColor = QColor(0x0B, 0xEE, 0x00);
    render::Flag m_hasTips{true};
    render::Flag m_hasSquare{true}; // in place of a wedge for a right angle
    render::Flag m_isClockwise{true};
    QString m_labelText;
    Texts m_angles; // beyond the second arrow
};

} // namespace widgets
