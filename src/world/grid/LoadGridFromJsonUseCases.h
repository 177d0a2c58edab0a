#pragma once

#include <memory>
#include <optional>
#include <set>
#include <string>

#include "world/grid/LevelFile.h"

namespace Velmora {
class Assets;
class Container;
class TextAsset;
} // namespace Velmora

namespace Velmora::Grid {

struct IGridSystem;

/// Finds level files by their number and turns them into the grid that is played.
class LoadGridFromJsonUseCases {
public:
    void Inject(Container& container);

    /// None, and once a warning, when the level has no file.
    std::shared_ptr<TextAsset> FindLevelAsset(int levelIndex) const;
    /// Creates the grid, with every cell dirty and free; none, and the reason in the log, when the text is no
    /// level.
    std::optional<GridDefinition> TryLoadFromJson(const std::shared_ptr<TextAsset>& asset);
    std::optional<GridDefinition> TryLoadFromJson(const std::string& json);

private:
    Assets* _assets = nullptr;
    IGridSystem* _gridSystem = nullptr;
    mutable std::set<int> _missingLevels;
};

} // namespace Velmora::Grid
