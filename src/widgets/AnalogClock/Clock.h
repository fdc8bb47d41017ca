#pragma once

#include "platform/clips/Clip.h"
#include "platform/display/DragGesture.h"
#include "render/Flag.h"
#include "render/IWidget.h"
#include "widgets/parts/Parameters.h"

namespace widgets {

// A clock whose hands the student turns; the answer is the time it shows. As a clue it has hands that stand
// still, and shows a time that the page sets.
class Clock : public render::IWidget
{
    Q_OBJECT

public:
    enum class Form { Question, Clue };

    explicit Clock(Form form = Form::Question);

    void initialise() override;
    std::optional<QString> getAnswer() const override;
    void setUserAnswer(const std::optional<QString>& answers) override;
    // Once a hand was touched.
    bool okToSubmit() const override;

    bool isHourHandDraggable() const { return m_hourHand.isDraggable; }
    bool isMinHandDraggable() const { return m_minuteHand.isDraggable; }
    // Takes the face away until the next set-up, and what pages chose about hands and markings.
    void Cleanup();
    // Shows a time and takes it for the answer; says so in the trace when there is no such time.
    void SetTime(double hour, double minute);
    // "scaleX|scaleY|shift|time|animated": makes room beside the clock, on the one side where it shows that
    // time, on the other where it does not.
    void resetClockScale(const QString& text);

    const display::PropertyTable& properties() const override;

private:
    struct Hand
    {
        display::DisplayObject& object;
        display::DragGesture gesture;
        bool isDraggable;
    };

    int hour() const;
    void setHour(Whole hour);
    int minute() const { return m_minute; }
    void setMinute(Whole minute);
    void setDelimiter(const QString& delimiter) { m_delimiter = delimiter; }
    void setHourHandDraggable(render::Flag isDraggable) { setDraggable(m_hourHand, isDraggable); }
    void setMinuteHandDraggable(render::Flag isDraggable) { setDraggable(m_minuteHand, isDraggable); }
    void enableHourHand() { setDraggable(m_hourHand, true); }
    void disableHourHand() { setDraggable(m_hourHand, false); }
    void enableMinuteHand() { setDraggable(m_minuteHand, true); }
    void disableMinuteHand() { setDraggable(m_minuteHand, false); }

    static void setDraggable(Hand& hand, bool isDraggable);
    void follow(Hand& hand, const display::DragStep& step);
    void turnHourHand();
    void snapMinute();
    void snapHour();
    // The hour that the hand stands for, by the page's reading.
    double readHour(double angle) const;

    std::unique_ptr<clips::Clip> m_face;
    Form m_form;
    Hand m_hourHand;
    Hand m_minuteHand;
    std::optional<double> m_hour; // fractional under some readings
    int m_minute = 0;
    bool m_wasMoved = false;
    Whole m_minuteSnapInterval;
    Whole m_hourSnapInterval;
    double m_hourExtractor = 0;
    Whole m_minuteMarkings;
    QString m_delimiter = ":";
};

} // namespace widgets
