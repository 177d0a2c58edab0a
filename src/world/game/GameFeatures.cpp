#include "world/game/GameFeatures.h"

#include "data/save/SavePorts.h"
#include "economy/bonuses/BonusesPorts.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/generators/GeneratorsPorts.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/Container.h"
#include "ui/shell/OstUISystem.h"
#include "ui/shell/ShellPorts.h"
#include "world/camera/CameraPorts.h"
#include "world/crane/CranePorts.h"
#include "world/decorations/DecorationsPorts.h"
#include "world/drag/DragAndDropPorts.h"
#include "world/grid/GridPorts.h"
#include "world/input/PlayerInputPorts.h"
#include "world/levels/LevelsPorts.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Game {

void GameFeatures::Inject(Container& container)
{
    container.Fill(_generatorSystem, _bonusesSystem, _cranesSystem, _currenciesSystem, _decorationSystem,
                   _dragAndDropSystem, _gridSystem, _levelsSystem, _obstacleSystem, _ostCameraSystem,
                   _pickupsSystem, _playerInputSystem, _resourcesCacheService, _saveService, _uiSystem,
                   _workersSystem);
}

void GameFeatures::Initialize()
{
    // The save service first: loading replaces the empty model that it makes here.
    _saveService->Initialize();
    _currenciesSystem->Initialize();
    _gridSystem->Initialize();
    _workersSystem->Initialize();
    _dragAndDropSystem->Initialize();
    _uiSystem->Initialize();
    _decorationSystem->Initialize();
    _obstacleSystem->Initialize();
    _levelsSystem->Initialize();
    _playerInputSystem->Initialize();
    _pickupsSystem->Initialize();
    _generatorSystem->Initialize();
    _cranesSystem->Initialize();
    _ostCameraSystem->Initialize();
    _resourcesCacheService->Initialize();
    _bonusesSystem->Initialize();
}

void GameFeatures::Tick(float deltaTime)
{
    _gridSystem->Tick(deltaTime);
    _workersSystem->Tick(deltaTime);
    _dragAndDropSystem->Tick(deltaTime);
    _uiSystem->Tick(deltaTime);
    _decorationSystem->Tick(deltaTime);
    _obstacleSystem->Tick(deltaTime);
    _playerInputSystem->Tick(deltaTime);
    _pickupsSystem->Tick(deltaTime);
    _generatorSystem->Tick(deltaTime);
    _cranesSystem->Tick(deltaTime);
    _bonusesSystem->Tick(deltaTime);
}

void GameFeatures::Dispose()
{
    // The levels first: they take what stands in the building with them.
    _levelsSystem->Dispose();
    _currenciesSystem->Dispose();
    _gridSystem->Dispose();
    _workersSystem->Dispose();
    _dragAndDropSystem->Dispose();
    _uiSystem->Dispose();
    _decorationSystem->Dispose();
    _obstacleSystem->Dispose();
    _playerInputSystem->Dispose();
    _pickupsSystem->Dispose();
    _generatorSystem->Dispose();
    _cranesSystem->Dispose();
    _ostCameraSystem->Dispose();
    _resourcesCacheService->Dispose();
    _saveService->Dispose();
    _bonusesSystem->Dispose();
}

} // namespace Velmora::Game
