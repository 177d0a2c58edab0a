#pragma once

#include "economy/pickups/PickupsPorts.h"
#include "engine/Component.h"
#include "engine/OrderedMap.h"
#include "engine/world/Colliders.h"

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

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnColliderPressed() override;

private:
    SceneObject* FindVisual(const PickupModel& model);

    /// By what is granted or, for all of a kind, by the kind.
    OrderedMap<Ref<SceneObject>> _visuals;
    std::string _id;
    DragAndDrop::IDragAndDropInputFilterService* _inputFilterService = nullptr;
    PickupsUseCases* _pickupsUseCases = nullptr;
    PlayerInput::PointerLook* _pointerLook = nullptr;
};

} // namespace Velmora::Pickups
