/*
 * Debug actions that reach into the running game: they build and edit grids, jump between levels,
 * open menus, destroy obstacles and write the save as text. A cheat takes the systems it works on
 * from the container in Inject, so Inject must run before its actions do. An action reads its
 * arguments from the cheat's own fields, calls a system and tells of trouble through Log, Say or
 * Tell. The cheats share no state of their own, and AddWorldCheats registers them together.
 */
#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <limits>
#include <set>

#include "data/save/SavePorts.h"
#include "debug/cheats/Cheat.h"
#include "debug/cheats/CheatTypes.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "engine/base/Container.h"
#include "engine/base/InvariantText.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Json.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Types.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/MenuView.h"
#include "ui/shell/OstUISystem.h"
#include "world/checkpoints/CheckpointsUseCases.h"
#include "world/grid/GridPorts.h"
#include "world/grid/LoadGridFromJsonUseCases.h"
#include "world/levels/LevelsPorts.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Grid {

// Pairs the names of the cell states with their numbers, which must be kept in step with the enum.
// It stands in the enum's own namespace, where argument-dependent lookup finds it from other
// namespaces too.
static EnumNames NamesOf(CellState)
{
    static constexpr EnumName names[]{{"CLEAN", 0}, {"DIRTY", 1}, {"HIDE", 2}};
    return names;
}

} // namespace Velmora::Grid

namespace Velmora::Tools {
namespace {

/// "Levels/level_07.json" is "level_07".
std::vector<std::string> LevelFiles(const Assets& assets)
{
    std::vector<std::string> names;
    for (const std::string& path : assets.FilePathsBelow("Levels")) {
        // Without a slash find_last_of gives npos, and adding 1 wraps it to 0, so a bare file name
        // works too. For "Levels/level_07.json" start is 7 and the last dot is at 15, which leaves
        // 8 characters.
        const std::size_t start = path.find_last_of('/') + 1;
        names.push_back(path.substr(start, path.find_last_of('.') - start));
    }
    return names;
}

std::string ToText(Vec2Int coordinates)
{
    return fmt::format("({}, {})", coordinates.x, coordinates.y);
}

/// Makes grids and edits their cells.
class GridHacks : public Cheat {
public:
    void Describe(Fields& fields) override
    {
        fields("width", width)("height", height)("assignCoordinates", assignCoordinates);
        fields("elementId", elementId)("cellState", cellState)("_levelToLoad", _levelToLoad);
    }
    void Inject(Container& container) override
    {
        Cheat::Inject(container);
        container.Fill(_gridSystem, _gridUseCases, _assets);
    }
    Choices ChoicesFor(std::string_view field) const override
    {
        // The field goes by the name that Describe gives it, so both must change together. Until
        // Inject has filled _assets there are no choices.
        return field == "_levelToLoad" && _assets ? ChoicesOf(LevelFiles(*_assets)) : Choices();
    }

private:
    void OfferActions(CheatActions& actions) override
    {
        using Self = GridHacks;
        actions("CreateGrid", this, &Self::CreateGrid)("LoadGrid", this, &Self::LoadGrid);
        actions("AssignElementToCell", this, &Self::AssignElementToCell);
        actions("SetCellState", this, &Self::SetCellState);
        actions("PrintGridStatus", this, &Self::PrintGridStatus);
    }
    void CreateGrid() { _gridSystem->CreateGridController(width, height); }
    void LoadGrid() { _gridUseCases->TryLoadFromJson(_levelToLoad); }
    void AssignElementToCell()
    {
        if (elementId.empty()) {
            Log::Warning("Element id must not be empty.");
        } else if (_gridSystem->AssignElement(elementId, assignCoordinates, {1, 1}).empty()) {
            Tell("There is no such cell, or it is taken.");
        }
    }
    void SetCellState()
    {
        // CurrentGrid has warned already if there is no grid, so the second branch below speaks
        // only when the grid exists but has no cell at these coordinates.
        const Grid::IGridController* grid = CurrentGrid();
        Grid::ICellController* cell = grid ? grid->Find(assignCoordinates) : nullptr;
        if (cell) {
            cell->SetState(cellState);
        } else if (grid) {
            Log::Warning("Cell at {} is out of bounds.", ToText(assignCoordinates));
        }
    }
    void PrintGridStatus()
    {
        const Grid::IGridController* grid = CurrentGrid();
        if (!grid) {
            return;
        }
        // Gathered into one string and said once, with a line for each cell. The occupant is asked
        // for only where the cell is occupied.
        std::string report = "Grid status:";
        for (const Grid::ICellController* cell : grid->Cells()) {
            const Grid::ICellModel& model = cell->Model();
            report +=
                fmt::format("\nCell {} - State: {}, Occupied: {}, Occupant: {}", ToText(model.Coordinates()),
                            EnumText(model.State()), model.IsOccupied() ? "True" : "False",
                            model.IsOccupied() ? model.OccupantId() : "None");
        }
        Say(report);
    }
    // Warns on behalf of its callers, which need only stop when they get null.
    const Grid::IGridController* CurrentGrid() const
    {
        const Grid::IGridController* grid = _gridSystem->CurrentGrid();
        if (!grid) {
            Log::Warning("Grid has not been created yet.");
        }
        return grid;
    }

