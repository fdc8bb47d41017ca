#pragma once

#include "SampleActivity.h"
#include "player/ActivitySpecificationViewer.h"
#include "render/controllers/SupportController.h"

// Shows single questions on the player's panel, without an attempt: live, marked, again with their answer,
// and their support page.
class QuestionSession : public QObject
{
    Q_OBJECT

public:
    enum class State { Loading, Live, Right, Wrong, Results, Support, NoPage };

    QuestionSession();

    player::ActivityModel& model() { return m_model; }
    player::ActivitySpecificationViewer& panel() { return m_panel; }

    // Shows the live page as soon as the question's pictures are there.
    void start(const SampleActivity& activity, const model::ActivityData& question);
    State state() const { return m_state; }
    // The types of widgets that the page asks for and this program lacks.
    QStringList missingWidgets() const;

    void showResults();
    bool hasSupport() const;
    // The support page at its first step; leaveSupport() goes back to the question.
    render::SupportController& showSupport();
    void leaveSupport();
    // Answers by itself, for contact sheets; false where it doesn't know how.
    bool answer(bool correctly);

signals:
    void changed();
    void answerMissing();
    void nextWanted();

private:
    void show(player::ActivityModeEnum mode);
    void setState(State state);
    model::Activity& activity() const { return *m_specification.activity(); }
    void setWidget(bool correctly);
    void pressFor(const QStringList& answers);
    void fillBoxes(bool correctly);
    void choose(bool correctly);
    void tapPictures(int amount);
    void tapCard(const QString& answer);
    int subtype() const;

    player::ActivityModel m_model;
    player::VideoModel m_videos;
    player::SpecificationController m_specification;
    player::ActivitySpecificationViewer m_panel;
    model::ActivityData m_question;
    QString m_stored; // the answer as the results store would keep it
    State m_state = State::NoPage;
    State m_stateBeforeSupport = State::NoPage;
    values::Random m_random{1}; // the same pictures each time
    std::shared_ptr<model::Parser> m_supportParser;
    std::unique_ptr<render::FlexQuestionRenderer> m_support;
};
