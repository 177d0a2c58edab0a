#include "world/levels/EndLevelSystem.h"

#include "data/tables/LevelRows.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"

namespace Velmora::EndLevel {

void EndLevelSystem::Inject(Container& container)
{
    container.Fill(_gameData);
}

std::string EndLevelSystem::GetChest(int level) const
{
    if (_gameData->endLevel.Size() == 0) {
        Log::Warning("#EndLevel# EndLevel data is not configured in the static model");
    }
    const auto* row = GameData::RowSince(_gameData->endLevel, level);
    return row ? row->chest_reward : std::string();
}

} // namespace Velmora::EndLevel
