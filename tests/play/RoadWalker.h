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
namespace Currencies {
struct ICurrenciesSystem;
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
struct IWorkerController;
struct IWorkersSystem;
} // namespace Workers

struct WalkerHabits {
    /// Otherwise a box that asks for a video is given up.
    bool watchesVideos = true;
    /// For so many seconds at most, which hires several workers with one touch.
    double holdsHireButton = 0;
};

/// Plays building after building with one finger, like somebody who buys, merges and upgrades as soon as the
/// money allows it.
class RoadWalker {
public:
    /// The container is that of the game's scene.
    RoadWalker(Engine& engine, Container& container, const WalkerHabits& habits = {});

    /// About two deeds a second. Throws when the condition does not hold after so much game time.
    void PlayUntil(const std::function<bool()>& condition, double seconds, std::string_view what);

    /// The button that leads on from what has come up by itself.
    const SceneObject* FindGreeting() const;
    /// What is worth most now. Returns the touches that it took, 0 when there was nothing to do.
    int DoSomething();

private:
    // Each does one thing, if there is something of its kind to do.
    bool Claim();
    bool LevelUpCard();
    bool Automate();
    bool TakePickup();
    bool MergeWorkers();
    /// The best of those who rest.
    bool SendWorker();
    /// Where all places are taken, the weakest leaves his to somebody better who rests.
    bool MakeRoom();
    bool BuyWorker();
    bool TakeRent();
    /// The first home whose next levels cost no more.
    bool Upgrade(double budget);

    const Workers::IWorkerController* FindBestAtRest() const;
    bool IsFree(const Grid::ICellController& cell) const;
    /// A free cell beside the lowest obstacle that still stands.
    const Grid::ICellController* FindWork() const;
    const Grid::ICellController* FindRestNear(Vec2Int place) const;
    void Carry(Vec2Int from, Vec2Int to);
    /// Scrolls until the floor is in the middle part of the screen, where nothing lies over it.
    void Reveal(float row);
    Vec2 PlaceOf(Vec3 position) const;
    Vec2 PlaceOf(Vec2Int cell) const;

    Engine& _engine;
    ScriptedPlayer _player;
    const WalkerHabits _habits;
    Camera* _camera = nullptr;
    Cards::ICardsSystem* _cards = nullptr;
    Cards::CardsUseCases* _cardsUseCases = nullptr;
    Checkpoints::CheckpointsUseCases* _checkpoints = nullptr;
    Currencies::ICurrenciesSystem* _currencies = nullptr;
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
