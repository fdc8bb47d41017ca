#pragma once

#include "model/language/Parser.h"
#include "platform/controls/BorderBox.h"
#include "platform/controls/RichText.h"
#include "render/components/SkinnableButton.h"

namespace render {

// The speech panel of a support page: goes through the steps of the support, one at a time, forth and back.
// Where people read from right to left, the two arrows change their looks, but not their places.
class SupportController : public controls::BorderBox
{
    Q_OBJECT

public:
    SupportController(model::Parser& parser, const model::Support& support, Qt::LayoutDirection direction);

    // Shows the first step.
    void start();
    void next();
    void back();
    bool hasNext() const { return m_stepIndex + 1 < m_steps.size(); }

    QString speechText() const { return m_speech.html(); }
    void setSpeechText(const QString& text);

private:
    SkinnableButton& makeButton(const QString& style, double x, void (SupportController::*action)());
    void executeStep();
    void undoStep();
    void finishMoves();
    void speak();
    void updateButtons();

    model::Parser& m_parser;
    const std::vector<model::SupportStep*> m_steps;
    size_t m_stepIndex = 0;
    controls::RichText m_speech;
    SkinnableButton& m_speechButton;
    SkinnableButton& m_nextButton;
    SkinnableButton& m_backButton;
};

} // namespace render
