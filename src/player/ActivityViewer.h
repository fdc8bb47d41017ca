#pragma once

#include "player/ActivityScreen.h"
#include "player/ResultScreen.h"
#include "player/components/DisplayContainer.h"
#include "player/components/MessagePanel.h"

namespace player {

// The whole area of the player: a header with the ways out, and below it the questions or the summary.
class ActivityViewer : public controls::BorderBox
{
    Q_OBJECT

public:
    // What holds for the signed-in student at the moment in which work is opened.
    struct Settings
    {
        std::shared_ptr<preferences::IUserPreferences> userPreferences = {};
        QVariantList maxQuestionsRules = {};
        QColor backgroundColor = QColor(0x5B, 0xBB, 0xBB);
        QColor contrastColor = QColor(0x99, 0xCC, 0x99);
        bool isOffline = false;
    };

    explicit ActivityViewer(const Surroundings& surroundings);

    void initialise(const Settings& settings);
    // The attempt begins a moment later, when the screen has changed.
    void startActivity(const ActivityInfoModel& activity);
    void startTest(const TestInfoModel& test);

    // The device's back key: true when the student has left the player by it.
    bool hardwareBackBtn();
    // Another working mode: what is on the screen begins anew.
    void refreshActivityView(bool isOffline);
    // Ends everything that still runs, without a word to others.
    void closeActivity();

    ViewerController& viewer() { return m_viewer; }

private:
    void placeParts(QSizeF size);
    enum class State { Disabled, Activity, Result };

    void open(const UserTaskInfoModel& work);
    void enter(State state);
    void showSummary() { enter(State::Result); }
    // A message of the program leads back to the course, so nothing may lie over that or begin again.
    void packageRemoved(const QString&) { end(); }
    void back();
    void end();
    void leave();
    void tryAgain();
    void toggleInformation();
    void giveUp(const QString& text);
    void showMessage(const QString& text, std::function<void()> closed = {});

    ViewerController m_viewer;
    ActivityModel& m_model;
    std::shared_ptr<preferences::IUserPreferences> m_userPreferences;
    State m_state = State::Disabled;
    values::Timer m_openDelay;

    controls::BorderBox m_header;
    controls::Button m_backBtn;
    controls::Label m_activityTitle;
    controls::Button m_tryAgainBtn;
    ActivityScreen m_activityScreen;
    ResultScreen m_resultViewer;
    DisplayContainer m_information; // in QA builds
    MessagePanel m_message;
};

} // namespace player
