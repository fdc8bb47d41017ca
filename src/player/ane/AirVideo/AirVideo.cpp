#include "player/ane/AirVideo/AirVideo.h"

namespace player {

AirVideo::AirVideo(web::Browser& browser)
    : m_browser(browser)
{
}

void AirVideo::loadVideo(const QUrl& url)
{
    if (!m_player) {
        m_player = std::make_unique<video::PagePlayer>(m_browser);
        connect(m_player.get(), &video::Player::started, this, &AirVideo::playbackStarted);
        connect(m_player.get(), &video::Player::finished, this, &AirVideo::next);
        connect(m_player.get(), &video::Player::failed, this, &AirVideo::failed);
    }
    m_player->load(url);
    if (std::exchange(m_currentVideo, url) != url)
        emit currentVideoChanged();
}

void AirVideo::showPlayer(const QRectF& rectangle)
{
    if (m_player)
        m_player->show(rectangle);
}

void AirVideo::hidePlayer()
{
    if (m_player)
        m_player->hide();
}

void AirVideo::addVideoToQueue(const QUrl& url)
{
    if (m_currentVideo.isEmpty() && m_queue.isEmpty())
        loadVideo(url);
    else
        m_queue.append(url);
}

void AirVideo::next()
{
    if (m_queue.isEmpty())
        emit playbackDidFinish();
    else
        loadVideo(m_queue.takeFirst());
}

} // namespace player
