#include "economy/pickups/PickupView.h"

#include "economy/pickups/PickupsUseCases.h"
#include "engine/Container.h"
#include "engine/SceneObject.h"
#include "world/drag/DragAndDropPorts.h"
#include "world/input/PointerLook.h"

namespace Velmora::Pickups {

void PickupView::Describe(Fields& fields)
{
    fields.Required("_visuals", _visuals);
}

void PickupView::Inject(Container& container)
{
    container.Fill(_inputFilterService, _pickupsUseCases, _pointerLook);
}

void PickupView::Initialize(const PickupModel& model)
{
    _id = model.Id;
    Object().SetName("pickup_" + (model.Name.empty() ? model.Type : model.Name));
    if (const SceneObject* visual = FindVisual(model)) {
        Object().AddCopy(*visual);
    }
}

SceneObject* PickupView::FindVisual(const PickupModel& model)
{
    for (const std::string& key : {model.RewardId, model.Type, std::string("DEFAULT")}) {
        const auto found = _visuals.find(key);
        if (found != _visuals.end() && found->second) {
            return found->second.Get();
        }
    }
    return nullptr;
}

void PickupView::OnColliderPressed()
{
    if (_inputFilterService->IsInputAllowed(Object()) && !_pointerLook->IsOverUI()) {
        _pickupsUseCases->CollectPickup(_id);
    }
}

} // namespace Velmora::Pickups
