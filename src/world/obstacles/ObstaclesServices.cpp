#include "world/obstacles/ObstaclesServices.h"

#include <fmt/format.h>

#include "data/looks/VisualSettings.h"
#include "data/save/SavePorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/base/Container.h"
#include "engine/scene/Localization.h"
#include "kernel/enums/Enums.h"
#include "tutorial/tutorials/TutorialsPorts.h"
#include "ui/audio/AudioPorts.h"
#include "ui/audio/OstSounds.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/InfoFXUseCases.h"
#include "ui/shell/OstUISystem.h"
#include "world/checkpoints/CheckpointsUseCases.h"
#include "world/effects/PooledEffects.h"
#include "world/elementmenus/ElementMenuPorts.h"
#include "world/grid/CleanGridUseCases.h"
#include "world/grid/GridPorts.h"
#include "world/grid/LoadGridElementsUseCases.h"
#include "world/levels/LevelsPorts.h"
#include "world/obstacles/ObstacleView.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::Obstacles {
namespace {

eObstacleType TypeOf(const IObstacleController& obstacle)
{
    return ToObstacleType(obstacle.Model().StaticModel->Type);
}

using Effect = Ref<SceneObject> GeneralSettings::*;

Effect FinishedEffectOf(eObstacleType type)
{
    switch (type) {
        case eObstacleType::BASIC:
            return &GeneralSettings::obstacleDestroyFx;
        case eObstacleType::END_LEVEL:
            return &GeneralSettings::endLevelFinishedFx;
        case eObstacleType::APARTMENT:
            return &GeneralSettings::apartmentFinishedFx;
        default:
            return nullptr;
    }
}

Effect DestroyEffectOf(eObstacleType type)
{
    switch (type) {
        case eObstacleType::CHECKPOINT:
            return &GeneralSettings::checkpointDestroyFx;
        case eObstacleType::APARTMENT:
            return &GeneralSettings::apartmentDestroyFx;
        default:
            return nullptr;
    }
}

} // namespace

void ObstaclesViewService::Inject(Container& container)
{
    container.Fill(_gridElements);
    _views.Inject(container);
}

IObstacleView& ObstaclesViewService::CreateView(const std::string& elementId)
{
    return _views.Create<ObstacleView>(_gridElements->GetView(elementId),
                                       fmt::format("assigned to obstacle '{}'", elementId));
}

void ObstacleEventsEmitter::Inject(Container& container)
{
    container.Fill(_gridSystem, _cleanGridUseCases, _checkpointsUseCases, _gameElementsWidget, _saveService,
                   _tutorialsSystem, _workersSystem, _soundService, _effects, _levelsSystem, _infoFx,
                   _localization, _uiSystem);
}

void ObstacleEventsEmitter::OnObstacleClicked(IObstacleController& obstacle)
{
    switch (TypeOf(obstacle)) {
        case eObstacleType::APARTMENT:
            OpenMenu("APARTMENT", obstacle);
            break;
        case eObstacleType::CHECKPOINT:
            OpenMenu("CHECKPOINT", obstacle);
            break;
        case eObstacleType::END_LEVEL:
            if (_levelsSystem->ExistLevel(_levelsSystem->Model().CurrentLevel + 1)) {
                OpenMenu("END_LEVEL", obstacle);
            } else if (!obstacle.Model().IsActive()) {
                _infoFx->ShowInfoFx(obstacle.Model().Id, "", _localization->Text("UI_COMING_SOON"),
                                    obstacle.View()->CenterPosition() - Vec3{0, 0, 2.2f}, false);
            }
            break;
        default:
            break;
    }
}

void ObstacleEventsEmitter::OpenMenu(const char* menuId, const IObstacleController& obstacle)
{
    if (auto* menu = _uiSystem->FindController<ElementMenus::IElementMenu>(menuId)) {
        menu->SetData(obstacle.Model().Id);
        _uiSystem->ShowMenu(menuId);
    }
}

void ObstacleEventsEmitter::OnObstacleCreated(IObstacleController&)
{
    _gameElementsWidget->Refresh();
}

void ObstacleEventsEmitter::OnObstacleDamaged(IObstacleController& obstacle, double)
{
    _gameElementsWidget->Refresh();
    if (TypeOf(obstacle) == eObstacleType::CHECKPOINT) {
        _tutorialsSystem->TryStartTutorial("TUTORIAL_TIME_SKIP");
    }
}

void ObstacleEventsEmitter::OnObstacleFinished(IObstacleController& obstacle)
{
    PlayEffect(obstacle, FinishedEffectOf(TypeOf(obstacle)));
    _gameElementsWidget->Refresh();
    _workersSystem->RefreshWorkersState();
    switch (TypeOf(obstacle)) {
        case eObstacleType::END_LEVEL:
            _cleanGridUseCases->RefreshRowsCleanState(false);
            _soundService->PlaySound(Music::OstSounds::FixedElevator);
            break;
        case eObstacleType::APARTMENT:
            ActivateApartmentCells(obstacle);
            _soundService->PlaySound(Music::OstSounds::ObstacleDestroyed);
            break;
        case eObstacleType::BASIC:
            _soundService->PlaySound(Music::OstSounds::ObstacleDestroyed);
            break;
        default:
            break;
    }
    _tutorialsSystem->TryStartAnyTutorial();
    _saveService->Save(nullptr);
}

void ObstacleEventsEmitter::OnObstacleDestroyed(IObstacleController& obstacle)
{
    const eObstacleType type = TypeOf(obstacle);
    PlayEffect(obstacle, DestroyEffectOf(type));
    if (type != eObstacleType::APARTMENT) {
        _gridSystem->ReleaseElement(obstacle.Model().Id, true);
    }
    _gameElementsWidget->Refresh();
    _cleanGridUseCases->RefreshRowsCleanState(true);
    _saveService->Save(nullptr);
}

void ObstacleEventsEmitter::OnObstacleLoaded(IObstacleController& obstacle)
{
    const ObstacleModel& model = obstacle.Model();
    const eObstacleType type = TypeOf(obstacle);
    if (type == eObstacleType::APARTMENT && !model.IsActive()) {
        ActivateApartmentCells(obstacle);
    }
    if (model.IsDestroyed()) {
        if (type != eObstacleType::APARTMENT) {
            _gridSystem->ReleaseElement(model.Id, true);
        }
        _cleanGridUseCases->RefreshRowsCleanState(false);
        if (type == eObstacleType::CHECKPOINT) {
            _checkpointsUseCases->CheckpointUnlocked(model.Id, model.GridPosition);
        }
    }
}

void ObstacleEventsEmitter::PlayEffect(const IObstacleController& obstacle,
                                       Ref<SceneObject> GeneralSettings::*effect)
{
    if (effect && obstacle.View()) {
        _effects->Play(effect, obstacle.Model().Id, obstacle.View()->CleanFxPosition());
    }
}

void ObstacleEventsEmitter::ActivateApartmentCells(const IObstacleController& obstacle)
{
    for (Grid::ICellController* cell : _gridSystem->CurrentGrid()->Cells()) {
        if (cell->IsOccupiedBy(obstacle.Model().Id)) {
            cell->SetState(Grid::CellState::DIRTY);
        }
    }
}

} // namespace Velmora::Obstacles
