#pragma once

#include "player/videos/VideoController.h"

namespace player {

// The two buttons that open support videos for the question on a panel, and close them again: one for videos
// of the question's level, one for those that explain the concept. Each is there while there are such videos.
class SupportButtons : public display::Group
{
    Q_OBJECT

public:
    SupportButtons(ActivityModel& activityModel, const VideoModel& videoModel,
                   VideoController& videoController, ActivitySpecificationViewer& panel);

    // Whether a video is shown in place of the question.
    bool supportMode() const { return m_shown != Shown::Question; }
    // Back to the question; also forgets a video that was asked for.
    void close();

signals:
    void asked(int level);
    void changed();

private:
    enum class Shown { Question, Support, Concept };

    controls::Button& addButton(const QString& name, Shown video);
    void press(Shown video);
    void open();
    void setShown(Shown shown);
    void showButtons();

    ActivityModel& m_model;
    const VideoModel& m_videos;
    VideoController& m_controller;
    ActivitySpecificationViewer& m_panel;
    controls::Button* m_mxSupportButton;
    controls::Button* m_mxConceptVideoButton;
    Shown m_shown = Shown::Question;
    int m_level = 1; // of the video asked for
    values::Timer m_timer;
};

} // namespace player
