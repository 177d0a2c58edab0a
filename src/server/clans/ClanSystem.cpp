/*
 * Runs the clan deeds of the player: each public deed first checks what can be told locally, then
 * sends a call and answers through the caller's callback. Send is the common path: on success it
 * registers new clans in the warehouse before the deed's own handler runs, on failure it goes to
 * Fail, which reports to the analytics and passes the error on. Clans are views of the records in
 * the dynamic model. A cache beside the warehouse remembers how fresh and how complete each clan
 * is. Initialize must come before any deed, as it builds that cache.
 */
#include "server/clans/ClanSystem.h"

#include <fmt/format.h>

#include <algorithm>

#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "kernel/settings/GameSettings.h"
#include "server/calls/CallFactory.h"
#include "server/clans/ClanCalls.h"
#include "server/clock/ServerClockPorts.h"
#include "server/profile/UserController.h"

namespace Velmora::Server::Clans {
namespace {

using Analytics::ErrorEvent;
using Severity = ErrorEvent::ESeverity;
using GameData::ClanDynamicModel;
using GameData::ClanMember;

/// A view of a record: it copies nothing.
class Clan : public IClan {
public:
    // Keeps only the address, so the record has to live as long as this view or until
    // AssociateWith gives another.
    explicit Clan(ClanDynamicModel& record) : _record(&record) {}

    const std::string& Id() const override { return _record->id; }
    // Writes through to the shared record, but doesn't move the clan to another key in the
    // warehouse or the dynamic model.
    void SetId(std::string id) override { _record->id = std::move(id); }
    const ClanDynamicModel& Data() const override { return *_record; }
    const std::string& Name() const override { return _record->name; }
    const std::string& Description() const override { return _record->description; }
    const ClanMember* Leader() const override
    {
        // Compares the member's own Id, not the key of the map. Null comes back when no member
        // matches leaderId, as in a clan without members.
        for (const auto& [id, member] : _record->members) {
            if (member.Id == _record->leaderId) {
                return &member;
            }
        }
        return nullptr;
    }
    const std::string& LeaderId() const override { return _record->leaderId; }
    int Score() const override { return _record->score; }
    int MaxMembers() const override { return _record->maxMembers; }
    const std::string& CountryCode() const override { return _record->countryCode; }
    int MembersCount() const override { return _record->membersCount; }
    // The list is new, but its pointers lead into the record; they are no longer valid once the
    // members they point to are removed or replaced.
    std::vector<const ClanMember*> Members() const override
    {
        std::vector<const ClanMember*> members;
        for (const auto& [id, member] : _record->members) {
            members.push_back(&member);
        }
        return members;
    }
    // Gives only the names of the elements; GetVisualValue gives the value for each.
    std::vector<std::string> VisualElements() const override
    {
        std::vector<std::string> elements;
        for (const auto& [element, value] : _record->visuals) {
            elements.push_back(element);
        }
        return elements;
    }
    const std::string* GetVisualValue(const std::string& visualElement) const override
    {
        // Looks up without inserting, and null tells a missing element from one whose value is
        // empty.
        const auto found = _record->visuals.find(visualElement);
        return found == _record->visuals.end() ? nullptr : &found->second;
    }
    // Turns the same view to another record, so everyone who holds this clan sees the new data
    // without fetching it again.
    void AssociateWith(ClanDynamicModel& record) override { _record = &record; }

private:
    // Not owned, and never null, since both ways to set it take a reference.
    ClanDynamicModel* _record;
};

} // namespace

/// What the analytics hears of a deed.
struct ClanOperation {
    // Names the event on success; Fail appends _FAILED to it.
    const char* event;
    // Completes the sentence "Failed to ... with error ...", so it has to start with a verb.
    const char* failure;
    /// Of what the game's rules forbid, rather than of something broken.
    Severity refusal = Severity::Error;
    // When false, only NotEnoughPermissions counts as a refusal, and the other errors keep the
    // severity Error.
    bool canLackMoreThanPermission = true;

