#pragma once

#include "model/page/ActivityData.h"
#include "model/page/PageLayout.h"

namespace model {

struct ActivityLevel;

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
    // What gives just this answer when it is pressed, or else what is worth it: a right 3+4 was stored as 7,
    // and earlier releases kept the answers of an interrupted attempt in lower case.
    std::vector<const Pressable*> choicesFor(int position, const QString& answer) const;
    // Whether all answer boxes together hold one answer, as the digits of a sum do.
    bool joinsInputs() const;
    bool hasUnsubmittableWidgets() const;
    // Whether the file has a way of its own to show given answers; many only add an explanation, or nothing.
    bool showsAnswersItself() const;
    // By the student. What was pressed is kept, for the results page to do the same again.
    void press(Pressable& item);
    // Does what was done on an earlier page once more, without the time that it took.
    void pressAgain(const std::vector<Press>& presses) const;
    // What was done on the page, to be kept with its score.
    GivenAnswer givenAnswer(const Score& score) const;
    void executeInitialisation();
    void executeSubmission() { executeAll(submission); }
    void hideAudioButtons();
    // The item of an answer box; none when it is no box of this page.
    Input* findInput(const DrawnObject* box) const;
    // What lies on the drop targets; none while one is empty.
    std::optional<QStringList> answersFromDropTargets() const;
    void forgetDisplay();

private:
    Press pressOn(int place) const;
    std::vector<Input*> drawnBoxes() const;

    QuestionState& m_question;
    std::vector<Press> m_presses;
    bool m_initialising = false;
};

} // namespace model
