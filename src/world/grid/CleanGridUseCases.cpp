/*
 * Sweeps rows clean from the first dirty one upward and stops at the first that a locked
 * checkpoint or an obstacle blocks. RefreshRowsCleanState gathers blocked rows and furniture once,
 * then CleanRow lines up each row's cells and furniture by column. With effects these parts run
 * later through tweens, so CleanCell and CleanFurniture look their targets up again before
 * changing them; without effects they run within the same call. The helpers that scan the grid
 * expect one to exist, which the entry point checks.
 */
#include "world/grid/CleanGridUseCases.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "data/globals/GlobalsPorts.h"
#include "data/looks/VisualSettings.h"
#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "ui/audio/AudioPorts.h"
#include "ui/audio/OstSounds.h"
#include "world/checkpoints/CheckpointsPorts.h"
#include "world/decorations/DecorationsPorts.h"
#include "world/effects/PooledEffects.h"
#include "world/grid/GridPorts.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Grid {
namespace {

constexpr float DefaultRowCleanFxDelay = 0.05f;

bool Blocks(const Obstacles::ObstacleModel& model)
{
    // A finished lift that ends the level is not destroyed but no longer holds up the sweep.
    const bool isRepairedLift = model.State == Obstacles::ObstacleState::Finished &&
                                model.StaticModel->RewardType == eObstacleReward::END_LEVEL;
    return !model.IsDestroyed() && !isRepairedLift;
}

} // namespace

void CleanGridUseCases::Inject(Container& container)
{
    container.Fill(_gridSystem, _checkpointsUseCases, _decorationSystem, _obstaclesSystem, _tweens, _effects,
                   _soundService, _globalsSystem);
}

void CleanGridUseCases::RefreshRowsCleanState(bool playRowFx, float wait)
{
    if (!_gridSystem->HasGrid()) {
        return;
    }
    const std::vector<bool> isBlocked = FindBlockedRows();
    std::vector<Furniture> furniture = FindFurniture();
    // Furniture is cleaned only when all its rows are free. If a piece stands in rows 2 and 3 and
    // row 3 is blocked, the cells of row 2 become clean but the piece waits until a later sweep
    // reaches row 3.
    std::erase_if(furniture, [&](const Furniture& piece) {
        return std::any_of(isBlocked.begin() + piece.firstRow, isBlocked.begin() + piece.lastRow + 1,
                           [](bool blocked) { return blocked; });
    });
    wait += GlobalOr("ROW_CLEAN_FX_START_DELAY", 0);
    // With the first dirty row at 2 and row 5 blocked, rows 2, 3 and 4 are swept, and nothing
    // above row 5 is touched even if it is free.
    for (int row = FirstDirtyRow(); row < static_cast<int>(isBlocked.size()); ++row) {
        if (isBlocked[static_cast<std::size_t>(row)]) {
            return;
        }
        CleanRow(row, furniture, playRowFx, wait);
    }
}

float CleanGridUseCases::GlobalOr(const std::string& key, float missing) const
{
    return _globalsSystem->HasKey(key) ? _globalsSystem->GetFloat(key) : missing;
}

ICellController* CleanGridUseCases::FindCell(Vec2Int coordinates) const
{
    const IGridController* grid = _gridSystem->CurrentGrid();
    return grid ? grid->Find(coordinates) : nullptr;
}

/// Hidden cells count as clean.
int CleanGridUseCases::FirstDirtyRow() const
{
    // The first dirty cell in list order decides, so this gives the lowest row only while the grid
    // lists its cells row by row from the bottom. With no dirty cell the result is the height, and
    // the caller's loop does not run.
    const Cells& cells = _gridSystem->CurrentGrid()->Cells();
    const auto dirty = std::find_if(cells.begin(), cells.end(), [](const ICellController* cell) {
        return cell->Model().State() == CellState::DIRTY;
    });
    return dirty == cells.end() ? _gridSystem->CurrentGrid()->Model().Height()
                                : (*dirty)->Model().Coordinates().y;
}

std::vector<bool> CleanGridUseCases::FindBlockedRows() const
{
    const int height = _gridSystem->CurrentGrid()->Model().Height();
    std::vector<bool> isBlocked(static_cast<std::size_t>(height));
    for (int row = 0; row < height; ++row) {
        // Column 0 stands for the whole row.
        isBlocked[static_cast<std::size_t>(row)] = !_checkpointsUseCases->IsPositionUnlocked({0, row});
    }
    for (const Obstacles::IObstacleController* obstacle : _obstaclesSystem->Obstacles()) {
        const Obstacles::ObstacleModel& model = obstacle->Model();
        // The end is exclusive and cut off at the top of the grid: an obstacle at row 4 with a
        // height of 3 in a grid of 6 rows marks rows 4 and 5.
        const int end = std::min(height, model.GridPosition.y + model.StaticModel->Size.y);
        for (int row = model.GridPosition.y; row < end && Blocks(model); ++row) {
            isBlocked[static_cast<std::size_t>(row)] = true;
        }
    }
    return isBlocked;
}

