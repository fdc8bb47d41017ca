/*
 * Builds the page of the model's current question, passes keys to its answer box and hands the
 * marked answer on. renderActivity() comes first, as it makes the parser and the renderer that the
 * other methods use. m_isOpen is the gate between them: it opens when a live page is complete and
 * closes when mark() succeeds, so an answer is submitted once. ViewerController listens to the
 * signals and sets the panel state that submit() and next() check.
 */
#include "player/SpecificationController.h"

#include "app/util/ReadText.h"
#include "platform/display/SharedClock.h"
#include "player/components/KeypadEvent.h"
#include "player/getLocalText.h"
#include "render/components/CustomInput.h"
#include "render/renderers/ItemDisplay.h"

namespace player {

SpecificationController::SpecificationController(ActivityModel& activityModel)
    : m_model(activityModel)
{
}

// Null also after clear(), and when the renderer found no page for the question.
model::Activity* SpecificationController::activity() const
{
    return m_renderer && m_renderer->hasPage() ? &m_renderer->activity() : nullptr;
}

// The page that is made for the question's own type; most activities have only the first.
static int subtypeOf(const model::ActivitySpec& specification, const model::ActivityData& question)
{
    return specification.isValidLevelAndSubtype(question.level, question.subtype) ? question.subtype : 1;
}

// An attempt draws the same for a question each time: the summary has the choices that the student saw. A
// question that comes again in it has another number, and other choices.
static values::Random chanceOf(const ActivityModel& attempt)
{
    const QString number = QString::number(attempt.questionCount);
    quint64 seed = 0;
    // The text "AB" gives 65 * 31 + 66 = 2081. A long text overflows, which for an unsigned number
    // just wraps round, so equal texts still give equal seeds.
    for (const QChar character : attempt.firstQuestion + attempt.currentActivityData->guid + ' ' + number)
        seed = seed * 31 + character.unicode();
    return values::Random(seed);
}

bool SpecificationController::renderActivity(display::Group& questionArea, const QString& answers)
{
    m_isOpen = false;
    m_renderer.reset();
    // The stored answer shares this data object, and the summary renders it again, so its answers
    // are restored before each page is built.
    m_model.currentActivityData->restoreAnswersLocal();
    m_random = chanceOf(m_model);
    m_parser = std::make_shared<model::Parser>(m_model.currentActivityData, display::clock(), m_random);
    const auto& specification = m_parser->parse(m_model.activityInfo.activityId, m_model.specification);
    const int level = m_model.currentActivityData->level;
    m_renderer = std::make_unique<render::FlexQuestionRenderer>(
        m_parser, level, subtypeOf(specification, *m_model.currentActivityData), m_model.assets,
        m_model.isOffline);
    m_renderer->setReader([](const QString& text) { app::ReadText::Instance().play(text); });
    if (!m_renderer->hasPage())
        return false;
    if (m_model.currentMode == ActivityModeEnum::RESULT) {
        // Empty answers keep their place: "3,,5" gives three parts. m_isOpen stays false, so keys
        // and submit() do nothing here.
        m_renderer->renderAnswersIntoParent(answers.split(','), questionArea);
        return true;
    }
    m_renderer->renderActivityInto(questionArea);
    m_model.setPronumerals(activity()->level.pronumerals);
    m_model.setShowKeypad(!activity()->inputs.empty() || !activity()->workingInputs.empty());
    m_isOpen = true;
    return true;
}

void SpecificationController::onKeyPress(const QString& key)
{
    const model::Input* input = m_isOpen ? activity()->currentInput : nullptr;
    if (auto* box = input ? render::shownAs<render::CustomInput>(*input) : nullptr)
        pressInto(*box, key);
}

void SpecificationController::pressInto(render::CustomInput& box, const QString& key)
{
    QString text = box.text();
    if (key == KeypadEvent::KEY_DELETE)
        text.chop(1);
    else if (key == KeypadEvent::KEY_CLEAR)
        text.clear();
    else if (key == KeypadEvent::SYMBOL_POSSITIVENEGATIVE)
        text = text.contains('-') ? text.mid(1) : '-' + text;
    else if (key == KeypadEvent::CHAR_dot)
        text += text.contains('.') ? "" : ".";
    else if (text.size() < box.maxChars())
        text += getLocalText(key);
    box.setText(text);
    // A full box passes the focus on only while an answer is still missing; otherwise the student
    // stays in it.
    if (text.size() == box.maxChars() && !activity()->checkAnswers())
        m_renderer->setFocusToNextInput();
}

void SpecificationController::submit()
{
    if (!m_isOpen || m_model.currentState() != PanelState::Submit)
        return;
    // A value means that the answer is complete, not that it is right.
    const bool isComplete = activity()->checkAnswers().has_value();
    if (isComplete && !activity()->hasUnsubmittableWidgets() && mark())
        return;
    m_renderer->setFocusToNextInput();
    emit answerMissing();
}

// Needs a page on the screen, since activity() is dereferenced before anything is checked.
bool SpecificationController::mark()
{
    model::Activity& page = *activity();
    const auto score = page.checkAnswers();
    if (!m_isOpen || !score)
        return false;
    // Closed before the page reacts, so that nothing set off below can enter or submit a second
    // answer.
    m_isOpen = false;
    m_parser->data->givenAnswer = page.givenAnswer(*score);
    page.executeSubmission();
    page.hideAudioButtons();
    m_renderer->mark(m_parser->data->answersLocal, score);
    if (page.currentInput && render::shown(*page.currentInput))
        render::shown(*page.currentInput)->clearGlow();
    // Comes last, when the page is already marked, because the viewer's slot moves the panel on to
    // Next.
    emit submitted(score->userAnswersAsString(), score->correct());
    return true;
}

void SpecificationController::next()
{
    if (m_model.currentState() == PanelState::Next)
        emit nextWanted();
}

} // namespace player
