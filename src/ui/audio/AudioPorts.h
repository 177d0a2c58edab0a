#pragma once

#include <memory>
#include <string_view>

namespace Velmora {
class Sound;
}

namespace Velmora::Music {

/// Plays the game's songs, one after the other.
struct IMusicService {
    virtual ~IMusicService() = default;
    /// Remembered by the device.
    virtual bool IsMuted() const = 0;
    virtual void SetMuted(bool isMuted) = 0;
    /// From 0 to 1. Muted, it stays 0 whatever is set.
    virtual float Volume() const = 0;
    virtual void SetVolume(float volume) = 0;
    /// The next song of the list; from then on they follow each other.
    virtual void PlayMusic() = 0;
    /// The list goes on after it.
    virtual void PlayMusicOneShot(const std::shared_ptr<Sound>& song) = 0;
    virtual void PauseMusic() = 0;
    virtual void ResumeMusic() = 0;
    virtual void StopMusic() = 0;
};

/// Roughly how loud an attenuation is, from -0.8 for silence to 0.2 for all.
constexpr float ConvertAttenuationToVolume(float attenuation)
{
    return (attenuation + 0.8f) * (attenuation + 0.8f);
}

/// Plays the game's effects by their names. Mute and volume are as those of the music.
struct ISoundService {
    virtual ~ISoundService() = default;
    virtual bool IsMuted() const = 0;
    virtual void SetMuted(bool isMuted) = 0;
    virtual float Volume() const = 0;
    virtual void SetVolume(float volume) = 0;
    virtual void PlaySound(std::string_view soundName) = 0;
    /// Only until the next volume, muted or not.
    virtual void SetSoundsVolume(float volume) = 0;
};

} // namespace Velmora::Music
