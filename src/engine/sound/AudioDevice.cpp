/*
 * Plays sounds through SDL_mixer, on 32 channels for effects and one further place for a song.
 * Start picks the way by the sound's length and gives the place a fresh number; SetGain, SetPaused
 * and Stop turn that number back into a place and do nothing when it has been given to a newer
 * sound. The loss of the device arrives as an SDL event and is only noted, for the owner to ask
 * about with IsLost.
 */
#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <string>

#include "engine/base/Log.h"
#include "engine/sound/AudioDeviceInternal.h"
#include "engine/sound/Sound.h"

namespace Velmora {
namespace {

/// In seconds. Longer sounds would take megabytes and hold up a frame if they were read whole.
constexpr float longestEffect = 10;

/// In milliseconds. A wave that breaks off in its middle cracks.
constexpr int fadeOut = 80;

int VolumeOf(float gain)
{
    // Gains outside 0 to 1 are cut off, so nothing gets louder than its samples. With SDL_mixer's
    // maximum of 128, a gain of 0.5 becomes 64.
    return static_cast<int>(std::lround(std::clamp(gain, 0.0f, 1.0f) * MIX_MAX_VOLUME));
}

} // namespace

bool AudioDevice::IsAnySeen()
{
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) {
        return false;
    }
    const bool isSeen = SDL_GetNumAudioDevices(false) != 0; // below 0 when nobody can tell
    // SDL counts the starts of a subsystem, so this takes back only the one above.
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return isSeen;
}

AudioDevice::AudioDevice()
{
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) {
        throw std::runtime_error(SDL_GetError());
    }
    // Always as asked for: what was read for one device is also heard on the next.
    constexpr int allowedChanges = 0;
    if (Mix_OpenAudioDevice(44100, MIX_DEFAULT_FORMAT, 2, 1024, nullptr, allowedChanges) != 0) {
        // Copied before the subsystem is shut down, as later SDL calls may change the message.
        const std::string reason = SDL_GetError();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        throw std::runtime_error(reason);
    }
    Mix_AllocateChannels(channelCount);
    SDL_AddEventWatch(OnEvent, this);
}

AudioDevice::~AudioDevice()
{
    // The watch goes first, so that no event reaches an object that is being taken apart. The song
    // must be freed while the mixer is still open.
    SDL_DelEventWatch(OnEvent, this);
    Mix_FreeMusic(_song);
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

int AudioDevice::OnEvent(void* device, SDL_Event* event)
{
    // May come from any thread. Devices that nobody opened have no number.
    if (event->type == SDL_AUDIODEVICEREMOVED && event->adevice.which != 0 && !event->adevice.iscapture) {
        // Lose sets nothing but an atomic flag, which is why it may be called from another thread.
        static_cast<AudioDevice*>(device)->Lose();
    }
    return 0;
}

Mix_Chunk* AudioDevice::SamplesOf(const Sound& sound)
{
    // Samples are read on first use and kept with the sound. A file that failed is marked, so that
    // it isn't read and logged again at each start.
    if (!sound._samples && !sound._isBroken) {
        sound._samples = {Mix_LoadWAV(sound._file.c_str()), Mix_FreeChunk};
        if (!sound._samples) {
            sound._isBroken = true;
            Log::Error("The sound {} can't be played: {}", sound.name, SDL_GetError());
        }
    }
    return sound._samples.get();
}

int AudioDevice::Start(const Sound& sound, bool isLooping, float gain)
{
    const int loops = isLooping ? -1 : 0;
    const int place = sound.Length() > longestEffect ? StartSong(sound, loops, VolumeOf(gain))
                                                     : StartEffect(sound, loops, VolumeOf(gain));
    // The new number replaces the one that the place had: if a song gets 7, place 32 holds 7, and
    // a later call with the song's old number finds nothing.
    return place == nowhere ? 0 : _numbers[static_cast<std::size_t>(place)] = ++_lastNumber;
}

int AudioDevice::StartEffect(const Sound& sound, int loops, int volume)
{
    Mix_Chunk* samples = SamplesOf(sound);
    // Loops are exempt from the rule of one start per frame.
    if (loops == 0) {
        if (std::find(_startedNow.begin(), _startedNow.end(), samples) != _startedNow.end()) {
            return nowhere;
        }
        _startedNow.push_back(samples);
    }
    int channel = 0;
    // Mix_Playing is also true for a paused channel, so a paused sound keeps its place.
    while (channel < channelCount && Mix_Playing(channel)) {
        ++channel;
    }
    if (!samples || channel == channelCount) {
        return nowhere;
    }
    // The channel still has the volume of its last sound.
    Mix_Volume(channel, volume);
    // On failure this gives -1, which is the same as nowhere.
    return Mix_PlayChannel(channel, samples, loops);
}

int AudioDevice::StartSong(const Sound& sound, int loops, int volume)
{
    // There is one song at a time: freeing the old one also ends it. Null, as at the beginning, is
    // allowed.
    Mix_FreeMusic(_song);
    _song = Mix_LoadMUS(sound._file.c_str());
    Mix_VolumeMusic(volume);
    if (!_song || Mix_PlayMusic(_song, loops) != 0) {
        Log::Error("The song {} can't be played: {}", sound.name, SDL_GetError());
        return nowhere;
    }
    return song;
}

int AudioDevice::PlaceOf(int number) const
{
    const auto place = std::find(_numbers.begin(), _numbers.end(), number);
    // Places without a sound hold 0, so a search for 0 could hit one of them; it has to be ruled
    // out by itself.
    return number == 0 || place == _numbers.end() ? nowhere : static_cast<int>(place - _numbers.begin());
}

void AudioDevice::SetGain(int number, float gain)
{
    const int place = PlaceOf(number);
    if (place == song) {
        Mix_VolumeMusic(VolumeOf(gain));
    } else if (place != nowhere) {
        Mix_Volume(place, VolumeOf(gain));
    }
}

void AudioDevice::SetPaused(int number, bool isPaused)
{
    const int place = PlaceOf(number);
    if (place == song) {
        isPaused ? Mix_PauseMusic() : Mix_ResumeMusic();
    } else if (place != nowhere) {
        isPaused ? Mix_Pause(place) : Mix_Resume(place);
    }
}

void AudioDevice::Stop(int number)
{
    const int place = PlaceOf(number);
    if (place == song) {
        // Unlike an effect, a song stops at once, without fading.
        Mix_HaltMusic();
    } else if (place != nowhere) {
        // What is paused would never get to its end.
        Mix_Paused(place) ? Mix_HaltChannel(place) : Mix_FadeOutChannel(place, fadeOut);
    }
}

} // namespace Velmora
