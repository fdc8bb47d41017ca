#pragma once

#include "model/page/Button.h"

#include <QHash>

namespace model {

// The items of one page by kind, each kind in the order of its lines, and the names by which actions find
// them.
class PageLayout
{
public:
    // The context is "Activity" or "Support".
    PageLayout(QuestionState& question, const QString& context);

    const int index;
    const QString context;
    std::vector<Question*> questions;
    std::vector<BaseImage*> staticImages;
    std::vector<BaseImage*> draggableImages;
    std::vector<TextLabel*> labels;
    std::vector<Button*> buttons;
    std::vector<BaseGroup*> groups;
    std::vector<Line*> lines;
    std::vector<Widget*> widgets;
    std::vector<Rectangle*> rectangles;
    std::vector<Table*> tables;
    Hint* hint = nullptr;
    QHash<QString, DisplayItem*> displayItems;

    // What can be pressed, each in its place, which is the same whenever the question is drawn.
    std::vector<Pressable*> pressables() const;

    // An answer that a press gives, at a position counted from 0: the value of a button, or what a handler
    // says.
    struct Choice
    {
        const Pressable* item;
        int position;
        QString text; // null where only a press can tell
    };
    std::vector<Choice> choices() const;

    // Filled by the renderer while it draws the page.
    std::vector<Button*> dropTargets;
    std::vector<Button*> answerButtons;
    std::vector<std::shared_ptr<DrawnObject>> audioButtons;

    // The drop target that the rectangle covers most; none when it touches none.
    Button* dropTargetFor(const QRect& dragged) const;
    Button* firstEmptyTarget() const;

    // Lets go of everything the renderer made, for a page that is taken down or drawn anew.
    void forgetDisplay();

    // How many items there are of each kind.
    QString toText() const;

private:
    QuestionState& m_question;
};

} // namespace model
