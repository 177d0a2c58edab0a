#pragma once

namespace Velmora {
class Container;
}
namespace Velmora::Bonuses {
struct IBonusesSystem;
}
namespace Velmora::Cranes {
struct ICranesSystem;
}
namespace Velmora::Currencies {
struct ICurrenciesSystem;
}
namespace Velmora::Decorations {
struct IDecorationSystem;
}
namespace Velmora::DragAndDrop {
struct IDragAndDropSystem;
}
namespace Velmora::Generators {
struct IGeneratorsSystem;
}
namespace Velmora::Grid {
struct IGridSystem;
}
namespace Velmora::Levels {
struct ILevelsSystem;
}
namespace Velmora::Obstacles {
struct IObstaclesSystem;
}
namespace Velmora::OstCamera {
struct IOstCameraSystem;
}
namespace Velmora::Pickups {
struct IPickupsSystem;
}
namespace Velmora::PlayerInput {
struct IPlayerInputSystem;
}
namespace Velmora::Save {
struct ISaveService;
}
namespace Velmora::Workers {
struct IWorkersSystem;
}
namespace Velmora::UI {
class OstUISystem;
struct IResourcesCacheService;
} // namespace Velmora::UI

namespace Velmora::Game {

/// All systems of the game at once.
struct IGameFeatures {
    virtual ~IGameFeatures() = default;
    virtual void Initialize() = 0;
    virtual void Tick(float deltaTime) = 0;
    virtual void Dispose() = 0;
};

/// Knows the three orders in which the systems start, take their steps and end. They differ, and the game
/// relies on each of them.
class GameFeatures : public IGameFeatures {
public:
    void Inject(Container& container);
    void Initialize() override;
    void Tick(float deltaTime) override;
    void Dispose() override;

private:
    Bonuses::IBonusesSystem* _bonusesSystem = nullptr;
    Cranes::ICranesSystem* _cranesSystem = nullptr;
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
    Decorations::IDecorationSystem* _decorationSystem = nullptr;
    DragAndDrop::IDragAndDropSystem* _dragAndDropSystem = nullptr;
    Generators::IGeneratorsSystem* _generatorSystem = nullptr;
    Grid::IGridSystem* _gridSystem = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    Obstacles::IObstaclesSystem* _obstacleSystem = nullptr;
    OstCamera::IOstCameraSystem* _ostCameraSystem = nullptr;
    Pickups::IPickupsSystem* _pickupsSystem = nullptr;
    PlayerInput::IPlayerInputSystem* _playerInputSystem = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
    UI::IResourcesCacheService* _resourcesCacheService = nullptr;
    Save::ISaveService* _saveService = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
};

} // namespace Velmora::Game
