#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Tracked.h"

namespace Velmora {
class Container;
class GeneralSettings;
class SceneObject;
class Tweens;
} // namespace Velmora
namespace Velmora::Checkpoints {
struct ICheckpointsProgress;
}
namespace Velmora::Decorations {
struct IDecorationSystem;
}
namespace Velmora::Effects {
class PooledEffects;
}
namespace Velmora::Globals {
struct IGlobalsSystem;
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
    /// With effects, every floor is swept from left to right, all of them at once, after so many seconds
    /// besides those that the tables want.
    void RefreshRowsCleanState(bool playRowFx, float wait = 0);

private:
    /// Furniture and the rows that it stands in.
    struct Furniture {
        std::string id;
        int firstRow, lastRow;
        int firstColumn;
    };

    float GlobalOr(const std::string& key, float missing) const;
    ICellController* FindCell(Vec2Int coordinates) const;
    int FirstDirtyRow() const;
    std::vector<bool> FindBlockedRows() const;
    std::vector<Furniture> FindFurniture() const;
    /// After so many seconds, or at once without effects.
    void CleanRow(int row, const std::vector<Furniture>& furniture, bool playRowFx, float delay);
    void CleanCell(Vec2Int coordinates, const Ref<ICellView>& view, bool playFx);
    void CleanFurniture(const Furniture& furniture, int row, bool playFx);
    void PlayEffect(Ref<SceneObject> GeneralSettings::*effect, const std::string& id, Vec3 position);

    IGridSystem* _gridSystem = nullptr;
    Checkpoints::ICheckpointsProgress* _checkpointsUseCases = nullptr;
    Decorations::IDecorationSystem* _decorationSystem = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    Tweens* _tweens = nullptr;
    Effects::PooledEffects* _effects = nullptr;
    Music::ISoundService* _soundService = nullptr;
    Globals::IGlobalsSystem* _globalsSystem = nullptr;
};

} // namespace Velmora::Grid
