/*
 * Finds the text of a level under several spellings of its path and turns it into a
 * GridDefinition. The text is parsed, checked for size, cut to width times height cells and
 * converted cell by cell; the grid system is asked for a controller of that size last. Text that
 * fails to parse or to pass the check is logged, yields nullopt and never reaches the grid system.
 * Inject has to run first, since both pointers are null until then.
 */
#include "world/grid/LoadGridFromJsonUseCases.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/files/Json.h"
#include "engine/scene/Assets.h"
#include "world/grid/GridPorts.h"

namespace Velmora::Grid {
namespace {

/// Far more than any building has; a damaged file must not ask for all the memory there is.
constexpr std::int64_t maxCells = 10'000;

// Surplus cells pass, because the caller cuts them off: at 5 by 4, a list of 19 fails and one of
// 23 passes.
bool IsComplete(const GridJsonData& data)
{
    // Widened before the product is taken; 100,000 by 100,000 would overflow an int.
    const std::int64_t cells = std::int64_t{data.width} * data.height;
    // The signs are tested one by one, since -2 by -3 would give a plausible 6 cells.
    return data.width > 0 && data.height > 0 && cells <= maxCells &&
           static_cast<std::int64_t>(data.cells.size()) >= cells;
}

GridCellDefinition ToDefinition(const GridCellJsonData& data)
{
    // Each side of the size is raised to at least 1, so that 0 by 2 becomes 1 by 2.
    GridCellDefinition cell{data.gridElementId,
                            data.rotation,
                            data.isRoot,
                            data.root,
                            {std::max(data.size.x, 1), std::max(data.size.y, 1)},
                            {}};
    for (const GridCustomPropertyJsonData& property : data.customProperties) {
        if (!property.key.empty()) {
            // A key that occurs twice keeps its last value.
            cell.CustomProperties[property.key] = property.value;
        }
    }
    return cell;
}

} // namespace

void LoadGridFromJsonUseCases::Inject(Container& container)
{
    container.Fill(_assets, _gridSystem);
}

std::shared_ptr<TextAsset> LoadGridFromJsonUseCases::FindLevelAsset(int levelIndex) const
{
    // Level 7 gives "07" and "7". From 10 on both are the same, and three of the six paths merely
    // repeat.
    const std::string padded = fmt::format("{:02}", levelIndex), plain = std::to_string(levelIndex);
    const std::string paths[] = {"Levels/level_" + padded, "Levels/level_" + plain, "Levels/Level_" + padded,
                                 "Levels/Level_" + plain,  "Levels/" + padded,      "Levels/" + plain};
    // The first path that loads wins, so their order is the order of preference.
    for (const std::string& path : paths) {
        if (auto asset = _assets->Load<TextAsset>(path)) {
            return asset;
        }
    }
    // Whoever stands before the last lift is asked about at every step.
    if (_missingLevels.insert(levelIndex).second) {
        Log::Warning("[LevelLoadService] Could not locate a level asset for index {}. Searched paths: {}",
                     levelIndex, fmt::join(paths, ", "));
    }
    return nullptr;
}

std::optional<GridDefinition> LoadGridFromJsonUseCases::TryLoadFromJson(
    const std::shared_ptr<TextAsset>& asset)
{
    if (!asset) {
        Log::Warning("[LoadGridFromJsonUseCase] Provided TextAsset is null.");
        return std::nullopt;
    }
    return TryLoadFromJson(asset->text);
}

std::optional<GridDefinition> LoadGridFromJsonUseCases::TryLoadFromJson(const std::string& json)
{
    if (json.empty()) {
        Log::Warning("[LoadGridFromJsonUseCase] JSON content is null or empty.");
        return std::nullopt;
    }
    GridJsonData data;
    try {
        ReadJson(json, data);
    } catch (const JsonError& error) {
        Log::Error("[LoadGridFromJsonUseCase] Failed to parse grid JSON: {}", error.what());
        return std::nullopt;
    }
    if (!IsComplete(data)) {
        Log::Error("[LoadGridFromJsonUseCase] Parsed grid data is invalid or incomplete.");
        return std::nullopt;
    }
    GridDefinition definition{data.level, data.width, data.height, {}};
    // The product fits an int, as IsComplete has capped it at maxCells.
    data.cells.resize(static_cast<std::size_t>(data.width * data.height));
    std::transform(data.cells.begin(), data.cells.end(), std::back_inserter(definition.Cells), ToDefinition);
    // Comes after every check of the text, so that a damaged level does not create a grid.
    if (!_gridSystem->CreateGridController(data.width, data.height)) {
        Log::Error("[LoadGridFromJsonUseCase] Failed to create grid controller.");
        return std::nullopt;
    }
    return definition;
}

} // namespace Velmora::Grid
