#include "ui/shell/mainmenu/MainMenuService.h"

#include <algorithm>

#include "economy/bonuses/BonusesPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/Container.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/offers/OffersPorts.h"
#include "monetization/videos/VideosPorts.h"
#include "monetization/wheel/SpinningWheelPorts.h"
#include "ui/shell/OstUISystem.h"
#include "ui/shell/UIAvailabilityUseCases.h"
#include "world/levels/LevelsPorts.h"

namespace Velmora::UI {

class MainMenuService::Model : public IMainMenuModel {
public:
    explicit Model(const MainMenuService& menu) : _menu(menu) {}

    eSpawnWorkerState State() const override
    {
        if (_menu._workersSystem->MaxWorkersReached()) {
            return eSpawnWorkerState::MAX_REACHED;
        }
        return _menu._workersPurchase->CanPurchaseWorker() ? eSpawnWorkerState::AVAILABLE
                                                           : eSpawnWorkerState::NO_RESOURCES;
    }
    int WorkerSpawnLevel() const override { return _menu._workersSystem->GetNextWorkerLevel(); }
    double SpawnCost() const override { return _menu._workersSystem->GetNextWorkerCost(); }
    float LevelProgress() const override
    {
        const int step = _menu._workersSystem->Data().LevelIncreaseStep;
        return step > 0 ? static_cast<float>(_menu._workersSystem->CurrentWorkerIndex() % step) /
                              static_cast<float>(step)
                        : 0;
    }

    int Level() const override { return _menu._levelsSystem->Model().CurrentLevel; }
    int WorkersAmountInScene() const override { return _menu._workersSystem->TotalWorkersCount(); }
    int MaxWorkersAmountInScene() const override { return _menu._workersSystem->MaxWorkers(); }
    bool HasMenu(std::string_view id) const override
    {
        return _menu._uiSystem->FindController(id) != nullptr;
    }
    bool ShowNoAdsOfferButton() const override
    {
        return HasMenu("NOADS_OFFER") && !_menu._videoSystem->HasNoAds() &&
               _menu._offersSystem->IsActive("NO_ADS_OFFER");
    }
    bool IsShopButtonUnlocked() const override
    {
        return HasMenu("SHOP") && _menu._uiAvailabilityUseCases->IsShopMenuAvailable();
    }
    bool IsCardsButtonUnlocked() const override
    {
        return HasMenu("CARDS") && _menu._uiAvailabilityUseCases->IsCardsMenuAvailable();
    }
    bool IsBonusX2ButtonUnlocked() const override { return HasMenu("BONUS_X2"); }
    bool IsSpinningWheelUnlocked() const override { return HasMenu("SPINNING_WHEEL"); }

    /// Cards can't be levelled up yet.
    int CardsThatCanLevelUp() const override { return 0; }
    bool HasFreeChest() const override
    {
        return IsShopButtonUnlocked() && _menu._freeGachaChestsSystem->HasAvailableFreeGachaChests();
    }
    bool HasFreeSpin() const override
    {
        return IsSpinningWheelUnlocked() && _menu._spinningWheelSystem->HasDailyFreeSpin();
    }
    bool CanStartBonusX2() const override
    {
        const auto& bonuses = _menu._bonusesSystem->GlobalTimedBonuses();
        const auto running =
            std::find_if(bonuses.begin(), bonuses.end(),
                         [](const Bonuses::TimedBonusData& bonus) { return bonus.sourceId == "BONUS_X2"; });
        return IsBonusX2ButtonUnlocked() && !_menu._videoSystem->HasNoAds() &&
               (running == bonuses.end() || running->timeRemaining <= 0);
    }

private:
    const MainMenuService& _menu;
};

void MainMenuService::Inject(Container& container)
{
    container.Fill(_bonusesSystem, _freeGachaChestsSystem, _spinningWheelSystem);
    container.Fill(_uiSystem, _uiAvailabilityUseCases, _levelsSystem, _offersSystem, _videoSystem,
                   _workersPurchase, _workersSystem);
}

std::unique_ptr<IMainMenuModel> MainMenuService::GetMainMenuModel()
{
    return std::make_unique<Model>(*this);
}

bool MainMenuService::OnSpawnWorkerButtonClicked()
{
    if (!_workersPurchase->CanPurchaseWorker()) {
        return false;
    }
    _workersPurchase->PurchaseWorker();
    return true;
}

} // namespace Velmora::UI
