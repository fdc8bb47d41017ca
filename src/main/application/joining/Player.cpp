/*
 * Adapts the activity player to the shell: it builds the player's controller from the core and
 * translates the signed-in student's configuration into the viewer's settings. Those settings are
 * read afresh on each update, so a change of student or colours takes effect with the next
 * updateSettings.
 */
#include "app/communication/RemoteService.h"
#include "app/models/MainConfigModel.h"
#include "main/application/joining/Joining.h"
#include "player/ActivityNavController.h"
#include "preferences/UserPreferenceKeyEnums.h"

namespace application {

namespace Key = preferences::UserPreferenceKeyEnums;

// Gives the player what it needs to know of the signed-in student.
class Player : public shell::IActivityPlayer
{
public:
    // The core is kept by reference for later updates and must outlive the player; the results are
    // passed on to the controller.
    Player(const shell::Core& core, const shell::Subsystems::Results& results,
           display::DisplayObject& content)
        : m_core(core)
        , m_controller({core.remoteService, core.commander, core.surroundings.network,
                        core.surroundings.browser, core.surroundings.clock, core.config,
                        preferences::MobileActivityDataLocation(core.config.absoluteRootPath()), results},
                       content)
    {
    }

    void updateSettings(QSizeF viewSize, const QList<int>& colours) override
    {
        const auto preferences = m_core.config.userPref();
        // The first colour is the background and the second the contrast. For a shorter list,
        // value gives 0 instead of reading past the end.
        player::ActivityViewer::Settings settings{.userPreferences = preferences,
                                                  .backgroundColor = QRgb(colours.value(0)),
                                                  .contrastColor = QRgb(colours.value(1)),
                                                  .isOffline = m_core.config.isOffline()};
        // Without preferences the rules keep the default of the settings.
        if (preferences)
            settings.maxQuestionsRules = amf::toList(preferences->getPreference(Key::MAX_QUESTIONS_RULES));
        // The size is set before initialise, so the viewer starts with its new measures.
        m_controller.view().setSize(viewSize.width(), viewSize.height());
        m_controller.view().initialise(settings);
    }

    void cleanUp() override
    {
        // The controller is cleaned up before the base class does its own part.
        m_controller.cleanUp();
        IActivityPlayer::cleanUp();
    }

private:
    const shell::Core& m_core;
    player::ActivityNavController m_controller;
};

std::unique_ptr<shell::IActivityPlayer> makePlayer(const shell::Core& core,
                                                   const shell::Subsystems::Results& results,
                                                   display::DisplayObject& content)
{
    return std::make_unique<Player>(core, results, content);
}

} // namespace application
