#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>

#include "data/player/SocialRecords.h"
#include "data/tables/Table.h"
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

/// The fights that somebody has asked for. Each walk over them reads the log as it is by then; no answer of
/// the server may change it on the way.
class CombatLogEntries {
public:
    using Entry = GameData::CombatLogEntryDynamicModel;
    using Log = GameData::Table<Entry>;
    using Condition = std::function<bool(const Entry&)>;

    class Iterator {
    public:
        using Place = decltype(std::declval<const Log&>().begin());

        Iterator(const CombatLogEntries& all, Place place) : _all(all), _place(place) { Skip(); }
        const Entry* operator*() const { return _place->second.get(); }
        Iterator& operator++()
        {
            ++_place;
            Skip();
            return *this;
        }
        bool operator!=(const Iterator& other) const { return _place != other._place; }

    private:
        void Skip()
        {
            while (_place != _all._log.end() && !_all._isWanted(*_place->second)) {
                ++_place;
            }
        }

        const CombatLogEntries& _all;
        Place _place;
    };

    CombatLogEntries(const Log& log, Condition isWanted) : _log(log), _isWanted(std::move(isWanted)) {}
    Iterator begin() const { return {*this, _log.begin()}; }
    Iterator end() const { return {*this, _log.end()}; }

private:
    const Log& _log;
    Condition _isWanted;
};

/// The player's past fights, as the server's answers leave them.
struct ICombatLogSystem {
    virtual ~ICombatLogSystem() = default;
    virtual void RefreshData(Callback<void(bool isOk)> onServerReply = {}) = 0;
    /// An empty context passes all.
    virtual CombatLogEntries FindEntries(const std::string& contextFilter, EVictoryFilter victoryFilter,
                                         ETypeFilter typeFilter) const = 0;
};

class CombatLogSystem : public ICombatLogSystem {
public:
    void Inject(Container& container);
    void RefreshData(Callback<void(bool isOk)> onServerReply = {}) override;
    CombatLogEntries FindEntries(const std::string& contextFilter, EVictoryFilter victoryFilter,
                                 ETypeFilter typeFilter) const override;

private:
    GameData::GameDynamicModel* _dynamicModel = nullptr;
    CallFactory* _callFactory = nullptr;
};

/// `DiCombatLogInstaller`, for scenes that show past fights.
void AddCombatLogTypes(Types& types);

} // namespace CombatLog
} // namespace Velmora::Server
