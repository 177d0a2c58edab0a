/*
 * Turns rows of the static tables into checkpoint models and registers the module's singletons
 * with the container. The repository is local to this code, so the rest of the game reaches it
 * only through ICheckpointsRepository, as CheckpointsUseCases does.
 */
#include <algorithm>

#include "data/tables/LevelRows.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "world/checkpoints/BarrierShow.h"
#include "world/checkpoints/CheckpointsInstaller.h"
#include "world/checkpoints/CheckpointsPorts.h"
#include "world/checkpoints/CheckpointsUseCases.h"
#include "world/checkpoints/WorkFollower.h"

namespace Velmora::Checkpoints {
namespace {

class CheckpointsRepository : public ICheckpointsRepository {
public:
    void Inject(Container& container);
    std::optional<CheckpointStaticModel> GetCheckpoint(int level) override;

private:
    GameData::OstGameStaticModel* _gameData = nullptr;
};

} // namespace

void CheckpointsRepository::Inject(Container& container)
{
    container.Fill(_gameData);
}

std::optional<CheckpointStaticModel> CheckpointsRepository::GetCheckpoint(int level)
{
    // An empty table is only logged; the lookup below still runs and decides the result.
    if (_gameData->checkpoints.Size() == 0) {
        Log::Warning("#Checkpoints# Checkpoints data is not configured in the static model");
    }
    const auto* row = GameData::RowSince(_gameData->checkpoints, level);
    // No row for this level means no checkpoint data, which callers have to expect: they then go
    // without chest id and bonuses.
    if (!row) {
        return std::nullopt;
    }
    CheckpointStaticModel checkpoint{row->id, row->chest_reward, {}};
    // Ids and values sit in two parallel lists. The shorter one sets the count, so three ids with
    // two values give two bonuses, and the third id is dropped rather than read past the end.
    const std::size_t count = std::min(row->bonuses.size(), row->bonuses_values.size());
    for (std::size_t i = 0; i < count; ++i) {
        checkpoint.Bonuses.push_back({row->bonuses[i], row->bonuses_values[i]});
    }
    return checkpoint;
}

void CheckpointsModuleInstaller::InstallBindings(Container& container)
{
    // Bound under its interface too, so that code which only asks about progress needn't know the
    // use cases.
    container.Single<CheckpointsUseCases, ICheckpointsProgress>();
    container.Single<BarrierShow>();
    container.Single<WorkFollower>();
    container.Single<CheckpointsRepository, ICheckpointsRepository>();
}

} // namespace Velmora::Checkpoints
