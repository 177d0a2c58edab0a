/*
 * Gives the main menu its data and carries out its one purchase. The model keeps no values of its
 * own: each getter asks the game systems through the service, so a view that asks again sees the
 * present state. The service is bound to its interface at the end, and that is how the menu
 * controller gets it.
 */
#include "economy/workers/WorkersPorts.h"
#include "economy/workers/WorkersUseCases.h"
#include "engine/base/Container.h"
#include "monetization/bonusx2/BonusX2Ports.h"
#include "monetization/videos/VideosPorts.h"
#include "monetization/wheel/SpinningWheelPorts.h"
#include "ui/shell/OstUIInstaller.h"
#include "ui/shell/OstUISystem.h"
#include "ui/shell/UIAvailabilityUseCases.h"
#include "ui/shell/mainmenu/MainMenuPorts.h"
#include "world/levels/LevelsPorts.h"

namespace Velmora::UI {
namespace {

class MainMenuService : public IMainMenuService {
public:
    void Inject(Container& container)
    {
        container.Fill(_bonusX2UseCases, _spinningWheelUseCases);
        container.Fill(_uiSystem, _uiAvailabilityUseCases, _levelsSystem, _videosService, _workersPurchase,
                       _workersSystem);
    }

    std::unique_ptr<IMainMenuModel> GetMainMenuModel() override;
    bool OnSpawnWorkerButtonClicked() override
    {
        // PurchaseWorker reports nothing back here, so the check must come first; its result is
        // what tells the caller whether to refresh.
        if (!_workersPurchase->CanPurchaseWorker()) {
            return false;
        }
        _workersPurchase->PurchaseWorker();
        return true;
    }

private:
    class MainMenuModel;

    OstUISystem* _uiSystem = nullptr;
    UIAvailabilityUseCases* _uiAvailabilityUseCases = nullptr;
    BonusX2::IBonusX2UseCases* _bonusX2UseCases = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    SpinningWheel::ISpinningWheelUseCases* _spinningWheelUseCases = nullptr;
    Videos::IVideoUIService* _videosService = nullptr;
    Workers::WorkersUseCases* _workersPurchase = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
};

// Nested in the service so that it may read the service's private pointers.
class MainMenuService::MainMenuModel : public IMainMenuModel {
public:
    // Holds a reference and no copy, so the service must outlive every model it hands out.
    explicit MainMenuModel(const MainMenuService& menu) : _menu(menu) {}

    eSpawnWorkerState State() const override
    {
        // Asked first, so that a full house shows as MAX_REACHED whether or not a purchase is
        // possible. Whatever else prevents a purchase shows as NO_RESOURCES.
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
        // With a step of 5 and worker index 7 this is 2 / 5 = 0.4; at index 10 it starts again
        // from 0. The remainder is less than the step, so 1 is never reached. A step of 0 or less
        // gives 0 and avoids the division.
        return step > 0 ? static_cast<float>(_menu._workersSystem->CurrentWorkerIndex() % step) /
                              static_cast<float>(step)
                        : 0;
    }
    std::string_view NoRoomText() const override
    {
        // Returns a text key, not the text itself. An empty one means that there is room and
        // nothing to explain.
        if (_menu._workersPurchase->CanSpawnWorker()) {
            return {};
        }
        const bool isHouseFull = _menu._workersSystem->MaxWorkersReached();
        // A pair comes before the other reasons, since merging is something the player can do at
        // once. It gives UI_WORKERS_FULL in a full house and UI_MERGE_A_PAIR otherwise.
        if (_menu._workersPurchase->IsThereAPair()) {
            return isHouseFull ? "UI_WORKERS_FULL" : "UI_MERGE_A_PAIR";
        }
        // With no pair, workers still waiting are named before a full house is, so
        // UI_WORKERS_COMPLETE needs both no pair and nobody pending.
        if (_menu._workersSystem->PendingWorkersCount() > 0) {
            return "UI_WORKERS_IN_BOXES";
        }
        return isHouseFull ? "UI_WORKERS_COMPLETE" : "UI_NO_PLACE_TO_LAND";
    }

    int Level() const override { return _menu._levelsSystem->Model().CurrentLevel; }
    int WorkersAmountInScene() const override { return _menu._workersSystem->TotalWorkersCount(); }
    int MaxWorkersAmountInScene() const override { return _menu._workersSystem->MaxWorkers(); }
    bool HasMenu(std::string_view id) const override
    {
        // A menu counts as present when a controller is registered under its id, whether or not
        // the player has unlocked it.
        return _menu._uiSystem->FindController(id) != nullptr;
    }
    bool ShowNoAdsOfferButton() const override { return _menu._videosService->IsNoAdsVisible(); }
    bool IsShopButtonUnlocked() const override
    {
        return _menu._uiAvailabilityUseCases->IsShopMenuAvailable();
    }
    bool IsCardsButtonUnlocked() const override
    {
        return _menu._uiAvailabilityUseCases->IsCardsMenuAvailable();
    }
    bool IsBonusX2ButtonUnlocked() const override { return _menu._bonusX2UseCases->IsX2Available(); }
    bool IsSpinningWheelUnlocked() const override
    {
        return _menu._spinningWheelUseCases->IsSpinningWheelAvailable();
    }

private:
    const MainMenuService& _menu;
};

std::unique_ptr<IMainMenuModel> MainMenuService::GetMainMenuModel()
{
    return std::make_unique<MainMenuModel>(*this);
}

} // namespace

void OstUIServicesInstaller::InstallBindings(Container& container)
{
    container.Single<MainMenuService, IMainMenuService>();
}

} // namespace Velmora::UI
