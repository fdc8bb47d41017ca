#include "render/renderers/GivenAnswers.h"

#include "model/actions/DataActions.h"
#include "model/actions/DisplayActions.h"
#include "model/language/Trace.h"
#include "platform/values/Numbers.h"
#include "platform/values/Pattern.h"
#include "render/IWidget.h"
#include "render/components/CustomInput.h"
#include "render/renderers/ItemDisplay.h"

#include <cmath>

namespace render {

using model::Activity;
using model::Button;
using model::DisplayItem;
using model::Trace;

// Which answer belongs to an item: by its "index" parameter, counted from 1.
static int positionOf(const DisplayItem& item, int unset)
{
    return item.hasParameter("index"_name) ? item.intParameter("index"_name, 0) - 1 : unset;
}

static bool isOnButton(const Activity& activity, qsizetype position, const QString& answer)
{
    return std::ranges::any_of(activity.layout.buttons, [&](const Button* button) {
        const bool isForPosition =
            button->isAction("drag") || button->isAction("click") || positionOf(*button, 0) == position;
        return isForPosition && button->storedValue().compare(answer, Qt::CaseInsensitive) == 0;
    });
}

static qsizetype answerCount(const Activity& activity, const model::ActivityData& data)
{
    if (!activity.dropTargets.empty())
        return qsizetype(activity.dropTargets.size());
    if (activity.inputs.empty()) {
        const auto ofPattern = activity.level.splitAnswerHash(data.answerHashLocal);
        return ofPattern ? ofPattern->size() : data.answersLocal.size();
    }
    QSet<int> positions;
    int i = 0;
    for (const model::Input* input : activity.inputs)
        positions.insert(positionOf(*input, i++));
    for (const Button* button : activity.layout.buttons) {
        if (button->hasParameter("index"_name))
            positions.insert(positionOf(*button, 0));
    }
    return positions.size();
}

QStringList wholeAnswers(const Activity& activity, const model::ActivityData& data, const QStringList& cut)
{
    const qsizetype count = answerCount(activity, data);
    if (cut.size() == count)
        return cut;
    if (count == 1 && activity.inputs.empty())
        return {cut.join(',')};
    QStringList answers;
    qsizetype surplus = cut.size() - count; // commas that belong to answers
    for (qsizetype next = 0; next < cut.size();) {
        qsizetype length = std::max<qsizetype>(surplus, 0) + 1;
        while (length > 1 && !isOnButton(activity, answers.size(), cut.mid(next, length).join(',')))
            --length;
        answers << cut.mid(next, length).join(',');
        surplus -= length - 1;
        next += length;
    }
    return answers;
}

static void fill(const model::Input& input, const QString& answer)
{
    auto* box = shownAs<CustomInput>(input);
    if (box && !answer.isNull())
        box->setText(answer);
}

static void fillInOrder(const Activity& activity, const QStringList& answers)
{
    int i = 0;
    for (const model::Input* input : activity.inputs)
        fill(*input, answers.value(positionOf(*input, i++)));
}

// One stored text of several answers.
static QStringList pieces(QString answer)
{
    static const values::Pattern commas("\\s*,\\s*");
    if (answer.endsWith(','))
        answer.chop(1);
    return commas.split(answer);
}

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
        const int box =
            activity.joinInputsInReverse ? count - 1 - i : positionOf(*activity.inputs[size_t(i)], i);
        if (box >= 0 && box < count)
            fill(*activity.inputs[size_t(box)], groups[i]);
    }
}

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

static void select(const Button* button)
{
    if (button && button->displayObject)
        button->displayObject->setProperty("styleName", QString(".selectedButton"));
}

using Items = QList<const DisplayItem*>; // null for what is not on the page

// What keeps an item out of sight: itself or groups around it.
static Items hiddenAround(const Activity& activity, const DisplayItem* item)
{
    const auto isHidden = [](const display::DisplayObject& object) {
        return !object.isVisible() || object.alpha() == 0;
    };
    const display::DisplayObject* object = item ? shown(*item) : nullptr;
    Items hidden;
    if (object && isHidden(*object))
        hidden << item;
    for (const model::BaseGroup* group : activity.layout.groups) {
        const display::DisplayObject* box = shown(*group);
        if (object && box && box->contains(*object) && isHidden(*box))
            hidden << group;
    }
    return hidden;
}

// How a press on an item changes the page's looks, with what it works out for that; its answers are left out.
struct Press
{
    const DisplayItem* item;
    std::vector<model::BaseAction*> changes = {};
    bool isDone = false;

    bool bringsOut(const DisplayItem* hidden) const
    {
        return std::ranges::any_of(changes, [&](const model::BaseAction* change) {
            return change->broughtOut() == hidden->displayObject.get();
        });
    }
};

