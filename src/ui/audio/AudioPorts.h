#pragma once

#include <memory>

namespace Velmora {
class Sound;
}

namespace Velmora::Music {

/// Plays the game's songs, one after the other.
struct IMusicService {
    virtual ~IMusicService() = default;
    virtual bool IsMuted() const = 0;
    virtual void SetMuted(bool isMuted) = 0;
    virtual float Volume() const = 0;
    virtual void SetVolume(float volume) = 0;
    virtual void PlayMusic() = 0;
    virtual void PlayMusicOneShot(const std::shared_ptr<Sound>& song) = 0;
    virtual void PauseMusic() = 0;
    virtual void ResumeMusic() = 0;
    virtual void StopMusic() = 0;
};

} // namespace Velmora::Music
