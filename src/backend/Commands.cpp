/*
 * Keeps the table of the commands that the game may send, checks their parameters and puts
 * together parts of the answer. FindCommand gives the row for a name, CheckParameters reads the
 * rules of that row against the request, and the function in the row then works on a Work, which
 * carries account, database and reply. The methods of Work fill that reply, or mend and report
 * what was stored. The check has to come before the function: Echo, for one, reads its parameter
 * without looking whether it is there.
 */
#include "backend/Commands.h"

#include <algorithm>

#include "backend/AccountCommands.h"
#include "backend/BaseGameCommands.h"
#include "backend/Database.h"
#include "backend/Ids.h"
#include "backend/ServerContent.h"
#include "backend/SocialCommands.h"
#include "engine/base/Log.h"

namespace Velmora::Backend {
namespace {

using Rules::EBuildingDeed;
using Rules::EChestDeed;
using Server::ErrorCodes;

// The row demands "voice", so it is present here, and as "long" it may be of any length.
void Echo(Work& work)
{
    work.reply.Set("message", work.parameters.Get<std::string>("voice"));
}

// The second text of a row is read by CheckAll at each call, so its form matters: exactly a comma
// and one space between rules, one space between name and type. A type that IsOfType has no branch
// for is checked as short text. A row that ends early takes its defaults from Command: no
// function, and an entry that needs a session. Names have to differ, since FindCommand stops at
// the first match.
constexpr Command commands[]{
    {"echo", "voice long", Echo, Entry::Open},
    {"User/Register",
     "device, lang, [country], IDFA, IDFV, appsflyer_id, [socialNetworkId], [socialNetwork], [chats long]",
     Register, Entry::Login},
    {"User/Login", "id_user, lang, [country], IDFA, IDFV, [chats long]", Login, Entry::Login},
    {"GameData/Refresh", "[id_user]", RefreshGameData},
    {"User/CheckLink", "id id", CheckLink},
    {"User/UpdateLink", "idUser, id id, socialNetwork, [realName], [email], [extra], [forceOverride bool]",
     UpdateLink},
    {"User/UpdateToken", "id_user, platform, token, language", UpdateToken},
    {"User/ResolveAttribution", "appsflyer_id, [resolve_test_ab int]", ResolveAttribution},
    {"User/AddPremium", "currency, amount int, [number id]", AddPremium},
    {"User/UsePremiumName", "currency, amount number, [number id]", UsePremium},
    {"Buy/InApp", "receipt, signature id, purchaseContext", BuyInApp},
    {"Buy/InGame", "inGame, purchaseContext", BuyInGame},
    {"Save/SaveData", "force_save bool, data_time number, data_name id, body long", SaveData},
    {"Save/LoadData", "data_name id", LoadData},
    {"GameDataEvents/SendEvents", "", [](Work&) {}},
    {"GameDataEvents/SendEventsAnonymous", "user_id, appsflyer_id, analytics_events long",
     SendEventsAnonymous, Entry::Open},
    {"ProgressGoal/ProgressGoalReached",
     "goal, [extra_body long], [player_tag_1], [player_tag_2], [player_tag_3], [player_tag_4], app_version",
     KeepReport},
    {"ProgressGoal/AdViewed", "revenue float, extra_info long", AdViewed},
    {"ProgressGoal/NoAdsConverted", "", [](Work& work) { work.Report("no adverts", ""); }},

    {"Progress/Set", "chapter id, current_level int", SetProgress},
    {"ProgressGoal/EventGoalCompleted",
     "event, [extra_body long], [player_tag_1], [player_tag_2], [player_tag_3], [player_tag_4], app_version",
     KeepReport},
    {"User/UpdateNick", "nick", UpdateNick},
    {"User/ChangeAvatar", "avatar", ChangeAvatar},
    {"User/SetCampaign", "campaign", SetCampaign},
    {"ABTests/AssignClientSide", "abTest, campaign", AssignTest},
    {"ABTests/ForceABTest", "abTest, variant", ForceTest},
    {"Config/AdvertisingTrackingRequest", "", AdvertisingTracking, Entry::Open},

    {"User/RefreshRanking", "", RefreshRanking, Entry::AmongPlayers},
    {"InBox/Refresh", "", RefreshInBox, Entry::AmongPlayers},
    {"InBox/Delete", "message_id", DeleteMessage, Entry::AmongPlayers},
    {"InBox/Claim", "message_id", ClaimMessage, Entry::AmongPlayers},
    {"Friends/Invite", "nick", InviteFriend, Entry::AmongPlayers},
    {"Friends/Accept", "nick, message_id", AcceptFriend, Entry::AmongPlayers},
    {"Friends/Cancel", "nick, message_id", CancelFriend, Entry::AmongPlayers},
    {"Friends/Delete", "nicks list", DeleteFriends, Entry::AmongPlayers},
    {"Friends/Refresh", "", RefreshFriends, Entry::AmongPlayers},
    {"Friends/SendGift", "nick", SendGift, Entry::AmongPlayers},
    {"Clan/CreateClan", "clanId, name, description, visuals object", CreateClan, Entry::AmongPlayers},
    {"Clan/FindClan", "fuzzyName", FindClan, Entry::AmongPlayers},
    {"Clan/FindSuggestions", "", FindClanSuggestions, Entry::AmongPlayers},
    {"Clan/GetClanInfo", "clanId", GetClanInfo, Entry::AmongPlayers},
    {"Clan/JoinClan", "clanId", JoinClan, Entry::AmongPlayers},
    {"Clan/LeaveClan", "clanId", LeaveClan, Entry::AmongPlayers},
    {"Clan/KickPlayer", "clanId, memberId", KickPlayer, Entry::AmongPlayers},
    {"Clan/UpdateClanVisuals", "[description], [visuals object]", UpdateClanVisuals, Entry::AmongPlayers},
    {"Quests/Claim", "quest_group, quest_id, [variant]", ClaimQuest},
    {"Quests/Refresh", "", RefreshQuests},

    {"User/ConvertResource", "resource, amount int", ConvertResource},
    {"User/FillWarehouse", "resource, [percentage float]", FillWarehouse},
    {"BuildingService/CreateMainBuilding", "[Id], Time number, [spendResources bool]",
     DoBuilding<EBuildingDeed::Create>},
    {"BuildingService/Create", "Id, Time number, templateId, [spendResources bool]",
     DoBuilding<EBuildingDeed::Create>},
    {"BuildingService/CreateInstantly", "Id, Time number, templateId, [spendResources bool]",
     DoBuilding<EBuildingDeed::CreateInstantly>},
    {"BuildingService/LevelUp", "Id, Time number, [spendResources bool]", DoBuilding<EBuildingDeed::Build>},
    {"BuildingService/LevelUpInstantly", "Id, Time number, [spendResources bool]",
     DoBuilding<EBuildingDeed::BuildInstantly>},
    {"BuildingService/CancelLevelUp", "Id, Time number", DoBuilding<EBuildingDeed::CancelBuild>},
    {"BuildingService/FinishLevelUp", "Id, Time number, [spendResources bool]",
     DoBuilding<EBuildingDeed::FinishBuild>},
    {"BuildingService/FinishLevelUpInstantly", "Id, Time number, [spendResources bool]",
     DoBuilding<EBuildingDeed::FinishBuildInstantly>},
    {"BuildingService/Produce", "Id, Time number", DoBuilding<EBuildingDeed::Produce>},
    {"BuildingService/Boost", "Id, Time number", DoBuilding<EBuildingDeed::BoostProduction>},
    {"BuildingService/Collect", "Id, Time number", DoBuilding<EBuildingDeed::Collect>},
    {"ChestsService/StartOpen", "id, time number", DoChest<EChestDeed::StartOpen>},
    {"ChestsService/OpenInstantly", "id, time number", DoChest<EChestDeed::OpenInstantly>},
    {"ChestsService/FinishOpen", "id, time number", DoChest<EChestDeed::FinishOpen>},
    {"ChestsService/FinishOpenInstantly", "id, time number", DoChest<EChestDeed::FinishOpenInstantly>},
    {"FreeChestsService/FinishOpen", "id, time number", DoChest<EChestDeed::FinishOpen>},
    {"Spin/Launch", "spin, [variant]", LaunchSpin},
    {"InventoryService/Move",
     "dynamicInventoryId, time number, sourceSlotId number, targetInventoryId, targetSlotId number",
     MoveItem},
    {"InventoryService/Swap", "dynamicInventoryId, time number, sourceSlotId number, targetSlotId number",
     MoveItem},
    {"InventoryService/Remove", "dynamicInventoryId, time number, dynamicItemId, quantity number",
     RemoveItem},
    {"Item/Craft", "Time number, dynamic_id id, item, quantity int, craft_inventory", CraftItem},
    {"ItemService/ImproveItem", "Time number, Id, [craft_inventory]", ImproveItem},
    {"Sales/Refresh", "", RefreshSales},
    {"IncrementalSales/Refresh", "", [](Work& work) { work.reply.Set("noIncrementalSales", true); }},
    {"CombatLog/RefreshData", "id_user, time int", [](Work&) {}, Entry::Open},

    // Their features are not here.
    {"CharacterService/EvolveCharacter", "id, time number"},
    {"ChatService/AddMessage", "channel, message"},
    {"ChatService/GetHistory", "channel"},
    {"IncrementalSales/Purchase", "incrementalSaleId"},
};

/// Bytes. The player's account keeps many of them, and every login carries it.
constexpr std::size_t longestText = 4096;

// Takes digits with an optional minus in front. The limit is one of length, not of value: eleven
// characters are what "-2147483648" needs, the longest number of 32 bits.
bool IsWholeNumber(const std::string& text)
{
    // The test for the minus counts as 0 or 1 and so is the place where the digits have to begin:
    // "-15" is searched from its second character, "15" from its first.
    const std::size_t digits = text.find_first_not_of("0123456789", text.starts_with('-'));
    // The size must exceed the sign, or else an empty text and a lone "-" would pass, as neither
    // holds a wrong character.
    return digits == text.npos && text.size() > text.starts_with('-') && text.size() <= 11;
}

/// Whether the JSON of a value is of a type, as the rows of the table name it.
bool IsOfType(const std::string& json, std::string_view type)
{
    // The number itself is not used. ReadJson is called for its JsonError, which CheckParameter
    // turns into a refusal; whoever comes to the return has a value that could be read. "list" and
    // "object" below work the same way.
    if (type == "int") {
        std::int32_t number = 0;
        ReadJson(json, number);
        return true;
    }
    // Only the characters are looked at. The quotation mark is not among them, so 1.5 and 2e3 pass
    // while "1.5" sent as text is refused.
    if (type == "float") {
        return json.find_first_not_of("-+.0123456789eE") == json.npos;
    }
    if (type == "bool") {
        return json == "true" || json == "false";
    }
    // Here the quotation marks are demanded and then cut off: the text "15" passes, a bare 15 does
    // not.
    if (type == "number") {
        return json.starts_with('"') && IsWholeNumber(json.substr(1, json.size() - 2));
    }
    // The size is tested first because for a lone quotation mark the subtraction of 2 would wrap
    // around to a huge length.
    if (type == "id") {
        return json.size() >= 2 && json.starts_with('"') &&
               IsPlainName(std::string_view(json).substr(1, json.size() - 2));
    }
    if (type == "list") {
        std::vector<std::string> texts;
        ReadJson(json, texts);
        return true;
    }
    if (type == "object") {
        OrderedMap<std::string> texts;
        ReadJson(json, texts);
        return true;
    }
    // What is left is text, with "long" or without a type. The size is that of the JSON, both
    // quotation marks included, so 4094 plain letters are the most that fit into 4096 bytes.
    return json.starts_with('"') && (type == "long" || json.size() <= longestText);
}

// Checks a single rule. "[percentage float]" is optional by its bracket; without the brackets it
// splits at the space into the name "percentage" and the type "float". A parameter that is there
// has to be of its type even if it is optional.
void CheckParameter(std::string_view rule, const JsonObject& parameters)
{
    const bool isOptional = rule.starts_with('[');
    if (isOptional) {
        rule = rule.substr(1, rule.size() - 2);
    }
    const std::size_t space = rule.find(' ');
    const std::string name(rule.substr(0, space));
    // A rule without a space needs the case of its own: npos + 1 wraps around to 0, and the whole
    // rule, which is the name, would be taken for the type.
    const std::string_view type = space == rule.npos ? "" : rule.substr(space + 1);
    const auto found = parameters.Members().find(name);
    // A null counts as not sent. It is refused where the parameter is required and passes
    // unchecked where it is optional, so a function may still meet a null there.
    if (found == parameters.Members().end() || found->second == "null") {
        if (!isOptional) {
            throw Refusal{ErrorCodes::BadParameters, "the parameter " + name + " is missing"};
        }
        return;
    }
    bool isRight = false;
    // A value that can't be read is the caller's mistake: it becomes the same Refusal as a wrong
    // type, and no JsonError leaves this function.
    try {
        isRight = IsOfType(found->second, type);
    } catch (const JsonError&) {
        isRight = false;
    }
    if (!isRight) {
        throw Refusal{ErrorCodes::BadParameters, "the parameter " + name + " has a wrong value"};
    }
}

// Cuts the rules apart and stops at the first that is broken, by the Refusal that CheckParameter
// throws. An empty text demands nothing. Parameters that no rule names are not looked at.
void CheckAll(std::string_view rules, const JsonObject& parameters)
{
    while (!rules.empty()) {
        // For "nick, message_id" the end is 4, and six characters go. The second time nothing is
        // found, so the end becomes the size, 10.
        const std::size_t end = std::min(rules.find(", "), rules.size());
        CheckParameter(rules.substr(0, end), parameters);
        // Behind the last rule there is no separator left: 10 + 2 would be more than the view
        // holds, which remove_prefix must not be given.
        rules.remove_prefix(std::min(end + 2, rules.size()));
    }
}

} // namespace

std::span<const Command> AllCommands()
{
    return commands;
}

// Compares whole names, capitals included, row by row. The pointer leads into the constant table
// and stays valid as long as the program runs.
const Command* FindCommand(std::string_view name)
{
    const auto found = std::find_if(std::begin(commands), std::end(commands),
                                    [name](const Command& command) { return name == command.name; });
    return found == std::end(commands) ? nullptr : found;
}

void CheckParameters(const Command& command, const JsonObject& parameters)
{
    CheckAll(command.parameters, parameters);
    // Both are optional, so a call without them passes, but one that brings them in a wrong form
    // is refused. For Login and Open they are not checked here.
    if (command.entry == Entry::Session || command.entry == Entry::AmongPlayers) {
        CheckAll("[ts float], [analytics_events long]", parameters); // what any of them may bring along
    }
}

void Work::ReadAccount(const std::string& stored)
{
    try {
        ReadJson(stored, account);
    } catch (const JsonError&) {
        Log::Error("The account of a player is damaged and begins anew");
        Report("damaged account", stored);
        // The failed reading may have filled in some fields already; assigning a whole new account
        // leaves none of them behind.
        account = NewAccount(*this, user);
    }
}

// Puts the secret id in the place of the player's own public one, for answers only. Ids that don't
// contain it come back unchanged.
std::string Work::AsKnownToPlayer(std::string id) const
{
    const std::string own = PublicId();
    // It is searched for within the id, not compared with all of it, because the id of a clan may
    // hold its founder's id as a part. Only the first place is replaced.
    if (const std::size_t place = id.find(own); place != id.npos) {
        id.replace(place, own.size(), user);
    }
    return id;
}

void Work::ReplyPlayer()
{
    // Others may change it: it is never stored with him.
    FillInClan(*this);
    // This has to stand between filling in and emptying: later, the game would get a player
    // without a clan.
    reply.Set("player", account.player);
    Server::UserModel& player = account.player;
    // The account is kept when the command succeeds, so the fields of the clan are emptied again.
    // Whatever a command does after this call finds no clan in account.player.
    player.clanId = player.clanName = "";
    player.clanVisuals.clear();
    player.clanLeaveDate = player.clanExpelDate = 0;
}

// Gathers the wanted parts in an object of their own, which goes into the reply under one key. The
// switch has no default, so that a compiler which warns of unhandled values can point to a Part
// added later.
void Work::ReplyDynamicData(std::initializer_list<Part> parts)
{
    JsonObject data;
    for (const Part part : parts) {
        switch (part) {
            case Part::GameVariables:
                data.Set("gameVariables", content.variables);
                break;
            case Part::Statistics:
                data.Set("statistics", account.statistics);
                break;
            case Part::Progress:
                data.Set("progress", account.progress);
                break;
            case Part::InBox:
                data.Set("inbox", InBoxOf(*this));
                break;
            case Part::Friends:
                data.Set("friends", FriendsOf(*this));
                break;
            case Part::SuggestedFriends:
                data.Set("suggested_friends", SuggestedFriendsOf(*this));
                break;
            case Part::Clan:
                data.Set("clans", ClanOf(*this));
                break;
            case Part::Quests:
                data.Set("quests", QuestsOf(*this));
                data.Set("questGroups", account.questGroups);
                break;
            case Part::Belongings:
                // Without characters none of the belongings are named at all, which is not the
                // same as sending empty lists.
                if (account.characters.Size()) {
                    data.Set("characters", account.characters);
                    data.Set("buildings", account.buildings);
                    data.Set("items", account.items);
                    data.Set("inventories", account.inventories);
                    data.Set("playerChests", account.playerChests);
                    data.Set("freeChests", account.freeChests);
                    data.Set("sales", account.sales);
                }
                break;
        }
    }
    // The gathered text is JSON already and goes in as an object, hence SetJson.
    reply.SetJson("dynamicData", data.Text());
}

// Writes a report and then prunes the table, which is shared by all players and kinds: many
// reports of one player push out those of others.
void Work::Report(const char* kind, const std::string& text)
{
    // No number is given, so SQLite takes the highest one plus 1, and a higher number means a
    // newer report. The deletion below relies on that.
    database.Run("INSERT INTO reports (user, time, kind, content) VALUES (?, ?, ?, ?)",
                 {user, std::int64_t(now), kind, text});
    // With a limit of 100 and 250 as the newest number, all up to 150 go and 151 to 250 stay.
    // While there are fewer than the limit, the difference is below 1 and nothing is deleted.
    database.Run("DELETE FROM reports WHERE number <= (SELECT max(number) FROM reports) - ?",
                 {std::int64_t(content.limits.storedReports)});
}

} // namespace Velmora::Backend
