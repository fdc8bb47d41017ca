/*
 * Keeps a number within a range and lets a finger set it along a horizontal track. Values from
 * code and from touch both pass through setValue(), which snaps and clamps them; follow() then
 * emits slid() if the touch changed the result. Drawing and touch share path(), so the thumb's
 * middle lies where the finger is read.
 */
#include "platform/controls/Slider.h"

#include <QLineF>
#include <QPainter>
#include <cmath>

namespace controls {

Slider::Slider(const QString& kind)
    : Control(kind)
{
    const auto take = [this](display::PointerEvent& event) {
        event.stopped = true; // a list around it is not to scroll
        follow(event);
    };
    connect(this, &DisplayObject::pressed, this, take);
    connect(this, &DisplayObject::moved, this, take);
}

double Slider::snapped(double value) const
{
    if (m_step > 0)
        value = m_minimum + std::round((value - m_minimum) / m_step) * m_step;
    // Clamping comes after rounding, so the maximum can be reached even off the steps: from 0 to
    // 25 in steps of 10, 25 rounds to 30 and returns to 25.
    return std::max(m_minimum, std::min(value, m_maximum));
}

void Slider::setValue(double value)
{
    m_value = snapped(value);
    update();
}

void Slider::setRange(double minimum, double maximum)
{
    m_minimum = minimum;
    m_maximum = std::max(minimum, maximum);
    // Fits the present value to the new range, without emitting slid().
    setValue(m_value);
}

void Slider::setStep(double step)
{
    m_step = step;
    setValue(m_value);
}

QLineF Slider::path() const
{
    // Half the thumb or half the track's thickness, whichever is more, is kept free at both ends,
    // so that neither the thumb nor the round caps stick out.
    const double end = std::max(stylePicture("thumbSkin").size().width(), styleNumber("trackHeight", 8)) / 2;
    const double y = boxSize().height() / 2;
    return {end, y, std::max(end, boxSize().width() - end), y};
}

void Slider::follow(const display::PointerEvent& event)
{
    const QLineF line = path();
    // On a path from 10 to 190 a touch at 100 gives 0.5. Touches beyond the ends give parts
    // outside 0 to 1, which setValue() clamps; a path without length counts as 0.
    const double part = line.dx() > 0 ? (event.positionIn(*this).x() - line.x1()) / line.dx() : 0;
    const double before = m_value;
    setValue(m_minimum + part * (m_maximum - m_minimum));
    if (m_value != before)
        emit slid(m_value);
}

QSizeF Slider::measure()
{
    return {200, std::max(44.0, stylePicture("thumbSkin").size().height())};
}

void Slider::draw(QPainter& painter)
{
    const QLineF line = path();
    const double thickness = styleNumber("trackHeight", 8);
    const double part = m_maximum > m_minimum ? (m_value - m_minimum) / (m_maximum - m_minimum) : 0;
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(styleColour("trackColor"), thickness, Qt::SolidLine, Qt::RoundCap));
    painter.drawLine(line);
    // At 0 the round cap would still paint a highlighted dot.
    if (part > 0) {
        painter.setPen(QPen(styleColour("highlightColor"), thickness, Qt::SolidLine, Qt::RoundCap));
        painter.drawLine(QLineF(line.p1(), line.pointAt(part)));
    }
    const style::Picture thumb = stylePicture("thumbSkin");
    const QPointF middle = line.pointAt(part);
    thumb.draw(painter,
               QRectF(middle - QPointF(thumb.size().width(), thumb.size().height()) / 2, thumb.size()));
}

const display::PropertyTable& Slider::baseProperties()
{
    static const auto table = display::PropertyTable(Control::baseProperties())
                                  .property("value", &Slider::value, &Slider::setValue);
    return table;
}

} // namespace controls
