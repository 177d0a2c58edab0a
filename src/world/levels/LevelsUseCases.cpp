/*
 * Takes the player from a finished building to the next one, or celebrates the last one and lets
 * play go on there. GoToNextLevel starts a chain in which each step hands over the next as a
 * callback: celebration, chest, loading menu, StartNextLevel and ReturnToPlay, at times followed
 * by a menu for new cards. The flag _isTransitioning stays set along the chain, and what was
 * hidden or locked on the way has to be brought back at its end.
 */
#include "world/levels/LevelsUseCases.h"

#include <utility>

#include "data/save/SavePorts.h"
#include "economy/cards/CardsPorts.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/pickups/PickupsUseCases.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/base/Container.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "engine/world/Camera.h"
#include "monetization/chests/ChestsPorts.h"
#include "telemetry/gameevents/BiGameEventPorts.h"
#include "telemetry/goals/ProgressGoalsPorts.h"
#include "ui/audio/AudioPorts.h"
#include "ui/audio/OstSounds.h"
#include "ui/framework/FrameworkPorts.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/UIVisibilityAnimationBase.h"
#include "ui/shell/OstUISystem.h"
#include "world/camera/CameraPorts.h"
#include "world/exterior/GridExteriorUseCases.h"
#include "world/levels/EndLevelPorts.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::Levels {
namespace {

/// Whoever celebrates looks there.
constexpr Vec3 celebrationTarget{0, 0, 100};
/// The building that was celebrated as the last one.
constexpr const char* celebratedLevelKey = "celebrated_last_level";

} // namespace

void LevelsUseCases::Inject(Container& container)
{
    container.FillNamed("World", _mainCamera);
    container.FillNamed("Overlay", _overlayCamera);
    container.Fill(_currenciesSystem, _gachaChests, _levelsSystem, _soundService, _obstaclesSystem,
                   _saveService, _filterInputService, _uiSystem, _workersSystem, _endLevelSystem,
                   _exteriorUseCases, _gameElementsWidget, _gameElementsWidgetService, _gameEvents,
                   _progressGoalsSystem, _ostCameraSystem, _pickupsUseCases, _storedSettings);
}

void LevelsUseCases::GoToNextLevel(const std::string& obstacleId)
{
    // A second call while the chain runs is dropped, or each chain would start a further level.
    if (_isTransitioning) {
        return;
    }
    if (!_levelsSystem->ExistNextLevel()) {
        CelebrateTheEnd(obstacleId);
        return;
    }
    _isTransitioning = true;
    // If something was collected, the header stays up until OpenChest hides it.
    if (!_pickupsUseCases->CollectLastingResources()) {
        _uiSystem->HideHeader(); // else what was collected flies there first
    }
    // The callback holds its own copy of the id, because the reference may be gone when the
    // animation ends.
    Celebrate(obstacleId, {_uiSystem, [this, obstacleId] { OpenChest(obstacleId); }});
}

// Compares numbers, not a plain yes or no. If building 12 was celebrated as the last and a
// building 13 is added, ExistNextLevel is true again; at the end of 13 the stored 12 no longer
// matches, so that end is celebrated too.
bool LevelsUseCases::HasCelebratedTheEnd() const
{
    return !_levelsSystem->ExistNextLevel() &&
           _storedSettings->GetInt(celebratedLevelKey) == _levelsSystem->Model().CurrentLevel;
}

void LevelsUseCases::CelebrateTheEnd(const std::string& obstacleId)
{
    if (HasCelebratedTheEnd()) {
        return;
    }
    // Noted before the animation starts, so it counts as celebrated even if the animation is cut
    // short.
    _storedSettings->SetInt(celebratedLevelKey, _levelsSystem->Model().CurrentLevel);
    _isTransitioning = true;
    _uiSystem->HideHeader();
    Celebrate(obstacleId, {_uiSystem, [this, obstacleId] { StayHere(obstacleId); }});
}

void LevelsUseCases::Celebrate(const std::string& obstacleId, Callback<void()> onComplete)
{
    // Input is locked once the menu has gone; StayHere and ReturnToPlay unlock it.
    _uiSystem->HideMainMenu().OnComplete({_uiSystem, [this] { _filterInputService->Lock(); }});
    _gameElementsWidgetService->OnReturnButtonClicked(); // else the next building starts beside an apartment
    _gameElementsWidget->Hide().Complete();
    const Obstacles::IObstacleController* obstacle = _obstaclesSystem->Find(obstacleId);
    if (obstacle && obstacle->View()) {
        // Only the view changes. The model keeps its state, from which StayHere sets the view
        // back.
        obstacle->View()->SetState(Obstacles::ObstacleState::Destroyed);
        _ostCameraSystem->SetPanZPosition(obstacle->View()->CenterPosition().z); // the roof is decorated
    }
    SetCharactersInWorld(true);
    for (const Workers::IWorkerController* worker : _workersSystem->Workers()) {
        if (Workers::IWorkerView* view = worker->View()) {
            // Each worker gets his own direction to the common target: from (2, 3, 0) it is (-2,
            // -3, 100).
            view->SetCelebrating(celebrationTarget - view->GetSceneObject().Position());
        }
    }
    _soundService->PlaySound(Music::OstSounds::EndLevelCelebration);
    _exteriorUseCases->PlayEndLevelAnimation(std::move(onComplete));
}

