#include "world/input/PlayerInputServices.h"

#include "economy/generators/GeneratorsPorts.h"
#include "engine/base/Container.h"
#include "world/camera/CameraPorts.h"
#include "world/grid/GridPorts.h"
#include "world/input/PlayerInputSystem.h"
#include "world/input/PointerLook.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::PlayerInput {

void PlayerInputEmitterService::Inject(Container& container)
{
    container.Fill(_generatorsSystem, _obstaclesSystem, _cameraSystem, _gameElementsWidgetService,
                   _pointerLook);
}

void PlayerInputEmitterService::OnSlide(Vec2 delta)
{
    _cameraSystem->PanCamera(delta);
}

void PlayerInputEmitterService::ShowNearestGenerator(Vec2 startPosition, int side)
{
    if (!_gameElementsWidgetService->SelectedGenerator().empty()) {
        _gameElementsWidgetService->OnReturnButtonClicked();
        return;
    }
    const std::optional<Vec2Int> start = FindGridPosition(startPosition);
    const Generators::IGeneratorController* nearest = start ? FindNearestGenerator(*start, side) : nullptr;
    if (nearest && nearest->Model().Level > 0) {
        _gameElementsWidgetService->OnShowButtonClicked(nearest->Model().Id);
    }
}

const Generators::IGeneratorController* PlayerInputEmitterService::FindNearestGenerator(Vec2Int start,
                                                                                        int side) const
{
    const Generators::IGeneratorController* nearest = nullptr;
    int least = 0;
    for (const Generators::IGeneratorController* generator : _generatorsSystem->Generators()) {
        const Generators::IGeneratorView* view = generator->View();
        const Vec2Int way = generator->Model().GridPosition - start;
        const int distance = way.x * way.x + way.y * way.y;
        const bool canBeShown = view && view->CameraPosition() != &view->GetSceneObject();
        if (canBeShown && way.x * side >= 0 && (!nearest || distance < least)) {
            nearest = generator;
            least = distance;
        }
    }
    return nearest;
}

std::optional<Vec2Int> PlayerInputEmitterService::FindGridPosition(Vec2 screenPosition) const
{
    const Grid::ICellController* cell = _pointerLook->FindCell(screenPosition);
    if (!cell) {
        return std::nullopt;
    }
    const std::string& occupant = cell->Model().OccupantId();
    if (const Obstacles::IObstacleController* obstacle = _obstaclesSystem->Find(occupant)) {
        return obstacle->Model().GridPosition;
    }
    const Generators::IGeneratorController* generator = _generatorsSystem->Find(occupant);
    return generator ? generator->Model().GridPosition : cell->Model().Coordinates();
}

void PlayerInputModuleInstaller::InstallBindings(Container& container)
{
    container.Single<PlayerInputSystem, IPlayerInputSystem>();
    container.Single<PointerLook>();
    container.Single<PlayerInputEmitterService, IPlayerInputEmitterService>();
}

} // namespace Velmora::PlayerInput
