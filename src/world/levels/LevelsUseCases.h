#pragma once

#include "world/levels/LevelsPorts.h"

namespace Velmora {
class Container;
class Tweens;
} // namespace Velmora
namespace Velmora::Currencies {
struct ICurrenciesSystem;
}
namespace Velmora::EndLevel {
struct IEndLevelSystem;
}
namespace Velmora::GachaChests {
struct IGachaChestsOpening;
}
namespace Velmora::Music {
struct ISoundService;
}
namespace Velmora::Obstacles {
struct IObstaclesSystem;
}
namespace Velmora::Save {
struct ISaveService;
}
namespace Velmora::UI {
class OstUISystem;
struct IFilterInputService;
} // namespace Velmora::UI
namespace Velmora::Workers {
struct IWorkersSystem;
}

namespace Velmora::Levels {

/// Leads from a finished building to the next: everyone cheers, the screen is covered, and behind it one
/// building makes room for the other.
class LevelsUseCases : public ILevelTransition {
public:
    void Inject(Container& container);
    bool IsTransitioningToNextLevel() const override { return _isTransitioning; }
    void GoToNextLevel(const std::string& obstacleId) override;
    void FinishTransition() override;

private:
    static constexpr float celebration = 3;

    void Celebrate(const std::string& obstacleId);
    void OpenChest();
    void StartNextLevel();

    bool _isTransitioning = false;
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
    EndLevel::IEndLevelSystem* _endLevelSystem = nullptr;
    GachaChests::IGachaChestsOpening* _gachaChests = nullptr;
    ILevelsSystem* _levelsSystem = nullptr;
    Music::ISoundService* _soundService = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    Save::ISaveService* _saveService = nullptr;
    Tweens* _tweens = nullptr;
    UI::IFilterInputService* _filterInputService = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
};

} // namespace Velmora::Levels
