/*
 * Creates the one settings object on first use and fixes the screen size at that moment. Call
 * Instance() after the QGuiApplication exists, or the size falls back to 1280 x 768.
 */
#include "app/models/Config.h"

#include "app/util/ReadText.h"

#include <QGuiApplication>
#include <QScreen>

namespace app {

static constexpr QSize LARGEST_SCREEN(1280, 768);

// Without a screen, as in tools and tests, the usual one.
static QSize screenSize()
{
    const QScreen* const screen = QGuiApplication::primaryScreen();
    return screen ? (QSizeF(screen->size()) * screen->devicePixelRatio()).toSize() : LARGEST_SCREEN;
}

// Each side is capped by itself: 1024 x 768 points at ratio 2 are 2048 x 1536 pixels and become
// 1280 x 768.
Config::Config(QSize screen)
    : deviceWidth(std::min(screen.width(), LARGEST_SCREEN.width()))
    , deviceHeight(std::min(screen.height(), LARGEST_SCREEN.height()))
{
}

Config& Config::Instance()
{
    static Config instance(screenSize());
    return instance;
}

void Config::setTextToSpeechUrl(const QString& url)
{
    ReadText::textToSpeechUrl = url;
}

} // namespace app
