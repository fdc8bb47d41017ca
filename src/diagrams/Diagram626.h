#pragma once

#include "diagrams/DiagramSubType.h"

namespace diagrams {

// Two lines cut the coordinate plane into four regions, of which the student touches one. The answer is its
// number.
class Diagram626 : public DiagramSubType
{
public:
    using DiagramSubType::DiagramSubType;

    void initialise() override;
    std::optional<QString> getAnswer() const override;
    bool okToSubmit() override { return m_chosen != 0; }
    void showGivenAnswer(const QString& answer) override { choose(answer.toInt()); }
    // Marks a region, or with "submission" the chosen one. When it is wrong, a small plane shows the right
    // one.
    void showAnswerObject(const QString& region);
    const render::SubTypeOperations& operations() const override;

private:
    // Their pictures are numbered on from one plane to the next.
    DisplayObject& addPlane(int index, QPointF position) const;
    void addLine(DisplayObject& plane, int number, int firstHead) const;
    void addRegions(DisplayObject& plane) const;
    void addTicks(DisplayObject& plane) const;
    // Whether the regions are numbered from the last to the first.
    bool countsBackwards() const;

    static DisplayObject* region(const DisplayObject& plane, int number);
    static void shade(const DisplayObject& plane, int number);
    void choose(int number);
    void shadeChosen() const;

    DisplayObject* m_plane = nullptr;
    DisplayObject* m_solution = nullptr;
    int m_chosen = 0;
};

} // namespace diagrams
