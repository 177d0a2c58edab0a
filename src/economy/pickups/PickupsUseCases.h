#pragma once

#include <string>
#include <vector>

#include "economy/pickups/PickupsPorts.h"
#include "kernel/enums/Enums.h"
#include "world/grid/GridPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::Currencies {
struct ICurrenciesSystem;
}
namespace Velmora::Effects {
class PooledEffects;
}
namespace Velmora::GachaChests {
struct IGachaChestSystem;
}
namespace Velmora::Grid {
class GridUseCases;
}
namespace Velmora::UI {
class InfoFXUseCases;
}
namespace Velmora::Workers {
struct IWorkersSystem;
}

namespace Velmora::Pickups {

/// Boxes stand on their cells, which nobody else can use meanwhile; piles and chests only lie there.
bool ShouldOccupyCell(ePickup type);

/// What is done with pickups across the game.
class PickupsUseCases : public Grid::IPickupCells {
public:
    void Inject(Container& container);
    void CollectPickup(const std::string& id);
    /// Piles of what the player keeps in the next building: all but money. False when there are none.
    bool CollectLastingResources();
    /// Takes all chests that still lie there, and says which: whoever asks opens them.
    std::vector<std::string> TakeChests();
    void TryCollectPickupAtPosition(Vec2Int coordinates);
    bool CanCollectPickup(const std::string& id) const { return _pickupsSystem->Find(id) != nullptr; }
    bool CanCollectPickup(Vec2Int coordinates) const override
    {
        return _pickupsSystem->Find(coordinates) != nullptr;
    }
    /// Boxes go up with the crane. One whose new cell is taken goes to the nearest free one.
    void MovePickups(int rows);

private:
    /// Else it stays where it lies: a box until workers are merged, anything else until the tables know it.
    bool CanBeGiven(const PickupModel& pickup) const;
    void PlayCollectEffect(const IPickupController& pickup);

    IPickupsSystem* _pickupsSystem = nullptr;
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
    GachaChests::IGachaChestSystem* _gachaChestSystem = nullptr;
    Grid::IGridSystem* _gridSystem = nullptr;
    Grid::GridUseCases* _gridUseCases = nullptr;
    Effects::PooledEffects* _effects = nullptr;
    UI::InfoFXUseCases* _infoFxUseCases = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
};

} // namespace Velmora::Pickups