    int width = 3;
    int height = 7;
    Vec2Int assignCoordinates;
    std::string elementId;
    Grid::CellState cellState = Grid::CellState::CLEAN;
    std::shared_ptr<TextAsset> _levelToLoad;
    Grid::IGridSystem* _gridSystem = nullptr;
    Grid::LoadGridFromJsonUseCases* _gridUseCases = nullptr;
    Assets* _assets = nullptr;
};

/// Jumps between buildings. Money begins anew.
class LevelsHacks : public Cheat {
public:
    void Describe(Fields& fields) override { fields("_levelIndex", _levelIndex); }
    void Inject(Container& container) override
    {
        Cheat::Inject(container);
        container.Fill(_levelsSystem, _currenciesSystem, _assets);
    }
    Choices ChoicesFor(std::string_view field) const override
    {
        return field == "_levelIndex" && _assets ? GetAvailableLevels() : Choices();
    }

private:
    // Index is 0 for a file whose name gives no usable number. LoadLevel and LoadNeighbour both
    // treat 0 as no level.
    struct LevelEntry {
        std::string Name;
        int Index;
    };

    void OfferActions(CheatActions& actions) override
    {
        actions("LoadLevel", this, &LevelsHacks::LoadLevel);
        actions("LoadNextLevel", this, &LevelsHacks::LoadNextLevel);
        actions("LoadPreviousLevel", this, &LevelsHacks::LoadPreviousLevel);
    }

    std::vector<LevelEntry> Entries() const
    {
        std::vector<LevelEntry> entries;
        for (const std::string& name : LevelFiles(*_assets)) {
            // Parses what follows the last underscore, "07" in "level_07". A name without an
            // underscore is parsed whole, as npos + 1 wraps to 0. What is no whole number, or
            // doesn't fit into an int, gets index 0 but stays in the list.
            const auto number = ParseWhole(std::string_view(name).substr(name.find_last_of('_') + 1));
            const bool isLevel = number && std::in_range<int>(*number);
            entries.push_back({name, isLevel ? static_cast<int>(*number) : 0});
        }
        return entries;
    }
    Choices GetAvailableLevels() const
    {
        std::vector<LevelEntry> entries = Entries();
        // The lone choice keeps the list from being empty, and LoadLevel refuses its value 0.
        if (entries.empty()) {
            return {{"No levels found", "0"}};
        }
        // Orders by number and then by name, so level 2 comes before level 10. Files with index 0
        // go to the end, as they are sorted like the largest int.
        const auto place = [](const LevelEntry& entry) {
            return std::pair(entry.Index == 0 ? std::numeric_limits<int>::max() : entry.Index, entry.Name);
        };
        std::ranges::sort(entries, {}, place);
        Choices choices;
        for (const LevelEntry& entry : entries) {
            choices.push_back({entry.Name, fmt::to_string(entry.Index)});
        }
        return choices;
    }

    void LoadLevel()
    {
        // Both checks come before any change, so a refused level leaves the money and the running
        // level as they are.
        if (_levelIndex <= 0) {
            Log::Warning("Level index must be greater than zero.");
        } else if (!_levelsSystem->ExistLevel(_levelIndex)) {
            // It would be an empty building, and no start could load it again.
            Log::Warning("There is no level {}.", _levelIndex);
        } else {
            _currenciesSystem->ResetToInitial("money");
            _levelsSystem->StartLevel(_levelIndex);
        }
    }
    void LoadNextLevel() { LoadNeighbour(true); }
    void LoadPreviousLevel() { LoadNeighbour(false); }
    void LoadNeighbour(bool isNext)
    {
        if (!_levelsSystem->IsLevelActive()) {
            Tell("No level is active.");
            return;
        }
        // A set keeps the numbers sorted, which upper_bound and lower_bound rely on, and merges
        // files with the same number.
        std::set<int> levels;
        for (const LevelEntry& entry : Entries()) {
            if (entry.Index > 0) {
                levels.insert(entry.Index);
            }
        }
        if (levels.empty()) {
            Log::Error("No levels available to load.");
            return;
        }
        const int current = _levelsSystem->Model().CurrentLevel;
        // With levels 1, 2 and 5 and level 2 running, upper_bound finds 5 as the next one;
        // lower_bound finds 2, and the one before it is 1. The current level need not be among the
        // files: from 3 the neighbours are 5 and 2.
        const auto found = isNext ? levels.upper_bound(current) : levels.lower_bound(current);
        // For the next level, end() means that nothing is larger. For the previous one, begin()
        // means that nothing is smaller, and std::prev must not be called on it.
        if (found == (isNext ? levels.end() : levels.begin())) {
            Log::Error("No {} {}.", isNext ? "next level found after" : "previous level found before",
                       current);
            return;
        }
        // The field is changed as well, because LoadLevel takes its level from there.
        _levelIndex = isNext ? *found : *std::prev(found);
        LoadLevel();
    }

