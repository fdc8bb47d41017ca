// Writes the login screen in all its looks as pictures: loginscreens FOLDER [WIDTH HEIGHT].

#include "app/actions/WebBrowserActions.h"
#include "login/view/LoginView.h"
#include "platform/display/SharedClock.h"
#include "platform/display/StageView.h"
#include "preferences/OfflineFileManager.h"
#include "support/ManualClock.h"

#include <QApplication>
#include <QDir>

// Builds the settings for the school buttons. All get the same address, because no picture opens
// one.
static QVariantMap settingsFor(const QStringList& schools)
{
    QVariantList buttons;
    for (const QString& school : schools)
        buttons << QVariantMap{{"label", school}, {"url", "https://id"}};
    return {{"ButtonList", buttons}, {"KeepSignIn", true}};
}

struct Look
{
    const char* name;
    // Called when the view is already on the stage. It moves the clock itself and so decides how
    // far the animations have come in the picture.
    std::function<void(login::LoginView&, values::ManualClock&)> prepare;
};

// Leaves the clock alone, unlike a touch in the tests, so the look chooses the moment to show. The
// view must be on a stage.
static void press(login::LoginView& view, QPointF point)
{
    view.stage()->pointer().press(point);
    view.stage()->pointer().release(point);
}

// The names become file names and must differ, or a later picture would replace an earlier one.
// "arriving" and "logo" show the opening animation on its way, the first at its start and the
// second after 1600.
static const QList<Look> looks{
    {"arriving", [](auto&, auto&) {}},
    {"idle", [](auto&, auto& clock) { clock.advance(5000); }},
    {"logo", [](auto&, auto& clock) { clock.advance(1600); }},
    {"filled",
     [](auto& view, auto& clock) {
         clock.advance(5000);
         view.setUsernameInputData("Mia");
         view.setPasswordInputData("apple7");
         view.setOfflineUserList({"MIA", "TOM", "ANNA", "JO.ANNE", "BOB"});
     }},
    {"names",
     [](auto& view, auto& clock) {
         clock.advance(5000);
         view.setOfflineUserList({"MIA", "TOM", "ANNA", "JO.ANNE", "BOB"});
         // The names must be taken in before the press, since no events are handled until the look
         // is finished.
         view.validateNow();
         // The button beside the name, at the place it has on a stage of 1280 by 752.
         press(view, {870, 236});
         clock.advance(1000);
     }},
    {"busy",
     [](auto& view, auto& clock) {
         clock.advance(5000);
         view.setUsernameInputData("Mia");
         view.setPasswordInputData("apple7");
         view.enableLoginFields(false);
     }},
    {"offline",
     [](auto& view, auto& clock) {
         clock.advance(5000);
         view.enableOnlineButton(false);
         view.enableTermsAndConditions(false);
     }},
    {"schools",
     [](auto& view, auto& clock) {
         // The schools are set before the clock runs, so the panels have come to rest in the
         // picture.
         view.initSSOButtons(settingsFor({"Riverbank School", "Hillside College"}));
         view.enableHomeTrialButton(true);
         clock.advance(5000);
     }},
    {"manyschools",
     [](auto& view, auto& clock) {
         view.initSSOButtons(settingsFor({"Riverbank School", "Hillside College", "Education Department",
                                          "Sacré", "St. Bartholomew's Primary School"}));
         view.enableHomeTrialButton(true);
         clock.advance(5000);
     }},
    {"keyboard",
     [](auto& view, auto& clock) {
         clock.advance(5000);
         view.softKeyboardMoved(true);
         // A second run of the clock, for the panels to finish moving up.
         clock.advance(5000);
     }},
    {"page",
     [](auto& view, auto& clock) {
         clock.advance(5000);
         view.showTermsAndConditions();
     }},
    {"testers",
     [](auto& view, auto& clock) {
         QVariantList services;
         for (const char* label : {"QA", "STAGE", "PRELIVE", "LIVE", "DEMO", "Input"})
             services << QVariantMap{{"label", label}, {"url", label}};
         view.createSelectServicesPanel(services);
         view.updateSelectServicesPanel(true, {});
         clock.advance(5000);
     }},
};

int main(int argc, char** argv)
{
    // Must be set before the application is made, which chooses its platform then. No display is
    // needed this way.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication application(argc, argv);
    const QDir folder(application.arguments().value(1, "."));
    folder.mkpath(".");
    const QSizeF size(application.arguments().value(2, "1280").toDouble(),
                      application.arguments().value(3, "752").toDouble());
    for (const Look& look : looks) {
        // Every look gets its own clock, view and stage, so nothing carries over from the one
        // before. The clock must be in scope before the view is made.
        values::ManualClock clock;
        const display::ClockScope scope(clock);
        preferences::OfflineFileManager files(folder.path());
        app::TestSettings testSettings;
        login::LoginView view(files, testSettings);
        display::Stage stage(size);
        const display::StageView window(stage);
        view.setSize(stage.width(), stage.height());
        stage.add(view);
        QCoreApplication::processEvents();
        look.prepare(view, clock);
        QCoreApplication::processEvents();
        // A last small step, so that what the look changed at its end can begin to show without
        // running to its finish.
        clock.advance(20);
        // The first picture that cannot be saved ends the run with 1, and the looks after it are
        // not drawn.
        if (!stage.snapshot().save(folder.filePath(QString(look.name) + ".png")))
            return 1;
    }
    return 0;
}
