#pragma once

#include "platform/web/View.h"

namespace video {

// A film laid over the application, with the usual controls. One at a time; a new load replaces it.
class Player : public QObject
{
    Q_OBJECT
public:
    // Loads the stream and plays it as soon as it can.
    virtual void load(const QUrl& stream) = 0;
    virtual void show(const QRectF& rectangle) = 0; // in points of the stage
    // Takes the film off the screen and halts it.
    virtual void hide() = 0;

signals:
    void started();
    void finished();
    void failed();
};

// The browser engine's own film player, which checks certificates and brings the controls along.
class PagePlayer : public Player
{
    Q_OBJECT
public:
    explicit PagePlayer(web::Browser& browser);

    void load(const QUrl& stream) override;
    void show(const QRectF& rectangle) override;
    void hide() override;

private:
    bool hear(const QUrl& report);

    std::unique_ptr<web::View> m_view;
};

// For headless runs: remembers what it was told. A test emits the signals.
class SilentPlayer : public Player
{
    Q_OBJECT
public:
    QUrl stream;
    QRectF rectangle; // empty while hidden

    void load(const QUrl& given) override { stream = given; }
    void show(const QRectF& given) override { rectangle = given; }
    void hide() override { rectangle = {}; }
};

} // namespace video
