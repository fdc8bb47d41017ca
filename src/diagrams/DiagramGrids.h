#pragma once

#include "diagrams/DiagramSubType.h"

namespace diagrams {

// A grid of five by five cells with shapes. The student follows a path that is told in words, and taps the
// cell where it ends; the answer is its number. The marking shows the path.
class DiagramGrids : public DiagramSubType
{
public:
    using DiagramSubType::DiagramSubType;

    void initialise() override;
    std::optional<QString> getAnswer() const override { return m_chosen; }
    // Marks the chosen cell.
    bool okToSubmit() override;
    // With its marking, as it was submitted.
    void showGivenAnswer(const QString& answer) override;
    // Marks any cell.
    void showTickCross(int number);
    const render::SubTypeOperations& operations() const override;

private:
    void addCell(int number, int shape);
    void addPath();
    void choose(int number);
    void lookLike(int number, int frame) const;

    int moveCount() const;
    int start() const { return list(0).whole(0); }
    int end() const;

    std::optional<QString> m_chosen;
    DisplayObject* m_path = nullptr;
};

} // namespace diagrams