    int _levelIndex = 0;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
    Assets* _assets = nullptr;
};

/// Opens and closes any menu of the game.
class MenuHacks : public Cheat {
public:
    void Describe(Fields& fields) override { fields("_menuId", _menuId); }
    void Inject(Container& container) override
    {
        Cheat::Inject(container);
        container.Fill(_uiSystem);
    }

private:
    void OfferActions(CheatActions& actions) override
    {
        actions("ShowMenu", this, &MenuHacks::ShowMenu)("HideMenu", this, &MenuHacks::HideMenu);
    }
    void ShowMenu()
    {
        // Look has to come first, because it judges the state before the change. It only speaks:
        // the call below is made even if the menu is unknown or already open.
        Look(false);
        _uiSystem->ShowMenu(_menuId);
    }
    void HideMenu()
    {
        Look(true);
        _uiSystem->HideMenu(_menuId);
    }
    /// Says what is in the way.
    void Look(bool mustBeOpen)
    {
        UI::MenuController* menu = _uiSystem->FindController(_menuId);
        if (!menu) {
            Tell(fmt::format("There is no menu \"{}\".", _menuId));
        } else if (menu->View().IsVisible() != mustBeOpen) {
            Tell(mustBeOpen ? "It is not open." : "It is open already.");
        }
    }

    std::string _menuId;
    UI::OstUISystem* _uiSystem = nullptr;
};

/// Clears the way at once. Everything gives its reward as if workers had done it.
class ObstaclesHacks : public Cheat {
public:
    void Inject(Container& container) override
    {
        Cheat::Inject(container);
        container.Fill(_obstaclesSystem, _checkpointsUseCases);
    }

private:
    void OfferActions(CheatActions& actions) override
    {
        using Self = ObstaclesHacks;
        actions("DestroyAllObstacles", this, &Self::DestroyAllObstacles);
        actions("DestroyObstaclesCurrentCheckpoint", this, &Self::DestroyObstaclesCurrentCheckpoint);
    }
    void DestroyAllObstacles() { Destroy(false); }
    void DestroyObstaclesCurrentCheckpoint() { Destroy(true); }
    void Destroy(bool onlyUnlocked)
    {
        // By id: a blow may change the list, and end the building.
        std::vector<std::string> ids;
        for (const Obstacles::IObstacleController* obstacle : _obstaclesSystem->Obstacles()) {
            ids.push_back(obstacle->Model().Id);
        }
        for (const std::string& id : ids) {
            // Looked up anew each time, since an earlier blow may have removed this obstacle; its
            // id is then skipped.
            Obstacles::IObstacleController* obstacle = _obstaclesSystem->Find(id);
            // The checkpoints are asked only when onlyUnlocked is set, and right before the blow,
            // so the answer takes in what earlier blows have changed.
            if (obstacle &&
                (!onlyUnlocked || _checkpointsUseCases->IsPositionUnlocked(obstacle->Model().GridPosition))) {
                // The damage is the largest finite double, meant to finish an obstacle in one
                // blow.
                obstacle->ApplyDamage(std::numeric_limits<double>::max());
            }
        }
    }

    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    Checkpoints::CheckpointsUseCases* _checkpointsUseCases = nullptr;
};

/// Writes the progress down as plain text, which the game reads as well as its own file.
class SaveHacks : public Cheat {
public:
    void Inject(Container& container) override
    {
        Cheat::Inject(container);
        container.Fill(_saveService);
        container.FillNamed("DataFolder", _dataFolder);
    }

private:
    void OfferActions(CheatActions& actions) override
    {
        actions("WriteAsText", this, &SaveHacks::WriteAsText);
    }
    void WriteAsText()
    {
        // Saving first brings the serialized model up to date, since the text is written from that
        // model. It is null while there is nothing to save.
        _saveService->Save(nullptr);
        const auto* model = _saveService->GetLastSerializedModel();
        if (!model) {
            Say("Nothing can be saved yet.");
            return;
        }
        const std::filesystem::path file = *_dataFolder / "save.json";
        WriteFile(file, WriteJson(*model, JsonStyle::Indented) + '\n');
        Say(file.string());
    }

    Save::ISaveService* _saveService = nullptr;
    std::filesystem::path* _dataFolder = nullptr;
};

} // namespace

// The cheats live in an unnamed namespace, so other files reach them only through this function. A
// new cheat in this file has to be added to the list.
void AddWorldCheats(Types& types)
{
    types.Add<GridHacks, LevelsHacks, MenuHacks, ObstaclesHacks, SaveHacks>();
}

} // namespace Velmora::Tools
