/*
 * Plays and stops sounds on an audio source that the component refers to but does not own. One
 * component holds a single clip, the other picks from a list by index. Without a source, both do
 * nothing.
 */
#include "ui/audio/PlayerAudioManager.h"

#include "engine/base/Log.h"
#include "engine/scene/Operations.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/AudioSource.h"

namespace Velmora::Music {

void PlayerAudioManager::Describe(Fields& fields)
{
    fields.Required("_audioSource", _audioSource).Required("_clip", _clip);
}

void PlayerAudioManager::Offer(Operations& operations)
{
    operations("PlaySound", this, &PlayerAudioManager::PlaySound)("StopSound", this,
                                                                  &PlayerAudioManager::StopSound);
}

void PlayerAudioManager::PlaySound()
{
    if (_audioSource) {
        _audioSource->PlayOneShot(_clip);
    }
}

void PlayerAudioManager::StopSound()
{
    // The stop goes to the source and not to this clip, which matters when others use the same
    // source.
    if (_audioSource) {
        _audioSource->Stop();
    }
}

// ---- one of several

void PlayerMultiAudioManager::Describe(Fields& fields)
{
    fields("_audioSource", _audioSource)("_clips", _clips);
}

void PlayerMultiAudioManager::Offer(Operations& operations)
{
    operations("StopSelectedSound", this, &PlayerMultiAudioManager::StopSelectedSound);
}

void PlayerMultiAudioManager::PlaySelectedSound(int index)
{
    if (!_audioSource) {
        return;
    }
    // With three clips, 0 to 2 are valid, while -1 and 3 are logged and play nothing. An empty
    // list rejects every index.
    if (index < 0 || index >= static_cast<int>(_clips.size())) {
        Log::Error("{} has no sound {}", Object().Name(), index);
        return;
    }
    _audioSource->PlayOneShot(_clips[static_cast<std::size_t>(index)]);
}

void PlayerMultiAudioManager::StopSelectedSound()
{
    if (_audioSource) {
        _audioSource->Stop();
    }
}

} // namespace Velmora::Music
