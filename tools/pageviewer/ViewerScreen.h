#pragma once

#include "QuestionSession.h"
#include "platform/controls/BorderBox.h"
#include "platform/controls/Button.h"

// The screen of the page viewer: the page of a question, beside it the keypad and what to do next, above it
// the choice of activity, level and question.
class ViewerScreen : public display::Group
{
    Q_OBJECT

public:
    explicit ViewerScreen(QList<SampleActivity> activities);

    QuestionSession& session() { return m_session; }
    // The part that a student's page takes up.
    display::Group& page() { return m_page; }

    void showQuestion(int activity, int question);
    // A key of the keyboard; false when it means nothing here.
    bool pressKey(int key, const QString& text);

private:
    const SampleActivity& activity() const { return m_activities[m_activity]; }
    void step(int questions);
    void goOn();
    void update();
    void makeHeader();
    void makeKeypad();
    controls::Button& makeButton(display::Group& parent, const QString& label, const QRectF& place,
                                 std::function<void()> tapped, const QString& style = {});

    QList<SampleActivity> m_activities;
    int m_activity = 0;
    int m_question = 0;
    display::Group m_page;
    QuestionSession m_session;
    controls::Label* m_activityName;
    controls::Label* m_questionName;
    display::Group* m_levels;
    controls::BorderBox* m_keypad;
    controls::Button* m_point;
    controls::Label* m_message;
    controls::Button* m_next;
    controls::Button* m_results;
};
