/*
 * Keeps the list of playing voices going frame by frame and looks after the device they are heard
 * through. Update first drops a lost device, then may open a new one, and updates the voices last,
 * with or without a device.
 */
#include "engine/sound/Audio.h"

#include "engine/base/Log.h"
#include "engine/sound/AudioDeviceInternal.h"
#include "engine/sound/Voice.h"

namespace Velmora {
namespace {

/// Asking for a device can take a moment.
constexpr double secondsBetweenTries = 10;

} // namespace

Audio::Audio(Output output) : _nextTry(secondsBetweenTries), _wantsDevice(output == Output::Device)
{
    if (const std::string trouble = _wantsDevice ? OpenDevice() : ""; !trouble.empty()) {
        Log::Warning("The game goes on without sound: {}", trouble);
    }
}

std::string Audio::OpenDevice()
{
    try {
        _device = std::make_unique<AudioDevice>();
        return {};
    } catch (const std::exception& exception) {
        return exception.what();
    }
}

// Stands here because AudioDevice is only declared in the header, and unique_ptr needs the whole
// class to delete it.
Audio::~Audio() = default;

void Audio::Update(float delta)
{
    _seconds += delta;
    if (_device && _device->IsLost()) {
        _device = nullptr;
        // The system gets a full pause before the first new try, counted in the time of the
        // frames.
        _nextTry = _seconds + secondsBetweenTries;
        Log::Warning("The sound device is gone; the game goes on without sound");
    }
    if (!_device && _wantsDevice && _seconds >= _nextTry) {
        // Set before the try, so that a failed one is also followed by ten seconds of rest.
        _nextTry = _seconds + secondsBetweenTries;
        // The system's library writes to the terminal whenever it finds none to open.
        if (AudioDevice::IsAnySeen() && OpenDevice().empty()) {
            Log::Info("There is sound again");
            for (Voice* voice : _voices) {
                voice->HearAgain();
            }
        }
    }
    if (_device) {
        _device->BeginFrame();
    }
    // A voice whose Update returns false leaves the list.
    std::erase_if(_voices, [delta](Voice* voice) { return !voice->Update(delta); });
}

void Audio::SetPaused(bool isPaused)
{
    _isPaused = isPaused;
    for (Voice* voice : _voices) {
        voice->PassOn();
    }
}

void Audio::LoseDevice()
{
    if (_device) {
        // Only marks the device; the next Update takes it away.
        _device->Lose();
    }
}

} // namespace Velmora
