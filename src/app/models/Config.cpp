#include "app/models/Config.h"

#include "app/util/ReadText.h"

namespace app {

Config& Config::Instance()
{
    static Config instance;
    return instance;
}

void Config::setTextToSpeechUrl(const QString& url)
{
    ReadText::textToSpeechUrl = url;
}

void Config::setPopupVisible(bool visible)
{
    if (std::exchange(m_popupVisible, visible) != visible)
        emit popupVisibleChanged(visible);
}

} // namespace app
