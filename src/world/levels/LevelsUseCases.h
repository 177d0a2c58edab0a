#pragma once

#include "engine/base/Callback.h"
#include "world/levels/LevelsPorts.h"

namespace Velmora {
class Camera;
class Container;
class StoredSettings;
} // namespace Velmora
namespace Velmora::Currencies {
struct ICurrenciesSystem;
}
namespace Velmora::EndLevel {
struct IEndLevelSystem;
}
namespace Velmora::Exterior {
class GridExteriorUseCases;
}
namespace Velmora::GachaChests {
struct IGachaChestsOpening;
}
namespace Velmora::GameEvents {
struct IBiGameEvents;
}
namespace Velmora::Music {
struct ISoundService;
}
namespace Velmora::Obstacles {
struct IObstaclesSystem;
}
namespace Velmora::OstCamera {
struct IOstCameraSystem;
}
namespace Velmora::Overlay {
struct IGameElementsWidget;
struct IGameElementsWidgetService;
} // namespace Velmora::Overlay
namespace Velmora::Pickups {
class PickupsUseCases;
}
namespace Velmora::ProgressGoals {
struct IOstProgressGoalsSystem;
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
/// building makes room for the other. In the last one everyone cheers, once, and play goes on.
class LevelsUseCases {
public:
    void Inject(Container& container);
    bool IsTransitioningToNextLevel() const { return _isTransitioning; }
    /// Claims the obstacle that ends the level.
    void GoToNextLevel(const std::string& obstacleId);
    void FinishTransition();
    /// The player stays in the last building.
    bool HasCelebratedTheEnd() const;

private:
    /// There is no next building yet.
    void CelebrateTheEnd(const std::string& obstacleId);
    void Celebrate(const std::string& obstacleId, Callback<void()> onComplete);
    /// In the celebration workers are part of the house; in play nothing may hide them.
    void SetCharactersInWorld(bool areInWorld);
    /// Everybody goes back to what he did.
    void StayHere(const std::string& obstacleId);
    void OpenChest(const std::string& obstacleId);
    void ShowLoadingMenu();
    void StartNextLevel();
    void ReturnToPlay();
    bool PresentNewCard();

    bool _isTransitioning = false;
    Camera* _mainCamera = nullptr;
    Camera* _overlayCamera = nullptr;
    OstCamera::IOstCameraSystem* _ostCameraSystem = nullptr;
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
    EndLevel::IEndLevelSystem* _endLevelSystem = nullptr;
    Exterior::GridExteriorUseCases* _exteriorUseCases = nullptr;
    GachaChests::IGachaChestsOpening* _gachaChests = nullptr;
    GameEvents::IBiGameEvents* _gameEvents = nullptr;
    ILevelsSystem* _levelsSystem = nullptr;
    Music::ISoundService* _soundService = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    Overlay::IGameElementsWidget* _gameElementsWidget = nullptr;
    Overlay::IGameElementsWidgetService* _gameElementsWidgetService = nullptr;
    ProgressGoals::IOstProgressGoalsSystem* _progressGoalsSystem = nullptr;
    Pickups::PickupsUseCases* _pickupsUseCases = nullptr;
    Save::ISaveService* _saveService = nullptr;
    StoredSettings* _storedSettings = nullptr;
    UI::IFilterInputService* _filterInputService = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
};

} // namespace Velmora::Levels
