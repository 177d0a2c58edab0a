#pragma once

#include "ui/shell/mainmenu/MainMenuPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::Bonuses {
struct IBonusesSystem;
}
namespace Velmora::GachaChests {
struct IFreeGachaChestsSystem;
}
namespace Velmora::Levels {
struct ILevelsSystem;
}
namespace Velmora::Offers {
struct IOffersSystem;
}
namespace Velmora::SpinningWheel {
struct ISpinningWheelSystem;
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
    class Model;

    OstUISystem* _uiSystem = nullptr;
    UIAvailabilityUseCases* _uiAvailabilityUseCases = nullptr;
    Bonuses::IBonusesSystem* _bonusesSystem = nullptr;
    GachaChests::IFreeGachaChestsSystem* _freeGachaChestsSystem = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    Offers::IOffersSystem* _offersSystem = nullptr;
    SpinningWheel::ISpinningWheelSystem* _spinningWheelSystem = nullptr;
    Videos::IVideoSystem* _videoSystem = nullptr;
    Workers::IWorkersPurchase* _workersPurchase = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
};

} // namespace Velmora::UI
