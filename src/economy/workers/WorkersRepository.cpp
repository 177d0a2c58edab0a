/*
 * Turns rows of the workers table into the static models that workers point to, each built at its
 * first request and then kept.
 */
#include "economy/workers/WorkersRepository.h"

#include <algorithm>

#include "data/tables/LevelRows.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"

namespace Velmora::Workers {

void WorkersRepository::Inject(Container& container)
{
    container.Fill(_gameData);
}

const WorkersDataStaticModel* WorkersRepository::GetWorkersData(int level)
{
    const auto* row = GameData::RowReaching(_gameData->workers, level);
    if (!row) {
        return nullptr;
    }
    // Keyed by the row, not by the level asked for: levels that reach the same row share one
    // model.
    const auto [data, isNew] = _data.try_emplace(row->id);
    if (isNew) {
        // Filled by position, so the order must follow the fields of WorkersDataStaticModel.
        data->second = {row->id,
                        row->level,
                        std::max(1, row->max_workers), // with none, a slip in the table ends the game
                        row->base_cost,
                        row->cost_multiplier,
                        row->level_increase_step,
                        row->worker_spawn_time,
                        row->dps_by_level,
                        row->max_level};
    }
    return &data->second;
}

} // namespace Velmora::Workers
