/*
 * Connects the wheel to the rest of the game: clock, workers, rewards, levels, tutorials and menu.
 * The data provider decides which fields may be drawn, the rewards service works out and grants
 * the amounts, and the emitter redraws the open menu when turns come back. The use cases decide
 * whether the player gets the wheel at all. The classes are local to this unit, so other code
 * reaches them through the interfaces bound at the end.
 */
#include <algorithm>

#include "data/globals/GlobalsPorts.h"
#include "data/tables/FeatureRecords.h"
#include "economy/workers/WorkersUseCases.h"
#include "engine/base/Container.h"
#include "monetization/rewards/RewardsUseCases.h"
#include "monetization/wheel/SpinningWheelInstaller.h"
#include "monetization/wheel/SpinningWheelSystem.h"
#include "server/clock/ServerClockPorts.h"
#include "tutorial/tutorials/TutorialsPorts.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/MenuView.h"
#include "ui/framework/UISystem.h"
#include "world/levels/LevelsPorts.h"

namespace Velmora::SpinningWheel {
namespace {

using Reward = GameData::GameSpinningWheelRewardStaticModel;

class SpinningWheelDataProvider : public ISpinningWheelDataProvider {
public:
    void Inject(Container& container) { container.Fill(_serverTime, _rewardsUseCases, _workersUseCases); }
    std::int32_t Time() const override { return _serverTime->Time(); }
    bool CanClaimReward(const Reward& reward) const override
    {
        // Fields that are not workers pass at once; the room is asked about for workers only. The
        // draw leaves out whatever fails here.
        return _rewardsUseCases->GetRewardType(reward.reward) != eReward::WORKER ||
               _workersUseCases->CanSpawnWorker();
    }
    std::string GetSpinningWheelTableId() const override { return "DEFAULT"; }

private:
    Server::ITimeProvider* _serverTime = nullptr;
    Rewards::RewardsUseCases* _rewardsUseCases = nullptr;
    Workers::WorkersUseCases* _workersUseCases = nullptr;
};

/// Grants the prizes. A worker comes in a box, as one who was hired.
class SpinningWheelRewardsService : public ISpinningWheelRewardsService {
public:
    void Inject(Container& container) { container.Fill(_rewardsUseCases, _workersSystem, _workersUseCases); }
    void ClaimReward(const SpinningWheelRewardModel& reward) override
    {
        // For a worker the amount is a level, so it goes to SpawnFreeWorker; for other rewards it
        // is the quantity given.
        if (!IsWorker(*reward.StaticModel)) {
            // The amount comes from the model that was drawn, not from the static table, so the
            // player gets what the field showed.
            _rewardsUseCases->GiveReward(reward.StaticModel->reward, reward.Amount, "SPINNING_WHEEL", false);
        } else if (_workersUseCases->CanSpawnWorker()) {
            _workersUseCases->SpawnFreeWorker(static_cast<int>(reward.Amount));
            // Or the house may be full before the box is opened, and the worker would be lost.
            _workersSystem->SetPendingWorkersCount(_workersSystem->PendingWorkersCount() + 1);
        }
    }
    int GetRewardAmount(const Reward& reward) const override
    {
        // For a worker, reward.amount is an offset from the next worker's level. With next level 5
        // and a maximum of 6, an offset of -2 gives 3 and an offset of 4 is cut to 6. The inner
        // max keeps the upper bound at 1 or more, because std::clamp needs its lower bound not to
        // exceed the upper.
        return IsWorker(reward) ? std::clamp(_workersSystem->GetNextWorkerLevel() + reward.amount, 1,
                                             std::max(_workersSystem->Data().MaxLevel, 1))
                                : reward.amount;
    }

private:
    bool IsWorker(const Reward& reward) const
    {
        return _rewardsUseCases->GetRewardType(reward.reward) == eReward::WORKER;
    }

    Rewards::RewardsUseCases* _rewardsUseCases = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
    Workers::WorkersUseCases* _workersUseCases = nullptr;
};

class SpinningWheelEventsEmitter : public ISpinningWheelEventsEmitter {
public:
    void Inject(Container& container) { container.Fill(_uiSystem); }
    void OnSpinGenerated() override
    {
        const UI::MenuController* menu = _uiSystem->FindController("SPINNING_WHEEL");
        // The menu may not be found or may be hidden; then there is nothing to redraw.
        if (menu && menu->View().IsVisible()) {
            menu->View().Refresh();
        }
    }

private:
    UI::UISystem* _uiSystem = nullptr;
};

class SpinningWheelUseCases : public ISpinningWheelUseCases {
public:
    void Inject(Container& container)
    {
        container.Fill(_globalsSystem, _levelsSystem, _spinningWheelSystem, _tutorialsSystem);
    }
    bool IsSpinningWheelAvailable() const override
    {
        static const std::string unlockLevel = "SPINNING_WHEEL_UNLOCK_LEVEL"; // asked for again and again
        // A wheel without fields is unavailable whatever the level. With fields, disabled
        // tutorials lift the level condition; otherwise the current level must have reached the
        // unlock level, which itself counts.
        return !_spinningWheelSystem->Rewards().empty() &&
               (_tutorialsSystem->AreTutorialsEditorDisabled() ||
                _levelsSystem->Model().CurrentLevel >= _globalsSystem->GetInt(unlockLevel));
    }

private:
    Globals::IGlobalsSystem* _globalsSystem = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    ISpinningWheelSystem* _spinningWheelSystem = nullptr;
    Tutorials::ITutorialsSystem* _tutorialsSystem = nullptr;
};

} // namespace

void SpinningWheelModuleInstaller::InstallBindings(Container& container)
{
    container.Single<SpinningWheelSystem, ISpinningWheelSystem>();
    container.Single<SpinningWheelDataProvider, ISpinningWheelDataProvider>();
    container.Single<SpinningWheelRewardsService, ISpinningWheelRewardsService>();
    container.Single<SpinningWheelEventsEmitter, ISpinningWheelEventsEmitter>();
    container.Single<SpinningWheelUseCases, ISpinningWheelUseCases>();
}

} // namespace Velmora::SpinningWheel
