/*
 * Looks up the chest for a finished level in the game's static data and binds that lookup to its
 * interface. GetChest needs _gameData, which Inject fills.
 */
#include "data/tables/LevelRows.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "world/levels/EndLevelPorts.h"
#include "world/levels/LevelsInstaller.h"

namespace Velmora::EndLevel {
namespace {

class EndLevelSystem : public IEndLevelSystem {
public:
    void Inject(Container& container);
    std::string GetChest(int level) const override;

private:
    GameData::OstGameStaticModel* _gameData = nullptr;
};

} // namespace

void EndLevelSystem::Inject(Container& container)
{
    container.Fill(_gameData);
}

std::string EndLevelSystem::GetChest(int level) const
{
    // An empty table is reported but does not end the method; the lookup below still decides the
    // result.
    if (_gameData->endLevel.Size() == 0) {
        Log::Warning("#EndLevel# EndLevel data is not configured in the static model");
    }
    const auto* row = GameData::RowSince(_gameData->endLevel, level);
    // No row means no chest, which callers see as an empty string.
    return row ? row->chest_reward : std::string();
}

void EndLevelModuleInstaller::InstallBindings(Container& container)
{
    container.Single<EndLevelSystem, IEndLevelSystem>();
}

} // namespace Velmora::EndLevel
