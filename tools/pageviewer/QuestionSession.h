#pragma once

#include "SampleActivity.h"
#include "platform/values/Random.h"
#include "render/renderers/FlexQuestionRenderer.h"

// Drives the page of one question as the player does: live, marked, and shown again with its answer.
class QuestionSession : public QObject
{
    Q_OBJECT

public:
    enum class State { Loading, Live, Right, Wrong, Results, NoPage };

    // Shows its pages in the container.
    explicit QuestionSession(display::Group& page);

    // Shows the live page as soon as the question's pictures are there.
    void start(const SampleActivity& activity, const model::ActivityData& question);
    State state() const { return m_state; }
    bool hasAnswerBoxes() const;
    // The types of widgets that the page asks for and this program lacks.
    QStringList missingWidgets() const;
    // Whether the current answer box takes a decimal point.
    bool takesDecimals() const;

    // "0" to "9", a letter, "dot", "-", "DELETE" or "CLEAR" for the current answer box.
    void press(const QString& key);
    // False while the answer is incomplete; the next empty box is the current one then.
    bool submit();
    void showResults();
    // Answers by itself, for contact sheets; false where it doesn't know how.
    bool answer(bool correctly);

signals:
    void changed();

private:
    void makeRenderer();
    void showLivePage();
    // False while the answer is incomplete.
    bool mark();
    void setWidget(bool correctly);
    void fillBoxes(bool correctly);
    void choose(bool correctly);
    void tapPictures(int amount);

    display::Group& m_page;
    values::Random m_random;
    const SampleActivity* m_activity = nullptr;
    model::ActivityData m_question;
    std::shared_ptr<render::ActivityAssets> m_assets;
    std::shared_ptr<model::Parser> m_parser;
    std::unique_ptr<render::FlexQuestionRenderer> m_renderer;
    QString m_stored; // the answer as the results store would keep it
    State m_state = State::NoPage;
};