    Severity SeverityOf(EClanOperationError error) const
    {
        using enum EClanOperationError;
        // The range test rests on the numeric order of the enum, so a new error placed between
        // InvalidName and ExitDelayNotExpired becomes a refusal too. For example, InvalidName
        // gives Debug for creation, but Error for expulsion, whose last flag is false.
        const bool isForbidden =
            error == NotEnoughPermissions ||
            (canLackMoreThanPermission && error >= InvalidName && error <= ExitDelayNotExpired);
        return isForbidden ? refusal : Severity::Error;
    }
};

namespace {

// These constants live as long as the program, which lets the handlers in Send and Search keep
// references to them. Where no severity is given, refusal is Error and so every failure is
// reported as Error.
constexpr ClanOperation creation{"CLAN_CREATION", "create clan", Severity::Debug};
constexpr ClanOperation search{"CLAN_FIND", "find clan"};
constexpr ClanOperation suggestion{"CLAN_FIND_SUGGESTIONS", "find clan suggestions"};
constexpr ClanOperation information{"CLAN_GET_INFO", "get info of a clan"};
constexpr ClanOperation joining{"CLAN_JOIN", "join a clan", Severity::Warning};
constexpr ClanOperation leaving{"CLAN_LEAVE", "leave a clan"};
constexpr ClanOperation expulsion{"CLAN_KICK_PLAYER", "kick player from a clan", Severity::Warning, false};
constexpr ClanOperation change{"CLAN_UPDATE_DETAILS", "update clan details"};

} // namespace

// The parameter has no name because only its type matters: it picks this overload.
EnumNames NamesOf(EClanOperationError)
{
    using enum EClanOperationError;
    // Static, so the names are still there after the function has returned.
    static constexpr EnumName names[]{{"ServerUnknownError", int(ServerUnknownError)},
                                      {"ServerException", int(ServerException)},
                                      {"None", int(None)},
                                      {"InvalidName", int(InvalidName)},
                                      {"NameAlreadyInUse", int(NameAlreadyInUse)},
                                      {"NotEnoughLevel", int(NotEnoughLevel)},
                                      {"NotEnoughResources", int(NotEnoughResources)},
                                      {"AlreadyInClan", int(AlreadyInClan)},
                                      {"ExitDelayNotExpired", int(ExitDelayNotExpired)},
                                      {"NotInClan", int(NotInClan)},
                                      {"NotEnoughPermissions", int(NotEnoughPermissions)},
                                      {"NoClanFound", int(NoClanFound)},
                                      {"MemberLimitReached", int(MemberLimitReached)}};
    return names;
}

std::string ClanSystem::FromErrorToString(EClanOperationError error)
{
    using enum EClanOperationError;
    // There is no default case, so a compiler can warn of an enumerator left out here. The return
    // after the switch serves values that match none, which can arise because Send casts the
    // server's number without a check.
    switch (error) {
        case ServerUnknownError:
            return "SERVER_UNKOWN_ERROR";
        case ServerException:
            return "SERVER_EXCEPTION";
        case None:
            return "NONE";
        case InvalidName:
            return "INVALID_NAME";
        case NameAlreadyInUse:
            return "NAME_ALREADY_IN_USE";
        case NotEnoughLevel:
            return "NOT_ENOUGH_LEVEL";
        case NotEnoughResources:
            return "NOT_ENOUGH_RESOURCES";
        case AlreadyInClan:
            return "ALREADY_IN_CLAN";
        case ExitDelayNotExpired:
            return "EXIT_DELAY_NOT_EXPIRED";
        case NotInClan:
            return "NOT_IN_CLAN";
        case NotEnoughPermissions:
            return "NOT_ENOUGH_PERMISSIONS";
        case NoClanFound:
            return "NO_CLAN_FOUND";
        case MemberLimitReached:
            return "MEMBER_LIMIT_REACHED";
    }
    return "UNKNOWN_ERROR";
}

void ClanSystem::Inject(Container& container)
{
    container.Fill(_userModel, _dynamicModel, _staticModel, _gameSettings, _time, _userController,
                   _clanWarehouse, _callFactory, _messageBus, _analyticsProvider);
}

void ClanSystem::Initialize()
{
    // Built here and not in a constructor, because it needs the clock and the expiry time that
    // Inject has filled.
    _clansCache.emplace(*_time, _gameSettings->CLANS_CACHE_EXPIRATION_TIME);
    RefreshWarehouses(); // the login has brought the player's own clan
}

// Used for deeds that went well; Fail sends the error events. The parameters tell which clan, name
// or player was concerned.
void ClanSystem::Report(const ClanOperation& operation, const OrderedMap<std::string>& parameters)
{
    _analyticsProvider->SendEvent(
        Analytics::DesignEvent(operation.event, parameters, {"Clan", "Operations"}, 0.f));
}

// Ends a deed that didn't work, whether refused locally or by the server. It always returns false,
// so a check can report, answer and leave in one statement. The callback runs inside this
// function, so after a local refusal the caller has its answer before the deed returns.
template <class Reply>
bool ClanSystem::Fail(const ClanOperation& operation, EClanOperationError error, const Reply& onServerReply)
{
    // A refused Join, for example, sends CLAN_JOIN_FAILED with the text "Failed to join a clan
    // with error" and the error's name.
    _analyticsProvider->SendEvent(
        ErrorEvent(fmt::format("{}_FAILED", operation.event), operation.SeverityOf(error),
                   fmt::format("Failed to {} with error {}", operation.failure, EnumText(error))));
    // An OnCode callback takes only the error. The others take a result first and get an empty
    // one: no clan, or a list without clans.
    if constexpr (std::is_same_v<Reply, OnCode>) {
        onServerReply(error);
    } else {
        onServerReply({}, error);
    }
    return false;
}

// Sends the call and joins both outcomes to the deed. The operation is kept by reference until the
// answer comes, so it must be one of the constants above and never a local. The callback is copied
// into the handlers, as the deed has returned by then.
template <class Call, class Reply, class Success>
void ClanSystem::Send(const std::shared_ptr<Call>& call, const ClanOperation& operation,
                      const Reply& onServerReply, Success onOk)
{
    call->Call({this,
                [this, onOk](Call& answered) {
                    // Must come before onOk, whose lookups would otherwise miss the clans that
                    // this answer has brought.
                    RefreshWarehouses();
                    onOk(answered);
                }},
               {this, [this, &operation, onServerReply](CallBase& failed) {
                    // The cast isn't checked, so the error may hold a number without an
                    // enumerator; SeverityOf and FromErrorToString both cope with that.
                    Fail(operation, static_cast<EClanOperationError>(failed.errorCode), onServerReply);
                }});
}

bool ClanSystem::Create(const std::string& name, const std::string& description, const Visuals& visuals,
                        OnClan onServerReply)
{
    using enum EClanOperationError;
    // The checks run from membership over resources to level, and only the first that fails is
    // reported: a player who lacks both resources and level hears of the resources.
    if (IsMember()) {
        return Fail(creation, AlreadyInClan, onServerReply);
    }
    if (!HasResourcesToCreate()) {
        return Fail(creation, NotEnoughResources, onServerReply);
    }
    if (!HasLevelToCreate()) {
        return Fail(creation, NotEnoughLevel, onServerReply);
    }
    // Kept for the handler below, which finds the new clan by this id because the call reads none
    // from the answer.
    const std::string id = GenerateClanId();
    const auto call = _callFactory->Create<CallCreateClan>();
    call->ClanId = id;
    call->ClanName = name;
    call->ClanDescription = description;
    call->ClanVisuals = visuals;
    // The strings are captured by value, since the caller's references may be gone when the answer
    // comes.
    Send(call, creation, onServerReply, [this, id, name, onServerReply](CallBase&) {
        const ClanPointer clan = TakeComplete(id);
        Report(creation, {{"name", name}});
        const GameData::ConfigurationStaticModel& config = *_staticModel->GetConfiguration();
        // A creation that costs nothing sends no resource event.
        if (config.clan_creation_resource_amount > 0) {
            using Analytics::ResourceEvent;
            _analyticsProvider->SendEvent(ResourceEvent(
                ResourceEvent::EType::Substraction, "Clan Operations", "Creation",
                static_cast<float>(config.clan_creation_resource_amount), config.clan_creation_resource));
        }
        onServerReply(clan, None);
    });
    return true;
}

// Shared by both searches. The handler takes the base ClanSearch, where either call keeps its ids.
template <class Call>
void ClanSystem::Search(const std::shared_ptr<Call>& call, const ClanOperation& operation,
                        const OrderedMap<std::string>& parameters, const OnClans& onServerReply)
{
    Send(call, operation, onServerReply, [this, &operation, parameters, onServerReply](ClanSearch& answered) {
        std::vector<ClanPointer> clans;
        for (const std::string& id : answered.clanIds) {
            // An id without a clan in the warehouse is passed over, so three ids of which one is
            // unknown give a list of two. The order of the answer is kept.
            if (const ClanPointer clan = _clanWarehouse->Find(id)) {
                // A found clan is marked as partial, even if it was complete before, so GetClan
                // will ask the server for it again.
                CacheAs(id, false);
                clans.push_back(clan);
            }
        }
        Report(operation, parameters);
        onServerReply(std::move(clans), EClanOperationError::None);
    });
}

bool ClanSystem::Find(const std::string& fuzzyName, OnClans onServerReply)
{
    const auto call = _callFactory->Create<CallFindClan>();
    call->FuzzyName = fuzzyName;
    // The name goes to the server and to the analytics as it was given; nothing is checked here,
    // so no local refusal is possible.
    Search(call, search, {{"name", fuzzyName}}, onServerReply);
    return true;
}

bool ClanSystem::FindSuggestions(OnClans onServerReply)
{
    Search(_callFactory->Create<CallFindClanSuggestions>(), suggestion, {}, onServerReply);
    return true;
}

bool ClanSystem::GetClan(const std::string& clanId, OnClan onServerReply)
{
    using enum EClanOperationError;
    const OrderedMap<std::string> parameters{{"clanId", clanId}};
    const ClanPointer known = _clanWarehouse->Find(clanId);
    // Being in the warehouse isn't enough: the clan may stem from a search or have expired. Only
    // fresh and complete data is answered at once, and then the callback runs before this method
    // returns, whereas otherwise it waits for the server.
    if (known && HasValidData(clanId)) {
        Report(information, parameters);
        onServerReply(known, None);
        return true;
    }
    const auto call = _callFactory->Create<CallGetClanInfo>();
    call->ClanId = clanId;
    Send(call, information, onServerReply, [this, clanId, parameters, onServerReply](CallBase&) {
        const ClanPointer clan = TakeComplete(clanId);
        // The server may answer without an error and still bring no such clan. GetClan has
        // returned true by then, so only the callback tells of this failure.
        if (!clan) {
            Fail(information, NoClanFound, onServerReply);
            return;
        }
        Report(information, parameters);
        onServerReply(clan, None);
    });
    return true;
}

bool ClanSystem::Join(const std::string& clanId, OnClan onServerReply)
{
    using enum EClanOperationError;
    if (IsMember()) {
        return Fail(joining, AlreadyInClan, onServerReply);
    }
    // Zero means that the player may join now; anything above is the wait left after leaving or
    // being expelled.
    if (CalculateRemainigTimeToJoin() > 0) {
        return Fail(joining, ExitDelayNotExpired, onServerReply);
    }
    const auto call = _callFactory->Create<CallJoinClan>();
    call->ClanId = clanId;
    Send(call, joining, onServerReply, [this, clanId, onServerReply](CallBase&) {
        const ClanPointer clan = TakeComplete(clanId);
        if (!clan) {
            Fail(joining, NoClanFound, onServerReply);
            return;
        }
        // Sent only once the clan has been found, and ahead of the callback, so listeners of the
        // bus hear of the joining before the caller does.
        _messageBus->Notify(ClanMemberJoinEvent(clanId));
        Report(joining, {{"clanId", clanId}});
        onServerReply(clan, None);
    });
    return true;
}

bool ClanSystem::Leave(const std::string& clanId, OnCode onServerReply)
{
    using enum EClanOperationError;
    if (!IsMember()) {
        return Fail(leaving, NotInClan, onServerReply);
    }
    const auto call = _callFactory->Create<CallLeaveClan>();
    call->ClanId = clanId;
    Send(call, leaving, onServerReply, [this, clanId, onServerReply](CallBase&) {
        // Gives the id and not the clan. As in Join, the bus hears of it before the caller does.
        _messageBus->Notify(ClanMemberLeaveEvent(clanId));
        Report(leaving, {{"clanId", clanId}});
        onServerReply(None);
    });
    return true;
}

bool ClanSystem::KickPlayer(const std::string& clanId, const std::string& userId, OnCode onServerReply)
{
    using enum EClanOperationError;
    if (!IsMember()) {
        return Fail(expulsion, NotInClan, onServerReply);
    }
    // Asked after membership, so that an outsider hears NotInClan rather than
    // NotEnoughPermissions. IsLeader alone would refuse both alike.
    if (!IsLeader()) {
        return Fail(expulsion, NotEnoughPermissions, onServerReply);
    }
    const auto call = _callFactory->Create<CallKickPlayerFromClan>();
    call->ClanId = clanId;
    call->MemberId = userId;
    Send(call, expulsion, onServerReply, [this, clanId, userId, onServerReply](CallBase&) {
        // Called for its effect on the cache: the clan counts as fresh and complete again. The
        // callback gets only a code, so the clan itself isn't needed.
        TakeComplete(clanId);
        Report(expulsion, {{"clanId", clanId}, {"userId", userId}});
        onServerReply(None);
    });
    return false;
}

bool ClanSystem::UpdateDetails(const std::string& description, const Visuals* visuals, OnClan onServerReply)
{
    using enum EClanOperationError;
    if (!IsMember()) {
        return Fail(change, NotInClan, onServerReply);
    }
    if (!IsLeader()) {
        return Fail(change, NotEnoughPermissions, onServerReply);
    }
    const auto call = _callFactory->Create<CallUpdateClanDetails>();
    // An empty text means that the description stays, so this method can't be used to empty it.
    if (!description.empty()) {
        call->Description = description;
    }
    // Null means that the visuals stay, whereas a pointer to an empty map does set the parameter.
    if (visuals) {
        call->Visuals = *visuals;
    }
    Send(call, change, onServerReply, [this, onServerReply](CallBase&) {
        // The id is read when the answer arrives, not when the call was sent, so it is the clan
        // that the player's model names at that moment.
        const ClanPointer clan = TakeComplete(_userModel->clanId);
        Report(change);
        onServerReply(clan, None);
    });
    return true;
}

// Both an empty id and the text "none" stand for no clan. An id alone doesn't make a member: the
// clan must be in the warehouse and list the player, so the answer is false until
// RefreshWarehouses has registered it.
bool ClanSystem::IsMember() const
{
    const std::string& clan = _userModel->clanId;
    return !clan.empty() && clan != "none" && IsMember(_userModel->id_user, clan);
}

bool ClanSystem::IsMember(const std::string& memberId, const std::string& clanId) const
{
    const ClanPointer clan = _clanWarehouse->Find(clanId);
    // A clan that the warehouse doesn't know has no members as far as this can tell, so the answer
    // is false.
    return clan && std::ranges::any_of(clan->Members(),
                                       [&](const ClanMember* member) { return member->Id == memberId; });
}

bool ClanSystem::IsLeader() const
{
    return IsMember() && IsLeader(_userModel->id_user, _userModel->clanId);
}

bool ClanSystem::IsLeader(const std::string& memberId, const std::string& clanId) const
{
    // IsMember has to come first: it is true only for a clan in the warehouse, so the second
    // lookup can't give null.
    return IsMember(memberId, clanId) && _clanWarehouse->Find(clanId)->LeaderId() == memberId;
}

// Seconds until the later of two bans ends, one for leaving and one for being expelled. With a
// leave date of 1000 and 2 hours, the first ends at 1000 + 7200 = 8200; with an expel date of 0
// and 1 hour, the second ends at 3600. At time 5000 the result is 8200 - 5000 = 3200, and from
// 8200 on it is 0.
int ClanSystem::CalculateRemainigTimeToJoin() const
{
    // In 64 bits, so that the products and sums with the dates are too; only the remaining time is
    // narrowed to int.
    constexpr std::int64_t hour = 3600;
    const GameData::ConfigurationStaticModel& config = *_staticModel->GetConfiguration();
    const std::int64_t end = std::max(_userModel->clanLeaveDate + config.clan_join_min_hours * hour,
                                      _userModel->clanExpelDate + config.clan_expel_min_hours * hour);
    return static_cast<int>(std::max<std::int64_t>(end - _time->Time(), 0));
}

bool ClanSystem::HasResourcesToCreate() const
{
    const GameData::ConfigurationStaticModel& config = *_staticModel->GetConfiguration();
    // Without a named resource creation is free, and the player's amount isn't even asked for.
    return config.clan_creation_resource.empty() ||
           _userController->GetResourceAmount(config.clan_creation_resource) >=
               config.clan_creation_resource_amount;
}

bool ClanSystem::HasLevelToCreate() const
{
    // A negative level counts as 0, so it still passes where the configuration demands level 0.
    return std::max(_userController->GetUserCurrentLevel(), 0) >=
           _staticModel->GetConfiguration()->clan_creation_min_level;
}

std::string ClanSystem::GenerateClanId() const
{
    // Player 42 at time 5000 gets CLAN_42_5000. The player's id keeps different players apart; for
    // the same player only the time does, so two ids made at the same clock reading are equal.
    return fmt::format("CLAN_{}_{}", _userModel->id_user, _time->Time());
}

// Brings the warehouse up to the dynamic model. It only adds: a clan already registered keeps its
// view, and nothing is removed. Initialize runs it once, and Send after each successful answer.
void ClanSystem::RefreshWarehouses()
{
    for (const auto& [id, record] : _dynamicModel->clans) {
        if (!_clanWarehouse->Find(id)) {
            // The view points into the model's own record, so later changes to that record show
            // through it.
            _clanWarehouse->Register(id, std::make_shared<Clan>(*record));
        }
    }
    // Comes after the loop, when the new clans can already be found.
    _clanWarehouse->ResolvePending();
}

void ClanSystem::CacheAs(const std::string& clanId, bool isComplete)
{
    // The cache must hold the id before it can be marked, and one already held isn't added twice.
    if (!_clansCache->Contains(clanId)) {
        _clansCache->Add(clanId);
    }
    _clansCache->SetAsUpdated(clanId);
    // Complete means that HasValidData may trust the clan until it expires; partial sends GetClan
    // to the server.
    isComplete ? _clansCache->SetAsComplete(clanId) : _clansCache->SetAsPartial(clanId);
}

bool ClanSystem::HasValidData(const std::string& clanId) const
{
    // Contains stands first, so the cache is asked about age and completeness only for an id that
    // it holds.
    return _clansCache->Contains(clanId) && !_clansCache->IsExpired(clanId) &&
           _clansCache->IsComplete(clanId);
}

// For answers that bring a whole clan: marks it as fresh and complete, and returns it. For an
// unknown id it returns null and leaves the cache alone, which GetClan and Join turn into
// NoClanFound.
ClanPointer ClanSystem::TakeComplete(const std::string& clanId)
{
    const ClanPointer clan = _clanWarehouse->Find(clanId);
    if (clan) {
        CacheAs(clanId, true);
    }
    return clan;
}

namespace {

/// Lets the players of a scene form clans.
class DiClanSystemInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        container.Single<ClanWarehouse>();
        container.SingleAtOnce<ClanSystem, IClanSystem>();
        // Lists each call that ClanSystem asks the factory for; a call newly used there belongs
        // here too.
        container.SingleAtOnce<
            CallCreators<CallCreateClan, CallFindClan, CallFindClanSuggestions, CallGetClanInfo, CallJoinClan,
                         CallKickPlayerFromClan, CallLeaveClan, CallUpdateClanDetails>>();
    }
};

} // namespace

// The way in from outside, since the installer itself is hidden in an unnamed namespace.
void AddClansTypes(Types& types)
{
    types.Add<DiClanSystemInstaller>();
}

} // namespace Velmora::Server::Clans
