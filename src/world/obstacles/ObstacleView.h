#pragma once

#include "engine/scene/Component.h"
#include "engine/world/Colliders.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Effects {
class PooledEffects;
}
namespace Velmora::PlayerInput {
class PointerLook;
}

namespace Velmora::Obstacles {

/// Shows an obstacle in its present state and takes taps on the cells that it covers.
class ObstacleView : public Component, public IObstacleView, public IColliderPressHandler {
public:
    SceneObject& GetSceneObject() const override { return Object(); }
    const std::string& Id() const { return _id; }
    Vec3 CenterPosition() const override;
    Vec3 CleanFxPosition() const override;
    void Initialize(const std::string& id, Vec2Int size, Delegate<void()> onClicked) override;
    /// Without a picture for the state, only an active obstacle is seen.
    void SetState(ObstacleState state) override;
    void FallApart() override;
    /// A heap becomes smaller the more of it has been carried away.
    void ShowHealth(float health) override;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnColliderReleased() override;

private:
    Ref<SceneObject> _activeState;
    Ref<SceneObject> _finishedState;
    Ref<SceneObject> _destroyedState;
    Ref<SceneObject> _fxTransform;
    /// None for what stands until its last moment.
    Ref<SceneObject> _heap;
    float _heapHeight = 0;
    /// The effect that shows what it was made of.
    Ref<SceneObject> _pieces;
    std::string _id;
    Vec3 _pivotOffset;
    ObstacleState _currentState = ObstacleState::Active;
    Delegate<void()> _onClicked;
    Effects::PooledEffects* _effects = nullptr;
    PlayerInput::PointerLook* _pointerLook = nullptr;
};

} // namespace Velmora::Obstacles
