/*
 * Connects scene content to sound along two paths. PlayMusic reaches the music service through the
 * container and starts a song on its first update, while the two audio managers play clips
 * directly on a referenced source when a named operation is called. AddSceneSoundTypes registers
 * all three components.
 */
#include "ui/audio/SceneSounds.h"

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/Operations.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/Sound.h"
#include "ui/audio/AudioInstaller.h"
#include "ui/audio/AudioPorts.h"

namespace Velmora::Music {
namespace {

/// Starts the music with its scene: the next song of the list, or one of its own.
class PlayMusic : public Component {
public:
    void Describe(Fields& fields) override { fields("useCustomSong", _useCustomSong)("song", _song); }
    void Inject(Container& container) override { container.Fill(_musicService); }
    void OnFirstUpdate() override
    {
        // The flag decides, not the song: if it is set while _song is null, the service returns
        // early and the list is not started instead.
        if (_useCustomSong) {
            _musicService->PlayMusicOneShot(_song);
        } else {
            _musicService->PlayMusic();
        }
    }

private:
    IMusicService* _musicService = nullptr;
    bool _useCustomSong = false;
    std::shared_ptr<Sound> _song;
};

} // namespace

void PlayerAudioManager::Describe(Fields& fields)
{
    fields.Required("_audioSource", _audioSource).Required("_clip", _clip);
}

// The names given here are what callers use to reach the methods, so they must stay in step with
// the content that refers to them.
void PlayerAudioManager::Offer(Operations& operations)
{
    operations("PlaySound", this, &PlayerAudioManager::PlaySound);
    operations("StopSound", this, &PlayerAudioManager::StopSound);
}

void PlayerAudioManager::PlaySound()
{
    if (_audioSource) {
        _audioSource->PlayOneShot(_clip);
    }
}

void PlayerAudioManager::StopSound()
{
    if (_audioSource) {
        _audioSource->Stop();
    }
}

void PlayerMultiAudioManager::Describe(Fields& fields)
{
    fields("_audioSource", _audioSource)("_clips", _clips);
}

void PlayerMultiAudioManager::Offer(Operations& operations)
{
    // Unlike the other operations, this one takes an argument, the index into _clips.
    operations("PlaySelectedSound", this, &PlayerMultiAudioManager::PlaySelectedSound);
    operations("StopSelectedSound", this, &PlayerMultiAudioManager::StopSelectedSound);
}

void PlayerMultiAudioManager::PlaySelectedSound(int index)
{
    if (!_audioSource) {
        return;
    }
    // The index comes from outside, so it is checked before the cast to an unsigned type, which
    // would turn -1 into a huge position.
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

// PlayMusic lives in this file's unnamed namespace and cannot be named elsewhere, so its
// registration has to stay here.
void AddSceneSoundTypes(Types& types)
{
    types.Add<PlayMusic, PlayerAudioManager, PlayerMultiAudioManager>();
}

} // namespace Velmora::Music
