/*
 * Reads each level file below "Levels" and reports what breaks the building rules. CheckLevels
 * turns away files that cannot be read or whose measures are off, and gives the others a Plan of
 * their own, so one bad file does not keep the next from being checked. A plan first fills a grid
 * of cells with element pointers, and only then asks its questions of that grid: reserved cells,
 * reachability, hidden floors and the lift. An element that fails its placement is reported and
 * left out, so the later checks see its cells as free.
 */
#include "world/levels/LevelsCheck.h"

#include <fmt/format.h>

#include <algorithm>
#include <iterator>
#include <map>
#include <vector>

#include "engine/base/NearestWord.h"
#include "engine/files/Json.h"
#include "engine/scene/Assets.h"
#include "kernel/enums/GridElement.h"
#include "world/grid/LevelFile.h"
#include "world/grid/LoadGridElementsUseCases.h"

namespace Velmora::Levels {
namespace {

// The width also keeps the fixtureColumns inside the grid: KeepFree does not limit columns, and
// the highest one, 5, is the last column of a level 6 wide.
constexpr int leastWidth = 6, leastHeight = 15;
/// Shed and crane stand in these columns, one row above the ground and above each checkpoint.
constexpr int fixtureColumns[] = {1, 2, 4, 5};
// Cells below this row do not count as a place from which a worker reaches an element.
constexpr int firstBoxRow = 3;

using Elements = std::map<std::string, std::shared_ptr<GridElement>, Grid::IgnoringCase>;
using Report = std::function<void(const std::string& problem)>;

// An empty cell may be passed as it is: dynamic_cast of a null pointer gives null, and so NONE, as
// for an element that is no obstacle.
eObstacleType TypeOf(const GridElement* element)
{
    const auto* obstacle = dynamic_cast<const ObstacleGridElement*>(element);
    return obstacle ? obstacle->ObstacleType : eObstacleType::NONE;
}

/// One level, as a plan of who stands on which cell.
class Plan {
public:
    // Keeps references only, so all four arguments must outlive the plan. The cells start as null
    // pointers, which stand for free.
    Plan(const std::string& path, const Grid::GridJsonData& level, const Elements& elements,
         const Report& report)
        : _path(path),
          _level(level),
          _elements(elements),
          _report(report),
          _cells(static_cast<std::size_t>(level.width * level.height))
    {}

    // All cells are placed before the first check, because the checks also read cells in higher
    // rows.
    void Check()
    {
        for (int y = 0; y < _level.height; ++y) {
            for (int x = 0; x < _level.width; ++x) {
                Place({x, y});
            }
        }
        KeepFree(1, 2, "shed and crane stand there");
        KeepBoxRowsFree(firstBoxRow);
        for (const auto& [root, element] : _placed) {
            CheckElement(root, *element);
        }
        CheckRows();
        CheckLift();
    }

private:
    void Tell(Vec2Int cell, const std::string& problem) const
    {
        _report(fmt::format("{}: column {}, row {}: {}", _path, cell.x, cell.y, problem));
    }
    bool IsInside(Vec2Int cell) const
    {
        return cell.x >= 0 && cell.y >= 0 && cell.x < _level.width && cell.y < _level.height;
    }
    // Cells lie row by row: at width 6, column 2 of row 3 has the index 3 * 6 + 2 = 20. Bounds are
    // not checked, so a caller asks IsInside first or keeps its loops within the level.
    const GridElement*& At(Vec2Int cell)
    {
        return _cells[static_cast<std::size_t>(cell.y * _level.width + cell.x)];
    }

    // The file names an element once, at its root. The other cells that it covers leave their id
    // empty; one that repeats the id is reported.
    void Place(Vec2Int cell)
    {
        const auto& data = _level.cells[static_cast<std::size_t>(cell.y * _level.width + cell.x)];
        if (data.gridElementId.empty()) {
            return;
        }
        const auto found = _elements.find(data.gridElementId);
        if (found == _elements.end()) {
            std::vector<std::string_view> ids;
            std::transform(_elements.begin(), _elements.end(), std::back_inserter(ids),
                           [](const auto& element) { return std::string_view(element.first); });
            Tell(cell, fmt::format("there is no element \"{}\"{}", data.gridElementId,
                                   Suggestion(data.gridElementId, ids)));
        } else if (!data.isRoot || data.root != cell || data.size != found->second->size) {
            Tell(cell, fmt::format("\"{}\" needs isRoot, this root and its size of {} x {}",
                                   data.gridElementId, found->second->size.x, found->second->size.y));
        } else {
            Cover(cell, found->second.get());
        }
    }

    // Two passes: the first looks at the cells, the second writes them. An element that overlaps
    // or sticks out leaves no half of itself behind, and the one placed earlier keeps its cells.
    void Cover(Vec2Int root, const GridElement* element)
    {
        for (int y = 0; y < element->size.y; ++y) {
            for (int x = 0; x < element->size.x; ++x) {
                const Vec2Int cell = root + Vec2Int{x, y};
                if (!IsInside(cell) || At(cell)) {
                    Tell(root, fmt::format("\"{}\" does not fit", element->id));
                    return;
                }
            }
        }
        for (int y = 0; y < element->size.y; ++y) {
            // The cells of one row are neighbours in the vector, so a single fill covers a row of
            // the element.
            std::fill_n(&At(root + Vec2Int{0, y}), element->size.x, element);
        }
        _placed.emplace_back(root, element);
    }

