#pragma once

#include "player/ActivitySpecificationViewer.h"
#include "player/Surroundings.h"
#include "player/ane/AirVideo/AirVideo.h"
#include "player/videos/VideoClickViewService.h"

namespace player {

// Shows support videos in the question panel, in the place of the question.
class VideoController : public QObject
{
    Q_OBJECT

public:
    VideoController(ActivityModel& activityModel, const VideoModel& videoModel,
                    const Surroundings& surroundings);

    // One video of the level. The panel waits until it can be played.
    void renderVideoSupportScreen(ActivitySpecificationViewer& panel, int level);
    // Ends the video with its sound, or the waiting for it, and gives the question back.
    void hide();

signals:
    void failed();

private:
    void play(const QUrl& stream, int level);

    ActivityModel& m_model;
    const VideoModel& m_videos;
    VideoClickViewService m_service;
    AirVideo m_film;
    QPointer<ActivitySpecificationViewer> m_panel;
};

} // namespace player
