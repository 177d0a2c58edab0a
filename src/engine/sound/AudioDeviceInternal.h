#pragma once

#include <SDL_mixer.h>

#include <array>
#include <atomic>
#include <vector>

union SDL_Event;

namespace Velmora {

class Sound;

/// The sound card. Each sound that it plays gets a number of its own, so that a late word about one that has
/// ended meets no other. Number 0 is a sound that is not heard.
class AudioDevice {
public:
    /// Without a word, unlike opening one. Some that can be opened are not seen.
    static bool IsAnySeen();
    /// Throws when there is none.
    AudioDevice();
    ~AudioDevice();
    AudioDevice(const AudioDevice&) = delete;
    AudioDevice& operator=(const AudioDevice&) = delete;

    /// What starts from now on doesn't start together with what came before.
    void BeginFrame() { _startedNow.clear(); }
    /// Long sounds are read while they play; of those only the latest is heard. An effect that starts several
    /// times in a frame is heard once: it would only be louder, up to distortion.
    int Start(const Sound& sound, bool isLooping, float gain);
    void SetGain(int number, float gain);
    void SetPaused(int number, bool isPaused);
    void Stop(int number);

    void Lose() { _isLost = true; }
    bool IsLost() const { return _isLost; }

private:
    static constexpr int channelCount = 32;
    static constexpr int song = channelCount; // the place after the channels
    static constexpr int nowhere = -1;

    static int OnEvent(void* device, SDL_Event* event);
    static Mix_Chunk* SamplesOf(const Sound& sound);
    int StartEffect(const Sound& sound, int loops, int volume);
    int StartSong(const Sound& sound, int loops, int volume);
    int PlaceOf(int number) const;

    std::array<int, channelCount + 1> _numbers{};
    int _lastNumber = 0;
    std::vector<const Mix_Chunk*> _startedNow;
    Mix_Music* _song = nullptr;
    std::atomic<bool> _isLost = false;
};

} // namespace Velmora
