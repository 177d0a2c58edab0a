/*
 * Joins two parts behind one interface: a channel that keeps and mutes the volume, and a voice
 * that plays the clips found by name. Inject has to run before Initialize, since restoring the
 * volume uses the channel's stored settings and mixer, which are null until then.
 */
#pragma once

#include <vector>

#include "engine/base/Container.h"
#include "engine/sound/Voice.h"
#include "ui/audio/AudioPorts.h"
#include "ui/audio/VolumeChannel.h"

namespace Velmora::Music {

/// Plays each effect once, beside all others.
class SoundService : public ISoundService, public IInitializable {
public:
    void Inject(Container& container);
    void Initialize() override { _channel.Restore(); }

    bool IsMuted() const override { return _channel.IsMuted(); }
    void SetMuted(bool isMuted) override { _channel.SetMuted(isMuted); }
    float Volume() const override { return _channel.Volume(); }
    void SetVolume(float volume) override { _channel.SetVolume(volume); }
    void PlaySound(std::string_view soundName) override;

private:
    std::vector<std::shared_ptr<Sound>> _clips;
    VolumeChannel _channel{"EffectsVolume"};
    Voice _player;
};

} // namespace Velmora::Music
