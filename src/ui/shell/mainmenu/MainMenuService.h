/*
 * Declares the service behind the main menu: it hands out a model for the view to read and tries
 * to buy a worker, answering false when that can't be done. The systems it draws on are held as
 * plain pointers that it doesn't own, null until Inject fills them, so Inject must come before any
 * other call.
 */
#pragma once

#include "ui/shell/mainmenu/MainMenuPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::BonusX2 {
struct IBonusX2UseCases;
}
namespace Velmora::Levels {
struct ILevelsSystem;
}
namespace Velmora::Offers {
struct IOffersSystem;
}
namespace Velmora::SpinningWheel {
struct ISpinningWheelUseCases;
}
namespace Velmora::Videos {
struct IVideoSystem;
}
namespace Velmora::Workers {
struct IWorkersPurchase;
struct IWorkersSystem;
} // namespace Velmora::Workers

namespace Velmora::UI {

class OstUISystem;
class UIAvailabilityUseCases;

class MainMenuService : public IMainMenuService {
public:
    void Inject(Container& container);

    std::unique_ptr<IMainMenuModel> GetMainMenuModel() override;
    bool OnSpawnWorkerButtonClicked() override;

private:
    // As a nested class it may reach the private pointers below.
    class Model;

    OstUISystem* _uiSystem = nullptr;
    UIAvailabilityUseCases* _uiAvailabilityUseCases = nullptr;
    BonusX2::IBonusX2UseCases* _bonusX2UseCases = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    Offers::IOffersSystem* _offersSystem = nullptr;
    SpinningWheel::ISpinningWheelUseCases* _spinningWheelUseCases = nullptr;
    Videos::IVideoSystem* _videoSystem = nullptr;
    Workers::IWorkersPurchase* _workersPurchase = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
};

} // namespace Velmora::UI
