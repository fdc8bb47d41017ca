#pragma once

#include "render/Flag.h"
#include "render/WidgetBase.h"
#include "widgets/parts/Parameters.h"

namespace widgets {

// A number line onto which the student drags a ball. For support it only shows the right answer, in white.
class NumLineWithBall : public render::ActivityWidget
{
    Q_OBJECT

public:
    void initialise() override;
    // The number under the ball.
    std::optional<QString> getAnswer() const override;
    void setUserAnswer(const std::optional<QString>& answers) override;
    void setCorrectAnswer(const QString& answer) override;

    const display::PropertyTable& properties() const override;

private:
    int startNum() const { return m_startNumber; }
    void setStartNum(Whole number) { m_startNumber = number; }
    int endNum() const { return m_endNumber; }
    void setEndNum(Whole number) { m_endNumber = number; }
    // So many that each still has a point of its own.
    int lastTick() const;
    int spacing() const;
    void readCorrectAnswer(const QString& text);
    void addNumber(int number, double x);
    void addSupportNumber(int number, double x);
    void addBall();
    void drop();
    DisplayObject* marker(int number) const;
    void showCorrectAnswer();
    void highlightCorrectAnswer();

    Whole m_startNumber{0};
    Whole m_endNumber{10};
    Whole m_increment{1};
    render::Flag m_isSupport;
    std::optional<int> m_selected;
    std::optional<int> m_correct;
    QPointer<DisplayObject> m_ball;
};

} // namespace widgets