static std::vector<Press> pressesOn(const model::PageLayout& page)
{
    std::vector<Press> presses;
    for (const model::PageLayout::Handler& handler : page.handlers()) {
        presses.push_back({handler.item});
        for (const auto& action : handler.actions) {
            if (dynamic_cast<model::DisplayAction*>(action.get()) ||
                dynamic_cast<model::AssignmentAction*>(action.get()))
                presses.back().changes.push_back(action.get());
        }
    }
    return presses;
}

static void bringOut(const Activity& activity, const Items& seen, std::vector<Press>& presses);

// What was pressed was in sight.
static void repeat(const Activity& activity, Press& press, std::vector<Press>& presses)
{
    if (std::exchange(press.isDone, true))
        return;
    bringOut(activity, {press.item}, presses);
    for (model::BaseAction* change : press.changes)
        change->executeAtOnce();
}

// What was answered was in sight, too. Where the page as built hides it, the first press that brings it out
// is done once more.
static void bringOut(const Activity& activity, const Items& seen, std::vector<Press>& presses)
{
    Items hidden;
    for (const DisplayItem* item : seen)
        hidden << hiddenAround(activity, item);
    for (const DisplayItem* item : hidden) {
        const auto press =
            std::ranges::find_if(presses, [&](const Press& each) { return each.bringsOut(item); });
        if (press != presses.end())
            repeat(activity, *press, presses);
    }
}

// Tells whether anything had to be brought out.
static bool bringOut(const Activity& activity, const Items& answered)
{
    auto presses = pressesOn(activity.layout);
    bringOut(activity, answered, presses);
    return std::ranges::any_of(presses, &Press::isDone);
}

using Choices = std::vector<model::PageLayout::Choice>;

// Of the choices that fit, the first in sight: what is hidden may never have been seen.
static const DisplayItem* likeliest(const Activity& activity, const Choices& choices, auto fits)
{
    const DisplayItem* hidden = nullptr;
    for (const auto& choice : choices) {
        if (!fits(choice))
            continue;
        if (hiddenAround(activity, choice.item).isEmpty())
            return choice.item;
        hidden = hidden ? hidden : choice.item;
    }
    return hidden;
}

// What gives just this answer, or else what is worth it: a right 3+4 was stored as 7, and earlier releases
// kept the answers of an interrupted attempt in lower case.
static const DisplayItem* choiceFor(const Activity& activity, const Choices& choices, int position,
                                    const QString& answer)
{
    const auto choiceWhere = [&](auto valueOf, Qt::CaseSensitivity letterCase) {
        return likeliest(activity, choices, [&](const auto& choice) {
            return choice.position == position && !choice.isByName && !answer.isNull() &&
                   valueOf(choice.text).compare(answer, letterCase) == 0;
        });
    };
    const DisplayItem* choice = choiceWhere(std::identity(), Qt::CaseSensitive);
    return choice ? choice
                  : choiceWhere([&](const QString& text) { return activity.valueOfChoice(text); },
                                Qt::CaseInsensitive);
}

// Goes the student's way through the page once more. The chosen button was in sight, and so were the boxes,
// but for those left empty, which have their default. Every other answer was given by a press, which shows
// again all that it showed. Where a press can give any answer, only one that answers at the place was surely
// in sight.
static void retrace(const Activity& activity, const QStringList& answers, const Button* chosen = nullptr)
{
    Items seen{chosen};
    QSet<int> ofBoxes;
    int i = 0;
    for (const model::Input* input : activity.inputs) {
        const int place = positionOf(*input, i++);
        ofBoxes << place;
        if (!input->hasParameter("default"_name) || answers.value(place) != input->parameter("default"_name))
            seen << input;
    }
    const auto isInSight = [&](const DisplayItem* item) { return hiddenAround(activity, item).isEmpty(); };
    seen.removeIf(isInSight);

    const Choices choices = activity.layout.choices();
    auto presses = pressesOn(activity.layout);
    const auto pressAgain = [&](auto isMeant) {
        for (int place = 0; place < answers.size(); ++place) {
            if (ofBoxes.contains(place))
                continue;
            const DisplayItem* choice = choiceFor(activity, choices, place, answers[place]);
            if (choice && isMeant(choice))
                repeat(activity, *std::ranges::find(presses, choice, &Press::item), presses);
            else if (!choice)
                seen << likeliest(activity, choices, [&](const auto& any) { return any.position == place; });
        }
    };
    pressAgain(isInSight); // which may lead to the rest
    bringOut(activity, seen, presses);
    pressAgain([](auto) { return true; });
}

static const Button* choiceByValue(const Activity& activity, const QStringList& answers)
{
    const auto& buttons = activity.layout.buttons;
    const Choices choices = activity.layout.choices();
    const auto choice = std::ranges::find_if(buttons, [&](const Button* button) {
        const int position = positionOf(*button, 0);
        return button->hasParameter("value"_name) &&
               choiceFor(activity, choices, position, answers.value(position)) == button;
    });
    return choice == buttons.end() ? nullptr : *choice;
}

