/*
 * Plays a support video in a question panel: it picks a video for the level, asks the service for
 * its stream and places the film over the panel's support area. The model enters support mode at
 * the start and leaves it in hide, so after failed is emitted it still takes a call of hide to
 * bring the question back.
 */
#include "player/videos/VideoController.h"

namespace player {

static constexpr double MARGIN = 16;

VideoController::VideoController(ActivityModel& activityModel, const VideoModel& videoModel,
                                 const Surroundings& surroundings)
    : m_model(activityModel)
    , m_videos(videoModel)
    , m_service(surroundings.network, surroundings.config)
    , m_film(surroundings.browser)
{
    connect(&m_film, &AirVideo::failed, this, &VideoController::failed);
}

void VideoController::renderVideoSupportScreen(ActivitySpecificationViewer& panel, int level)
{
    m_film.hidePlayer();
    m_panel = &panel;
    m_model.enterSupport(ActivityModeEnum::VIDEO_SUPPORT);
    m_model.setCurrentState(PanelState::Disabled);
    const auto id = m_videos.videoFor(level);
    if (!id) {
        emit failed();
        return;
    }
    m_service.getVideoLink(*id, [this, level](const Result<VideoDescription>& video) {
        const auto stream = video.and_then([](const VideoDescription& found) { return found.stream(); });
        // The panel may be destroyed during the wait; the QPointer is then null.
        if (stream && m_panel)
            play(*stream, level);
        else
            emit failed();
    });
}

void VideoController::play(const QUrl& stream, int level)
{
    const bool hasOtherLevels = !m_videos.videos(2).isEmpty() || !m_videos.videos(3).isEmpty();
    const bool isAdaptive = hasOtherLevels && level != VideoModel::CONCEPTUAL;
    m_model.setCurrentState(isAdaptive ? PanelState::SupportAdaptive : PanelState::SupportVideoNonAdaptive);
    m_film.loadVideo(stream);
    // The buttons for other levels stand below the film.
    const display::DisplayObject& place = m_panel->supportContent();
    // With bounds of 400 by 300 the film gets 368 by 268, or 368 by 192 above the buttons.
    const QRectF film = place.contentBounds().adjusted(MARGIN, MARGIN, -MARGIN, isAdaptive ? -92 : -MARGIN);
    m_film.showPlayer(place.globalTransform().mapRect(film));
}

void VideoController::hide()
{
    // Cancelled first, so that no late answer starts a film after the question is back.
    m_service.cancel();
    m_film.hidePlayer();
    m_model.leaveSupport();
}

} // namespace player
