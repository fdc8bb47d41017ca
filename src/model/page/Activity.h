#pragma once

#include "model/page/PageLayout.h"

namespace model {

struct ActivityLevel;

// The outcome of one check of a complete answer. Positions count from 0.
struct Score
{
    QMap<int, QString> userAnswers;
    QList<int> wrongAnswers;

    bool correct() const { return wrongAnswers.isEmpty(); }
    // The answers from position 0 up to the first gap, joined by commas.
    QString userAnswersAsString() const;
};

// The question page of one subtype: its items, its answer boxes, its actions, and how its answers are marked.
class Activity
{
public:
    Activity(QuestionState& question, ActivityLevel& level);

    PageLayout layout;
    std::vector<Input*> inputs;
    std::vector<Input*> workingInputs;
    QString initialFocus; // a name, "none", or null for the first answer box
    ActionList initialisation;
    ActionList submission;
    ShowAnswers* showAnswers = nullptr;
    QString answerSplitPattern; // null when the page has none
    bool joinInputsInReverse = false;
    bool submitCheck = true;
    QString concatenatedAnswers;
    ActivityLevel& level;

    // Set by the renderer and the player.
    Input* currentInput = nullptr;
    Widget* widget = nullptr;
    std::vector<Button*> dropTargets;

    // The widget that alone gives the answer, whatever else is on the page; null when another part does.
    const Widget* answeringWidget() const { return widget && !widget->externalAnswer ? widget : nullptr; }
    // The score, or none while the answer is incomplete.
    std::optional<Score> checkAnswers();
    // What a text that the student chose is worth, as 7 for 3+4; null when it has no value.
    QString valueOfChoice(const QString& choice) const;
    // Whether all answer boxes together hold one answer, as the digits of a sum do.
    bool joinsInputs() const;
    bool hasUnsubmittableWidgets() const;
    void executeInitialisation();
    void executeSubmission() { executeAll(submission); }
    void hideAudioButtons();
    // The item of an answer box; none when it is no box of this page.
    Input* findInput(const DrawnObject* box) const;
    // What lies on the drop targets; none while one is empty.
    std::optional<QStringList> answersFromDropTargets() const;
    void forgetDisplay();

private:
    QuestionState& m_question;
    bool m_initialising = false;
};

} // namespace model
