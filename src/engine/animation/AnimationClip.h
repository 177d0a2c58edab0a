#pragma once

#include <limits>
#include <memory>
#include <string>
#include <vector>

#include "engine/drawing/Sprite.h"
#include "engine/files/OrderedMap.h"
#include "engine/tweens/Easing.h"

namespace Velmora {

enum class Switch { Unchanged, On, Off };
EnumNames NamesOf(Switch);

/// How an object looks at one moment, seen from how it looks at rest.
struct AnimationPose {
    Vec2 move;
    float turn = 0;
    Vec2 scale{1, 1};
    Color color;
    std::shared_ptr<Sprite> sprite; // none leaves its own
    Switch active = Switch::Unchanged;
};

/// One object at one time of a clip. Only what is written has a say: everything else passes through.
struct AnimationKey {
    static constexpr float unset = std::numeric_limits<float>::infinity();

    float at = 0;
    /// How it gets there from the key before, or from its rest.
    EasingKind ease = EasingKind::InOutSine;
    /// To the right and upwards, in menus as in the world.
    Vec2 move{unset, 0};
    /// In degrees, against the clock.
    float turn = unset;
    Vec2 scale{unset, 1};
    Color color{unset, 1, 1, 1};
    float alpha = unset;
    std::shared_ptr<Sprite> sprite;
    Switch active = Switch::Unchanged;

    void Describe(Fields& fields);
};

/// Calls an operation of the components beside the animator.
struct AnimationMoment {
    /// Left out: at the end of the clip.
    float at = AnimationKey::unset;
    std::string call;

    void Describe(Fields& fields) { fields("at", at)("call", call); }
};

/// A movement, written as poses of objects below an animator ("." is its own object):
///
///     { "AnimationClip": { "loop": true, "length": 0.5, "objects": {
///         "Body": [{ "at": 0.25, "move": [0, 0.2], "ease": "outQuad" }]
///     } } }
///
/// Everything starts at rest unless a key at 0 says otherwise, and a loop comes back by itself to how it
/// began.
class AnimationClip : public Asset {
public:
    using Track = std::vector<AnimationKey>;

    /// In seconds; up to the last key or moment when the file does not say it.
    float Length() const;
    bool IsLoop() const { return _isLoop; }
    const OrderedMap<Track>& Tracks() const { return _tracks; }
    const std::vector<AnimationMoment>& Moments() const { return _moments; }
    AnimationPose PoseAt(const Track& track, float time) const;

    void Describe(Fields& fields) override;

private:
    float _length = 0;
    bool _isLoop = false;
    OrderedMap<Track> _tracks;
    std::vector<AnimationMoment> _moments;
};

} // namespace Velmora
