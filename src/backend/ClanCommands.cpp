/*
 * Carries out what players do with clans, on the tables of clans and memberships. A command reads
 * its parameters, refuses by throwing before it writes, changes the rows and then reads the clan
 * anew for the reply. A membership row outlives the membership: on leaving, its clan becomes NULL,
 * while the dates of leaving and expulsion stay and decide when the player may join again. The
 * tables hold public ids; AsKnownToPlayer is applied to ids on their way out, so queries must use
 * the id from before it.
 */
#include <algorithm>

#include "backend/Database.h"
#include "backend/ServerContent.h"
#include "backend/SocialCommands.h"
#include "engine/base/Letters.h"

namespace Velmora::Backend {
namespace {

using GameData::ClanDynamicModel;
using Server::ErrorCodes;
using Visuals = OrderedMap<std::string>;
// Counts visible letters only, while the upper limit of a name counts all of its letters.
constexpr int shortestClanName = 3;
// Holds also for the name and the value of each visual.
constexpr int longestDescription = 200;
constexpr std::size_t mostVisuals = 16;

// Takes a row of seenClans by position, as the queries select "*": id, name, description, visuals,
// leader, country, members, score. A change to the order of these columns must be followed here.
// The members themselves stay empty; WholeClan adds them.
ClanDynamicModel ReadClan(const Work& work, const Database::Row& row)
{
    ClanDynamicModel clan;
    clan.id = work.AsKnownToPlayer(row[0]);
    clan.name = row[1];
    clan.description = row[2];
    ReadJson(row[3], clan.visuals);
    clan.leaderId = work.AsKnownToPlayer(row[4]);
    clan.countryCode = row[5];
    clan.membersCount = std::stoi(row[6]);
    // The sum may outgrow the game's 32 bits: 3,000,000,000 is shown as 2,147,483,647.
    clan.score = static_cast<int>(std::min<std::int64_t>(std::stoll(row[7]), INT32_MAX));
    clan.maxMembers = work.content.config.clan_max_members;
    return clan;
}

/// All of the clan; none for an id that no clan has.
OrderedMap<ClanDynamicModel> WholeClan(const Work& work, const std::string& id)
{
    OrderedMap<ClanDynamicModel> clans;
    for (const Database::Row& row : work.database.Ask("SELECT * FROM seenClans WHERE id = ?", {id})) {
        // The key is the id as the player knows it, like the one inside the model, whereas the
        // queries go by the stored id.
        ClanDynamicModel& clan = clans[work.AsKnownToPlayer(id)] = ReadClan(work, row);
        for (const Database::Row& member :
             work.database.Ask("SELECT player, nick, building FROM memberships JOIN profiles USING (player)"
                               " WHERE clan = ? ORDER BY joined",
                               {id})) {
            // The join leaves out members without a profile. The level shown is the number from
            // the profile's building column.
            const std::string player = work.AsKnownToPlayer(member[0]);
            clan.members[player] = {.Id = player, .nick = member[1], .elo = 0, .level = std::stoi(member[2])};
        }
    }
    return clans;
}

// The clans go one level down, as "clans" within "dynamicData", the same shape that ReplyFound
// builds.
void ReplyClans(Work& work, const OrderedMap<ClanDynamicModel>& clans)
{
    JsonObject data;
    data.Set("clans", clans);
    work.reply.SetJson("dynamicData", data.Text());
}

/// Without the members: what the game knows of them stays.
void ReplyFound(Work& work, const std::vector<Database::Row>& rows)
{
    std::vector<std::string> ids;
    JsonObject clans;
    for (const Database::Row& row : rows) {
        const std::string& id = ids.emplace_back(work.AsKnownToPlayer(row[0]));
        // Goes through JSON because the member list has to be absent, not empty; dropping it from
        // the written object does that for a model that would always write it.
        const JsonObject clan = JsonObject::Parse(WriteJson(ReadClan(work, row)));
        JsonObject outside;
        for (const auto& [name, value] : clan.Members()) {
            if (name != "members") {
                outside.SetJson(name, value);
            }
        }
        clans.SetJson(id, outside.Text());
    }
    JsonObject data;
    data.SetJson("clans", clans.Text());
    work.reply.SetJson("dynamicData", data.Text());
    // Tells the order in which the query ranked the clans.
    work.reply.Set("clanIds", ids);
}

/// The clan that the player is in, or empty.
std::string ClanOfPlayer(const Work& work, const std::string& player)
{
    // Empty text stands both for a player who never had a membership and for one whose row has no
    // clan any more.
    const auto rows = work.database.Ask("SELECT clan FROM memberships WHERE player = ?", {player});
    return rows.empty() ? "" : rows[0][0];
}

// Empty if there is no such clan, which CreateClan uses to see whether an id is free.
std::string LeaderOf(const Work& work, const std::string& clan)
{
    const auto rows = work.database.Ask("SELECT leader FROM clans WHERE id = ?", {clan});
    return rows.empty() ? "" : rows[0][0];
}

// The number in joined is no date but a rank within the clan: after members with 1, 2 and 5 the
// next gets 6, and the first of a clan gets 1. LeaveClan picks the next leader by it. A player who
// has a row already keeps it, and the dates in it are not touched.
void Enter(const Work& work, const std::string& clan)
{
    work.database.Run(
        "INSERT INTO memberships (player, clan, joined) VALUES (?1, ?2,"
        " (SELECT ifnull(max(joined), 0) + 1 FROM memberships WHERE clan = ?2))"
        " ON CONFLICT (player) DO UPDATE SET clan = excluded.clan, joined = excluded.joined",
        {work.PublicId(), clan});
}

// The limit counts letters and includes 200 itself. Empty text passes.
bool IsText(std::string_view text)
{
    const Letters letters(text);
    return letters.count <= longestDescription && !letters.hasControls;
}

void CheckTexts(const std::string& description, const Visuals& visuals)
{
    if (!IsText(description) || visuals.size() > mostVisuals ||
        !std::ranges::all_of(visuals,
                             [](const auto& pair) { return IsText(pair.first) && IsText(pair.second); })) {
        throw Refusal{ErrorCodes::BadParameters, "no clan says so much of itself"};
    }
}

/// Of a founder's own, or someone could take the next id of another.
bool IsOwnClanId(const Work& work, const std::string& id)
{
    // For a player with the public id "P", "CLAN_P_12" passes, while "CLAN_P_" lacks the number
    // and "CLAN_P_1a" has more than digits.
    const std::string begin = "CLAN_" + work.PublicId() + '_';
    return id.starts_with(begin) && id.size() > begin.size() &&
           id.find_first_not_of("0123456789", begin.size()) == id.npos;
}

void CheckClanName(const Work& work, const std::string& name)
{
    const Letters letters(name);
    if (letters.visible < shortestClanName || letters.count > longestName || letters.hasControls) {
        throw Refusal{ErrorCodes::ClanCreateInvalidName, "no clan can have this name"};
    }
    // Compared in folded form, so names that fold to the same text count as one. CreateClan stores
    // that form and FindClan searches in it; the three must fold alike.
    if (!work.database.Ask("SELECT 1 FROM clans WHERE foldedName = ?", {FoldLetters(name)}).empty()) {
        throw Refusal{ErrorCodes::ClanCreateNameAlreadyUsed, "another clan has this name"};
    }
}

// Checks and takes the price in one go. The account changes only in memory here and is written
// after the command has succeeded, so a later refusal costs the player nothing.
void Pay(Work& work)
{
    const GameData::ConfigurationStaticModel& config = work.content.config;
    // The level can't be checked, so a required level above zero refuses everyone.
    if (config.clan_creation_min_level > 0) { // the server knows of no characters
        throw Refusal{ErrorCodes::ClanCreateNotEnoughLevel, "the player's level is too low"};
    }
    if (config.clan_creation_resource.empty() || config.clan_creation_resource_amount <= 0) {
        return;
    }
    // A resource that the account doesn't list counts as none held. Holding exactly the price is
    // enough.
    const auto held = work.account.player.resources.find(config.clan_creation_resource);
    if (held == work.account.player.resources.end() ||
        held->second.Get() < config.clan_creation_resource_amount) {
        throw Refusal{ErrorCodes::ClanCreateNotEnoughResources, "the player can't pay for a clan"};
    }
    work.account.AddPremium(config.clan_creation_resource, -config.clan_creation_resource_amount);
}

void NeedNoClan(const Work& work)
{
    if (!ClanOfPlayer(work, work.PublicId()).empty()) {
        throw Refusal{ErrorCodes::ClanUserAlreadyBelongsToAClan, "the player is in a clan"};
    }
}

/// The clan that the player leads.
std::string NeedLeader(const Work& work)
{
    const std::string clan = ClanOfPlayer(work, work.PublicId());
    if (clan.empty()) {
        throw Refusal{ErrorCodes::ClanNotInClan, "the player is in no clan"};
    }
    if (LeaderOf(work, clan) != work.PublicId()) {
        throw Refusal{ErrorCodes::ClanNotEnoughtPermissions, "the player doesn't lead the clan"};
    }
    return clan;
}

} // namespace

OrderedMap<ClanDynamicModel> ClanOf(const Work& work)
{
    return WholeClan(work, ClanOfPlayer(work, work.PublicId()));
}

// Copies the membership into the account's player. Without a row nothing changes. A player who
// left or was expelled still gets the two dates, with an empty clan id, which is why the clans are
// joined with LEFT JOIN.
void FillInClan(Work& work)
{
    const auto rows = work.database.Ask(
        "SELECT leaveDate, expelDate, clans.id, name, visuals FROM memberships"
        " LEFT JOIN clans ON clans.id = clan WHERE player = ?",
        {work.PublicId()});
    if (rows.empty()) {
        return;
    }
    Server::UserModel& player = work.account.player;
    player.clanLeaveDate = std::stoi(rows[0][0]);
    player.clanExpelDate = std::stoi(rows[0][1]);
    player.clanId = work.AsKnownToPlayer(rows[0][2]);
    player.clanName = rows[0][3];
    // Without a clan the visuals are NULL, which is no JSON to read.
    if (!player.clanId.empty()) {
        ReadJson(rows[0][4], player.clanVisuals);
    }
}

void CreateClan(Work& work)
{
    const std::string id = work.parameters.Get<std::string>("clanId");
    const std::string name = work.parameters.Get<std::string>("name");
    const std::string description = work.parameters.Get<std::string>("description");
    const auto visuals = work.parameters.Get<Visuals>("visuals");
    // The checks stand before Pay and the first write, so each refusal names its own reason before
    // the price matters.
    NeedNoClan(work);
    CheckClanName(work, name);
    CheckTexts(description, visuals);
    if (!IsOwnClanId(work, id) || !LeaderOf(work, id).empty()) {
        throw Refusal{ErrorCodes::BadParameters, "the clan can't have this id"};
    }
    Pay(work);
    // Leader and country come from the founder's profile. The row is selected from there, so
    // without a profile none would be inserted.
    work.database.Run(
        "INSERT INTO clans (id, name, foldedName, description, visuals, leader, country)"
        " SELECT ?, ?, ?, ?, ?, player, country FROM profiles WHERE player = ?",
        {id, name, FoldLetters(name), description, WriteJson(visuals), work.PublicId()});
    // Must come before WholeClan, or the reply would show the clan without its founder.
    Enter(work, id);
    work.ReplyPlayer();
    ReplyClans(work, WholeClan(work, id));
}

void FindClan(Work& work)
{
    // Names that begin with the text come first: for "wolf", "wolfpack" is found at 1 and sorts as
    // 0, "redwolf" at 4 and sorts as 1. Within both groups the order is alphabetical. With instr,
    // "%" and "_" have no special meaning, as they would with LIKE.
    ReplyFound(work, work.database.Ask("SELECT * FROM seenClans WHERE instr(foldedName, ?1) > 0"
                                       " ORDER BY instr(foldedName, ?1) > 1, foldedName LIMIT 20",
                                       {FoldLetters(work.parameters.Get<std::string>("fuzzyName"))}));
}

void FindClanSuggestions(Work& work)
{
    // Only clans with room left. The comparison gives 0 for the player's own country, so those
    // come first, then the fuller ones; the id settles ties and keeps the order steady.
    ReplyFound(work,
               work.database.Ask("SELECT * FROM seenClans WHERE members < ? ORDER BY country <>"
                                 " (SELECT country FROM profiles WHERE player = ?), members DESC, id"
                                 " LIMIT 10",
                                 {std::int64_t(work.content.config.clan_max_members), work.PublicId()}));
}

void GetClanInfo(Work& work)
{
    const auto clans = WholeClan(work, work.parameters.Get<std::string>("clanId"));
    if (clans.empty()) {
        throw Refusal{ErrorCodes::ClanDoesNotExists, "there is no such clan"};
    }
    ReplyClans(work, clans);
}

void JoinClan(Work& work)
{
    constexpr std::int64_t hour = 3600;
    const GameData::ConfigurationStaticModel& config = work.content.config;
    const std::string id = work.parameters.Get<std::string>("clanId");
    NeedNoClan(work);
    for (const Database::Row& dates : work.database.Ask(
             "SELECT leaveDate, expelDate FROM memberships WHERE player = ?", {work.PublicId()})) {
        // The later of the two ends counts. With 24 hours after leaving at 1,000,000, the wait
        // ends at 1,086,400: a second earlier is refused, that very second is not. Whoever has no
        // row yet doesn't wait.
        if (std::max(std::stoll(dates[0]) + config.clan_join_min_hours * hour,
                     std::stoll(dates[1]) + config.clan_expel_min_hours * hour) > work.now) {
            throw Refusal{ErrorCodes::ClanUserMustWaitAfterJoinOrBeExpelled, "the player must wait"};
        }
    }
    const auto clans = WholeClan(work, id);
    if (clans.empty()) {
        throw Refusal{ErrorCodes::ClanDoesNotExists, "there is no such clan"};
    }
    // Counted before the player enters: with a limit of 30, a clan of 29 takes one more.
    if (clans.front().second.membersCount >= config.clan_max_members) {
        throw Refusal{ErrorCodes::ClanJoinMemberLimitReached, "the clan is full"};
    }
    Enter(work, id);
    work.ReplyPlayer();
    // Read again, as the clan above was read before the player was in it.
    ReplyClans(work, WholeClan(work, id));
}

void LeaveClan(Work& work)
{
    const std::string player = work.PublicId();
    const std::string id = work.parameters.Get<std::string>("clanId");
    if (id.empty() || ClanOfPlayer(work, player) != id) {
        throw Refusal{ErrorCodes::ClanNotInClan, "the player is not in this clan"};
    }
    // Comes first, so the search for a successor no longer finds the player who leaves.
    work.database.Run("UPDATE memberships SET clan = NULL, leaveDate = ? WHERE player = ?",
                      {std::int64_t(work.now), player});
    const auto next =
        work.database.Ask("SELECT player FROM memberships WHERE clan = ? ORDER BY joined LIMIT 1", {id});
    // An empty clan is deleted, which also frees its name. Otherwise only a leaving leader is
    // replaced, by the member with the lowest joined: of A (1), B (2) and C (3), B follows A.
    if (next.empty()) {
        work.database.Run("DELETE FROM clans WHERE id = ?", {id});
    } else if (LeaderOf(work, id) == player) {
        work.database.Run("UPDATE clans SET leader = ? WHERE id = ?", {next[0][0], id});
    }
    work.ReplyPlayer();
}

void KickPlayer(Work& work)
{
    const std::string id = work.parameters.Get<std::string>("clanId");
    const std::string member = work.parameters.Get<std::string>("memberId");
    // The clan named in the call must be that of both. An empty id is refused separately, because
    // it would equal the empty text for players without a clan.
    if (id.empty() || ClanOfPlayer(work, work.PublicId()) != id || ClanOfPlayer(work, member) != id) {
        throw Refusal{ErrorCodes::ClanNotInClan, "one of them is not in this clan"};
    }
    // NeedLeader throws by itself for a mere member. As the leader can't be the one expelled, the
    // clan keeps both a leader and a member, and no successor is needed as in LeaveClan.
    if (NeedLeader(work) != id || member == work.PublicId()) {
        throw Refusal{ErrorCodes::ClanNotEnoughtPermissions, "nobody expels himself"};
    }
    // Sets the date of expulsion and not that of leaving, so JoinClan applies the waiting time for
    // the expelled.
    work.database.Run("UPDATE memberships SET clan = NULL, expelDate = ? WHERE player = ?",
                      {std::int64_t(work.now), member});
    ReplyClans(work, WholeClan(work, id));
}

void UpdateClanVisuals(Work& work)
{
    const std::string id = NeedLeader(work);
    // Starts from the stored texts, which the parameters then overwrite. NeedLeader has found the
    // clan, and front() relies on that.
    ClanDynamicModel clan = WholeClan(work, id).front().second;
    work.parameters.Read("description", clan.description);
    work.parameters.Read("visuals", clan.visuals); // what isn't named stays
    CheckTexts(clan.description, clan.visuals);
    work.database.Run("UPDATE clans SET description = ?, visuals = ? WHERE id = ?",
                      {clan.description, WriteJson(clan.visuals), id});
    ReplyClans(work, WholeClan(work, id));
}

} // namespace Velmora::Backend
