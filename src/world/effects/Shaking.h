#pragma once

#include <optional>
#include <string>

#include "engine/animation/AnimatedObject.h"
#include "engine/animation/Animations.h"
#include "engine/scene/Component.h"
#include "engine/world/Colliders.h"

namespace Velmora::Music {
struct ISoundService;
}
namespace Velmora::PlayerInput {
class PointerLook;
}

namespace Velmora::Effects {

/// Lets its object shake on its floor: at each touch of the player, who also hears it, and at each blow.
class Shaking : public Component, public IColliderPressHandler, public IAnimated {
public:
    ~Shaking() override;
    void Shake();

    void Describe(Fields& fields) override { fields("sound", _sound); }
    void Inject(Container& container) override;
    void OnDisabled() override;
    /// A finger may press and then move the view: that shakes, but makes no noise.
    void OnColliderPressed() override;
    void OnColliderReleased() override;
    void Animate(float deltaTime) override;

private:
    static constexpr float duration = 0.36f;

    void Rest();

    std::string _sound;
    std::optional<AnimatedObject> _shaken;
    float _time = 0;
    bool _isShaking = false;
    Animations* _animations = nullptr;
    Music::ISoundService* _soundService = nullptr;
    PlayerInput::PointerLook* _pointerLook = nullptr;
};

} // namespace Velmora::Effects
