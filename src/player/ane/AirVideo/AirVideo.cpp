/*
 * Plays a queue of films through one player, which is made at the first load and kept for later
 * films. The player's signals drive the rest: its end leads to next(), which loads the head of the
 * queue or, if nothing waits, reports that playback is over. The rectangle last shown is kept here
 * so that a film can be moved without a change of size.
 */
#include "player/ane/AirVideo/AirVideo.h"

#include "app/util/Trace.h"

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
        connect(m_player.get(), &video::Player::started, this, [this] { log("The film plays."); });
        connect(m_player.get(), &video::Player::failed, this, [this] { log("The film cannot be played."); });
    }
    m_player->load(url);
    // The address is stored before the signal goes out, so listeners that ask for currentVideo()
    // get the new film. Loading the same address again emits nothing.
    if (std::exchange(m_currentVideo, url) != url)
        emit currentVideoChanged();
}

void AirVideo::showPlayer(const QRectF& rectangle)
{
    if (!m_player)
        return;
    m_rectangle = rectangle;
    m_player->show(rectangle);
}

void AirVideo::setFrameParameters(int x, int y)
{
    // An empty rectangle means hidden, so a move cannot bring a hidden film back.
    if (!m_rectangle.isEmpty())
        showPlayer({QPointF(x, y), m_rectangle.size()});
}

void AirVideo::hidePlayer()
{
    m_rectangle = {};
    if (m_player)
        m_player->hide();
}

void AirVideo::log(const QString& message) const
{
    if (logEnabled)
        app::Trace::log("[AirVideo] " + message);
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
