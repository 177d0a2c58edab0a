#pragma once

#include <vector>

#include "engine/Math.h"

namespace Velmora {
class Container;
class Tweens;
} // namespace Velmora
namespace Velmora::Checkpoints {
struct ICheckpointsProgress;
}
namespace Velmora::Decorations {
struct IDecorationController;
struct IDecorationSystem;
} // namespace Velmora::Decorations
namespace Velmora::Effects {
class PooledEffects;
}
namespace Velmora::Music {
struct ISoundService;
}
namespace Velmora::Obstacles {
struct IObstaclesSystem;
}

namespace Velmora::Grid {

struct IGridSystem;
struct ICellController;
struct ICellView;

/// Floors become clean from the bottom up, each with its furniture, until one that something still blocks.
class CleanGridUseCases {
public:
    void Inject(Container& container);
    /// With effects, every floor is swept from left to right, all of them at once.
    void RefreshRowsCleanState(bool playRowFx);

private:
    /// Furniture and the rows that it stands in.
    struct Furniture {
        Decorations::IDecorationController* decoration;
        int firstRow, lastRow;
        int firstColumn;
    };

    ICellController* FindCell(Vec2Int coordinates) const;
    int FirstDirtyRow() const;
    std::vector<bool> FindBlockedRows() const;
    std::vector<Furniture> FindFurniture() const;
    void CleanRow(int row, const std::vector<Furniture>& furniture, bool playRowFx);
    void PlayEffect(const ICellView& cell);

    IGridSystem* _gridSystem = nullptr;
    Checkpoints::ICheckpointsProgress* _checkpointsUseCases = nullptr;
    Decorations::IDecorationSystem* _decorationSystem = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    Tweens* _tweens = nullptr;
    Effects::PooledEffects* _effects = nullptr;
    Music::ISoundService* _soundService = nullptr;
};

} // namespace Velmora::Grid
