#pragma once

#include "demo/service/Service.h"
#include "main/application/AndroidWrenfold.h"
#include "platform/alert/Dialog.h"
#include "platform/device/Settings.h"
#include "platform/display/StageView.h"
#include "platform/sound/Player.h"
#include "platform/web/SilentBrowser.h"
#include "road/SchoolNetwork.h"
#include "support/FakeDevice.h"

#include <QTemporaryDir>

// The whole application in a window that nobody sees, beside a sample school of its own, to be used as a
// student would: by pressing what can be read, and waiting for what should appear. Whatever is not there in
// time, or cannot be touched, ends the test with a message and a picture.
class Road
{
    values::SystemClock m_clock;

public:
    Road();

    // Presses what shows this text: the middle of it must take the touch.
    void press(const QString& text);
    void press(display::DisplayObject& object);
    // Whether a press on the middle of the object would reach it.
    bool isTouchable(const display::DisplayObject& object) const;
    // For what shows a picture alone: by its style name.
    void pressStyled(const QString& styleName);
    // Types into the field with that prompt, in place of what it held.
    void type(const QString& prompt, const QString& text);

    // From the login screen.
    void signIn(const QString& name, const QString& password);

    // Until the text is in sight.
    void waitFor(const QString& text);
    void waitUntil(const QString& what, const std::function<bool()>& isTrue, qint64 longest = 60'000);
    bool isInSight(const QString& text) const { return find(text); }
    // Lets sliding and fading things come to rest.
    void settle();

    // Writes what the window shows as "road/NAME.png" in the build folder.
    void picture(const QString& name);

    // The first visible object of a class, from the top layer down, that fulfils the condition.
    template <typename Type>
    Type* findObject(const std::function<bool(Type&)>& isWanted = {}) const;

    // Stops and starts the application on the same device.
    void restart();
    // Takes the device off the network, or brings it back. What is under way breaks off.
    void setConnected(bool isConnected);
    // What the school knows and does.
    service::Service school;
    FakeDevice device;
    web::SilentBrowser browser;
    SchoolNetwork network{m_clock};
    // Of the application that runs now.
    application::AndroidWrenfold& application() { return m_run->application; }

private:
    struct Run
    {
        explicit Run(Road& road);
        display::Stage stage;
        display::StageView window;
        application::AndroidWrenfold application;
    };

    display::DisplayObject* find(const QString& text) const;
    display::DisplayObject* search(display::DisplayObject& from,
                                   const std::function<bool(display::DisplayObject&)>& isWanted) const;
    void fail(const QString& message);
    // The whole pixel that a press takes: beside the exact middle, which may still be sliding into sight.
    QPoint middleOf(const display::DisplayObject& object) const;

    QTemporaryDir m_storage;
    device::Settings m_settings;
    sound::SilentPlayer m_sounds;
    alert::NoDialog m_dialog;
    std::unique_ptr<Run> m_run;
};

template <typename Type>
Type* Road::findObject(const std::function<bool(Type&)>& isWanted) const
{
    return dynamic_cast<Type*>(search(m_run->stage, [&](display::DisplayObject& object) {
        auto* found = dynamic_cast<Type*>(&object);
        return found && (!isWanted || isWanted(*found));
    }));
}

// One stretch of the road, in a file of its own in stations/. They follow each other by their numbers; each
// begins where the one before it ended:
//
//     STATION(100, signIn)
//     {
//         road.type("User name", "mia");
//         …
//         road.picture("signed-in");
//     }
struct Station
{
    int number;
    const char* name;
    void (*walk)(Road&);

    static QList<Station>& all();
    static int add(const Station& station);
};

#define STATION(number, name)                                                                                \
    static void name(Road& road);                                                                            \
    [[maybe_unused]] static const int name##Station = Station::add({number, #name, name});                   \
    static void name(Road& road)
