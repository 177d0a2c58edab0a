#pragma once

#include "world/crane/CranePorts.h"

namespace Velmora {
class Container;
class Tweens;
} // namespace Velmora
namespace Velmora::Effects {
class PooledEffects;
}
namespace Velmora::Globals {
struct IGlobalsSystem;
}
namespace Velmora::Grid {
struct IGridSystem;
}
namespace Velmora::Levels {
struct ILevelsSystem;
}
namespace Velmora::Pickups {
struct IPickupController;
struct IPickupsSystem;
} // namespace Velmora::Pickups

namespace Velmora::Cranes {

/// Where the crane stands, and what it drops.
class CranesUseCases {
public:
    void Inject(Container& container);
    /// In service on the level that is played.
    bool IsAvailable() const;
    void CreateCrane();
    /// So many floors above its first place. It stays where it is when that place is taken.
    void MoveCrane(int rows);
    /// The box can't be seen until it drops.
    void PlayCraneAnimation(Pickups::IPickupController& box, bool isMystery);

private:
    static constexpr Vec2Int basePosition{4, 1};
    static constexpr Vec2Int craneSize{2, 2};

    bool AssignCraneToGrid(Vec2Int coordinates);
    void PutOn(Vec2Int cell);

    ICranesSystem* _cranesSystem = nullptr;
    Grid::IGridSystem* _gridSystem = nullptr;
    Pickups::IPickupsSystem* _pickupsSystem = nullptr;
    Effects::PooledEffects* _effects = nullptr;
    Globals::IGlobalsSystem* _globalsSystem = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    Tweens* _tweens = nullptr;
};

} // namespace Velmora::Cranes
