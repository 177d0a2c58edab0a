/*
 * Answers the music port without a sound or any state: a volume or mute that is set is dropped,
 * and the getters go on telling muted and 0.
 */
#pragma once

#include "ui/audio/AudioPorts.h"

namespace Velmora {

/// Silence.
class PendingMusic : public Music::IMusicService {
public:
    bool IsMuted() const override { return true; }
    void SetMuted(bool) override {}
    float Volume() const override { return 0; }
    void SetVolume(float) override {}
    void PlayMusic() override {}
    void PlayMusicOneShot(const std::shared_ptr<Sound>&) override {}
    void PauseMusic() override {}
    void ResumeMusic() override {}
    void StopMusic() override {}
};

} // namespace Velmora
