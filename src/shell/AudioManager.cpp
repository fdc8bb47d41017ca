/*
 * Answers the sound commands of the bus by looking up a file in the style sheet and playing it.
 * Only the playback started last is remembered, so it is the only one that stopSound can end.
 */
#include "shell/AudioManager.h"

#include "app/actions/AudioActions.h"
#include "platform/style/StyleSheet.h"

namespace shell {

constexpr double volume = 0.5;

AudioManager::AudioManager(sound::Player& player)
    : m_player(player)
{
}

void AudioManager::registerLocalCommanderActions(app::Commander& commander)
{
    commander.registerAction(app::AudioActions::STOP_PLAY_SOUND, this, &AudioManager::stopPlaySound);
    commander.registerAction(app::AudioActions::PLAY_SOUND, this, &AudioManager::playSound);
    commander.registerAction(app::AudioActions::STOP_SOUND, this, &AudioManager::stopSound);
}

void AudioManager::stopPlaySound(const QString& styleName, const QString& soundProperty)
{
    if (styleName.isNull() || soundProperty.isNull())
        return;
    stopSound();
    playSound(styleName, soundProperty);
}

void AudioManager::playSound(const QString& styleName, const QString& soundProperty)
{
    // The style name comes without its dot: "click" looks up ".click".
    const QString file = style::StyleSheet::application().sound("." + styleName, soundProperty);
    // A resource path such as ":/a.wav" becomes the URL "qrc:/a.wav".
    if (!file.isEmpty())
        m_current = m_player.play("qrc" + file, volume);
}

void AudioManager::stopSound()
{
    // The QPointer is null once the playback has been deleted, so a late stop does nothing.
    if (m_current)
        m_current->stop();
    m_current.clear();
}

void AudioManager::cleanUp()
{
    stopSound();
    ComponentBaseClass::cleanUp();
}

} // namespace shell
