#pragma once

#include "diagrams/DiagramSubType.h"

#include <array>

namespace diagrams {

// A see-saw with an empty place, and four weights, of which one levels it. The answer is the number of the
// weight that the student puts there.
class Diagram106 : public DiagramSubType
{
public:
    using DiagramSubType::DiagramSubType;

    void initialise() override;
    std::optional<QString> getAnswer() const override { return m_answer; }
    bool okToSubmit() override { return !m_answer.isEmpty(); }
    void showGivenAnswer(const QString& answer) override { pick(answer); }
    // The see-saw shows whether it is level. A wrong answer gets an arrow at the right weight.
    void submission();
    // The same for another answer.
    void showAnswerObject(const QString& number);
    const render::SubTypeOperations& operations() const override;

private:
    // Where a weight stands on the beam; the right side is mirrored.
    struct Place
    {
        QPointF position;
        bool isMirrored = false;
    };

    void loadSide(int side);
    DisplayObject& addWeight(DisplayObject& holder, const QString& number, const Place& place) const;
    void pick(const QString& number);
    void tilt(double degrees);
    // Of the two weights that count.
    double load(int side) const { return list(1 + side).number(0) + list(1 + side).number(1); }

    DisplayObject* m_beam = nullptr;
    std::array<DisplayObject*, 4> m_buttons{};
    std::optional<Place> m_emptyPlace;
    QPointer<DisplayObject> m_shown; // in the empty place
    QPointer<DisplayObject> m_arrow;
    QString m_answer = "";
};

} // namespace diagrams
