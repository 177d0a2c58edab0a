/*
 * Carries out what a player does in clans and tells menus beforehand what is open to them. The
 * checks written out here are built from smaller ones on membership, leadership, waiting time,
 * level and resources, and the two narrower updates both go through UpdateDetails. Replies share
 * the clan warehouse and a list of clan ids that can expire. A new object has null pointers and no
 * such list, so it has to be injected and initialized before a deed is asked of it.
 */
#pragma once

#include <optional>
#include <type_traits>

#include "data/warehouses/DataWarehouse.h"
#include "engine/base/Container.h"
#include "kernel/collections/ExpirablePartialUniqueList.h"
#include "server/clans/ClansPorts.h"
#include "telemetry/analytics/AnalyticsPorts.h"

namespace Velmora {
class GameSettings;
class Types;
namespace GameData {
class GameDynamicModel;
class OstGameStaticModel;
} // namespace GameData
} // namespace Velmora

namespace Velmora::Server {

class CallBase;
class CallFactory;
class UserController;
class UserModel;

namespace Clans {

// Declared by name only, which is enough while it is passed by reference here; code that reads its
// members needs the full definition.
struct ClanOperation;

/// All clans that the game has heard of.
class ClanWarehouse : public GameData::DataWarehouse<IClan> {};

/// Judges by the profile and the known clans what makes sense to ask, and asks the server, which judges anew.
class ClanSystem : public IClanSystem, public IInitializable, public Tracked {
public:
    void Inject(Container& container);
    void Initialize() override;

    bool Create(const std::string& name, const std::string& description, const Visuals& visuals,
                OnClan onServerReply) override;
    bool Find(const std::string& fuzzyName, OnClans onServerReply) override;
    bool FindSuggestions(OnClans onServerReply) override;
    bool GetClan(const std::string& clanId, OnClan onServerReply) override;
    bool Join(const std::string& clanId, OnClan onServerReply) override;
    bool Leave(const std::string& clanId, OnCode onServerReply) override;
    bool KickPlayer(const std::string& clanId, const std::string& userId, OnCode onServerReply) override;
    bool UpdateDetails(const std::string& description, const Visuals* visuals, OnClan onServerReply) override;
    bool UpdateDescription(const std::string& description, OnClan onServerReply) override
    {
        // The null pointer stands for visuals left alone, which differs from passing an empty map.
        return UpdateDetails(description, nullptr, onServerReply);
    }
    bool UpdateVisuals(const Visuals& visuals, OnClan onServerReply) override
    {
        // The empty text means that the description stays as it is. The pointer leads to the
        // caller's own map, which need not live past this call, so whatever the request needs
        // later must be copied from it.
        return UpdateDetails("", &visuals, onServerReply);
    }

    bool CanKickPlayers() const override { return IsMember() && IsLeader(); }
    bool IsMember() const override;
    bool IsMember(const std::string& memberId, const std::string& clanId) const override;
    bool IsLeader() const override;
    bool IsLeader(const std::string& memberId, const std::string& clanId) const override;
    // The wait is over at 0 or below: with 1 second left the answer is still no.
    bool CanJoin() const override { return !IsMember() && CalculateRemainigTimeToJoin() <= 0; }
    // Unlike CanJoin, this does not look at the waiting time after leaving a clan. The cheaper
    // question of membership comes first, and a member is turned away without the other two being
    // asked.
    bool CanCreate() const override { return !IsMember() && HasResourcesToCreate() && HasLevelToCreate(); }
    int CalculateRemainigTimeToJoin() const override;
    void RefreshWarehouses() override;

    static std::string FromErrorToString(EClanOperationError error);

private:
    bool HasResourcesToCreate() const;
    bool HasLevelToCreate() const;
    std::string GenerateClanId() const;

    void CacheAs(const std::string& clanId, bool isComplete);
    bool HasValidData(const std::string& clanId) const;
    /// From the warehouse, where the answer has just put it.
    ClanPointer TakeComplete(const std::string& clanId);
    // The member templates here are only declared, so their bodies must be visible wherever they
    // are instantiated.
    template <class Call>
    void Search(const std::shared_ptr<Call>& call, const ClanOperation& operation,
                const OrderedMap<std::string>& parameters, const OnClans& onServerReply);

    void Report(const ClanOperation& operation, const OrderedMap<std::string>& parameters = {});
    template <class Reply>
    bool Fail(const ClanOperation& operation, EClanOperationError error, const Reply& onServerReply);
    /// Once the clans of the answer are taken up, `onOk` goes on.
    template <class Call, class Reply, class Success>
    void Send(const std::shared_ptr<Call>& call, const ClanOperation& operation, const Reply& onServerReply,
              Success onOk);

    UserModel* _userModel = nullptr;
    GameData::GameDynamicModel* _dynamicModel = nullptr;
    GameData::OstGameStaticModel* _staticModel = nullptr;
    GameSettings* _gameSettings = nullptr;
    ITimeProvider* _time = nullptr;
    UserController* _userController = nullptr;
    ClanWarehouse* _clanWarehouse = nullptr;
    CallFactory* _callFactory = nullptr;
    IMessageBusGlobalSubscriber* _messageBus = nullptr;
    Analytics::IAnalyticsProvider* _analyticsProvider = nullptr;
    /// By their ids.
    std::optional<ExpirablePartialUniqueList<std::string>> _clansCache;
};

/// `DiClanSystemInstaller`, for scenes in which players form clans.
void AddClansTypes(Types& types);

} // namespace Clans
} // namespace Velmora::Server
