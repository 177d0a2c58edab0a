#pragma once

#include "app/ScriptedPlayer.h"

namespace Velmora {

class Camera;
class Container;
class SceneObject;
namespace Cards {
class CardsUseCases;
struct ICardsSystem;
} // namespace Cards
namespace Checkpoints {
class CheckpointsUseCases;
}
namespace Generators {
struct IGeneratorsSystem;
class GeneratorsUseCases;
} // namespace Generators
namespace Grid {
class GridUseCases;
struct ICellController;
struct IGridSystem;
} // namespace Grid
namespace Levels {
class LevelsUseCases;
struct ILevelsSystem;
} // namespace Levels
namespace Obstacles {
struct IObstaclesSystem;
}
namespace Overlay {
struct IGameElementsWidget;
}
namespace Pickups {
struct IPickupsSystem;
}
namespace UI {
class OstUISystem;
class UIAvailabilityUseCases;
} // namespace UI
namespace Workers {
class WorkersUseCases;
struct IWorkersSystem;
} // namespace Workers

/// Plays building after building like somebody who buys, merges and upgrades as soon as the money allows it:
/// with one finger, about two deeds a second.
class RoadWalker {
public:
    /// The container is that of the game's scene.
    RoadWalker(Engine& engine, Container& container);

    /// Throws when the condition does not hold after so much game time.
    void PlayUntil(const std::function<bool()>& condition, double seconds, std::string_view what);

private:
    const SceneObject* FindGreeting() const;

    // Each does one thing, if there is something of its kind to do.
    bool AcceptRent();
    bool Claim();
    bool LevelUpCard();
    bool Automate();
    bool TakePickup();
    bool MergeWorkers();
    bool SendWorker();
    bool BuyWorker();
    bool TakeRent();
    bool Upgrade();

    bool IsFree(const Grid::ICellController& cell) const;
    /// A free cell beside the lowest obstacle that still stands.
    const Grid::ICellController* FindWork() const;
    void Carry(Vec2Int from, Vec2Int to);
    /// Scrolls until the floor is in the middle part of the screen, where nothing lies over it.
    void Reveal(float row);
    Vec2 PlaceOf(Vec3 position) const;
    Vec2 PlaceOf(Vec2Int cell) const;

    Engine& _engine;
    ScriptedPlayer _player;
    Camera* _camera = nullptr;
    Cards::ICardsSystem* _cards = nullptr;
    Cards::CardsUseCases* _cardsUseCases = nullptr;
    Checkpoints::CheckpointsUseCases* _checkpoints = nullptr;
    Generators::IGeneratorsSystem* _generators = nullptr;
    Generators::GeneratorsUseCases* _upgrades = nullptr;
    UI::UIAvailabilityUseCases* _entrances = nullptr;
    Grid::GridUseCases* _gridUseCases = nullptr;
    Grid::IGridSystem* _grid = nullptr;
    Levels::ILevelsSystem* _levels = nullptr;
    Obstacles::IObstaclesSystem* _obstacles = nullptr;
    Overlay::IGameElementsWidget* _overlay = nullptr;
    Pickups::IPickupsSystem* _pickups = nullptr;
    Levels::LevelsUseCases* _transition = nullptr;
    UI::OstUISystem* _menus = nullptr;
    Workers::WorkersUseCases* _workersUseCases = nullptr;
    Workers::IWorkersSystem* _workers = nullptr;
};

} // namespace Velmora
