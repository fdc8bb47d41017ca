#include "model/page/Activity.h"

#include "model/language/QuestionState.h"
#include "model/language/Trace.h"

using namespace Qt::StringLiterals;

namespace model {

QString Score::userAnswersAsString() const
{
    QStringList answers;
    while (userAnswers.contains(static_cast<int>(answers.size())))
        answers << userAnswers[static_cast<int>(answers.size())];
    return answers.join(u',');
}

Activity::Activity(QuestionState& question, ActivityLevel& ownLevel)
    : layout(question, u"Activity"_s)
    , level(ownLevel)
    , m_question(question)
{
}

QString Activity::valueOfChoice(const QString& choice) const
{
    return m_question.resolver.valueOfChoice(choice);
}

bool Activity::hasUnsubmittableWidgets() const
{
    return std::any_of(layout.widgets.begin(), layout.widgets.end(), [](const Widget* item) {
        return item->displayObject && !item->displayObject->okToSubmit();
    });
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
            if (box && input->displayObject.get() == box)
                return input;
        }
    }
    Trace::log("Activity.findInput() - the specified CustomInput object is in neither activity.inputs nor "
               "activity.workingInputs");
    return nullptr;
}

std::optional<QStringList> Activity::answersFromDropTargets() const
{
    QStringList answers;
    for (const Button* target : layout.buttons) {
        if (!target->isAction("drop"))
            continue;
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
}

} // namespace model
