#pragma once

#include "engine/base/Container.h"

namespace Velmora {
class AudioMixer;
}

namespace Velmora::Music {

/// Silences the building while a menu covers it.
class AudioMixerUseCases : public IDisposable {
public:
    void Inject(Container& container) { container.Fill(_audioMixer); }
    /// The next building must not start silent.
    void Dispose() override { RestoreSceneAudio(); }

    void MuteSceneAudio();
    void RestoreSceneAudio();

private:
    AudioMixer* _audioMixer = nullptr;
    bool _isSceneMuted = false;
    float _sceneMusicVolume = 0; // in decibels
};

} // namespace Velmora::Music
