#pragma once

#include "economy/pickups/PickupsPorts.h"
#include "engine/scene/Component.h"
#include "engine/world/Colliders.h"

namespace Velmora {
class Assets;
}
namespace Velmora::DragAndDrop {
struct IDragAndDropInputFilterService;
}
namespace Velmora::PlayerInput {
class PointerLook;
}

namespace Velmora::Pickups {

class PickupsUseCases;

/// A pickup to be seen; a tap takes it.
class PickupView : public Component, public IPickupView, public IColliderPressHandler {
public:
    SceneObject& GetSceneObject() const override { return Object(); }
    void Initialize(const PickupModel& model) override;

    void Inject(Container& container) override;
    void OnColliderPressed() override;

private:
    std::string _id;
    Assets* _assets = nullptr;
    DragAndDrop::IDragAndDropInputFilterService* _inputFilterService = nullptr;
    PickupsUseCases* _pickupsUseCases = nullptr;
    PlayerInput::PointerLook* _pointerLook = nullptr;
};

} // namespace Velmora::Pickups
