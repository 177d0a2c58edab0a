/*
 * Plays sound effects by name from the clips that the sound settings list. The name is looked up
 * on each call, and an unknown one is logged and skipped.
 */
#include "ui/audio/SoundService.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/sound/Sound.h"
#include "ui/audio/AudioSettings.h"

namespace Velmora::Music {

void SoundService::Inject(Container& container)
{
    _channel.Inject(container);
    _player.Connect(container.Get<Audio>());
    _player.group = AudioGroup::Effects;
    _clips = container.Get<SoundSettings>().clips;
    // PlaySound reads the name through each pointer without a check, so empty entries must go
    // first.
    std::erase(_clips, nullptr);
}

void SoundService::PlaySound(std::string_view soundName)
{
    const auto clip = std::find_if(_clips.begin(), _clips.end(), [&](const std::shared_ptr<Sound>& sound) {
        return sound->name == soundName;
    });
    if (clip == _clips.end()) {
        Log::Error("#Audio# No audio clip with name {} found in sound settings. Ignoring play operation.",
                   soundName);
        return;
    }
    _player.PlayOneShot(*clip);
}

} // namespace Velmora::Music
