#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/AnimatedObject.h"
#include "engine/animation/AnimationClip.h"
#include "engine/animation/Animations.h"
#include "engine/scene/Component.h"

namespace Velmora {

/// What an animator can show, and when it does.
struct AnimatorState {
    /// None: everything is at rest.
    std::shared_ptr<AnimationClip> clip;
    /// The flag or trigger that brings it about; without one, the one of its own name.
    std::string when;
    /// The state that follows at the clip's end; without one, the last pose stays.
    std::string then;
    /// Seconds of the cross-fade into it. `Play` does without.
    float fade = 0.1f;
    /// States of different layers show at the same time, and add up.
    int layer = 0;
    /// When its object appears, a loop begins anywhere: a row of plants doesn't march in step.
    bool startsAnywhere = false;

    void Describe(Fields& fields)
    {
        fields("clip", clip)("when", when)("then", then)("fade", fade)("layer", layer);
        fields("startsAnywhere", startsAnywhere);
    }
};

/// Moves the objects below it by clips, one state at a time:
///
///     "Animator": { "states": {
///         "idle": { "clip": "breathe" },
///         "working": { "clip": "hop" },
///         "cheer": { "clip": "jump", "then": "idle" }
///     } }
///
/// While a flag is set, its state shows; of several, the last one listed. Without any it is the first state,
/// which also stands for the flags wherever `then` names it. A trigger or `Play` brings its state about until
/// that ends or something else is asked for. Switched off, everything goes back to its rest, and the next
/// time it starts afresh; flags stay.
class Animator : public Component, public IAnimated {
public:
    ~Animator() override;

    /// At once, from a part of its length: 0 is the start, 1 the end. Moments up to there are not called.
    void Play(std::string_view state, float from = 0);
    void SetBool(std::string_view flag, bool isSet);
    bool GetBool(std::string_view flag) const;
    /// False, and a warning, when no state waits for it.
    bool SetTrigger(std::string_view trigger);
    /// Whether a state waits for it.
    bool HasTrigger(std::string_view trigger) const;
    /// Whether a layer is in that state; it may have come to its end.
    bool IsIn(std::string_view state) const;
    /// The length of the state's clip, in seconds.
    float Length(std::string_view state) const;

    void Describe(Fields& fields) override { fields("states", _states); }
    void Inject(Container& container) override;
    void Check(const std::function<void(const std::string& problem)>& report) const override;
    void OnEnabled() override;
    void OnDisabled() override;
    void Animate(float deltaTime) override;

private:
    static constexpr int none = -1;

    struct Layer {
        int number = 0;
        int first = none;
        int state = none;
        float time = 0;
        float toldTo = 0; // moments up to here were called
        float fade = 0;
        float faded = 0;
        bool hasEnded = false;
        int changes = 0;
        std::vector<AnimationPose> shown, before; // for each object
    };
    /// What the tracks of a state's clip move.
    using Cast = std::vector<std::size_t>;

    void Prepare();
    std::size_t FindObject(const std::string& path);
    Layer& LayerOf(int state);
    const AnimatorState& State(int index) const;
    const std::string& Cue(int state) const;
    int Find(std::string_view state) const;
    /// What the flags ask for.
    int Wanted(const Layer& layer) const;
    void Enter(Layer& layer, int state, float fade);
    void SkipTo(Layer& layer, float part);
    void Advance(Layer& layer, float deltaTime);
    void CallMoments(Layer& layer, const AnimationClip& clip, float from, float to);
    void Pose(Layer& layer);
    void Show();
    void Complain(std::string_view what, std::string_view name) const;

    OrderedMap<AnimatorState> _states;
    std::vector<std::string> _flags; // those that are set
    std::vector<Layer> _layers;
    std::vector<Cast> _casts; // for each state
    std::vector<std::string> _paths;
    std::vector<AnimatedObject> _objects;
    Animations* _animations = nullptr;
};

} // namespace Velmora
