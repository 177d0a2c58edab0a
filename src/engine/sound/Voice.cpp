/*
 * Keeps the list of sounds under way for one voice and mirrors it on the audio device, if there is
 * one. `Play` and `PlayOneShot` both go through `Start`, which adds an entry and enters the voice
 * in the list of its `Audio`. `Update` then counts the entries down by game time, so a sound also
 * ends on time where no device plays it. `Leave` undoes both, and must run while `_audio` still
 * points to the old `Audio`.
 */
#include "engine/sound/Voice.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/sound/AudioDeviceInternal.h"

namespace Velmora {
namespace {

/// A timer of the clip's length that was started with it must find it over, whatever the rounding.
constexpr double endTolerance = 0.001;

} // namespace

Voice::~Voice()
{
    Leave();
}

void Voice::Connect(Audio& audio)
{
    Leave();
    _audio = &audio;
}

void Voice::Leave()
{
    Stop();
    if (_audio) {
        // The list holds bare pointers, so this one must be gone before the voice is.
        std::erase(_audio->_voices, this);
    }
}

void Voice::Play()
{
    // Only the clip starts over: one-shots keep playing, since their entries stay.
    std::erase_if(_playing, [this](const Playing& playing) {
        if (playing.isClip) {
            Silence(playing);
        }
        return playing.isClip;
    });
    Start(clip, true);
}

void Voice::PlayOneShot(std::shared_ptr<Sound> sound)
{
    Start(std::move(sound), false);
}

void Voice::Start(std::shared_ptr<Sound> sound, bool isClip)
{
    if (!_audio || !sound) {
        return;
    }
    if (std::shared_ptr<Sound> note = sound->TakeNote(_audio->_seconds)) {
        sound = std::move(note);
    }
    const bool loops = isClip && isLooping;
    // Infinity less any frame stays infinite, so a looping clip never runs out in `Update`.
    const double length = loops ? std::numeric_limits<double>::infinity() : sound->Length();
    Playing playing{std::move(sound), isClip, length};
    if (AudioDevice* device = _audio->_device.get()) {
        playing.heardAs = device->Start(*playing.sound, loops, Gain());
        device->SetPaused(playing.heardAs, _audio->_isPaused);
    }
    _playing.push_back(std::move(playing));
    if (std::find(_audio->_voices.begin(), _audio->_voices.end(), this) == _audio->_voices.end()) {
        _audio->_voices.push_back(this);
    }
}

void Voice::Pause()
{
    // Marks only what is under way now: a sound started later is not paused by this.
    for (Playing& playing : _playing) {
        playing.isPaused = true;
    }
    PassOn();
}

void Voice::Resume()
{
    for (Playing& playing : _playing) {
        playing.isPaused = false;
    }
    PassOn();
}

void Voice::Stop()
{
    for (const Playing& playing : _playing) {
        Silence(playing);
    }
    _playing.clear();
}

bool Voice::IsPlaying() const
{
    return std::any_of(_playing.begin(), _playing.end(),
                       [](const Playing& playing) { return !playing.isPaused; });
}

void Voice::Silence(const Playing& playing)
{
    if (_audio && _audio->_device) {
        _audio->_device->Stop(playing.heardAs);
    }
}

float Voice::Gain() const
{
    return _audio->_mixer.Gain(group) * volume;
}

bool Voice::Update(float delta)
{
    // What is over for the game may ring on for the moment that the device lags behind.
    std::erase_if(_playing, [delta](Playing& playing) {
        playing.secondsLeft -= playing.isPaused ? 0 : delta;
        return playing.secondsLeft < endTolerance;
    });
    const float gain = Gain();
    // The device hears of the gain only when it has changed since the last frame.
    if (_audio->_device && std::exchange(_gain, gain) != gain) {
        for (const Playing& playing : _playing) {
            _audio->_device->SetGain(playing.heardAs, gain);
        }
    }
    return !_playing.empty();
}

void Voice::HearAgain()
{
    // Restarts loops and sounds with more than 10 seconds left; the others get 0 and just run out.
    // The time left stays as it was: with 40 of 60 seconds left, the entry still ends after 40.
    // Needs a device.
    constexpr double longestEffect = 10;
    for (Playing& playing : _playing) {
        const bool loops = playing.secondsLeft == std::numeric_limits<double>::infinity();
        playing.heardAs =
            playing.secondsLeft > longestEffect ? _audio->_device->Start(*playing.sound, loops, Gain()) : 0;
    }
    PassOn();
}

void Voice::PassOn()
{
    if (_audio && _audio->_device) {
        for (const Playing& playing : _playing) {
            _audio->_device->SetPaused(playing.heardAs, playing.isPaused || _audio->_isPaused);
        }
    }
}

} // namespace Velmora
