/*
 * Turns a part of the time into a part of the way, one formula for each kind. Out kinds are built
 * on the time left, which mirrors the matching in kind.
 */
#include "engine/tweens/Easing.h"

#include <cmath>
#include <numbers>

namespace Velmora {
namespace {

constexpr float pi = std::numbers::pi_v<float>;

float InBack(float time, float overshoot)
{
    return time * time * ((overshoot + 1) * time - overshoot);
}

float Flash(float time, float ways)
{
    const float way = std::fmod(time * ways, 2.0f);
    return way <= 1 ? way : 2 - way;
}

} // namespace

EnumNames NamesOf(EasingKind)
{
    // Each number must equal the place of its kind in `EasingKind`.
    static constexpr EnumName names[] = {{"outQuad", 0}, {"linear", 1},    {"inQuad", 2},   {"inSine", 3},
                                         {"outSine", 4}, {"inOutSine", 5}, {"outCubic", 6}, {"outCirc", 7},
                                         {"inBack", 8},  {"outBack", 9},   {"flash", 10}};
    return names;
}

Easing::Easing(EasingKind kind) : Easing(kind, kind == EasingKind::Flash ? 2 : 1.70158f) {}

float Easing::At(float time) const
{
    const float left = 1 - time;
    switch (_kind) {
        case EasingKind::OutQuad:
            return 1 - left * left;
        case EasingKind::Linear:
            return time;
        case EasingKind::InQuad:
            return time * time;
        case EasingKind::InSine:
            return 1 - std::cos(time * pi / 2);
        case EasingKind::OutSine:
            return std::sin(time * pi / 2);
        case EasingKind::InOutSine:
            return (1 - std::cos(time * pi)) / 2;
        case EasingKind::OutCubic:
            return 1 - left * left * left;
        case EasingKind::OutCirc:
            return std::sqrt(1 - left * left);
        case EasingKind::InBack:
            return InBack(time, _parameter);
        case EasingKind::OutBack:
            return 1 - InBack(left, _parameter);
        case EasingKind::Flash:
            return Flash(time, _parameter);
    }
    return time;
}

} // namespace Velmora
