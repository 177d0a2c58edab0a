#include "world/game/GameFeatures.h"

#include "data/save/SavePorts.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "engine/Container.h"
#include "ui/shell/OstUISystem.h"
#include "ui/shell/ShellPorts.h"
#include "world/camera/CameraPorts.h"
#include "world/decorations/DecorationsPorts.h"
#include "world/grid/GridPorts.h"
#include "world/input/PlayerInputPorts.h"
#include "world/levels/LevelsPorts.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Game {

void GameFeatures::Inject(Container& container)
{
    container.Fill(_currenciesSystem, _decorationSystem, _gridSystem, _levelsSystem, _obstacleSystem,
                   _ostCameraSystem, _playerInputSystem, _resourcesCacheService, _saveService, _uiSystem);
}

void GameFeatures::Initialize()
{
    // The save service first: loading replaces the empty model that it makes here.
    _saveService->Initialize();
    _currenciesSystem->Initialize();
    _gridSystem->Initialize();
    _uiSystem->Initialize();
    _decorationSystem->Initialize();
    _obstacleSystem->Initialize();
    _levelsSystem->Initialize();
    _playerInputSystem->Initialize();
    _ostCameraSystem->Initialize();
    _resourcesCacheService->Initialize();
}

void GameFeatures::Tick(float deltaTime)
{
    _gridSystem->Tick(deltaTime);
    _uiSystem->Tick(deltaTime);
    _decorationSystem->Tick(deltaTime);
    _obstacleSystem->Tick(deltaTime);
    _playerInputSystem->Tick(deltaTime);
}

void GameFeatures::Dispose()
{
    // The levels first: they take what stands in the building with them.
    _levelsSystem->Dispose();
    _currenciesSystem->Dispose();
    _gridSystem->Dispose();
    _uiSystem->Dispose();
    _decorationSystem->Dispose();
    _obstacleSystem->Dispose();
    _playerInputSystem->Dispose();
    _ostCameraSystem->Dispose();
    _resourcesCacheService->Dispose();
    _saveService->Dispose();
}

} // namespace Velmora::Game
