#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/player/SocialRecords.h"
#include "engine/base/Callback.h"
#include "kernel/messaging/IMessageBus.h"
#include "ui/mvc/ViewPorts.h"

namespace Velmora::Server::Clans {

/// How a deed about clans ended. Any other number is one of `ErrorCodes`.
enum class EClanOperationError {
    ServerUnknownError = -1,
    ServerException = 3,
    None = 1700,
    InvalidName,
    NameAlreadyInUse,
    NotEnoughLevel,
    NotEnoughResources,
    AlreadyInClan,
    ExitDelayNotExpired,
    NotInClan,
    NotEnoughPermissions,
    NoClanFound,
    MemberLimitReached
};
EnumNames NamesOf(EClanOperationError);

/// A clan as menus see it, on top of the record that the server's answers change.
struct IClan : Mvc::IModel {
    virtual const GameData::ClanDynamicModel& Data() const = 0;
    virtual const std::string& Name() const = 0;
    virtual const std::string& Description() const = 0;
    /// None while the members are not known.
    virtual const GameData::ClanMember* Leader() const = 0;
    virtual const std::string& LeaderId() const = 0;
    virtual int Score() const = 0;
    virtual int MaxMembers() const = 0;
    virtual const std::string& CountryCode() const = 0;
    virtual int MembersCount() const = 0;
    virtual std::vector<const GameData::ClanMember*> Members() const = 0;
    virtual std::vector<std::string> VisualElements() const = 0;
    /// None for an element that the clan does not have.
    virtual const std::string* GetVisualValue(const std::string& visualElement) const = 0;
    virtual void AssociateWith(GameData::ClanDynamicModel& record) = 0;
};
using ClanPointer = std::shared_ptr<IClan>;

/// The player has joined this clan.
struct ClanMemberJoinEvent : IMessageBusEvent {
    explicit ClanMemberJoinEvent(std::string clanId) : ClanId(std::move(clanId)) {}
    std::string ClanId;
};

/// The player has left this clan.
struct ClanMemberLeaveEvent : IMessageBusEvent {
    explicit ClanMemberLeaveEvent(std::string clanId) : ClanId(std::move(clanId)) {}
    std::string ClanId;
};

/// What players do in clans. Each deed answers through its callback exactly once, what the game itself
/// refuses before the call returns; it tells whether the deed is under way.
struct IClanSystem {
    using OnClan = Callback<void(ClanPointer clan, EClanOperationError error)>;
    using OnClans = Callback<void(std::vector<ClanPointer> clans, EClanOperationError error)>;
    using OnCode = Callback<void(EClanOperationError error)>;
    using Visuals = OrderedMap<std::string>;

    virtual ~IClanSystem() = default;
    virtual bool Create(const std::string& name, const std::string& description, const Visuals& visuals,
                        OnClan onServerReply) = 0;
    virtual bool Find(const std::string& fuzzyName, OnClans onServerReply) = 0;
    virtual bool FindSuggestions(OnClans onServerReply) = 0;
    /// Answers at once while all of the clan was fetched just now.
    virtual bool GetClan(const std::string& clanId, OnClan onServerReply) = 0;
    virtual bool Join(const std::string& clanId, OnClan onServerReply) = 0;
    virtual bool Leave(const std::string& clanId, OnCode onServerReply) = 0;
    /// Always false, also when it is under way.
    virtual bool KickPlayer(const std::string& clanId, const std::string& userId, OnCode onServerReply) = 0;
    /// Changes the clan that the player leads. An empty description and missing visuals stay as they are.
    virtual bool UpdateDetails(const std::string& description, const Visuals* visuals,
                               OnClan onServerReply) = 0;
    virtual bool UpdateDescription(const std::string& description, OnClan onServerReply) = 0;
    virtual bool UpdateVisuals(const Visuals& visuals, OnClan onServerReply) = 0;

    virtual bool CanKickPlayers() const = 0;
    virtual bool IsMember() const = 0;
    virtual bool IsMember(const std::string& memberId, const std::string& clanId) const = 0;
    virtual bool IsLeader() const = 0;
    virtual bool IsLeader(const std::string& memberId, const std::string& clanId) const = 0;
    virtual bool CanJoin() const = 0;
    virtual bool CanCreate() const = 0;
    /// In seconds, after leaving a clan or being expelled.
    virtual int CalculateRemainigTimeToJoin() const = 0;
    /// Takes up the clans that an answer brought.
    virtual void RefreshWarehouses() = 0;
};

} // namespace Velmora::Server::Clans
