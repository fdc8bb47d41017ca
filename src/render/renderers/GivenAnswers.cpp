#include "render/renderers/GivenAnswers.h"

#include "model/language/Trace.h"
#include "platform/values/Numbers.h"
#include "platform/values/Pattern.h"
#include "render/components/CustomInput.h"
#include "render/components/SkinnableButton.h"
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

// What a button stands for.
static QString valueOf(const Button& button)
{
    if (button.hasParameter("value"_name))
        return button.parameter("value"_name);
    const auto* face = shownAs<SkinnableButton>(button);
    return face ? face->text() : QString();
}

static bool isOnButton(const Activity& activity, qsizetype position, const QString& answer)
{
    return std::ranges::any_of(activity.layout.buttons, [&](const Button* button) {
        const bool isForPosition =
            button->isAction("drag") || button->isAction("click") || positionOf(*button, 0) == position;
        return isForPosition && valueOf(*button).compare(answer, Qt::CaseInsensitive) == 0;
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

static void select(const Button& button)
{
    if (button.displayObject)
        button.displayObject->setProperty("styleName", QString(".selectedButton"));
}

static bool isSeen(const display::DisplayObject& object)
{
    return object.isVisible() && object.alpha() > 0;
}

// The hidden groups in which an object stands.
static QList<display::DisplayObject*> hiddenGroupsOf(const Activity& activity,
                                                     const display::DisplayObject& object)
{
    QList<display::DisplayObject*> hidden;
    for (const model::BaseGroup* group : activity.layout.groups) {
        if (display::DisplayObject* box = shown(*group); box && box->contains(object) && !isSeen(*box))
            hidden << box;
    }
    return hidden;
}

static bool isInSight(const Activity& activity, const display::DisplayObject& object)
{
    return isSeen(object) && hiddenGroupsOf(activity, object).isEmpty();
}

// Whether the object hides some of a text or an answer box: of a group, of one that it shows. Pictures and
// rectangles can be the ground for both.
static bool covers(const display::DisplayObject& object, const display::DisplayObject& other)
{
    if (typeid(other) == typeid(display::Group))
        return std::ranges::any_of(other.children(), [&](const display::DisplayObject* child) {
            return isSeen(*child) && covers(object, *child);
        });
    const bool isWritten = dynamic_cast<const PageText*>(&other) || dynamic_cast<const CustomInput*>(&other);
    // Labels are larger than what they say, and boxes may share a border.
    const QRectF room = other.contentBounds();
    const QRectF common = object.boundsIn(other) & room;
    return isWritten && common.width() * common.height() > 0.2 * room.width() * room.height();
}

// Whether an answer box in sight, or what can be chosen in another group, stands where the hidden object
// would appear: steps of a question take each other's place.
static bool isPlaceTaken(const Activity& activity, const display::DisplayObject& hidden)
{
    const auto takesPlace = [&](const DisplayItem* item) {
        const display::DisplayObject* object = shown(*item);
        return object && isInSight(activity, *object) && covers(*object, hidden);
    };
    const auto isOfOtherGroup = [&](const Button* button) {
        const display::DisplayObject* object = shown(*button);
        const bool stays = !button->isAction("click") && !button->usedAsAnswer; // not on a target
        return object && stays && !button->parentName.isEmpty() && !object->container()->contains(hidden);
    };
    return std::ranges::any_of(activity.inputs, takesPlace) ||
           std::ranges::any_of(activity.layout.buttons, [&](const Button* button) {
               return isOfOtherGroup(button) && takesPlace(button);
           });
}

// An unseen answer button without a text marks a part of a picture, unless it has one of its own.
static bool isPartOfPicture(const DisplayItem& item)
{
    const auto isBlank = [](const model::ButtonLabel& label) { return label.text.isEmpty(); };
    const auto* button = dynamic_cast<const Button*>(&item);
    return button && button->isAction("answer") && !button->hasParameter("css"_name) &&
           shown(item)->alpha() == 0 && std::ranges::all_of(button->labels, isBlank);
}

enum class Step { OneOfSeveral, Only };

// What was given was seen, though a button may have brought it out, alone or with its group. Of several steps
// in one place the first is shown.
static void bringOut(const Activity& activity, const DisplayItem& given, Step step = Step::OneOfSeveral)
{
    display::DisplayObject* object = shown(given);
    if (!object)
        return;
    QList<display::DisplayObject*> hidden = hiddenGroupsOf(activity, *object);
    if (!isSeen(*object) && !isPartOfPicture(given))
        hidden << object;
    const auto isTaken = [&](const display::DisplayObject* each) { return isPlaceTaken(activity, *each); };
    if (step == Step::OneOfSeveral && std::ranges::any_of(hidden, isTaken))
        return;
    for (display::DisplayObject* each : hidden) {
        each->show();
        if (each->alpha() == 0)
            each->setAlpha(1);
    }
}

// The first button whose value is the answer at its place, or else the first that is worth it: a right 3+4
// was stored as 7, and earlier releases kept the answers of an interrupted attempt in lower case.
static bool selectByValue(const Activity& activity, const QStringList& answers)
{
    const auto selectWhere = [&](auto valueOf, Qt::CaseSensitivity letterCase) {
        for (const Button* button : activity.layout.buttons) {
            const QString answer = answers.value(positionOf(*button, 0));
            if (button->hasParameter("value"_name) && !answer.isNull() &&
                valueOf(button->parameter("value"_name)).compare(answer, letterCase) == 0) {
                select(*button);
                bringOut(activity, *button, activity.inputs.empty() ? Step::Only : Step::OneOfSeveral);
                return true;
            }
        }
        return false;
    };
    return selectWhere(std::identity(), Qt::CaseSensitive) ||
           selectWhere([&](const QString& value) { return activity.valueOfChoice(value); },
                       Qt::CaseInsensitive);
}

static void renderAnswerAsButtonChoice(const Activity& activity, const QStringList& answers)
{
    const auto& buttons = activity.layout.buttons;
    if (answers.size() != 1) {
        Trace::log("FlexQuestionRenderer.renderAnswerAsButtonChoice() - ERROR: there are ", answers.size(),
                   " answers");
        return;
    }
    if (selectByValue(activity, answers))
        return;
    if (std::ranges::any_of(buttons,
                            [](const Button* button) { return button->hasParameter("value"_name); })) {
        Trace::log(
            "FlexQuestionRenderer.renderAnswerAsButtonChoice() - the buttons have values, but none is ",
            answers[0]);
        return;
    }
    // Without values, the answer is the number of a button.
    const double number = numbers::fromText(answers[0]);
    if (number < 1 || number > double(buttons.size()) || number != std::floor(number)) {
        Trace::log("FlexQuestionRenderer.renderAnswerAsButtonChoice() - answers[0] = ", answers[0], " of ",
                   qint64(buttons.size()), " buttons");
        return;
    }
    // Where a widget or the file shows the answer itself, a number can be a count, and the buttons those that
    // count.
    const bool isShown = activity.showAnswers || (activity.widget && !activity.widget->externalAnswer);
    const Button& button = *buttons[size_t(number) - 1];
    if (!isShown || button.isAction("answer"))
        select(button);
}

static Button* dragSourceButtonWithValue(const Activity& activity, const QString& value)
{
    for (Button* button : activity.layout.buttons) {
        if (!button->isAction("drag") || button->usedAsAnswer || !shown(*button))
            continue;
        if (valueOf(*button).compare(value, Qt::CaseInsensitive) == 0) {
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
        display::DisplayObject* target = shown(*targets[i]);
        if (!button || !target)
            continue;
        targets[i]->droppedItem = button;
        // A card leaves its place for a target in sight.
        bringOut(activity, *button, isInSight(activity, *target) ? Step::Only : Step::OneOfSeveral);
        shown(*button)->bringToFront();
        place(*shown(*button), *target);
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

// The widget has its answer since the page was built.
static void renderAnswerToWidget(const Activity& activity, const QStringList& answers)
{
    if (answers.size() > 1)
        Trace::log("FlexQuestionRenderer.renderAnswerToWidget() - ERROR: there are ", answers.size(),
                   " answers");
    else if (answers.size() == 1 && activity.layout.widgets.front()->externalAnswer)
        Trace::log("FlexQuestionRenderer.renderAnswerToWidget() - ERROR: the answer for the ",
                   activity.layout.widgets.front()->type, " is external");
}

QList<display::Tween> showGivenAnswers(const Activity& activity, const QStringList& answers)
{
    QList<display::Tween> moves;
    const bool hasButtons = !activity.layout.buttons.empty();
    // A box without a default had to be filled.
    for (const model::Input* input : activity.inputs) {
        if (!input->hasParameter("default"_name))
            bringOut(activity, *input);
    }
    if (!activity.inputs.empty() && (!hasButtons || (activity.joinsInputs() && answers.size() == 1))) {
        renderAnswersToInputs(activity, answers);
    } else if (!activity.inputs.empty()) {
        fillInOrder(activity, answers);
        selectByValue(activity, answers);
    } else if (!activity.dropTargets.empty()) {
        moves = renderAnswersToTargets(activity, answers);
    } else if (hasButtons) {
        renderAnswerAsButtonChoice(activity, answers);
    } else if (!activity.layout.widgets.empty()) {
        renderAnswerToWidget(activity, answers);
    } else if (!activity.showAnswers) {
        Trace::log("FlexQuestionRenderer.renderAnswers() - ERROR: the activity specification contains no "
                   "show_answers "
                   "keyword and no text inputs, drop targets or buttons!");
    }
    return moves;
}

} // namespace render