// Switches both cameras together: with true the overlay camera is off and the main camera shows
// the characters' layer, with false it is the other way round.
void LevelsUseCases::SetCharactersInWorld(bool areInWorld)
{
    _overlayCamera->Object().SetActive(!areInWorld);
    areInWorld ? _mainCamera->ShowLayer("Characters") : _mainCamera->HideLayer("Characters");
}

void LevelsUseCases::StayHere(const std::string& obstacleId)
{
    // Looked up again by id, as the obstacle may have gone while the animation ran.
    const Obstacles::IObstacleController* obstacle = _obstaclesSystem->Find(obstacleId);
    if (obstacle && obstacle->View()) {
        obstacle->View()->SetState(obstacle->Model().State);
    }
    for (Workers::IWorkerController* worker : _workersSystem->Workers()) {
        if (Workers::IWorkerView* view = worker->View()) {
            view->SetIdle();
        }
        // SetIdle ended the celebration for everybody. Whoever is still WORKING in his model gets
        // the same element once more, so that he goes on with it.
        if (worker->Model().State() == Workers::eWorkerState::WORKING) {
            worker->SetWorkingOn(worker->Model().AssignedElement);
        }
    }
    _filterInputService->Unlock();
    _uiSystem->ShowHeader();
    _uiSystem->ShowMainMenu();
    FinishTransition();
}

void LevelsUseCases::OpenChest(const std::string& obstacleId)
{
    // Read now and copied into the callback, so the goals get the finished level even if
    // CurrentLevel has moved on by then.
    const int level = _levelsSystem->Model().CurrentLevel;
    _uiSystem->HideHeader();
    _uiSystem->LoadingLevelBackground().Show();
    // Toolboxes that were left lying are saved together with what was in them.
    const Save::SaveScope scope(*_saveService);
    _gachaChests->LaunchGachaChest(
        {_endLevelSystem->GetChest(level), Rewards::eRewardsMenuType::CHEST_NO_BACKGROUND, obstacleId,
         _pickupsUseCases->TakeChests()},
        {_uiSystem, [this] { ShowLoadingMenu(); }},
        {_uiSystem, [this, level] { _progressGoalsSystem->SendEvolutionCompleted(level); }});
}

void LevelsUseCases::ShowLoadingMenu()
{
    // Waits until the menu is shown, so the buildings are swapped behind it.
    _uiSystem->ShowMenu("LOADING_LEVEL").OnComplete({_uiSystem, [this] { StartNextLevel(); }});
}

void LevelsUseCases::StartNextLevel()
{
    {
        // A save in between would put the old level's records into the new one.
        const Save::SaveScope scope(*_saveService);
        // StartLevel unloads the old building itself, so EndLevel is not called first.
        _levelsSystem->StartLevel(_levelsSystem->Model().CurrentLevel + 1);
        // Queued after StartLevel, so it falls into the new level. The money is reset before the
        // save, which thus holds the new building with its initial amount.
        _gameEvents->EnqueueGoalEvent();
        _currenciesSystem->ResetToInitial("money");
        // Who leaves from here on comes back to the new building.
        _saveService->Save(nullptr);
    }
    _uiSystem->HideMenu("LOADING_LEVEL").OnComplete({_uiSystem, [this] { ReturnToPlay(); }});
}

void LevelsUseCases::ReturnToPlay()
{
    _filterInputService->Unlock();
    if (!PresentNewCard()) {
        _uiSystem->ShowHeader();
        _uiSystem->ShowMainMenu();
        FinishTransition();
    }
}

/// Its menu finishes the transition when it closes, unless it doesn't even open.
bool LevelsUseCases::PresentNewCard()
{
    constexpr const char* menuId = "NEW_CARDS";
    const auto* menu = _uiSystem->FindController<Cards::INewCardsMenu>(menuId);
    if (!menu || !menu->ShouldShowMenu(_levelsSystem->Model().CurrentLevel)) {
        return false;
    }
    _uiSystem->ShowMenu(menuId);
    // If another menu is on top, false makes ReturnToPlay finish the transition itself; otherwise
    // the flag would stay set and GoToNextLevel would ignore further calls.
    return _uiSystem->TopMostMenu() == _uiSystem->FindController(menuId);
}

// Both endings come through here, so the background is also hidden after the last building, where
// it was not shown. Header and main menu are left to the callers.
void LevelsUseCases::FinishTransition()
{
    _isTransitioning = false;
    _uiSystem->LoadingLevelBackground().Hide();
    _gameElementsWidget->Show();
    _gameElementsWidget->Refresh();
    SetCharactersInWorld(false);
}

} // namespace Velmora::Levels
