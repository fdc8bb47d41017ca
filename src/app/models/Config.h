#pragma once

#include "preferences/IActivityDataLocation.h"

#include <QPointer>
#include <QSize>
#include <memory>

namespace storage {
class OfflineMobileDataController;
}

namespace app {

// The activity player's settings: carries values between components that never meet.
class Config
{
public:
    static Config& Instance();

    QString wfServiceUrl;
    QString clickViewAPIToken; // never to be logged
    QString clickViewURL;
    std::shared_ptr<preferences::IActivityDataLocation> activityDataLocation;
    storage::OfflineMobileDataController* mobileDataController = nullptr;
    bool testMode = false;
    QString testServerIP = QStringLiteral("127.0.0.1:2000");
    // The screen in pixels when the program started, at most 1280 x 768.
    const int deviceWidth;
    const int deviceHeight;
    QString environment = QStringLiteral("Veltrano");

    // Handed on to the read-aloud client.
    static void setTextToSpeechUrl(const QString& url);

private:
    explicit Config(QSize screen);
};

} // namespace app
