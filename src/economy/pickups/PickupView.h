#pragma once

#include "economy/pickups/PickupsPorts.h"
#include "engine/base/Container.h"
#include "engine/scene/Component.h"
#include "engine/world/Colliders.h"

namespace Velmora {
class Assets;
class Input;
} // namespace Velmora
namespace Velmora::DragAndDrop {
struct IDragAndDropInputFilterService;
}
namespace Velmora::PlayerInput {
class PointerLook;
struct IPlayerInputSystem;
} // namespace Velmora::PlayerInput

namespace Velmora::Pickups {

class PickupStroke;
class PickupsUseCases;

/// A pickup to be seen; a touch takes it.
class PickupView : public Component, public IPickupView, public IColliderPressHandler {
public:
    SceneObject& GetSceneObject() const override { return Object(); }
    void Initialize(const PickupModel& model) override;

    void Inject(Container& container) override;
    void OnColliderPressed() override;
    /// False while a lesson waits for something else.
    bool TryCollect();

private:
    std::string _id;
    Assets* _assets = nullptr;
    DragAndDrop::IDragAndDropInputFilterService* _inputFilterService = nullptr;
    PickupStroke* _stroke = nullptr;
    PickupsUseCases* _pickupsUseCases = nullptr;
    PlayerInput::PointerLook* _pointerLook = nullptr;
};

/// A finger that went down on a pickup takes all others that it passes over.
class PickupStroke : public ITickable {
public:
    void Inject(Container& container);
    void Begin();
    void Tick(float deltaTime) override;

private:
    void CollectAt(Vec2 position);

    bool _isOn = false;
    Vec2 _position;
    Input* _input = nullptr;
    IPickupsSystem* _pickupsSystem = nullptr;
    PlayerInput::IPlayerInputSystem* _playerInputSystem = nullptr;
    PlayerInput::PointerLook* _pointerLook = nullptr;
};

} // namespace Velmora::Pickups
