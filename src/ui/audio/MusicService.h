#pragma once

#include <vector>

#include "engine/base/Container.h"
#include "engine/base/Tracked.h"
#include "engine/sound/Voice.h"
#include "engine/tweens/Sequence.h"
#include "ui/audio/AudioPorts.h"
#include "ui/audio/VolumeChannel.h"

namespace Velmora::Music {

/// Plays the list of songs round and round. Each begins when the one before it is over, and fades in as that
/// one has faded out.
class MusicService : public Tracked, public IMusicService, public IInitializable {
public:
    void Inject(Container& container);
    void Initialize() override { _channel.Restore(); }

    bool IsMuted() const override { return _channel.IsMuted(); }
    void SetMuted(bool isMuted) override { _channel.SetMuted(isMuted); }
    float Volume() const override { return _channel.Volume(); }
    void SetVolume(float volume) override { _channel.SetVolume(volume); }
    void PlayMusic() override;
    void PlayMusicOneShot(const std::shared_ptr<Sound>& song) override;
    void PauseMusic() override;
    void ResumeMusic() override;
    void StopMusic() override;

private:
    void Play(const std::shared_ptr<Sound>& song);
    Tween FadeTo(float volume);

    Tweens* _tweens = nullptr;
    std::vector<std::shared_ptr<Sound>> _songs;
    int _songIndex = 0;
    VolumeChannel _channel{"MusicVolume"};
    Voice _player;
    /// What comes next: the song that a fade makes way for, or the one after the present song.
    SequenceSlot _next;
};

} // namespace Velmora::Music
