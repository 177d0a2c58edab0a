/*
 * Starts, updates and ends the systems of the game in fixed orders. Inject must run first, because
 * the other methods use the pointers without checking them. Initialize and Dispose reach the same
 * systems, while Tick calls only those that need time to pass. Ending isn't the reverse of
 * starting: apart from the levels, the save service and the last two systems, it keeps the
 * starting order. A new system therefore has to be placed in each list with care.
 */
#include "world/game/GameFeatures.h"

#include "data/save/SavePorts.h"
#include "economy/bonuses/BonusesPorts.h"
#include "economy/cards/CardsPorts.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/generators/GeneratorsPorts.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/wheelbarrows/WheelbarrowsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/base/Container.h"
#include "kernel/pools/GlobalPoolPorts.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/mysteryboxes/MysteryBoxesPorts.h"
#include "monetization/offers/OffersPorts.h"
#include "monetization/timetravels/TimeTravelsPorts.h"
#include "monetization/wheel/SpinningWheelPorts.h"
#include "telemetry/goals/ProgressGoalsPorts.h"
#include "tutorial/dialog/DialogPorts.h"
#include "tutorial/hint/PointerHintPorts.h"
#include "tutorial/tutorials/TutorialsPorts.h"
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
#include "world/overlay/OverlayPorts.h"
#include "world/timedjobs/TimedJobsPorts.h"

namespace Velmora::Game {

void GameFeatures::Inject(Container& container)
{
    // The order of the arguments has no bearing on the order of start, which Initialize alone
    // decides.
    container.Fill(_generatorSystem, _bonusesSystem, _cardsSystem, _contextualPointerHintSystem,
                   _cranesSystem, _currenciesSystem, _decorationSystem, _dialogService, _dragAndDropSystem,
                   _freeGachaChestsSystem, _gameElementsWidget, _globalPoolSystem, _gridSystem, _levelsSystem,
                   _mysteryBoxesSystem, _obstacleSystem, _offersSystem, _ostCameraSystem, _pickupsSystem,
                   _playerInputSystem, _progressGoalsSystem, _resourcesCacheService, _saveService,
                   _spinningWheelSystem, _timedJobsSystem, _timeTravelsSystem, _tutorialsSystem, _uiSystem,
                   _wheelbarrowsSystem, _workersSystem);
}

void GameFeatures::Initialize()
{
    // The save service first: loading replaces the empty model that it makes here.
    _saveService->Initialize();
    _currenciesSystem->Initialize();
    _cardsSystem->Initialize();
    // The grid starts before the workers, decorations, obstacles and levels, and it is also the
    // first to be updated in Tick.
    _gridSystem->Initialize();
    _workersSystem->Initialize();
    _wheelbarrowsSystem->Initialize();
    _dragAndDropSystem->Initialize();
    _uiSystem->Initialize();
    _decorationSystem->Initialize();
    _obstacleSystem->Initialize();
    // The levels start only after the grid, decorations and obstacles have done so, but in Dispose
    // they go before all of these.
    _levelsSystem->Initialize();
    _timedJobsSystem->Initialize();
    _playerInputSystem->Initialize();
    _pickupsSystem->Initialize();
    _generatorSystem->Initialize();
    _cranesSystem->Initialize();
    _ostCameraSystem->Initialize();
    _mysteryBoxesSystem->Initialize();
    _resourcesCacheService->Initialize();
    _spinningWheelSystem->Initialize();
    _timeTravelsSystem->Initialize();
    _bonusesSystem->Initialize();
    _offersSystem->Initialize();
    _freeGachaChestsSystem->Initialize();
    _tutorialsSystem->Initialize();
    _dialogService->Initialize();
    _globalPoolSystem->Initialize();
    // The goals start before the pointer hint, while Tick and Dispose take these two the other way
    // round.
    _progressGoalsSystem->Initialize();
    _contextualPointerHintSystem->Initialize();
}

void GameFeatures::Tick(float deltaTime)
{
    // The same sequence as in Initialize, without the systems that have no step of their own here,
    // such as saving, currencies, cards and levels. A system sees the changes of this frame from
    // those above it, and those from below only in the next.
    _gridSystem->Tick(deltaTime);
    _workersSystem->Tick(deltaTime);
    _dragAndDropSystem->Tick(deltaTime);
    _uiSystem->Tick(deltaTime);
    _decorationSystem->Tick(deltaTime);
    _obstacleSystem->Tick(deltaTime);
    _timedJobsSystem->Tick(deltaTime);
    _playerInputSystem->Tick(deltaTime);
    _pickupsSystem->Tick(deltaTime);
    _generatorSystem->Tick(deltaTime);
    _cranesSystem->Tick(deltaTime);
    _mysteryBoxesSystem->Tick(deltaTime, false);
    _spinningWheelSystem->Tick(deltaTime);
    _bonusesSystem->Tick(deltaTime);
    _offersSystem->Tick(deltaTime);
    _freeGachaChestsSystem->Tick(deltaTime);
    _contextualPointerHintSystem->Tick(deltaTime);
    _progressGoalsSystem->Tick(deltaTime);
}

void GameFeatures::LateTick(float deltaTime)
{
    // The widget is the only one served here. It has no part in Initialize, Tick or Dispose, so
    // its start and end must be seen to elsewhere.
    _gameElementsWidget->LateTick(deltaTime);
}

void GameFeatures::Dispose()
{
    // The levels first: they take what stands in the building with them.
    _levelsSystem->Dispose();
    _currenciesSystem->Dispose();
    _cardsSystem->Dispose();
    _gridSystem->Dispose();
    _workersSystem->Dispose();
    _wheelbarrowsSystem->Dispose();
    _dragAndDropSystem->Dispose();
    _uiSystem->Dispose();
    _decorationSystem->Dispose();
    _obstacleSystem->Dispose();
    _timedJobsSystem->Dispose();
    _playerInputSystem->Dispose();
    _pickupsSystem->Dispose();
    _generatorSystem->Dispose();
    _cranesSystem->Dispose();
    _ostCameraSystem->Dispose();
    _mysteryBoxesSystem->Dispose();
    _resourcesCacheService->Dispose();
    _spinningWheelSystem->Dispose();
    _timeTravelsSystem->Dispose();
    // The systems above end while the save service is still running, those below after it has
    // ended. Moving a system across this line changes whether it can still reach a running save
    // service in its own Dispose.
    _saveService->Dispose();
    _bonusesSystem->Dispose();
    _offersSystem->Dispose();
    _freeGachaChestsSystem->Dispose();
    _tutorialsSystem->Dispose();
    _dialogService->Dispose();
    _globalPoolSystem->Dispose();
    // The hint ends before the goals, as in Tick and unlike in Initialize.
    _contextualPointerHintSystem->Dispose();
    _progressGoalsSystem->Dispose();
}

} // namespace Velmora::Game
