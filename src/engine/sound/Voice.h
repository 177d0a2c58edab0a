#pragma once

#include <memory>
#include <vector>

#include "engine/sound/Audio.h"
#include "engine/sound/Sound.h"

namespace Velmora {

/// Plays the sounds of one thing of the game: its own clip, and others thrown in once. What it plays ends
/// with it.
class Voice {
public:
    Voice() = default;
    Voice(Audio& audio, AudioGroup belongsTo) : group(belongsTo), _audio(&audio) {}
    ~Voice();
    Voice(const Voice&) = delete;
    Voice& operator=(const Voice&) = delete;

    /// Before that nothing plays.
    void Connect(Audio& audio);

    /// Clip and loop count from the next `Play` on, group and volume (0 to 1) from the next frame on.
    std::shared_ptr<Sound> clip;
    bool isLooping = false;
    AudioGroup group = AudioGroup::Scene;
    float volume = 1;

    /// The clip, from its start.
    void Play();
    /// Beside all that plays already.
    void PlayOneShot(std::shared_ptr<Sound> sound);
    void Pause();
    void Resume();
    void Stop();
    /// Whether the clip or a one-shot is under way, and not paused.
    bool IsPlaying() const;

private:
    friend class Audio;
    struct Playing {
        std::shared_ptr<Sound> sound;
        bool isClip;
        double secondsLeft;
        bool isPaused = false;
        int heardAs = 0; // what the device calls it
    };

    void Leave();
    void Start(std::shared_ptr<Sound> sound, bool isClip);
    void Silence(const Playing& playing);
    float Gain() const;
    /// False when nothing is left to play.
    bool Update(float delta);
    /// On another device, which knows nothing of what plays. Effects are nearly over.
    void HearAgain();
    /// Tells the device which sounds are paused.
    void PassOn();

    Ref<Audio> _audio;
    std::vector<Playing> _playing;
    float _gain = 0; // as the device knows it
};

} // namespace Velmora
