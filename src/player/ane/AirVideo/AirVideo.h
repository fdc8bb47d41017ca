#pragma once

#include "platform/video/Player.h"

namespace player {

// Plays films over the application, one after another.
class AirVideo : public QObject
{
    Q_OBJECT

public:
    explicit AirVideo(web::Browser& browser);

    void loadVideo(const QUrl& url);
    void showPlayer(const QRectF& rectangle); // in points of the stage
    // Moves the film that is shown.
    void setFrameParameters(int x, int y);
    // Takes the film off the screen, with its sound.
    void hidePlayer();

    // The film last loaded; empty before the first.
    QUrl currentVideo() const { return m_currentVideo; }
    QList<QUrl> queue() const { return m_queue; }
    // Loads the very first film at once; later ones wait for the end of those before them.
    void addVideoToQueue(const QUrl& url);
    void clearQueue() { m_queue.clear(); }
    void next();

    // What becomes of the films, told to developers.
    bool logEnabled = false;

signals:
    void currentVideoChanged();
    void playbackStarted();
    void playbackDidFinish(); // of the last film
    void failed();

private:
    void log(const QString& message) const;

    web::Browser& m_browser;
    std::unique_ptr<video::Player> m_player; // made for the first film
    QRectF m_rectangle;                      // empty while hidden
    QUrl m_currentVideo;
    QList<QUrl> m_queue;
};

} // namespace player
