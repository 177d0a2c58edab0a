/*
 * Builds the static model of a generator from two table rows, its own and that for the current
 * level, and caches it by the level row's id. A missing row is logged and gives null, so callers
 * have to check.
 */
#include "economy/generators/GeneratorsRepository.h"

#include <fmt/format.h>

#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "world/levels/LevelsPorts.h"

namespace Velmora::Generators {

void GeneratorsRepository::Inject(Container& container)
{
    container.Fill(_gameData, _levelsSystem);
}

const GeneratorStaticModel* GeneratorsRepository::GetGeneratorStaticModel(const std::string& id)
{
    const auto* row = _gameData->generators.Find(id);
    if (!row) {
        Log::Error("#Generators# Unable to find generator static model with id {}", id);
        return nullptr;
    }
    const bool isShed = id.find("WORKERS_SHED") != id.npos;
    const std::string levelId =
        isShed ? id : fmt::format("LVL_{}_{}", _levelsSystem->Model().CurrentLevel, id);
    const auto* levelRow = _gameData->generatorsLevels.Find(levelId);
    if (!levelRow) {
        Log::Error("#Generators# Unable to find generator level static model with id {}", levelId);
        return nullptr;
    }
    // Reached only with both rows found, so a failed request leaves no empty entry behind. Map
    // elements stay in place, which keeps earlier pointers valid when another level adds its own
    // entries.
    const auto [staticModel, isNew] = _staticModels.try_emplace(levelId);
    if (isNew) {
        // Filled by position, so the order has to be that of the members of GeneratorStaticModel.
        // Automation level and primary card are the two values that come from the level's row.
        staticModel->second = {row->id,
                               row->type,
                               row->visual_type,
                               row->resource,
                               row->amount,
                               row->duration,
                               row->max_level,
                               levelRow->automation_level,
                               row->level_up_base_cost,
                               row->level_up_cost_growth,
                               row->multiplier_steps,
                               row->multiplier_per_step,
                               row->blueprints_reward,
                               levelRow->card_id,
                               row->cards,
                               row->tag,
                               row->initial_level,
                               row->automated};
    }
    return &staticModel->second;
}

} // namespace Velmora::Generators
