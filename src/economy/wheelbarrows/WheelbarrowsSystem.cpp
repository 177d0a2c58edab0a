/*
 * Creates, keeps and removes wheelbarrows and turns them into save data and back. Creation with a
 * new id and creation from a save meet in Create, which builds the controller, registers it and
 * then announces it. Limits and damage come from the data of the current level, so SetCurrentLevel
 * has to run before wheelbarrows are created or loaded. Level-ups and strikes change the
 * controller first and tell the events emitter afterwards.
 */
#include "economy/wheelbarrows/WheelbarrowsSystem.h"

#include "economy/wheelbarrows/WheelbarrowsPersistence.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "kernel/utils/Texts.h"

namespace Velmora::Wheelbarrows {

WheelbarrowController::WheelbarrowController(WheelbarrowModel model, const WheelbarrowNeighbours& neighbours)
    : _model(std::move(model)), _neighbours(neighbours)
{
    // CreateView may change the cell in the model, so it gets the member and not the parameter,
    // which has been moved from.
    _view = &_neighbours.viewService->CreateView(_model);
    _view->Initialize(_model.Id);
}

void WheelbarrowController::LevelUp()
{
    ++_model.Level;
    if (_view) {
        _view->PlayLevelUpFX();
    }
    _neighbours.eventsEmitter->OnWheelbarrowLevelUp(*this);
}

void WheelbarrowController::ApplyDamage(const std::string& obstacleId)
{
    if (obstacleId.empty()) {
        return;
    }
    // Set before the damage goes out, so whatever that sets off already finds the wheelbarrow
    // spent. An empty id returns above and leaves it unused.
    _disabled = true;
    const double damage = _model.Damage();
    _neighbours.damageService->ApplyDamage(damage, obstacleId);
    _neighbours.eventsEmitter->OnWheelbarrowDamagedObstacle(*this, obstacleId, damage);
}

void WheelbarrowController::Dispose()
{
    if (IWheelbarrowView* view = _view.Get()) {
        view->GetSceneObject().Destroy();
        _view = nullptr;
    }
    // Done even when the view is already gone, or the cell would stay taken.
    _neighbours.viewService->ReleaseCell(_model.Id);
}

void WheelbarrowsSystem::Inject(Container& container)
{
    container.Fill(_neighbours.damageService, _neighbours.eventsEmitter, _neighbours.viewService,
                   _repository);
}

bool WheelbarrowsSystem::MaxWheelbarrowsReached() const
{
    return static_cast<int>(Wheelbarrows().size()) >= MaxWheelbarrows();
}

void WheelbarrowsSystem::Initialize()
{
    ClearWheelbarrows();
    SetCurrentLevel(0);
}

void WheelbarrowsSystem::SetCurrentLevel(int level)
{
    _wheelbarrows.Tidy();
    const WheelbarrowsDataStaticModel* data = _repository->GetWheelbarrowsData(level);
    // Only new wheelbarrows get this data; those that stand keep the pointer they were created
    // with.
    _data = data ? data : &_noData;
}

IWheelbarrowController* WheelbarrowsSystem::Find(const std::string& wheelbarrowId) const
{
    return _wheelbarrows.Find(wheelbarrowId);
}

IWheelbarrowController& WheelbarrowsSystem::CreateWheelbarrowWithLevel(int level, Vec2Int coordinates)
{
    return Create("WHEELBARROW-" + NewGuid(), level, coordinates);
}

WheelbarrowController& WheelbarrowsSystem::Create(const std::string& id, int level, Vec2Int coordinates)
{
    WheelbarrowController& wheelbarrow = _wheelbarrows.Add(std::make_unique<WheelbarrowController>(
        WheelbarrowModel{id, _data, level, coordinates}, _neighbours));
    // Comes after Add, so listeners that read the list find the new one in it.
    _neighbours.eventsEmitter->OnWheelbarrowCreated(wheelbarrow);
    return wheelbarrow;
}

void WheelbarrowsSystem::RemoveWheelbarrowController(const std::string& wheelbarrowId)
{
    if (const WheelbarrowController* wheelbarrow = _wheelbarrows.Find(wheelbarrowId)) {
        _wheelbarrows.Remove(*wheelbarrow);
    } else {
        Log::Error("#WHEELBARROWS# There is no wheelbarrow with the id {}", wheelbarrowId);
    }
}

WheelbarrowsSystemPersistentData WheelbarrowsSystem::GeneratePersistentData() const
{
    WheelbarrowsSystemPersistentData data;
    for (const IWheelbarrowController* wheelbarrow : Wheelbarrows()) {
        const WheelbarrowModel& model = wheelbarrow->Model();
        data.models.push_back({model.Id, model.Level, model.GridPosition.x, model.GridPosition.y});
    }
    return data;
}

void WheelbarrowsSystem::LoadPersistentData(const WheelbarrowsSystemPersistentData& data)
{
    ClearWheelbarrows();
    for (const WheelbarrowPersistentModel& saved : data.models) {
        // The maximum is not asked here, and a saved cell that is taken gives way to another.
        if (!saved.id.empty()) {
            Create(saved.id, saved.level, {saved.gridX, saved.gridY});
        }
    }
}

} // namespace Velmora::Wheelbarrows
