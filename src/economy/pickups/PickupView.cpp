/*
 * Lets the player take pickups by touch. A press on a view collects it and starts the stroke,
 * which then samples the pointer's path each tick and collects from the cells below until the
 * button is let go. Both ways go through TryCollect, so the input filter applies to each pickup
 * that a stroke passes.
 */
#include "economy/pickups/PickupView.h"

#include <utility>

#include "data/looks/VisualSettings.h"
#include "economy/pickups/PickupsUseCases.h"
#include "engine/Input.h"
#include "engine/base/Container.h"
#include "engine/scene/Assets.h"
#include "engine/scene/SceneObject.h"
#include "world/drag/DragAndDropPorts.h"
#include "world/grid/GridPorts.h"
#include "world/input/PlayerInputPorts.h"
#include "world/input/PointerLook.h"

namespace Velmora::Pickups {

void PickupView::Inject(Container& container)
{
    container.Fill(_assets, _inputFilterService, _pickupsUseCases, _pointerLook, _stroke);
}

void PickupView::Initialize(const PickupModel& model)
{
    _id = model.Id;
    const std::string kind = EnumText(model.Type);
    Object().SetName("pickup_" + (model.Name.empty() ? kind : model.Name));
    // Both the settings and the visual may be missing; the view then stays without a picture.
    const auto settings = PickupsSettings::GetSettings(*_assets);
    if (const Ref<SceneObject> visual = settings ? settings->GetVisual(kind, model.RewardId) : nullptr) {
        Object().AddCopy(*visual);
    }
}

void PickupView::OnColliderPressed()
{
    // A stroke begins only when the press was allowed to collect, so a filtered one starts none.
    if (!_pointerLook->IsOverUI() && TryCollect()) {
        _stroke->Begin();
    }
}

bool PickupView::TryCollect()
{
    const bool isAllowed = _inputFilterService->IsInputAllowed(Object());
    if (isAllowed) {
        _pickupsUseCases->CollectPickup(_id);
    }
    return isAllowed;
}

void PickupStroke::Inject(Container& container)
{
    container.Fill(_input, _pickupsSystem, _playerInputSystem, _pointerLook);
}

void PickupStroke::Begin()
{
    _isOn = true;
    _position = _pointerLook->Position();
    _playerInputSystem->KeepFinger();
}

void PickupStroke::Tick(float)
{
    _isOn = _isOn && _input->IsButtonHeld(0);
    if (!_isOn) {
        return;
    }
    constexpr int steps = 8; // a quick finger passes more than one floor in a frame
    const Vec2 start = std::exchange(_position, _pointerLook->Position());
    // The old position was dealt with before, so the samples start one step further on: a move
    // from 0 to 80 is checked at 10, 20 and so on up to 80. A finger at rest checks nothing.
    for (int step = 1; step <= steps && start != _position; ++step) {
        CollectAt(Lerp(start, _position, static_cast<float>(step) / steps));
    }
}

void PickupStroke::CollectAt(Vec2 position)
{
    const Grid::ICellController* cell =
        _pointerLook->IsOverUI(position) ? nullptr : _pointerLook->FindCell(position);
    const IPickupController* pickup = cell ? _pickupsSystem->Find(cell->Model().Coordinates()) : nullptr;
    // The crane may still carry it; and what a mystery box holds may ask for a video, which no stroke wants.
    if (pickup && pickup->Model().Type != ePickup::MYSTERY_BOX && pickup->View() &&
        pickup->View()->GetSceneObject().IsActive()) {
        if (auto* view = pickup->View()->GetSceneObject().Get<PickupView>()) {
            view->TryCollect();
        }
    }
}

} // namespace Velmora::Pickups
