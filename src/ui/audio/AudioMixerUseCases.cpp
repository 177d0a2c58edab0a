/*
 * Drops the scene's mixer parameter to a muted level and later puts back the level it had.
 */
#include "ui/audio/AudioMixerUseCases.h"

#include "engine/sound/AudioMixer.h"
#include "ui/audio/AudioInstaller.h"

namespace Velmora::Music {
namespace {

constexpr const char* MusicVolumeParameter = "SceneVolume";
constexpr float SceneMutedVolume = -80;

} // namespace

void AudioMixerUseCases::MuteSceneAudio()
{
    // A second mute must not read the level again, or it would save -80 as the one to restore.
    if (!_isSceneMuted) {
        _sceneMusicVolume = _audioMixer->Get(MusicVolumeParameter).value_or(0);
        _isSceneMuted = _audioMixer->Set(MusicVolumeParameter, SceneMutedVolume);
    }
}

void AudioMixerUseCases::RestoreSceneAudio()
{
    if (_isSceneMuted) {
        // The flag clears only if the mixer took the value, so a failed restore can be tried
        // again.
        _isSceneMuted = !_audioMixer->Set(MusicVolumeParameter, _sceneMusicVolume);
    }
}

void SceneAudioInstaller::InstallBindings(Container& container)
{
    container.Single<AudioMixerUseCases>();
}

} // namespace Velmora::Music
