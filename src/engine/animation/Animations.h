#pragma once

#include <vector>

namespace Velmora {

/// Something that changes its looks by itself, frame by frame.
struct IAnimated {
    virtual ~IAnimated() = default;
    virtual void Animate(float deltaTime) = 0;
};

/// Everything that moves by itself at present: animators and particles. Part of the engine's loop; game code
/// works with the components instead.
class Animations {
public:
    void Add(IAnimated& animated) { _animated.push_back(&animated); }
    void Remove(IAnimated& animated);
    /// After the tweens. What joins meanwhile has its turn in the next frame.
    void Update(float deltaTime);
    /// A part of 1, as far as can be from those before it.
    float NextPhase() { return _phase = _phase < 0.381966f ? _phase + 0.618034f : _phase - 0.381966f; }

private:
    std::vector<IAnimated*> _animated; // who left meanwhile is none until the end of the walk
    bool _isWalking = false;
    float _phase = 0;
};

} // namespace Velmora
