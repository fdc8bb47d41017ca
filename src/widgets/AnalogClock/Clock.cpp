/*
 * Builds an analog clock from a ready-made clip and turns the rotation of its two hands into an
 * hour and a minute, and back again. While a hand is dragged it just follows the finger; when the
 * drag ends the hand is snapped to the page's grid and the stored time is read from where it then
 * stands. Times set by the page or restored from an answer take the opposite way, from the stored
 * time to the rotations. The settings for snapping and reading belong together, since the hour is
 * read correctly only from positions that the snapping leaves.
 */
#include "widgets/AnalogClock/Clock.h"

#include "model/language/Trace.h"
#include "platform/clips/BuiltIn.h"
#include "platform/clips/TextPart.h"
#include "platform/display/Tween.h"
#include "platform/values/Numbers.h"
#include "widgets/parts/Parts.h"

#include <cmath>

namespace widgets {

using display::DragGesture;

// The hands keep references to parts of the face, so the face has to be made before them and
// outlive them; the order of the members in the class sees to both.
Clock::Clock(Form form)
    : m_face(clips::builtIn("clock", form == Form::Clue ? "clockClue" : "clock"))
    , m_form(form)
    , m_hourHand{m_face->part("hourhand_mc"), DragGesture(m_face->part("hourhand_mc")), true}
    , m_minuteHand{m_face->part("minutehand_mc"), DragGesture(m_face->part("minutehand_mc")), true}
{
    // Both hands are wired in either form, so a page can make a hand draggable later without new
    // connections. Only their starting state depends on the form.
    for (Hand* hand : {&m_hourHand, &m_minuteHand}) {
        hand->object.setTouchMargin(14);
        setDraggable(*hand, form == Form::Question);
        connect(&hand->gesture, &DragGesture::began, this, [this] { m_wasMoved = true; });
        connect(&hand->gesture, &DragGesture::moved, this,
                [this, hand](const display::DragStep& step) { follow(*hand, step); });
    }
    connect(&m_hourHand.gesture, &DragGesture::ended, this, &Clock::snapHour);
    connect(&m_minuteHand.gesture, &DragGesture::ended, this, &Clock::snapMinute);
}

// Of the three sets of markings the one with the chosen number stays visible; a number such as 0
// hides them all.
void Clock::initialise()
{
    m_wasMoved = false;
    add(*m_face);
    const QString suffix = m_form == Form::Clue ? "_Correct" : "";
    for (const int markings : {1, 3, 4})
        m_face->part("minuteMarkings" + QString::number(markings) + suffix)
            .setVisible(markings == m_minuteMarkings);
}

// The face is taken out of the display but not destroyed, so it can be added again. The time and
// the settings for snapping and reading stay as they were.
void Clock::Cleanup()
{
    removeAll();
    enableHourHand();
    enableMinuteHand();
    m_minuteMarkings = {0};
    m_delimiter = ":";
}

// The flag is kept beside the touch state because snapping, restoring and submitting ask for it.
void Clock::setDraggable(Hand& hand, bool isDraggable)
{
    hand.isDraggable = isDraggable;
    hand.object.setTouchable(isDraggable);
}

// A finger beside the clock leaves the hand where it is.
void Clock::follow(Hand& hand, const display::DragStep& step)
{
    // The finger is converted to the face's coordinates, in which the bounds are measured too.
    const QPointF finger = step.in(*m_face).position;
    if (m_face->contentBounds().contains(finger))
        hand.object.setRotation(directionFrom(hand.object.pos(), finger));
}

// To the nearest multiple; from the middle between two of them upwards.
static double snapped(double angle, double step)
{
    // Unlike std::round this treats halves alike on both sides of zero: with a step of 30, 45
    // becomes 60 and -45 becomes -30.
    return std::floor(angle / step + 0.5) * step;
}

// Within one turn: a hand at a quarter to one in the afternoon has gone round once.
static double positive(double angle)
{
    // One turn at most is added or taken off, and exactly 360 stays 360, so readers must cope with
    // both ends of the circle.
    return angle < 0 ? angle + 360 : angle > 360 ? angle - 360 : angle;
}

// An interval of 1 minute gives steps of 6 degrees, 10 gives 60, and anything else five minutes.
// With an interval of 1, a rotation of -10 becomes 350, snaps to 348 and is read as 58. A full
// turn gives 60, which the remainder brings back to 0. The hour hand does not move along.
void Clock::snapMinute()
{
    const double step = m_minuteSnapInterval == 1 ? 6 : m_minuteSnapInterval == 10 ? 60 : 30;
    const double angle = snapped(positive(m_minuteHand.object.rotation()), step);
    m_minuteHand.object.setRotation(angle);
    m_minute = int(std::round(angle / 6)) % 60;
}

// A hand that is read as a quarter to the hour stands only there. Elsewhere, with a minute hand that stands
// still, the left half of the clock mirrors the right one.
void Clock::snapHour()
{
    // The grid is half of the interval, as the hour hand goes half a degree a minute.
    const double step = m_hourSnapInterval == 30   ? 15
                        : m_hourSnapInterval == 15 ? 7.5
                        : m_hourSnapInterval == 45 ? 22.5
                                                   : 30;
    double angle = m_hourHand.object.rotation();
    const bool isQuarterTo = step == 22.5 && m_hourExtractor == step;
    // Mirroring matters for ties: at -45 with a step of 30, 45 goes up to 60 and the hand ends at
    // 300, where 315 unmirrored would have gone to 330.
    const double sign = !isQuarterTo && !m_minuteHand.isDraggable && angle < 0 ? -1 : 1;
    angle = sign < 0 ? -angle : positive(angle);
    const double lower = std::floor(angle / step) * step;
    // The first case allows 22.5, 52.5, 82.5 and so on, so 100 becomes 112.5. The second allows
    // the full step or 7.5 beyond it: 50 goes to 45, but 60 goes to 52.5.
    if (isQuarterTo)
        angle = snapped(angle - step, 30) + step;
    else if (step == 22.5)
        angle = angle - lower < step / 2 ? lower : lower + 7.5;
    else
        angle = snapped(angle, step);
    // Undoes the mirroring, and also brings back a quarter-to position that fell below zero, such
    // as -7.5, which becomes 352.5.
    angle = positive(sign * angle);
    m_hourHand.object.setRotation(angle);
    m_hour = readHour(angle);
}

// Each reading takes off the part of the hour that the hand has already gone. At half past one the
// hand is at 45, and reading 15 gives 3 / 2 - 0.5 = 1; at a quarter to two it is at 52.5, and
// reading 22.5 gives 7 / 4 - 0.75 = 1. Reading 5 keeps the half, so 45 gives 1.5.
double Clock::readHour(double angle) const
{
    const double reading = m_hourExtractor;
    double hour = reading == 15                       ? std::floor(angle / 15) / 2 - 0.5
                  : reading == 7.5 || reading == 22.5 ? std::floor(angle / 7.5) / 4
                  : reading == 5                      ? std::floor(angle / 15) / 2
                                                      : std::floor(angle / 30);
    // This comes before the quarters are taken off: 22.5 under reading 22.5 gives 0.75, then
    // 12.75, and finally 12.
    if (hour < 1)
        hour += 12;
    return hour - (reading == 7.5 ? 0.25 : reading == 22.5 ? 0.75 : 0);
}

// Does nothing until an hour is known. Half past three gives 3.5 * 30 = 105 degrees.
void Clock::turnHourHand()
{
    if (m_hour)
        m_hourHand.object.setRotation((*m_hour + m_minute / 60.0) * 30);
}

// A fractional hour loses its fraction here, and 0 stands for no hour yet.
int Clock::hour() const
{
    return int(m_hour.value_or(0));
}

// Any whole number is brought to 1 to 12: -1 becomes 11, and 24 becomes 12.
void Clock::setHour(Whole hour)
{
    const int shown = (hour % 12 + 12) % 12;
    m_hour = shown == 0 ? 12 : shown;
    turnHourHand();
}

// Wraps without a carry to the hour, so 75 is 15 and -5 is 55. The hour hand is turned as well,
// since its place depends on the minute.
void Clock::setMinute(Whole minute)
{
    m_minute = (minute % 60 + 60) % 60;
    m_minuteHand.object.setRotation(m_minute * 6);
    turnHourHand();
}

void Clock::SetTime(double hour, double minute)
{
    // The condition is written as a negation so that NaN, which fails every comparison, is refused
    // too.
    if (!(hour >= 0 && hour < 24 && minute >= 0 && minute < 60)) {
        model::Trace::log("Clock.SetTime() - the hour (", numbers::toText(hour),
                          ") must be between 0 and 23; the minute (", numbers::toText(minute),
                          ") must be between 0 and 59");
        return;
    }
    // The hour goes first, because setting the minute turns the hour hand by it. It is kept as
    // given, up to 23, and a fraction of the minute is dropped.
    m_hour = hour;
    setMinute({int(minute)});
}

// There is an answer even before an hour is known, with NaN in its place. The minute has two
// digits, as in 05.
std::optional<QString> Clock::getAnswer() const
{
    return numbers::toText(m_hour.value_or(std::nan(""))) + m_delimiter +
           QStringLiteral("%1").arg(m_minute, 2, 10, QChar('0'));
}

// The text must use the delimiter now in force. Without a minute NaN is passed on, so the time is
// refused and the hands stay. Restoring does not count as a touch.
void Clock::setUserAnswer(const std::optional<QString>& answers)
{
    if (!answers || m_form == Form::Clue || !(m_hourHand.isDraggable || m_minuteHand.isDraggable))
        return;
    const QStringList pieces = answers->split(m_delimiter);
    SetTime(numbers::fromText(pieces[0]), pieces.size() > 1 ? numbers::fromText(pieces[1]) : std::nan(""));
}

bool Clock::okToSubmit() const
{
    return m_wasMoved || (!m_hourHand.isDraggable && !m_minuteHand.isDraggable);
}

void Clock::resetClockScale(const QString& text)
{
    const QStringList fields = text.split('|');
    // Fields that are absent or cannot be read count as 0.
    const auto number = [&](int field) { return display::readAs<double>(fields.value(field)).value_or(0); };
    // Written otherwise than the answer.
    const QString shown = m_hour == 0.0 ? "12" : numbers::toText(m_hour.value_or(std::nan("")));
    const QString time = shown + m_delimiter + (m_minute == 0 ? "00" : QString::number(m_minute));
    // With a shift of 100, the clock goes 50 to the right if it shows the given time, otherwise
    // 100 to the left.
    const double way = fields.value(3) == time ? number(2) / 2 : -number(2);
    display::play(display::Tween{this,
                                 fields.value(4) == "true" ? 0.5 : 0,
                                 {{"x", x() + way}, {"scaleX", number(0)}, {"scaleY", number(1)}}});
}

// The hour, the minute and the draggable settings act at once. Snapping and reading settings wait
// for the end of the next drag, and markings for the next set-up.
const display::PropertyTable& Clock::properties() const
{
    static const auto table = display::PropertyTable(baseProperties())
                                  .property("hour", &Clock::hour, &Clock::setHour)
                                  .property("minute", &Clock::minute, &Clock::setMinute)
                                  .setter("hourHandDraggable", &Clock::setHourHandDraggable)
                                  .setter("minuteHandDraggable", &Clock::setMinuteHandDraggable)
                                  .field("minuteSnapInterval", &Clock::m_minuteSnapInterval)
                                  .field("hourSnapInterval", &Clock::m_hourSnapInterval)
                                  .field("hourExtractor", &Clock::m_hourExtractor)
                                  .field("minuteMarkings", &Clock::m_minuteMarkings)
                                  .setter("delimiter", &Clock::setDelimiter)
                                  .operation("resetClockScale", &Clock::resetClockScale)
                                  .operation("enableHourHand", &Clock::enableHourHand)
                                  .operation("disableHourHand", &Clock::disableHourHand)
                                  .operation("enableMinuteHand", &Clock::enableMinuteHand)
                                  .operation("disableMinuteHand", &Clock::disableMinuteHand)
                                  .operation("Cleanup", &Clock::Cleanup);
    return table;
}

} // namespace widgets
