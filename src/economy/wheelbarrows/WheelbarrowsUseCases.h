#pragma once

#include <string>

#include "economy/wheelbarrows/WheelbarrowsPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::Effects {
class PooledEffects;
}
namespace Velmora::Grid {
class GridUseCases;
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
namespace Velmora::TextCommands {
struct ITxtEventService;
}

namespace Velmora::Wheelbarrows {

/// What is done with wheelbarrows across the game: give them away, strike with them, merge them.
class WheelbarrowsUseCases {
public:
    void Inject(Container& container);

    bool CanSpawnWheelbarrow() const;
    IWheelbarrowController& SpawnWheelbarrowAtPosition(Vec2Int coordinates, int level);

    /// Whatever stands up to this floor goes to the lowest free place above it.
    void BringUp(int floor);

    bool CanMerge(const std::string& movingWheelbarrowId, const std::string& targetWheelbarrowId) const;
    /// The target rises a level; the other one is gone.
    void Merge(IWheelbarrowController& targetWheelbarrow, const std::string& consumedWheelbarrowId);
    /// It bursts on the obstacle and is gone.
    void ApplyDamage(const std::string& wheelbarrowId, const std::string& obstacleId);

private:
    IWheelbarrowsSystem* _wheelbarrowsSystem = nullptr;
    IWheelbarrowsEventsEmitter* _eventsEmitter = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    Grid::GridUseCases* _gridUseCases = nullptr;
    Effects::PooledEffects* _effects = nullptr;
    Music::ISoundService* _soundService = nullptr;
    Save::ISaveService* _saveService = nullptr;
    TextCommands::ITxtEventService* _txtEventService = nullptr;
};

} // namespace Velmora::Wheelbarrows
