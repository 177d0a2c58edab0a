/*
 * Gives access to the record of past fights and asks the server to bring it up to date.
 * RefreshData only reports whether the call succeeded; the entries themselves are read from the
 * dynamic model through FindEntries, which returns a filtered view and copies no fights. The free
 * functions read single values out of one entry.
 */
#include "server/combatlog/CombatLogSystem.h"

#include "data/player/GameDynamicModel.h"
#include "engine/base/Log.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "server/calls/CallFactory.h"
#include "server/clock/ServerClockPorts.h"
#include "server/profile/UserModel.h"

namespace Velmora::Server::CombatLog {
namespace {

using GameData::CombatLogEntryDynamicModel;

int AmountIn(const OrderedMap<int>& amounts, const std::string& id)
{
    // Looks the id up without adding it, so an id that is missing and one stored with 0 give the
    // same answer.
    const auto found = amounts.find(id);
    return found == amounts.end() ? 0 : found->second;
}

/// Has the server look for new fights of the player.
class CallRefreshCombatLog : public CallBase {
public:
    CallRefreshCombatLog() : CallBase("CombatLog/RefreshData") {}
    void Inject(Container& container) override
    {
        CallBase::Inject(container);
        container.Fill(_time);
    }
    void OnInjected() override
    {
        // The parameters are filled here and not in the constructor, because the time provider is
        // null until Inject has run.
        CallBase::OnInjected();
        UserId = Player().id_user;
        Time = _time->Time();
    }
    Parameter<std::string> UserId{this, "id_user"};
    Parameter<std::int32_t> Time{this, "time"};

private:
    /// Without a session the server would not know whose they are.
    bool ShouldSendBiGameEvents() const override { return false; }

    ITimeProvider* _time = nullptr;
};

} // namespace

std::string GetOpponentClanVisual(const CombatLogEntryDynamicModel& entry, const std::string& elementId)
{
    const auto found = entry.opponentClanVisuals.find(elementId);
    if (found == entry.opponentClanVisuals.end()) {
        Log::Warning("No visual element {} found in combat log entry {} for the opponents clan.", elementId,
                     entry.id);
        return "";
    }
    return found->second;
}

int GetResourceDelta(const CombatLogEntryDynamicModel& entry, const std::string& resourceId)
{
    return AmountIn(entry.resourceDeltas, resourceId);
}

int GetItemDelta(const CombatLogEntryDynamicModel& entry, const std::string& itemId)
{
    return AmountIn(entry.itemDeltas, itemId);
}

void CombatLogSystem::Inject(Container& container)
{
    container.Fill(_dynamicModel, _callFactory);
}

void CombatLogSystem::RefreshData(Callback<void(bool isOk)> onServerReply)
{
    // Both lambdas hold their own copy of the callback, since the reply can come after this method
    // has returned.
    _callFactory->Create<CallRefreshCombatLog>()->Call([onServerReply](CallBase&) { onServerReply(true); },
                                                       [onServerReply](CallBase&) { onServerReply(false); });
}

CombatLogEntries CombatLogSystem::FindEntries(const std::string& contextFilter, EVictoryFilter victoryFilter,
                                              ETypeFilter typeFilter) const
{
    // The filters are captured by value, so the result does not depend on the caller's string. The
    // log is held by reference, so the result must not outlive the dynamic model's log.
    return {_dynamicModel->combatLog, [=](const CombatLogEntryDynamicModel& entry) {
                // The three conditions must hold together, and None switches its own off. With
                // Defeat the right side is false, so only entries whose isVictory is false pass;
                // Attack picks entries with isDefense false in the same way.
                return (contextFilter.empty() || entry.context == contextFilter) &&
                       (victoryFilter == EVictoryFilter::None ||
                        entry.isVictory == (victoryFilter == EVictoryFilter::Victory)) &&
                       (typeFilter == ETypeFilter::None ||
                        entry.isDefense == (typeFilter == ETypeFilter::Defense));
            }};
}

namespace {

/// Gives a scene the player's past fights.
class DiCombatLogInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        container.Single<CombatLogSystem, ICombatLogSystem>();
        container.SingleAtOnce<CallCreators<CallRefreshCombatLog>>();
    }
};

} // namespace

void AddCombatLogTypes(Types& types)
{
    // The installer sits in an unnamed namespace, so other files can register it only through this
    // function.
    types.Add<DiCombatLogInstaller>();
}

} // namespace Velmora::Server::CombatLog