// Without values, the answer is the number of a button, unless each press answers by a number of its own.
static const Button* choiceByNumber(const Activity& activity, const QString& answer)
{
    const auto& buttons = activity.layout.buttons;
    const double number = numbers::fromText(answer);
    Choices choices = activity.layout.choices();
    std::erase_if(choices, [](const auto& choice) { return choice.position != 0; });
    if (!choices.empty() && std::ranges::none_of(choices, &Choices::value_type::isByName)) {
        const auto choice = std::ranges::find(buttons, choiceFor(activity, choices, 0, answer));
        return qIsNaN(number) || choice == buttons.end() ? nullptr : *choice;
    }
    if (number >= 1 && number <= double(buttons.size()) && number == std::floor(number))
        return buttons[size_t(number) - 1];
    Trace::log("FlexQuestionRenderer.renderAnswerAsButtonChoice() - answers[0] = ", answer, " of ",
               qint64(buttons.size()), " buttons");
    return nullptr;
}

// The only answer of a page without boxes and targets.
static const Button* choiceOf(const Activity& activity, const QStringList& answers)
{
    if (answers.size() != 1) {
        Trace::log("FlexQuestionRenderer.renderAnswerAsButtonChoice() - ERROR: there are ", answers.size(),
                   " answers");
        return nullptr;
    }
    if (const Button* choice = choiceByValue(activity, answers))
        return choice;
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
    std::vector<std::pair<Button*, Button*>> given;
    Items answered;
    for (size_t i = 0; i < count; ++i) {
        Button* button = dragSourceButtonWithValue(activity, answers[qsizetype(i)]);
        if (!button || !shown(*targets[i]))
            continue;
        targets[i]->droppedItem = button;
        given.push_back({button, targets[i]});
        answered << button << targets[i];
    }
    bringOut(activity, answered);
    for (const auto& [button, target] : given) {
        shown(*button)->bringToFront();
        place(*shown(*button), *shown(*target));
    }
}

static display::Tween moveTo(display::DisplayObject& object, const display::DisplayObject& target,
                             double seconds)
{
    return {.target = &object, .seconds = seconds, .values = {{"x", target.x()}, {"y", target.y()}}};
}

static QList<display::Tween> renderAnswersToTargets(const Activity& activity, QStringList answers)
{
    const auto& targets = activity.dropTargets;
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

void placeAnswersOnTargets(const Activity& activity, const QStringList& answers)
{
    forEachAnsweredTarget(activity, answers,
                          [](display::DisplayObject& button, const display::DisplayObject& target) {
                              button.setPos(target.x(), target.y());
                          });
}

void moveAnswerToTarget(const Button& button, const Button& target)
{
    if (!shown(button) || !shown(target))
        return;
    shown(button)->bringToFront();
    display::Tween move = moveTo(*shown(button), *shown(target), 1);
    move.delay = 0.5;
    display::play(move);
}

// The widget has its answer since the page was built; but the press that brings it out may also set it up.
static void renderAnswerToWidget(const Activity& activity, const QStringList& answers)
{
    if (answers.size() > 1)
        Trace::log("FlexQuestionRenderer.renderAnswerToWidget() - ERROR: there are ", answers.size(),
                   " answers");
    else if (answers.size() == 1 && activity.layout.widgets.front()->externalAnswer)
        Trace::log("FlexQuestionRenderer.renderAnswerToWidget() - ERROR: the answer for the ",
                   activity.layout.widgets.front()->type, " is external");
    const model::Widget* item = activity.answeringWidget();
    auto* widget = item ? shownAs<IWidget>(*item) : nullptr;
    if (widget && bringOut(activity, {item}))
        widget->setUserAnswer(answers.join(','));
}

// Only what is marked gets the answers: boxes beside targets, or beside a widget that answers, stay empty.
QList<display::Tween> showGivenAnswers(const Activity& activity, const QStringList& answers)
{
    if (activity.answeringWidget()) {
        renderAnswerToWidget(activity, answers);
        return {};
    }
    if (!activity.dropTargets.empty())
        return renderAnswersToTargets(activity, answers);

    const bool hasBoxes = !activity.inputs.empty();
    const bool hasButtons = !activity.layout.buttons.empty();
    if (hasBoxes && (!hasButtons || (activity.joinsInputs() && answers.size() == 1))) {
        retrace(activity, answers);
        renderAnswersToInputs(activity, answers);
        return {};
    }
    const Button* choice = hasBoxes     ? choiceByValue(activity, answers)
                           : hasButtons ? choiceOf(activity, answers)
                                        : nullptr;
    retrace(activity, answers, choice);
    fillInOrder(activity, answers);
    select(choice);
    if (hasBoxes || hasButtons)
        return {};
    if (!activity.layout.widgets.empty())
        renderAnswerToWidget(activity, answers);
    else if (!activity.showAnswers)
        Trace::log("FlexQuestionRenderer.renderAnswers() - ERROR: the activity specification contains no "
                   "show_answers keyword and no text inputs, drop targets or buttons!");
    return {};
}

} // namespace render