    void KeepFree(int firstRow, int lastRow, const char* reason)
    {
        // lastRow is included. For a checkpoint on the top row the wanted row lies outside the
        // grid, and the limit makes the loop empty.
        for (int row = firstRow; row <= std::min(lastRow, _level.height - 1); ++row) {
            for (const int column : fixtureColumns) {
                if (At({column, row})) {
                    Tell({column, row}, fmt::format("must be free: {}", reason));
                }
            }
        }
    }
    /// What can be cleared away may stand there.
    void KeepBoxRowsFree(int firstRow)
    {
        // With firstRow 3 this looks at rows 3 and 4.
        for (int row = firstRow; row < std::min(firstRow + 2, _level.height); ++row) {
            for (int column = 0; column < _level.width; ++column) {
                const GridElement* element = At({column, row});
                if (element && element->elementType == eGridElementType::DECORATION) {
                    Tell({column, row}, "furniture stands where boxes land");
                }
            }
        }
    }

    void CheckElement(Vec2Int root, const GridElement& element)
    {
        const eObstacleType type = TypeOf(&element);
        if (type != eObstacleType::NONE && !HasFreeNeighbour(root, element.size)) {
            Tell(root, fmt::format("no worker can reach \"{}\"", element.id));
        }
        // The root is the element's leftmost column: at width 6 the place on the right is column
        // 4, which leaves columns 4 and 5 up to the wall.
        if (type == eObstacleType::APARTMENT && root.x != 0 && root.x != _level.width - 2) {
            Tell(root, "apartments stand at the left or the right wall");
        }
        if (type == eObstacleType::CHECKPOINT) {
            if (element.size.x != _level.width) {
                Tell(root, "a checkpoint spans the whole floor");
            }
            KeepFree(root.y + 1, root.y + 1, "shed and crane move there");
            for (int column = 0; column < _level.width; ++column) {
                // A checkpoint with its root in row 7 needs the fixtureColumns of row 8 free and
                // the whole of rows 9 and 10. Obstacles are not let through here, unlike in
                // KeepBoxRowsFree.
                for (int row = root.y + 2; row <= std::min(root.y + 3, _level.height - 1); ++row) {
                    if (At({column, row})) {
                        Tell({column, row}, "must be free: boxes land there once the checkpoint is passed");
                    }
                }
            }
        }
    }

    // Tries the cells below and above each column, then those beside each row; corners do not
    // count. For a 2 x 1 element at (0, 3) these are (0, 4), (1, 4) and (2, 3), since row 2 is
    // below firstBoxRow and column -1 is outside.
    bool HasFreeNeighbour(Vec2Int root, Vec2Int size)
    {
        const auto isFree = [&](Vec2Int cell) {
            // IsInside has to come first, as At would read outside the vector.
            return IsInside(cell) && cell.y >= firstBoxRow && !At(cell);
        };
        for (int x = 0; x < size.x; ++x) {
            if (isFree(root + Vec2Int{x, -1}) || isFree(root + Vec2Int{x, size.y})) {
                return true;
            }
        }
        for (int y = 0; y < size.y; ++y) {
            if (isFree(root + Vec2Int{-1, y}) || isFree(root + Vec2Int{size.x, y})) {
                return true;
            }
        }
        return false;
    }

    /// A floor that is hidden whole would count as clean.
    void CheckRows()
    {
        for (int row = 0; row < _level.height; ++row) {
            int hidden = 0;
            for (int column = 0; column < _level.width; ++column) {
                const eObstacleType type = TypeOf(At({column, row}));
                // Each cell adds 0 or 1, so a single cell that is free, or holds furniture or a
                // checkpoint, keeps the row below the width.
                hidden += type == eObstacleType::BASIC || type == eObstacleType::APARTMENT;
            }
            if (hidden == _level.width) {
                Tell({0, row}, "obstacles cover the whole floor");
            }
        }
    }

    void CheckLift() const
    {
        const auto isLift = [](const auto& placed) {
            return TypeOf(placed.second) == eObstacleType::END_LEVEL;
        };
        const auto lift = std::find_if(_placed.begin(), _placed.end(), isLift);
        // The count is tested first: without a lift, find_if returns end(), which must not be
        // dereferenced. On top means that the upper edge meets the height: in 15 rows, a lift 2
        // high has its root in row 13.
        if (std::count_if(_placed.begin(), _placed.end(), isLift) != 1 ||
            lift->first.y + lift->second->size.y != _level.height) {
            _report(fmt::format("{}: a building has one lift, on top", _path));
        }
    }

    const std::string& _path;
    const Grid::GridJsonData& _level;
    const Elements& _elements;
    const Report& _report;
    // Not owned: the shared pointers in _elements keep the elements alive.
    std::vector<const GridElement*> _cells;
    std::vector<std::pair<Vec2Int, const GridElement*>> _placed;
};

} // namespace

void CheckLevels(Assets& assets, const Report& report)
{
    Elements elements;
    for (const auto& element : assets.LoadAll<GridElement>()) {
        elements.emplace(element->id, element);
    }
    for (const std::string& path : assets.FilePathsBelow("Levels")) {
        Grid::GridJsonData level;
        try {
            ReadJson(assets.ReadText(path), level);
        } catch (const std::exception& exception) {
            report(fmt::format("{}: {}", path, exception.what()));
            continue;
        }
        // The least sizes are tested first, so a negative product of one bad side never reaches
        // the cast. A level of 6 x 15 must bring 90 cells; Place indexes level.cells without a
        // further test.
        if (level.width < leastWidth || level.height < leastHeight ||
            level.cells.size() != static_cast<std::size_t>(level.width * level.height)) {
            report(fmt::format(
                "{}: a building has at least {} columns and {} rows, and as many cells as it says", path,
                leastWidth, leastHeight));
            continue;
        }
        Plan(path, level, elements, report).Check();
    }
}

} // namespace Velmora::Levels
