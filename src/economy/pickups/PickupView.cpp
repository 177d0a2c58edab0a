#include "economy/pickups/PickupView.h"

#include "data/looks/VisualSettings.h"
#include "economy/pickups/PickupsUseCases.h"
#include "engine/base/Container.h"
#include "engine/scene/Assets.h"
#include "engine/scene/SceneObject.h"
#include "world/drag/DragAndDropPorts.h"
#include "world/input/PointerLook.h"

namespace Velmora::Pickups {

void PickupView::Inject(Container& container)
{
    container.Fill(_assets, _inputFilterService, _pickupsUseCases, _pointerLook);
}

void PickupView::Initialize(const PickupModel& model)
{
    _id = model.Id;
    const std::string kind = EnumText(model.Type);
    Object().SetName("pickup_" + (model.Name.empty() ? kind : model.Name));
    const auto settings = PickupsSettings::GetSettings(*_assets);
    if (const Ref<SceneObject> visual = settings ? settings->GetVisual(kind, model.RewardId) : nullptr) {
        Object().AddCopy(*visual);
    }
}

void PickupView::OnColliderPressed()
{
    if (_inputFilterService->IsInputAllowed(Object()) && !_pointerLook->IsOverUI()) {
        _pickupsUseCases->CollectPickup(_id);
    }
}

} // namespace Velmora::Pickups
