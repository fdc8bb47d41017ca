/*
 * Keeps the running state of one activity: it finds the choices that fit an answer, collects typed
 * and dropped answers, and records and replays presses. press() notes the place of an item and the
 * contents of the boxes before it clicks; givenAnswer() hands these records out with a score, and
 * pressAgain() plays them back. Items and boxes are known only by their place in a list, so the
 * order of pressables, inputs and working inputs must be the same when recording and replaying.
 */
#include "model/page/Activity.h"

#include "model/language/QuestionState.h"
#include "model/language/Trace.h"

using namespace Qt::StringLiterals;

namespace model {

QStringList Score::answersInOrder() const
{
    QStringList answers;
    // Stops at the first gap: with answers at 0, 1 and 3 only the first two are returned.
    while (userAnswers.contains(static_cast<int>(answers.size())))
        answers << userAnswers[static_cast<int>(answers.size())];
    return answers;
}

Activity::Activity(QuestionState& question, ActivityLevel& ownLevel)
    : layout(question, u"Activity"_s)
    , level(ownLevel)
    , m_question(question)
{
}

std::vector<const Pressable*> Activity::choicesFor(int position, const QString& answer) const
{
    // A choice that equals the answer letter by letter goes before those that are only worth the
    // same. The latter, compared without regard to case, count when there is no exact match.
    std::vector<const Pressable*> exact, worth;
    for (const PageLayout::Choice& choice : layout.choices()) {
        if (choice.position != position || choice.text.isNull() || answer.isNull())
            continue;
        if (choice.text == answer)
            exact.push_back(choice.item);
        else if (m_question.resolver.valueOfChoice(choice.text).compare(answer, Qt::CaseInsensitive) == 0)
            worth.push_back(choice.item);
    }
    return exact.empty() ? worth : exact;
}

bool Activity::hasUnsubmittableWidgets() const
{
    return std::any_of(layout.widgets.begin(), layout.widgets.end(), [](const Widget* item) {
        return item->displayObject && !item->displayObject->okToSubmit();
    });
}

bool Activity::showsAnswersItself() const
{
    // True as soon as one action does more than show or hide. An empty list of actions gives
    // false, since all_of() holds for it.
    return showAnswers && !std::ranges::all_of(showAnswers->actions,
                                               [](const auto& action) { return action->onlyShowsOrHides(); });
}

std::vector<Input*> Activity::drawnBoxes() const
{
    std::vector<Input*> boxes = inputs;
    boxes.insert(boxes.end(), workingInputs.begin(), workingInputs.end());
    // Boxes not drawn are left out, so callers may use displayObject without a test. Inputs stay
    // ahead of working inputs, which fixes the order of the typed texts.
    std::erase_if(boxes, [](const Input* box) { return !box->displayObject; });
    return boxes;
}

Press Activity::pressOn(int place) const
{
    Press press{place, {}, m_question.resolver.providedAnswers};
    for (const Input* box : drawnBoxes())
        press.typed << box->displayObject->property(u"text"_s).toText();
    return press;
}

// What the renderer adds, as buttons that read aloud, has no place.
void Activity::press(Pressable& item)
{
    const auto items = layout.pressables();
    const auto place = std::ranges::find(items, &item);
    // Recorded before the click, because the click may change the boxes and answers from which a
    // replay has to start.
    if (place != items.end())
        m_presses.push_back(pressOn(int(place - items.begin())));
    item.click();
}

void Activity::pressAgain(const std::vector<Press>& presses) const
{
    const auto items = layout.pressables();
    const auto boxes = drawnBoxes();
    for (const Press& press : presses) {
        m_question.finishMoves();
        m_question.resolver.providedAnswers = press.provided;
        // The answers and typed texts are put back before the click that may read them. If the
        // number of boxes differs, the surplus on either side is ignored.
        for (size_t i = 0; i < std::min(boxes.size(), size_t(press.typed.size())); ++i)
            boxes[i]->displayObject->setProperty(u"text"_s, press.typed[qsizetype(i)]);
        // The place -1 from givenAnswer() clicks nothing; such an entry only restores the answers
        // and texts.
        if (press.place >= 0 && size_t(press.place) < items.size())
            items[size_t(press.place)]->click();
    }
    m_question.finishMoves();
}

GivenAnswer Activity::givenAnswer(const Score& score) const
{
    GivenAnswer given{m_presses, score};
    // The last entry, without a click, keeps what stood in the boxes when the answer was given.
    given.presses.push_back(pressOn(-1));
    return given;
}

// The actions may ask to be run again, which must not happen from inside themselves.
void Activity::executeInitialisation()
{
    if (m_initialising) {
        Trace::log("ReinitialiseAction.execute() - ignored inside the initialisation itself");
        return;
    }
    m_initialising = true;
    executeAll(initialisation);
    m_initialising = false;
}

void Activity::hideAudioButtons()
{
    for (const auto& button : layout.audioButtons)
        button->setProperty(u"visible"_s, false);
}

Input* Activity::findInput(const DrawnObject* box) const
{
    for (const auto* boxes : {&inputs, &workingInputs}) {
        for (Input* input : *boxes) {
            // Without the test of box, null would match the first input that is not drawn.
            if (box && input->displayObject.get() == box)
                return input;
        }
    }
    Trace::log("Activity.findInput() - the specified CustomInput object is in neither activity.inputs nor "
               "activity.workingInputs");
    return nullptr;
}

// Gives the stored values in the order of the buttons, but only when each drop target holds a
// button; otherwise there is no result at all. Without drop targets the list is empty.
std::optional<QStringList> Activity::answersFromDropTargets() const
{
    QStringList answers;
    for (const Button* target : layout.buttons) {
        if (!target->isAction("drop"))
            continue;
        // The cast gives null both for an empty target and for an item of another kind; only the
        // latter is logged.
        const auto* dropped = dynamic_cast<const Button*>(target->droppedItem);
        if (!dropped) {
            if (target->droppedItem)
                Trace::log("Activity.answersFromDropTargets() - WARNING: I found the dropped item ",
                           target->droppedItem->toText(), "; only buttons are handled at present");
            return std::nullopt;
        }
        answers << dropped->storedValue();
    }
    return answers;
}

// Lets go of the drawn objects but keeps the inputs themselves. The recorded presses go too, so
// recording starts anew with the next display.
void Activity::forgetDisplay()
{
    layout.forgetDisplay();
    for (const auto* boxes : {&inputs, &workingInputs}) {
        for (Input* input : *boxes)
            input->displayObject.reset();
    }
    currentInput = nullptr;
    widget = nullptr;
    dropTargets.clear();
    m_presses.clear();
}

} // namespace model
