/*
 * Runs the real application on a stage in a window and works it through mouse and key events.
 * Every action first waits: a text or control is searched in the tree of visible objects, then its
 * middle must take the touch, and only then is the click sent. A wait that runs out saves a
 * picture and throws. The school, the device and the network belong to Road, while stage, window
 * and application form a Run that restart() replaces.
 */
#include "road/Road.h"

#include "platform/controls/Button.h"
#include "platform/controls/Row.h"
#include "platform/controls/TextInput.h"

#include <QDir>
#include <QtTest>

using controls::Label;
using controls::TextInput;
using display::DisplayObject;

// The test library gives all rows of a table five minutes together, which a busy machine exceeds. What hangs
// is ended by ctest.
[[maybe_unused]] static const bool hasTime = qputenv("QTEST_FUNCTION_TIMEOUT", "100000000");

static QString folderOfPictures()
{
    const QString folder = QCoreApplication::applicationDirPath() + "/../road";
    QDir().mkpath(folder);
    return QDir::cleanPath(folder);
}

// The members are built in this order and end in reverse, so the application is gone before the
// window and the stage it draws on.
Road::Run::Run(Road& road)
    : stage(application::ScreenFit(road.device.screen()).stageSize)
    , window(stage)
    , application({road.device, road.m_settings, road.network, road.m_clock, road.m_sounds, road.browser,
                   road.m_dialog},
                  stage, application::ScreenFit(road.device.screen()))
{
    window.show();
}

// Gives the live entry point the school's made-up name, which SchoolNetwork::send() turns back
// into 127.0.0.1.
static device::Settings settingsOf(const service::Service& school)
{
    QJsonObject settings = school.settings();
    settings["liveEntryPoint"] =
        settings["liveEntryPoint"].toString().replace("127.0.0.1", SchoolNetwork::name);
    return device::Settings(settings);
}

// The settings are read from the school, which works because it is declared before them and so
// exists already.
Road::Road()
    : m_settings(settingsOf(school))
{
    // Before restart(), since the application is built there with this device.
    device.givenStorageFolder = m_storage.path() + '/';
    restart();
}

void Road::restart()
{
    // The old run must end first: the assignment alone would build the new application while the
    // old one still had the same storage.
    m_run.reset();
    m_run = std::make_unique<Run>(*this);
}

// The signal comes last, so that whoever listens finds the network and the interfaces in their new
// state.
void Road::setConnected(bool isConnected)
{
    network.setConnected(isConnected);
    for (device::NetworkInterface& found : device.givenInterfaces)
        found.isActive = isConnected;
    emit device.networkChanged();
}

void Road::fail(const QString& message)
{
    // Before the throw, which may end this Road and its window.
    picture("failed");
    throw std::runtime_error(message.toStdString());
}

DisplayObject* Road::search(DisplayObject& from, const std::function<bool(DisplayObject&)>& isWanted) const
{
    if (!from.isVisible())
        return nullptr;
    // Children added later lie on top, so they are searched first, and each child before its
    // parent. An invisible object hides all that is in it.
    for (auto child = from.children().rbegin(); child != from.children().rend(); ++child) {
        if (DisplayObject* found = search(**child, isWanted))
            return found;
    }
    return isWanted(from) ? &from : nullptr;
}

DisplayObject* Road::find(const QString& text) const
{
    return findObject<Label>([&](Label& label) {
        // A label whose middle lies outside the stage, such as one that has yet to slide in, does
        // not count as found.
        const QRectF place = label.boundsIn(m_run->stage);
        return label.text() == text && m_run->stage.contentBounds().contains(place.center());
    });
}

// The longest wait is in milliseconds. Events are handled meanwhile, so the application goes on
// working.
void Road::waitUntil(const QString& what, const std::function<bool()>& isTrue, qint64 longest)
{
    if (!QTest::qWaitFor(isTrue, int(longest)))
        fail("This did not come: " + what);
}

void Road::waitFor(const QString& text)
{
    waitUntil("\"" + text + "\"", [&] { return isInSight(text); });
}

// Takes two pictures 150 ms apart until they are equal, so it costs at least that long. A pause in
// a movement that lasts longer passes for rest.
void Road::settle()
{
    waitUntil("an end of all movement", [this] {
        const QImage before = m_run->window.grab().toImage();
        QTest::qWait(150);
        return m_run->window.grab().toImage() == before;
    });
}

void Road::press(const QString& text)
{
    waitFor(text);
    press(*find(text));
}

void Road::pressStyled(const QString& styleName)
{
    const auto button = [&] {
        return findObject<controls::Control>(
            [&](controls::Control& control) { return control.styleName() == styleName; });
    };
    waitUntil("the button " + styleName, button);
    press(*button());
}

// Also used by isTouchable(), so that the test of a touch and the click itself mean the same
// pixel.
QPoint Road::middleOf(const DisplayObject& object) const
{
    return m_run->window.mapFromScene(object.boundsIn(m_run->stage).center());
}

bool Road::isTouchable(const DisplayObject& object) const
{
    const DisplayObject* hit = m_run->stage.pointer().objectAt(m_run->window.mapToScene(middleOf(object)));
    // The touch may land on the object or on something inside it.
    const bool isPart = hit && (hit == &object || object.contains(*hit));
    // Or on what surrounds it, as when the label of a button is pressed. Only buttons and rows
    // count here: other containers, the stage among them, hold the object without being what the
    // user means to press.
    const bool isWhole =
        hit && hit->contains(object) &&
        (dynamic_cast<const controls::Button*>(hit) || dynamic_cast<const controls::Row*>(hit));
    return isPart || isWhole;
}

void Road::press(DisplayObject& object)
{
    waitUntil("a touch on it", [&] { return isTouchable(object); });
    QTest::mouseClick(m_run->window.viewport(), Qt::LeftButton, {}, middleOf(object));
}

void Road::type(const QString& prompt, const QString& text)
{
    const auto field = [&] {
        return findObject<TextInput>([&](TextInput& input) { return input.prompt() == prompt; });
    };
    waitUntil("the field \"" + prompt + "\"", [&] { return field() && field()->isEnabled(); });
    // Emptied first, as the keys would add to the old text. The press then gives the field the
    // focus that the keys need.
    field()->setText({});
    press(*field());
    QTest::keyClicks(m_run->window.viewport(), text);
}

// Does not wait for the outcome: the caller waits for the student's name or whatever else should
// come.
void Road::signIn(const QString& name, const QString& password)
{
    type("User name", name);
    type("Password", password);
    press("Sign in");
}

void Road::picture(const QString& name)
{
    m_run->window.grab().save(folderOfPictures() + '/' + name + ".png");
}

QList<Station>& Station::all()
{
    // Stations add themselves while static objects of several files are set up, in no fixed order
    // between files. Inside the function the list exists from the first call on.
    static QList<Station> stations;
    return stations;
}

// The number returned serves only to let the STATION macro call this from the initialiser of a
// static variable.
int Station::add(const Station& station)
{
    all().append(station);
    return int(all().size());
}
