#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "data/player/SocialRecords.h"
#include "engine/base/Callback.h"

namespace Velmora {
class Container;
class Types;
namespace GameData {
class GameDynamicModel;
}
} // namespace Velmora

namespace Velmora::Server {

class CallFactory;

namespace CombatLog {

enum class EVictoryFilter { None, Victory, Defeat };
enum class ETypeFilter { None, Attack, Defense };

/// What the record of a fight says of its parts. For those that it does not name: an empty text, with a
/// warning, and 0.
std::string GetOpponentClanVisual(const GameData::CombatLogEntryDynamicModel& entry,
                                  const std::string& elementId);
int GetResourceDelta(const GameData::CombatLogEntryDynamicModel& entry, const std::string& resourceId);
int GetItemDelta(const GameData::CombatLogEntryDynamicModel& entry, const std::string& itemId);

/// The player's past fights, as the server's answers leave them.
struct ICombatLogSystem {
    virtual ~ICombatLogSystem() = default;
    virtual void RefreshData(Callback<void(bool isOk)> onServerReply = {}) = 0;
    /// An empty context passes all.
    virtual std::vector<const GameData::CombatLogEntryDynamicModel*> FindEntries(
        const std::string& contextFilter, EVictoryFilter victoryFilter, ETypeFilter typeFilter) const = 0;
};

class CombatLogSystem : public ICombatLogSystem {
public:
    void Inject(Container& container);
    void RefreshData(Callback<void(bool isOk)> onServerReply = {}) override;
    std::vector<const GameData::CombatLogEntryDynamicModel*> FindEntries(
        const std::string& contextFilter, EVictoryFilter victoryFilter,
        ETypeFilter typeFilter) const override;

private:
    GameData::GameDynamicModel* _dynamicModel = nullptr;
    CallFactory* _callFactory = nullptr;
};

/// `DiCombatLogInstaller`, for scenes that show past fights.
void AddCombatLogTypes(Types& types);

} // namespace CombatLog
} // namespace Velmora::Server
