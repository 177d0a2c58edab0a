/*
 * Binds the settings for music and effects together with the services that play from them, and
 * registers the audio types.
 */
#include "ui/audio/AudioInstaller.h"

#include "engine/scene/Types.h"
#include "kernel/settings/ProjectWideSettings.h"
#include "ui/audio/AudioSettings.h"
#include "ui/audio/MusicService.h"
#include "ui/audio/PlayMusic.h"
#include "ui/audio/PlayerAudioManager.h"
#include "ui/audio/SoundService.h"

namespace Velmora {

void AudioInstaller::Describe(Fields& fields)
{
    fields("_musicSettings", _musicSettings)("_soundSettings", _soundSettings);
}

void AudioInstaller::InstallBindings(Container& container)
{
    // The settings come before the services, since MusicService::Inject asks the container for
    // MusicSettings and copies its song list from there.
    BindSettings(container, _musicSettings);
    BindSettings(container, _soundSettings);
    // At once: whoever muted the game wants silence from the first click on.
    container.SingleAtOnce<Music::MusicService, Music::IMusicService>();
    container.SingleAtOnce<Music::SoundService, Music::ISoundService>();
}

void AddAudioTypes(Types& types)
{
    types.Add<AudioInstaller, MusicSettings, SoundSettings>();
    types.Add<Music::PlayMusic, Music::PlayerAudioManager, Music::PlayerMultiAudioManager>();
}

} // namespace Velmora
