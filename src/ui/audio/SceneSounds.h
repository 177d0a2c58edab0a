#pragma once

#include <memory>
#include <vector>

#include "engine/scene/Component.h"

namespace Velmora {
class AudioSource;
class Sound;
} // namespace Velmora

namespace Velmora::Music {

/// Lets events of a scene throw a sound into a source that others use, too.
class PlayerAudioManager : public Component {
public:
    void PlaySound();
    void StopSound();

    void Describe(Fields& fields) override;
    void Offer(Operations& operations) override;

private:
    Ref<AudioSource> _audioSource;
    std::shared_ptr<Sound> _clip;
};

/// The same with a choice of sounds.
class PlayerMultiAudioManager : public Component {
public:
    void PlaySelectedSound(int index);
    void StopSelectedSound();

    void Describe(Fields& fields) override;
    void Offer(Operations& operations) override;

private:
    Ref<AudioSource> _audioSource;
    std::vector<std::shared_ptr<Sound>> _clips;
};

} // namespace Velmora::Music
