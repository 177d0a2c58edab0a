#pragma once

#include "ui/shell/mainmenu/MainMenuPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::Levels {
struct ILevelsSystem;
}
namespace Velmora::Offers {
struct IOffersSystem;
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
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    Offers::IOffersSystem* _offersSystem = nullptr;
    Videos::IVideoSystem* _videoSystem = nullptr;
    Workers::IWorkersPurchase* _workersPurchase = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
};

} // namespace Velmora::UI
