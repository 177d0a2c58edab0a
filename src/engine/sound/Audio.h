#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Tracked.h"
#include "engine/sound/AudioMixer.h"

namespace Velmora {

class AudioDevice;
class Voice;

/// Lets voices be heard. Sounds last as long as the frames say, whether or not there is a device: without
/// one the game is silent and otherwise the same, and looks for one now and then.
class Audio : public Tracked {
public:
    enum class Output { Device, Silence };
    /// A device that can't be had is a line in the log, no error.
    explicit Audio(Output output);
    ~Audio() override;

    AudioMixer& Mixer() { return _mixer; }

    /// Once per frame. Changed volumes are heard from here on.
    void Update(float delta);
    /// The application went to the background or came back.
    void SetPaused(bool isPaused);
    /// As if the player pulled out the only sound card.
    void LoseDevice();

private:
    friend class Voice;

    /// Why there is none; empty when there is.
    std::string OpenDevice();

    AudioMixer _mixer;
    std::unique_ptr<AudioDevice> _device;
    std::vector<Voice*> _voices; // those with something to play
    double _seconds = 0;
    double _nextTry = 0;
    bool _wantsDevice;
    bool _isPaused = false;
};

} // namespace Velmora
