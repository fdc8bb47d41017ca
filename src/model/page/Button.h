#pragma once

#include "model/page/DisplayItem.h"

namespace model {

class QuestionState;
class PageLayout;

// A button that runs actions, chooses an answer, is dragged, or takes what is dropped on it, as its "action"
// parameter says. The renderer passes on the pointer's events.
struct Button : Pressable
{
    Button(QuestionState& question, PageLayout& layout);

    QList<ButtonLabel> labels;
    QList<int> labelOffsets;
    DisplayFont font;
    QRectF dragBounds;         // set by the renderer
    int originalIndex = 0;     // its place among its parent's elements, set by the renderer
    bool usedAsAnswer = false; // kept by the page that shows given answers

    bool isAction(const char* action) const { return parameter("action"_name) == QLatin1String(action); }
    // The text of the only label; empty when there are none or several.
    QString value() const;
    // What an answer is stored as that has this button on a target.
    QString storedValue() const;

    void click() override { isAction("answer") ? answer() : performActions(); }
    void answer();
    void dragStart();
    // To be called once for each drag, wherever the pointer was let go.
    void dragStop();

    // Takes back a drag under way.
    void returnToOriginalPosition();

    const ItemFields& fields() const override;
    QString toText() const override;

private:
    void placeOn(Button& target);
    void leaveTarget();
    void goHome();
    QPoint home() const;

    QPoint m_dragStart;
    QuestionState& m_question;
    PageLayout& m_layout;
};

} // namespace model
