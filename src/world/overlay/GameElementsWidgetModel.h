#pragma once

#include <string>
#include <vector>

namespace Velmora {
class Container;
}
namespace Velmora::Cranes {
struct ICraneController;
struct ICranesSystem;
class CranesUseCases;
} // namespace Velmora::Cranes
namespace Velmora::Generators {
struct IGeneratorController;
struct IGeneratorsSystem;
} // namespace Velmora::Generators
namespace Velmora::Obstacles {
struct IObstacleController;
struct IObstacleView;
struct IObstaclesSystem;
} // namespace Velmora::Obstacles
namespace Velmora::Pickups {
struct IPickupController;
struct IPickupsSystem;
} // namespace Velmora::Pickups
namespace Velmora::Wheelbarrows {
struct IWheelbarrowController;
struct IWheelbarrowsSystem;
} // namespace Velmora::Wheelbarrows
namespace Velmora::Workers {
struct IWorkerController;
struct IWorkersSystem;
} // namespace Velmora::Workers

namespace Velmora::Overlay {

/// A wheelbarrow in the hand, and what it would strike.
struct Strike {
    const Wheelbarrows::IWheelbarrowController* wheelbarrow = nullptr;
    const Obstacles::IObstacleController* obstacle = nullptr;

    const std::string& Id() const;
    Obstacles::IObstacleView* View() const;
};

/// Knows which elements of the building have a bubble at this moment. Each list holds until it is asked for
/// again.
class GameElementsWidgetModel {
public:
    template <class T>
    using Elements = std::vector<const T*>;

    void Inject(Container& container);

    /// The workers' shed and open apartments; none while nothing earns.
    const Elements<Generators::IGeneratorController>& Generators();
    const Elements<Generators::IGeneratorController>& Apartments();
    const Elements<Obstacles::IObstacleController>& Obstacles();
    /// Apartments and checkpoints that wait for the player.
    const Elements<Obstacles::IObstacleController>& FinishedObstacles();
    /// The lift, once it runs.
    const Elements<Obstacles::IObstacleController>& EndLevel();
    const Elements<Workers::IWorkerController>& Workers();
    const Elements<Pickups::IPickupController>& Pickups();
    const Elements<Wheelbarrows::IWheelbarrowController>& Wheelbarrows();
    /// One at most.
    const Elements<Strike>& WheelbarrowsDamage();
    /// None while it is not in service.
    const Cranes::ICraneController* Crane() const;

private:
    Elements<Generators::IGeneratorController> _generators;
    Elements<Generators::IGeneratorController> _apartments;
    Elements<Obstacles::IObstacleController> _obstacles;
    Elements<Obstacles::IObstacleController> _finishedObstacles;
    Elements<Obstacles::IObstacleController> _endLevel;
    Elements<Workers::IWorkerController> _workers;
    Elements<Pickups::IPickupController> _pickups;
    Elements<Wheelbarrows::IWheelbarrowController> _wheelbarrows;
    Elements<Strike> _wheelbarrowsDamage;
    Strike _strike;

    Cranes::CranesUseCases* _cranesUseCases = nullptr;
    Cranes::ICranesSystem* _cranesSystem = nullptr;
    Generators::IGeneratorsSystem* _generatorsSystem = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    Pickups::IPickupsSystem* _pickupsSystem = nullptr;
    Wheelbarrows::IWheelbarrowsSystem* _wheelbarrowsSystem = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
};

} // namespace Velmora::Overlay
