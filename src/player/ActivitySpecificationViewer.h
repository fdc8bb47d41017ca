#pragma once

#include "platform/controls/BorderBox.h"
#include "platform/controls/Button.h"
#include "platform/controls/Spinner.h"
#include "player/SpecificationController.h"
#include "player/components/HtmlActivityView.h"
#include "player/videos/VideoModel.h"

namespace player {

// The question panel: one question at a time, or a support video in its place. What it shows follows the
// state of the attempt model, which every part of the player may set; only the panel on the screen acts.
class ActivitySpecificationViewer : public controls::BorderBox
{
    Q_OBJECT

public:
    // The size that question pages are made for.
    static constexpr QSizeF PAGE{800, 650};

    ActivitySpecificationViewer(ActivityModel& activityModel, const VideoModel& videoModel,
                                SpecificationController& specification);

    // The question area: parent of the rendered page.
    display::Group& activityContent() { return m_activityContent; }
    // Where support videos lie.
    display::Group& supportContent() { return m_supportContent; }
    // Submits or goes on; whoever holds the panel finds a place for it.
    controls::Button& submitBtn() { return m_submitBtn; }

    bool renderActivity(const QString& answers = {});
    // A question that is a web page.
    void renderHtmlActivity(std::unique_ptr<HtmlActivityView> question);
    void closeHtmlActivity();
    // After the panel has moved.
    void repositionStageView();
    // Empty again, for the next question or for leaving.
    void removePreview();

    // A key code of the keypad.
    void onKeyPress(const QString& code);

signals:
    // By a touch of the question or a key for it.
    void answerGoesOn();
    // Another answer box is the current one.
    void inputFocused(bool takesDecimals);
    // By the buttons for the level of support; of quick presses only the last one counts.
    void levelSwitched(int level);

private:
    void showState();
    void showContent();
    void showLevelButtons();
    void press(int key);
    void pressSubmit();
    void takeFocus(const model::Input& input);

    ActivityModel& m_model;
    const VideoModel& m_videos;
    SpecificationController& m_specification;
    display::Group m_activityContent;
    display::Group m_supportContent;
    std::unique_ptr<HtmlActivityView> m_htmlActivityView;
    display::Group m_levels; // the buttons for another level of support
    controls::Button m_submitBtn;
    controls::Spinner m_busyIndicator;
    int m_level = 1;
    values::Timer m_timer;
    values::Timer m_busyDelay;
    values::Timer m_doubleTap;
};

} // namespace player
