#include "world/levels/LevelsUseCases.h"

#include "data/save/SavePorts.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/Container.h"
#include "engine/SceneObject.h"
#include "engine/Tweens.h"
#include "monetization/chests/ChestsPorts.h"
#include "ui/audio/AudioPorts.h"
#include "ui/framework/FrameworkPorts.h"
#include "ui/framework/UIVisibilityAnimationBase.h"
#include "ui/shell/OstUISystem.h"
#include "world/levels/EndLevelPorts.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Levels {

void LevelsUseCases::Inject(Container& container)
{
    container.Fill(_currenciesSystem, _gachaChests, _levelsSystem, _soundService, _obstaclesSystem,
                   _saveService, _tweens, _filterInputService, _uiSystem, _workersSystem, _endLevelSystem);
}

void LevelsUseCases::GoToNextLevel(const std::string& obstacleId)
{
    if (_isTransitioning || !_levelsSystem->ExistLevel(_levelsSystem->Model().CurrentLevel + 1)) {
        return;
    }
    _isTransitioning = true;
    // A save in between would put the old level's records into the new one.
    _saveService->DisableSave();
    _uiSystem->HideHeader();
    _uiSystem->HideMainMenu().OnComplete(Callback<void()>([this] { _filterInputService->Lock(); }));
    Celebrate(obstacleId);
    _tweens->Create().AppendInterval(celebration).AppendCallback({_uiSystem, [this] { OpenChest(); }});
}

void LevelsUseCases::Celebrate(const std::string& obstacleId)
{
    const Obstacles::IObstacleController* obstacle = _obstaclesSystem->Find(obstacleId);
    if (obstacle && obstacle->View()) {
        obstacle->View()->SetState(Obstacles::ObstacleState::Destroyed);
    }
    for (const Workers::IWorkerController* worker : _workersSystem->Workers()) {
        if (worker->View()) {
            worker->View()->SetCelebrating({0, 1, 0});
        }
    }
    _soundService->PlaySound("endOfLevel");
}

void LevelsUseCases::OpenChest()
{
    _uiSystem->LoadingLevelBackground().Show();
    _gachaChests->LaunchGachaChest(_endLevelSystem->GetChest(_levelsSystem->Model().CurrentLevel),
                                   GachaChests::eRewardsMenuType::CHEST_NO_BACKGROUND,
                                   Callback<void()>([this] { StartNextLevel(); }));
}

void LevelsUseCases::StartNextLevel()
{
    const Callback<void()> onCovered(_uiSystem, [this] {
        _levelsSystem->StartLevel(_levelsSystem->Model().CurrentLevel + 1);
        _currenciesSystem->ResetToInitial("money");
        const Callback<void()> onUncovered(_uiSystem, [this] {
            _filterInputService->Unlock();
            _uiSystem->ShowHeader();
            _uiSystem->ShowMainMenu();
            FinishTransition();
        });
        _uiSystem->HideMenu("LOADING_LEVEL").OnComplete(onUncovered);
    });
    _uiSystem->ShowMenu("LOADING_LEVEL").OnComplete(onCovered);
}

void LevelsUseCases::FinishTransition()
{
    _isTransitioning = false;
    _uiSystem->LoadingLevelBackground().Hide();
    _saveService->EnableSave();
    _saveService->Save(nullptr);
}

} // namespace Velmora::Levels
