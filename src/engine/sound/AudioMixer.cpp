/*
 * Stores a volume in decibels for each group and turns it into the factor for samples. Set and Get
 * find the group by the parameter's name, Gain by its enum value, which is also the index into the
 * array.
 */
#include "engine/sound/AudioMixer.h"

#include <cmath>

namespace Velmora {
namespace {

constexpr EnumName groups[] = {{"Music", static_cast<int>(AudioGroup::Music)},
                               {"Effects", static_cast<int>(AudioGroup::Effects)},
                               {"Scene", static_cast<int>(AudioGroup::Scene)}};

std::optional<std::size_t> GroupOf(std::string_view parameter)
{
    for (const EnumName& group : groups) {
        const std::string_view name = group.name;
        // "MusicVolume" begins with "Music" and leaves "Volume", so it gives 0; "Music" alone
        // gives nothing.
        if (parameter.starts_with(name) && parameter.substr(name.size()) == "Volume") {
            return static_cast<std::size_t>(group.value);
        }
    }
    return std::nullopt;
}

} // namespace

EnumNames NamesOf(AudioGroup)
{
    return groups;
}

bool AudioMixer::Set(std::string_view parameter, float decibels)
{
    const std::optional<std::size_t> group = GroupOf(parameter);
    // NaN is refused, as it would carry through to the gain. Minus infinity passes and makes a
    // gain of 0.
    if (!group || std::isnan(decibels)) {
        return false;
    }
    _decibels[*group] = decibels;
    return true;
}

std::optional<float> AudioMixer::Get(std::string_view parameter) const
{
    const std::optional<std::size_t> group = GroupOf(parameter);
    return group ? std::optional(_decibels[*group]) : std::nullopt;
}

float AudioMixer::Gain(AudioGroup group) const
{
    // -20 decibels give 0.1. If Scene and Effects both stand at -20, a scene sound gets 0.1 * 0.1
    // = 0.01.
    const float gain = std::pow(10.0f, _decibels[static_cast<std::size_t>(group)] / 20);
    return group == AudioGroup::Scene ? gain * Gain(AudioGroup::Effects) : gain;
}

} // namespace Velmora
