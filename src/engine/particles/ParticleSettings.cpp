/*
 * Blends a particle's size multiplier and tint from lists spread evenly over its life, and names
 * the settings for content files.
 */
#include "engine/particles/ParticleSettings.h"

namespace Velmora {
namespace {

// Three values and a part of 0.25 give place 0.5, halfway from the first value to the second.
template <class T>
T Along(const std::vector<T>& values, float part, T otherwise)
{
    // Comes first, since size() - 1 wraps round on an empty list.
    if (values.empty()) {
        return otherwise;
    }
    const float place = std::clamp(part, 0.0f, 1.0f) * static_cast<float>(values.size() - 1);
    const auto index = static_cast<std::size_t>(place);
    return index + 1 < values.size()
               ? Lerp(values[index], values[index + 1], place - static_cast<float>(index))
               : values.back();
}

} // namespace

void ParticleSettings::Describe(Fields& fields)
{
    fields("sprites", sprites)("bursts", bursts)("rate", rate)("duration", duration)("loop", isLoop);
    fields("area", area)("life", life)("speed", speed)("direction", direction)("spread", spread);
    fields("gravity", gravity)("drag", drag)("size", size)("angle", angle)("spin", spin);
    fields("sizes", sizes)("colors", colors);
}

float ParticleSettings::SizeAt(float part) const
{
    return Along(sizes, part, 1.0f);
}

Color ParticleSettings::ColorAt(float part) const
{
    return Along(colors, part, Color{});
}

} // namespace Velmora
