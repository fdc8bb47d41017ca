#pragma once

#include "QuestionSession.h"
#include "player/components/Keypad.h"

// The screen of the page viewer: the page of a question, beside it the keypad and what to do next, above it
// the choice of activity, level and question.
class ViewerScreen : public display::Group
{
    Q_OBJECT

public:
    explicit ViewerScreen(QList<SampleActivity> activities);

    QuestionSession& session() { return m_session; }

    void showQuestion(int activity, int question);

private:
    const SampleActivity& activity() const { return m_activities[m_activity]; }
    void step(int questions);
    void update();
    void makeHeader();
    void pressKey(int key);
    controls::Button& makeButton(display::Group& parent, const QString& label, const QRectF& place,
                                 std::function<void()> tapped, const QString& style = {});

    QList<SampleActivity> m_activities;
    int m_activity = 0;
    int m_question = 0;
    QuestionSession m_session;
    player::Keypad m_keypad;
    controls::Label* m_activityName;
    controls::Label* m_questionName;
    display::Group* m_levels;
    controls::Label* m_message;
    controls::Button* m_results;
    controls::Button* m_support;
};
