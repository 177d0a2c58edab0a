#include "engine/sound/Audio.h"

#include "engine/base/Log.h"
#include "engine/sound/AudioDeviceInternal.h"
#include "engine/sound/Voice.h"

namespace Velmora {

Audio::Audio(Output output)
{
    if (output == Output::Device) {
        try {
            _device = std::make_unique<AudioDevice>();
        } catch (const std::exception& exception) {
            Log::Warning("The game goes on without sound: {}", exception.what());
        }
    }
}

Audio::~Audio() = default;

void Audio::Update(float delta)
{
    _seconds += delta;
    if (_device && _device->IsLost()) {
        _device = nullptr;
        Log::Warning("The sound device is gone; the game goes on without sound");
    }
    if (_device) {
        _device->BeginFrame();
    }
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
        _device->Lose();
    }
}

} // namespace Velmora
