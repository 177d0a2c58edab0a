#pragma once

#include <array>
#include <optional>
#include <string_view>

#include "engine/base/Enum.h"

namespace Velmora {

/// What a sound belongs to; each group has a volume of its own. The scene's sounds are effects, too: whoever
/// turns those down hears less of both.
enum class AudioGroup { Music, Effects, Scene };
EnumNames NamesOf(AudioGroup);

/// Holds the groups' volumes in decibels, 0 at first. Each is a parameter named after its group:
/// "MusicVolume", "EffectsVolume", "SceneVolume".
class AudioMixer {
public:
    /// False when there is no such parameter or the value is no number.
    bool Set(std::string_view parameter, float decibels);
    std::optional<float> Get(std::string_view parameter) const;

    /// What samples are multiplied with.
    float Gain(AudioGroup group) const;

private:
    std::array<float, 3> _decibels{};
};

} // namespace Velmora
