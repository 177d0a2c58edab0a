/*
 * Turns the sparse keys of a clip into a full pose for any time. PoseAt asks Between for each
 * property separately, so a key that leaves a property unset does not interrupt its movement.
 * Sprites and activity cannot be mixed and jump at their keys instead.
 */
#include "engine/animation/AnimationClip.h"

#include <algorithm>

namespace Velmora {
namespace {

constexpr float unset = AnimationKey::unset;

bool IsSet(float value)
{
    return value != unset;
}
// The first component speaks for the whole value, as it is the only one unset by default.
bool IsSet(Vec2 value)
{
    return value.x != unset;
}
bool IsSet(Color value)
{
    return value.r != unset;
}

/// The value between the keys that have one. A loop ends as it began.
template <class T>
T Between(const AnimationClip::Track& track, T AnimationKey::*value, T atRest, float time, float loopLength)
{
    // Relies on keys sorted by time: previous ends as the last one reached, next as the first one
    // ahead.
    const AnimationKey *previous = nullptr, *next = nullptr;
    for (const AnimationKey& key : track) {
        if (!IsSet(key.*value)) {
            continue;
        }
        if (key.at <= time) {
            previous = &key;
        } else if (!next) {
            next = &key;
        }
    }
    const T from = previous ? previous->*value : atRest;
    const float start = previous ? previous->at : 0;
    if (next) {
        return Lerp(from, next->*value, Easing(next->ease).At((time - start) / (next->at - start)));
    }
    // In a loop of 0.5 whose last key is at 0.25, time 0.375 is halfway back to the beginning. A
    // lone key at 0 has nothing to return from and simply holds.
    if (loopLength > start && start > 0) {
        // A loop length of 0 keeps this inner call from recursing again.
        const T first = Between(track, value, atRest, 0, 0);
        return Lerp(from, first, Easing(EasingKind::InOutSine).At((time - start) / (loopLength - start)));
    }
    return from;
}

} // namespace

EnumNames NamesOf(Switch)
{
    static constexpr EnumName names[] = {{"on", static_cast<int>(Switch::On)},
                                         {"off", static_cast<int>(Switch::Off)}};
    return names;
}

void AnimationKey::Describe(Fields& fields)
{
    fields("at", at)("ease", ease)("move", move)("turn", turn)("scale", scale);
    fields("color", color)("alpha", alpha)("sprite", sprite)("active", active);
}

void AnimationClip::Describe(Fields& fields)
{
    fields("length", _length)("loop", _isLoop)("objects", _tracks)("moments", _moments);
}

float AnimationClip::Length() const
{
    if (_length > 0) {
        return _length;
    }
    float length = 0;
    for (const auto& [path, track] : _tracks) {
        for (const AnimationKey& key : track) {
            length = std::max(length, key.at);
        }
    }
    for (const AnimationMoment& moment : _moments) {
        // An unset time is infinite and would make the clip endless.
        length = std::max(length, IsSet(moment.at) ? moment.at : 0);
    }
    return length;
}

AnimationPose AnimationClip::PoseAt(const Track& track, float time) const
{
    const float loopLength = _isLoop ? Length() : 0;
    const auto at = [&](auto value, auto atRest) { return Between(track, value, atRest, time, loopLength); };
    AnimationPose pose;
    pose.move = at(&AnimationKey::move, Vec2{});
    pose.turn = at(&AnimationKey::turn, 0.0f);
    pose.scale = at(&AnimationKey::scale, Vec2{1, 1});
    pose.color = at(&AnimationKey::color, Color{});
    // Both alphas multiply: 0.5 in the color and 0.5 here give 0.25.
    pose.color.a *= at(&AnimationKey::alpha, 1.0f);
    for (const AnimationKey& key : track) {
        if (key.at <= time) {
            pose.sprite = key.sprite ? key.sprite : pose.sprite;
            pose.active = key.active != Switch::Unchanged ? key.active : pose.active;
        }
    }
    return pose;
}

} // namespace Velmora
