/*
 * Declares the service that builds and unloads levels and the emitter that is told when a level
 * starts or is unloaded. For building, a grid definition goes to PlaceElements as a whole and to
 * PlaceElement cell by cell, with separate steps for decorations, obstacles and generators. Both
 * classes reach the other modules through pointers that are null until Inject, so that has to be
 * called first.
 */
#pragma once

#include <string>

#include "engine/base/Math.h"
#include "world/levels/LevelsPorts.h"

namespace Velmora {
// Forward declarations are enough here, as these types appear only behind pointers and references;
// code that calls into them has to include their headers.
class Container;
class SceneObject;
} // namespace Velmora
namespace Velmora::Bonuses {
struct IBonusesSystem;
}
namespace Velmora::Cards {
struct ICardsSystem;
}
namespace Velmora::Checkpoints {
class CheckpointsUseCases;
}
namespace Velmora::Cranes {
class CranesUseCases;
struct ICranesSystem;
} // namespace Velmora::Cranes
namespace Velmora::Decorations {
struct IDecorationSystem;
}
namespace Velmora::Exterior {
class GridExteriorUseCases;
}
namespace Velmora::GameEvents {
struct IBiGameEvents;
}
namespace Velmora::Generators {
class WorkersShedUseCases;
struct IGeneratorsSystem;
} // namespace Velmora::Generators
namespace Velmora::Grid {
class CleanGridUseCases;
class LoadGridFromJsonUseCases;
struct GridCellDefinition;
struct GridDefinition;
struct IGridSystem;
} // namespace Velmora::Grid
namespace Velmora::MysteryBoxes {
struct IMysteryBoxesSystem;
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
namespace Velmora::UI {
class OstUISystem;
}
namespace Velmora::Wheelbarrows {
struct IWheelbarrowsSystem;
}
namespace Velmora::Workers {
struct IWorkersSystem;
}

namespace Velmora::Levels {

/// Builds a level from its file, and takes it down again.
class LevelLoadService : public ILevelLoadService {
public:
    void Inject(Container& container);
    bool ExistLevel(int levelIndex) const override;
    // Returns strings like PlaceElements, whose list names what could not be built; an empty list
    // there means that everything was.
    std::vector<std::string> LoadLevel(int levelIndex) override;
    void UnloadLevel(int levelIndex) override;

private:
    /// What was built for one cell of the file.
    struct Element {
        std::string id; // empty when nothing was
        // False unless a step sets it, so an Element left as it is stands for nothing built and
        // nothing hidden.
        bool hidesCells = false;
    };

    /// Returns those that could not be built.
    std::vector<std::string> PlaceElements(const Grid::GridDefinition& level);
    /// Throws when the game's data lacks something of it.
    void PlaceElement(const Grid::GridCellDefinition& cell);
    // The result is returned by value and may be empty, so its id has to be checked before it is
    // used.
    Element CreateDecoration(const Grid::GridCellDefinition& cell);
    Element CreateObstacle(const Grid::GridCellDefinition& cell);
    // Unlike the two above it returns no Element, so the caller learns neither an id nor whether
    // cells are hidden.
    void CreateGenerator(const Grid::GridCellDefinition& cell);
    // Takes the view by reference: it must exist before it can be put anywhere.
    void PutOnRoot(SceneObject& view, const Grid::GridCellDefinition& cell);

    // These pointers are borrowed. The class declares no destructor and releases none of them, so
    // what they point to has to outlive the service.
    Grid::LoadGridFromJsonUseCases* _loadGridUseCases = nullptr;
    Grid::IGridSystem* _gridSystem = nullptr;
    Obstacles::IObstaclesSystem* _obstacleSystem = nullptr;
    Decorations::IDecorationSystem* _decorationSystem = nullptr;
    OstCamera::IOstCameraSystem* _ostCameraSystem = nullptr;
    Checkpoints::CheckpointsUseCases* _checkpointsUseCases = nullptr;
    Exterior::GridExteriorUseCases* _gridExteriorUseCases = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
    Wheelbarrows::IWheelbarrowsSystem* _wheelbarrowsSystem = nullptr;
    MysteryBoxes::IMysteryBoxesSystem* _mysteryBoxesSystem = nullptr;
    Cards::ICardsSystem* _cardsSystem = nullptr;
    Pickups::IPickupsSystem* _pickupsSystem = nullptr;
    Cranes::ICranesSystem* _cranesSystem = nullptr;
    Cranes::CranesUseCases* _cranesUseCases = nullptr;
    Generators::IGeneratorsSystem* _generatorsSystem = nullptr;
    Generators::WorkersShedUseCases* _workersShedUseCases = nullptr;
};

// Kept apart from the loading: it shares no state with LevelLoadService and has its own Inject, so
// each of the two has to be filled by itself.
class LevelsEventsEmitter : public ILevelsEventsEmitter {
public:
    void Inject(Container& container);
    void OnLevelStarted(int levelIndex) override;
    void OnUnloadLevel() override;

private:
    // Borrowed as well, and null until Inject, so neither event may be raised before it.
    Grid::CleanGridUseCases* _cleanGridUseCases = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
    Bonuses::IBonusesSystem* _bonusesSystem = nullptr;
    GameEvents::IBiGameEvents* _gameEvents = nullptr;
};

} // namespace Velmora::Levels
