/*
 * Restores a student's answers on a page whose items are already built. showGivenAnswers works in
 * a fixed order: the chosen button is lit, the presses are done again, the boxes are filled, and
 * then an answering widget or the drop targets get the answers. Boxes are matched by
 * answerPosition, choice buttons by value or number, and drag buttons by their stored text. What
 * was laid where is kept in droppedItem of the target and usedAsAnswer of the button. Several
 * steps only trace answers that do not fit, and go on without them.
 */
#include "render/renderers/GivenAnswers.h"

#include "model/language/Trace.h"
#include "platform/values/Numbers.h"
#include "platform/values/Pattern.h"
#include "render/IWidget.h"
#include "render/components/CustomInput.h"
#include "render/renderers/EarlierAnswers.h"
#include "render/renderers/ItemDisplay.h"

#include <cmath>

namespace render {

using model::Activity;
using model::Button;
using model::Pressable;
using model::Trace;

// A null answer leaves the box as it is, while an empty one is set like any text.
// QStringList::value gives null for a position outside the list, so a list that is too short
// leaves the other boxes untouched.
static void fill(const model::Input& input, const QString& answer)
{
    auto* box = shownAs<CustomInput>(input);
    if (box && !answer.isNull())
        box->setText(answer);
}

static void fillInOrder(const Activity& activity, const QStringList& answers)
{
    int i = 0;
    // The box gets its running number and tells which answer belongs to it. With the positions 1
    // and 0 and the answers "7" and "8", the first box shows 8 and the second 7.
    for (const model::Input* input : activity.inputs)
        fill(*input, answers.value(input->answerPosition(i++)));
}

// One stored text of several answers.
static QStringList pieces(QString answer)
{
    static const values::Pattern commas("\\s*,\\s*");
    // Just one comma goes from the end: "3, 4," becomes "3, 4" and then the parts "3" and "4",
    // with no empty part for the last comma.
    if (answer.endsWith(','))
        answer.chop(1);
    return commas.split(answer);
}

// Cuts one joined answer up with the activity's own pattern. All checks come before the first
// fill, so a failed one leaves every box untouched instead of filling some.
static void splitAnswerIntoInputs(const Activity& activity, const QStringList& answers)
{
    if (answers.size() != 1) {
        Trace::log(
            "FlexQuestionRenderer.splitAnswerIntoInputs() - expected a single answer; actual number of "
            "answers = ",
            answers.size());
        return;
    }
    const values::Pattern pattern(activity.answerSplitPattern);
    const auto match = pattern.match(answers[0]);
    if (!match) {
        Trace::log("FlexQuestionRenderer.splitAnswerIntoInputs() - matching of the answer ", answers[0],
                   " with ", pattern.source(), " failed");
        return;
    }
    const QStringList groups = match->captures.sliced(1);
    const int count = int(activity.inputs.size());
    if (groups.size() != count) {
        Trace::log(
            "FlexQuestionRenderer.splitAnswerIntoInputs() - the number of answers produced by the activity's "
            "answerSplitPattern (",
            groups.size(), ") is not that of the inputs (", count, ")");
        return;
    }
    for (int i = 0; i < count; ++i) {
        // In reverse, with three boxes, group 0 goes to box 2, group 1 to box 1 and group 2 to box
        // 0. Otherwise the position comes from the input, so its range is checked before it serves
        // as an index.
        const int box =
            activity.joinInputsInReverse ? count - 1 - i : activity.inputs[size_t(i)]->answerPosition(i);
        if (box >= 0 && box < count)
            fill(*activity.inputs[size_t(box)], groups[i]);
    }
}

// Tries the activity's split pattern first, then one answer for each box, then a single text with
// commas. With three boxes, the one answer "4, 5, 6" fails the second test and is split into 4, 5
// and 6. One box with one answer passes the second test, so the comma in "1,5" does not split it.
static void renderAnswersToInputs(const Activity& activity, const QStringList& answers)
{
    const qsizetype boxes = qsizetype(activity.inputs.size());
    if (!activity.answerSplitPattern.isNull()) {
        splitAnswerIntoInputs(activity, answers);
    } else if (answers.size() == boxes) {
        fillInOrder(activity, answers);
    } else if (answers.size() != 1) {
        Trace::log("FlexQuestionRenderer.renderAnswersToInputs() - ERROR: the number of answers (",
                   answers.size(), ") is not that of the inputs (", boxes, ")");
    } else if (const QStringList parts = pieces(answers[0]); parts.size() == boxes) {
        fillInOrder(activity, parts);
    } else {
        Trace::log("FlexQuestionRenderer.renderAnswersToInputs() - ERROR: there is only one answer (",
                   answers[0], ") of ", parts.size(), " parts for ", boxes, " inputs");
    }
}

// Only what is marked gets the answers: boxes beside targets, or beside a widget that answers, stay empty.
static void fillBoxes(const Activity& activity, const QStringList& answers)
{
    if (activity.inputs.empty() || activity.answeringWidget() || !activity.dropTargets.empty())
        return;
    // Beside buttons, the list can also hold answers that belong to them, so its size need not be
    // the number of boxes, and fillInOrder picks by position without comparing the two. A single
    // answer for joined boxes must be taken apart first.
    if (activity.layout.buttons.empty() || (activity.joinsInputs() && answers.size() == 1))
        renderAnswersToInputs(activity, answers);
    else
        fillInOrder(activity, answers);
}

static bool contains(const std::vector<const Pressable*>& items, const Pressable* item)
{
    return std::ranges::find(items, item) != items.end();
}

// Finds the first button with a value that can have given the answer at its own position. Entry i
// of the choices belongs to answer i; a button whose position lies beyond the list gets an empty
// entry and is not chosen.
static const Button* choiceByValue(const Activity& activity, const QStringList& answers)
{
    QList<std::vector<const Pressable*>> choices;
    for (const QString& answer : answers)
        choices << activity.choicesFor(int(choices.size()), answer);
    const auto& buttons = activity.layout.buttons;
    const auto choice = std::ranges::find_if(buttons, [&](const Button* button) {
        return button->hasParameter("value"_name) &&
               contains(choices.value(button->answerPosition()), button);
    });
    return choice == buttons.end() ? nullptr : *choice;
}

static bool counts(const Pressable* item)
{
    return std::ranges::any_of(item->actions, [](const auto& action) { return action->isCount(); });
}

// Without values, the answer is the number of a button, or what the press on it answers. Buttons that count
// are no choices.
static const Button* choiceByNumber(const Activity& activity, const QString& answer)
{
    const auto& buttons = activity.layout.buttons;
    const double number = numbers::fromText(answer);
    if (qIsNaN(number))
        return nullptr;
    // What a press answers goes before the number of a button. Exactly one match settles the
    // matter, even with no choice as the result when it counts or is no Button; with none or
    // several, the number decides.
    const auto giving = activity.choicesFor(0, answer);
    if (giving.size() == 1)
        return counts(giving[0]) ? nullptr : dynamic_cast<const Button*>(giving[0]);
    // Button numbers start at 1: of four buttons, "3" means buttons[2], while "0", "5" and "2.5"
    // end here. This has to stand before the conversion to an index below.
    if (number < 1 || number > double(buttons.size()) || number != std::floor(number)) {
        Trace::log("FlexQuestionRenderer.renderAnswerAsButtonChoice() - answers[0] = ", answer, " of ",
                   qint64(buttons.size()), " buttons");
        return nullptr;
    }
    const Button* button = buttons[size_t(number) - 1];
    const auto choices = activity.layout.choices();
    const auto own = std::ranges::find_if(
        choices, [&](const auto& choice) { return choice.item == button && choice.position == 0; });
    // The number is not enough for a button that may answer something else. Without a choice at
    // position 0 it must have no actions, and with one the text must be null; failing that,
    // choicesFor must have named it.
    const bool isPossible = own == choices.end() ? button->actions.empty() : own->text.isNull();
    return (isPossible || contains(giving, button)) && !counts(button) ? button : nullptr;
}

// Of a page without boxes and targets, where there is only one answer.
static const Button* choiceOf(const Activity& activity, const QStringList& answers)
{
    if (answers.size() != 1) {
        Trace::log("FlexQuestionRenderer.renderAnswerAsButtonChoice() - ERROR: there are ", answers.size(),
                   " answers");
        return nullptr;
    }
    if (const Button* choice = choiceByValue(activity, answers))
        return choice;
    // Where buttons have values, the answer is not tried as a button number too. With the values
    // "5" and "7", the answer "2" could otherwise light the second button.
    if (std::ranges::any_of(activity.layout.buttons,
                            [](const Button* button) { return button->hasParameter("value"_name); })) {
        Trace::log(
            "FlexQuestionRenderer.renderAnswerAsButtonChoice() - the buttons have values, but none is ",
            answers[0]);
        return nullptr;
    }
    // Where the file shows the answer itself, a number can be a count, and the buttons those that count.
    const Button* button = choiceByNumber(activity, answers[0]);
    return button && (!activity.showAnswers || button->isAction("answer")) ? button : nullptr;
}

// Lights the chosen button up, but none that surely wasn't pressed.
static void selectChoice(const Activity& activity, const QStringList& answers,
                         const std::optional<model::GivenAnswer>& known)
{
    if (activity.layout.buttons.empty() || activity.answeringWidget() || !activity.dropTargets.empty() ||
        (activity.joinsInputs() && answers.size() == 1))
        return;
    const Button* choice =
        activity.inputs.empty() ? choiceOf(activity, answers) : choiceByValue(activity, answers);
    // Known presses name a place among the pressables, so the choice is looked up there to
    // compare. Without known presses, the answers alone decide.
    const auto items = activity.layout.pressables();
    const auto place = std::ranges::find(items, choice) - items.begin();
    if (choice && choice->displayObject &&
        (!known || std::ranges::count(known->presses, int(place), &model::Press::place) > 0))
        choice->displayObject->setProperty("styleName", QString(".selectedButton"));
}

// A button that is found is marked as used, so the answers "A" and "A" take two different buttons
// with that text. Case does not matter, and buttons that are not on display are passed over.
static Button* dragSourceButtonWithValue(const Activity& activity, const QString& value)
{
    for (Button* button : activity.layout.buttons) {
        if (!button->isAction("drag") || button->usedAsAnswer || !shown(*button))
            continue;
        if (button->storedValue().compare(value, Qt::CaseInsensitive) == 0) {
            button->usedAsAnswer = true;
            return button;
        }
    }
    Trace::log("FlexQuestionRenderer.dragSourceButtonWithValue() - ERROR: failed to find a draggable button "
               "with text ",
               Trace::quoted(value));
    return nullptr;
}

// Looks up the drag button of each answer and lays it in front, to be placed on the target of the same
// position.
static void forEachAnsweredTarget(const Activity& activity, const QStringList& answers, auto place)
{
    const auto& targets = activity.dropTargets;
    const size_t count = std::min(targets.size(), size_t(answers.size()));
    for (size_t i = 0; i < count; ++i) {
        Button* button = dragSourceButtonWithValue(activity, answers[qsizetype(i)]);
        if (!button || !shown(*targets[i]))
            continue;
        targets[i]->droppedItem = button;
        shown(*button)->bringToFront();
        place(*shown(*button), *shown(*targets[i]));
    }
}

// The end point is read when the tween is made, not when it runs. The target's x and y are taken
// over unconverted, so both objects need the same coordinate space.
static display::Tween moveTo(display::DisplayObject& object, const display::DisplayObject& target,
                             double seconds)
{
    return {.target = &object, .seconds = seconds, .values = {{"x", target.x()}, {"y", target.y()}}};
}

static QList<display::Tween> renderAnswersToTargets(const Activity& activity, QStringList answers)
{
    const auto& targets = activity.dropTargets;
    // One text for several targets is split at its commas, while a single target gets its answer
    // whole.
    if (answers.size() == 1 && targets.size() > 1)
        answers = pieces(answers[0]);
    if (answers.size() != qsizetype(targets.size())) {
        Trace::log("FlexQuestionRenderer.renderAnswers() - ERROR: the number of answers (", answers.size(),
                   ") is not that of the drop targets (", qint64(targets.size()), ")");
        return {};
    }
    QList<display::Tween> moves;
    forEachAnsweredTarget(activity, answers,
                          [&](display::DisplayObject& button, const display::DisplayObject& target) {
                              moves.append(moveTo(button, target, 0.4));
                          });
    return moves;
}

// Unlike renderAnswersToTargets, this neither splits a text with commas nor compares the numbers;
// surplus answers or targets are ignored.
void placeAnswersOnTargets(const Activity& activity, const QStringList& answers)
{
    forEachAnsweredTarget(activity, answers,
                          [](display::DisplayObject& button, const display::DisplayObject& target) {
                              button.setPos(target.x(), target.y());
                          });
}

// The move waits half a second and takes one more, so the button arrives 1.5 seconds after the
// call. Neither droppedItem nor usedAsAnswer changes here.
void moveAnswerToTarget(const Button& button, const Button& target)
{
    if (!shown(button) || !shown(target))
        return;
    shown(button)->bringToFront();
    display::Tween move = moveTo(*shown(button), *shown(target), 1);
    move.delay = 0.5;
    display::play(move);
}

// The widget has its answer since the page was built, but a press may have set it up anew.
static void renderAnswerToWidget(const Activity& activity, const QStringList& answers, bool wasPressed)
{
    if (answers.size() > 1)
        Trace::log("FlexQuestionRenderer.renderAnswerToWidget() - ERROR: there are ", answers.size(),
                   " answers");
    else if (answers.size() == 1 && activity.layout.widgets.front()->externalAnswer)
        Trace::log("FlexQuestionRenderer.renderAnswerToWidget() - ERROR: the answer for the ",
                   activity.layout.widgets.front()->type, " is external");
    // The traces above do not stop this step: several answers are still joined, "2" and "3" to
    // "2,3".
    const model::Widget* item = wasPressed ? activity.answeringWidget() : nullptr;
    if (auto* widget = item ? shownAs<IWidget>(*item) : nullptr)
        widget->setUserAnswer(answers.join(','));
}

QList<display::Tween> showGivenAnswers(const Activity& activity, const QStringList& answers,
                                       const std::optional<model::GivenAnswer>& known)
{
    // A file that shows the answer its own way does itself what the presses did.
    const std::vector<model::Press> presses =
        known && !activity.showsAnswersItself() ? known->presses : pressesFor(activity, answers);
    selectChoice(activity, answers, known); // which the presses may change again
    activity.pressAgain(presses);
    const bool wasPressed =
        std::ranges::any_of(presses, [](const model::Press& press) { return press.place >= 0; });
    // The boxes come after the presses, so that the given answers have the last word over anything
    // a press writes there.
    fillBoxes(activity, answers);
    // An answering widget or drop targets take the answers even when the page also has boxes or
    // buttons, in line with the guards in fillBoxes and selectChoice. For widgets that do not
    // answer, renderAnswerToWidget does no more than trace.
    if (activity.answeringWidget())
        renderAnswerToWidget(activity, answers, wasPressed);
    else if (!activity.dropTargets.empty())
        return renderAnswersToTargets(activity, answers);
    else if (!activity.inputs.empty() || !activity.layout.buttons.empty())
        return {};
    else if (!activity.layout.widgets.empty())
        renderAnswerToWidget(activity, answers, wasPressed);
    else if (!activity.showAnswers)
        Trace::log("FlexQuestionRenderer.renderAnswers() - ERROR: the activity specification contains no "
                   "show_answers keyword and no text inputs, drop targets or buttons!");
    return {};
}

} // namespace render