std::vector<CleanGridUseCases::Furniture> CleanGridUseCases::FindFurniture() const
{
    std::vector<Furniture> furniture;
    for (const ICellController* cell : _gridSystem->CurrentGrid()->Cells()) {
        if (!cell->Model().IsOccupied()) {
            continue;
        }
        const auto [column, row] = cell->Model().Coordinates();
        const auto known = std::find_if(furniture.begin(), furniture.end(),
                                        [&](const Furniture& piece) { return cell->IsOccupiedBy(piece.id); });
        if (known != furniture.end()) {
            // A piece met again only grows upward, which also needs the cells in row order. Its
            // first column stays that of the first cell found.
            known->lastRow = row;
        } else if (auto* decoration = _decorationSystem->Find(cell->Model().OccupantId())) {
            furniture.push_back({decoration->Model().Id, row, row, column});
        }
    }
    return furniture;
}

void CleanGridUseCases::CleanRow(int row, const std::vector<Furniture>& furniture, bool playRowFx,
                                 float delay)
{
    // Parts with the same column keep the order in which they were added, so a cell comes before
    // the furniture that starts there.
    std::multimap<int, Callback<void()>> parts; // by column
    const IGridController& grid = *_gridSystem->CurrentGrid();
    for (int column = 0; column < grid.Model().Width(); ++column) {
        const Vec2Int coordinates{column, row};
        const Ref<ICellView> view = grid.Find(coordinates)->View();
        // The view is captured with the coordinates so that CleanCell can tell whether the same
        // cell is still there when a delayed part runs.
        parts.emplace(column, Callback<void()>(view.Object(), [this, coordinates, view, playRowFx] {
                          CleanCell(coordinates, view, playRowFx);
                      }));
    }
    for (const Furniture& piece : furniture) {
        if (row >= piece.firstRow && row <= piece.lastRow) {
            const Decorations::IDecorationView* view = _decorationSystem->Find(piece.id)->View();
            // The piece is captured as a copy, because the list it comes from is gone when a
            // delayed part runs.
            parts.emplace(piece.firstColumn, Callback<void()>(view ? &view->GetSceneObject() : nullptr,
                                                              [this, piece, row, playRowFx] {
                                                                  CleanFurniture(piece, row, playRowFx);
                                                              }));
        }
    }
    const float step = GlobalOr("ROW_CLEAN_FX_DELAY", DefaultRowCleanFxDelay);
    for (const auto& [column, clean] : parts) {
        if (playRowFx) {
            // Each part takes a step of its own. With three columns, a piece starting at column 1,
            // no wait and a step of 0.05, the cells start at 0, 0.05 and 0.15 seconds and the
            // piece at 0.1.
            _tweens->Create().InsertCallback(delay, clean);
            delay += step;
        } else {
            clean();
        }
    }
}

void CleanGridUseCases::CleanCell(Vec2Int coordinates, const Ref<ICellView>& view, bool playFx)
{
    // By now another building may stand here, with a cell at the same place.
    ICellController* cell = FindCell(coordinates);
    // A cell without a view still matches when none was captured, so its state is set even though
    // no effect can be shown.
    const bool isThere = cell && view == cell->View();
    if (isThere && playFx && cell->Model().State() == CellState::CLEAN) {
        return; // an earlier sweep was faster
    }
    if (isThere) {
        cell->SetState(CellState::CLEAN);
        if (playFx && view) {
            view->Hop();
            PlayEffect(&GeneralSettings::rowCleanCellFx, fmt::format("{}_{}", coordinates.x, coordinates.y),
                       view->GetFXPosition());
        }
    }
}

void CleanGridUseCases::CleanFurniture(const Furniture& furniture, int row, bool playFx)
{
    auto* decoration = _decorationSystem->Find(furniture.id);
    // A piece in several rows gets a part in each; the first to run cleans it and the others stop
    // here, so its effect plays once.
    if (!decoration || (playFx && decoration->Model().State == Decorations::DecorationState::Cleaned)) {
        return;
    }
    decoration->SetState(Decorations::DecorationState::Cleaned);
    if (playFx && decoration->View()) {
        PlayEffect(&GeneralSettings::rowCleanDecorationFx, fmt::format("{}_{}", furniture.id, row),
                   decoration->View()->GetSceneObject().Position());
    }
}

void CleanGridUseCases::PlayEffect(Ref<SceneObject> GeneralSettings::*effect, const std::string& id,
                                   Vec3 position)
{
    // The effect is chosen by a pointer to a settings member, so cells and furniture share this
    // one path and the same sound.
    _effects->Play(effect, "row_clean_fx_" + id, position);
    _soundService->PlaySound(Music::OstSounds::CleanFx);
}

} // namespace Velmora::Grid
