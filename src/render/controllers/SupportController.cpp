#include "render/controllers/SupportController.h"

#include "model/actions/DisplayActions.h"
#include "model/language/Trace.h"

namespace render {

constexpr double panelWidth = 750;
constexpr double buttonSize = 38;
constexpr double nextX = panelWidth - buttonSize - 10;

// A pause has nothing to show: a tap that led there would do nothing.
static std::vector<model::SupportStep*> withoutPauses(std::vector<model::SupportStep*> steps)
{
    std::erase_if(steps, [](const model::SupportStep* step) { return step->pauseMilliseconds > 0; });
    return steps;
}

SupportController::SupportController(model::Parser& parser, const model::Support& support,
                                     Qt::LayoutDirection direction)
    : m_parser(parser)
    , m_steps(withoutPauses(support.steps))
    , m_speechButton(makeButton(".Audio", 10, &SupportController::speak))
    , m_nextButton(
          makeButton(direction == Qt::RightToLeft ? ".back" : ".next", nextX, &SupportController::next))
    , m_backButton(makeButton(direction == Qt::RightToLeft ? ".next" : ".back", nextX - buttonSize - 8,
                              &SupportController::back))
{
    setStyleName(".speechPanel");
    setStyle("borderVisible", false);
    setPos(26, 578);
    setSize(panelWidth, 65);
    addAt(m_speech, 1);
    m_speech.setPos(10 + buttonSize + 10, 2);
    m_speech.setSize(nextX - buttonSize - 8 - m_speech.x() - 10, 65);
    m_speech.setStyle("fontSize", 28);
    m_speech.setStyle("verticalAlign", "middle");
}

SkinnableButton& SupportController::makeButton(const QString& style, double x,
                                               void (SupportController::*action)())
{
    auto& button = make<SkinnableButton>(style);
    button.setPos(x, 13);
    button.setSize(buttonSize, buttonSize);
    connect(&button, &DisplayObject::tapped, this, action);
    return button;
}

void SupportController::start()
{
    m_stepIndex = 0;
    if (!m_steps.empty())
        executeStep();
    updateButtons();
}

void SupportController::next()
{
    if (!hasNext())
        return;
    ++m_stepIndex;
    executeStep();
    updateButtons();
}

void SupportController::back()
{
    if (m_stepIndex == 0)
        return;
    undoStep();
    --m_stepIndex;
    updateButtons();
}

// What still moves from the step before ends first, so that undoing brings back a page that stood still.
void SupportController::executeStep()
{
    finishMoves();
    model::SupportStep& step = *m_steps[m_stepIndex];
    m_parser.currentSupportStep = &step;
    step.previousSpeech = speechText();
    step.undoStack.clear();
    // Lines of a block may add items to their step, for this time only.
    const size_t ownItems = step.items.size();
    for (size_t i = 0; i < step.items.size(); ++i) {
        const auto item = step.items[i];
        if (const auto* speech = dynamic_cast<const model::SpeechAction*>(item.get())) {
            setSpeechText(speech->text);
            continue;
        }
        // Blocks enter what they do into the step themselves.
        if (!item->onlyLeadsToActions())
            step.undoStack.push_back(item);
        item->execute();
    }
    step.items.resize(ownItems);
}

// The last action first, since each left the page as the next one found it.
void SupportController::undoStep()
{
    finishMoves();
    model::SupportStep& step = *m_steps[m_stepIndex];
    for (auto action = step.undoStack.rbegin(); action != step.undoStack.rend(); ++action)
        (*action)->undo();
    setSpeechText(step.previousSpeech);
}

void SupportController::finishMoves()
{
    if (m_parser.services)
        m_parser.services->finish();
}

void SupportController::setSpeechText(const QString& text)
{
    m_speech.setHtml(text);
}

void SupportController::speak()
{
    if (m_parser.services)
        m_parser.services->readAloud(m_speech.plainText());
}

void SupportController::updateButtons()
{
    m_speechButton.setVisible(!speechText().isEmpty());
    m_nextButton.setVisible(hasNext());
    m_backButton.setVisible(m_stepIndex > 0);
}

} // namespace render
