/*
 * Matches the pools of bubbles with the elements that the model lists, then lets the bubbles move.
 * Refresh only marks the match as stale; the next LateTick does it before it moves anything, so
 * that new bubbles are placed in the same frame. InitializeInternal has to come first, as LateTick
 * does nothing until _isReady is set. The getters look into the pools as the last match left them.
 */
#include "world/overlay/GameElementsWidget.h"

#include <utility>

#include "engine/base/Container.h"
#include "ui/framework/UIVisibilityAnimationBase.h"

namespace Velmora::Overlay {

void GameElementsWidget::Describe(Fields& fields)
{
    fields.Required("_animation", _animation).Required("_generatorsPool", _generatorsPool);
    fields.Required("_obstacleFinishedPool", _obstacleFinishedPool)
        .Required("_obstaclesPool", _obstaclesPool);
    fields.Required("_workersPool", _workersPool).Required("_wheelbarrowsPool", _wheelbarrowsPool);
    fields.Required("_pickupsPool", _pickupsPool).Required("_apartmentShowPool", _apartmentShowPool);
    fields.Required("_wheelbarrowDamagePool", _wheelbarrowDamagePool);
    fields.Required("_endLevelInfoWidgetPool", _endLevelInfoWidgetPool);
    fields.Required("_craneWidget", _craneWidget);
}

void GameElementsWidget::Inject(Container& container)
{
    container.Fill(_service);
    _model.Inject(container);
}

// The pools share no type here, so visitors take auto&. A new pool has to be added here as well as
// in Describe and Match, or its bubbles would not move.
template <class Visit>
void GameElementsWidget::ForEachPool(const Visit& visit) const
{
    visit(*_generatorsPool);
    visit(*_obstacleFinishedPool);
    visit(*_obstaclesPool);
    visit(*_workersPool);
    visit(*_wheelbarrowsPool);
    visit(*_pickupsPool);
    visit(*_apartmentShowPool);
    visit(*_wheelbarrowDamagePool);
    visit(*_endLevelInfoWidgetPool);
}

void GameElementsWidget::InitializeInternal()
{
    // Needs _service, so Inject has to run before.
    ForEachPool([this](auto& pool) { pool.SetListener(_service); });
    _isReady = _isStale = true;
}

Sequence GameElementsWidget::Show()
{
    return _animation->Show();
}

Sequence GameElementsWidget::Hide()
{
    return _animation->Hide();
}

void GameElementsWidget::LateTick(float deltaTime)
{
    if (!_isReady) {
        return;
    }
    // The flag is cleared before the match, so a Refresh that comes during it is kept for the next
    // frame.
    if (std::exchange(_isStale, false)) {
        Match();
    }
    ForEachPool([deltaTime](auto& pool) { pool.LateTick(deltaTime); });
    if (_craneWidget->Object().IsActive()) {
        _craneWidget->LateTick(deltaTime);
    }
}

void GameElementsWidget::Match()
{
    _generatorsPool->Sync(_model.Generators());
    _obstacleFinishedPool->Sync(_model.FinishedObstacles());
    _endLevelInfoWidgetPool->Sync(_model.EndLevel());
    _obstaclesPool->Sync(_model.Obstacles());
    _workersPool->Sync(_model.Workers());
    _wheelbarrowsPool->Sync(_model.Wheelbarrows());
    _pickupsPool->Sync(_model.Pickups());
    _apartmentShowPool->Sync(_model.Apartments());
    _wheelbarrowDamagePool->Sync(_model.WheelbarrowsDamage());
    // Has to follow the Sync of both pools, since it compares the focus of obstacle bubbles with
    // the damage bubbles there are now.
    HideStruckObstacles();

    const Cranes::ICraneController* crane = _model.Crane();
    // Without a crane the bubble is switched off, and LateTick then leaves it out.
    _craneWidget->Object().SetActive(crane);
    _craneWidget->SetData(crane);
    _craneWidget->Refresh();
}

void GameElementsWidget::HideStruckObstacles() const
{
    for (const ObstacleInfoWidget* widget : _obstaclesPool->Widgets()) {
        // Set for each bubble on every match, so one that was hidden comes back when its damage
        // bubble or its focus has gone.
        widget->Object().SetActive(!widget->HasFocus() || !_wheelbarrowDamagePool->Find(widget->Id()));
    }
}

// ---- who wants to point at one

IGameElementWidget* GameElementsWidget::GetGeneratorWidget(const std::string& id) const
{
    // Here and in the getters below, null means that the pool has no bubble with this id.
    return _generatorsPool->Find(id);
}

IGameElementWidget* GameElementsWidget::GetApartmentWidget(const std::string& id) const
{
    return _apartmentShowPool->Find(id);
}

IGameElementWidget* GameElementsWidget::GetObstacleWidget(const std::string& id) const
{
    return _obstaclesPool->Find(id);
}

IGameElementWidget* GameElementsWidget::GetObstacleFinishedWidget(const std::string& id) const
{
    return _obstacleFinishedPool->Find(id);
}

IGameElementWidget* GameElementsWidget::GetEndLevelInfoWidget(const std::string& id) const
{
    return _endLevelInfoWidgetPool->Find(id);
}

IGameElementWidget* GameElementsWidget::GetWorkerWidget(const std::string& id) const
{
    return _workersPool->Find(id);
}

IGameElementWidget* GameElementsWidget::GetPickupWidget(const std::string& id) const
{
    return _pickupsPool->Find(id);
}

IGameElementWidget* GameElementsWidget::GetWheelbarrowWidget(const std::string& id) const
{
    return _wheelbarrowsPool->Find(id);
}

IGameElementWidget* GameElementsWidget::GetWheelbarrowDamageWidget(const std::string& id) const
{
    return _wheelbarrowDamagePool->Find(id);
}

} // namespace Velmora::Overlay
