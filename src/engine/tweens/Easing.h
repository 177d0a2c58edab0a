#pragma once

#include "engine/base/Enum.h"

namespace Velmora {

enum class EasingKind {
    OutQuad,
    Linear,
    InQuad,
    InSine,
    OutSine,
    InOutSine,
    OutCubic,
    OutCirc,
    InBack,
    OutBack,
    /// To the target and back in straight lines.
    Flash
};
EnumNames NamesOf(EasingKind);

/// How a value travels to its target: fast or slow at the ends, beyond the target, there and back.
class Easing {
public:
    /// A back easing overshoots by 10 % and a flash goes there and back once.
    Easing(EasingKind kind = EasingKind::OutQuad);
    /// Back: the overshoot. Flash: the number of ways, so that an even one ends at the start.
    Easing(EasingKind kind, float parameter) : _kind(kind), _parameter(parameter) {}

    /// The part of the way covered after this part of the time, both from 0 to 1.
    float At(float time) const;

private:
    EasingKind _kind;
    float _parameter;
};

} // namespace Velmora
