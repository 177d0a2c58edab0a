/*
 * Answers the calls by which players find friends, invite them, send gifts and empty their
 * inboxes, and keeps the profiles and ranking that other players see. An invitation or a gift is a
 * row in the other player's messages, and an accepted invitation becomes two rows in friends, one
 * for each direction. Commands check their rules with small queries, throw a Refusal where one is
 * broken, change the tables, and then reply with the parts of the player's data that changed.
 * Nicks come in from the client and are turned into player ids through profiles before anything
 * else is looked up.
 */
#include <fmt/format.h>

#include <algorithm>

#include "backend/Database.h"
#include "backend/Ids.h"
#include "backend/ServerContent.h"
#include "backend/SocialCommands.h"
#include "engine/base/Log.h"
#include "server/ranking/RankingCalls.h"

namespace Velmora::Backend {
namespace {

using GameData::Message;
using Server::ErrorCodes;
// A pending friendship exists only as an inbox message of this type, so IsInvited, TakeInvitation
// and SuggestedFriendsOf all have to look for the same word.
constexpr const char* invitation = "FRIEND_REQUEST";

// For questions that yield one number in one row, as count(*) does even when nothing matches. A
// question that yields no row makes at() throw.
std::int64_t CountOf(const Work& work, const char* question, Database::Values values)
{
    return std::stoll(work.database.Ask(question, values).at(0).at(0));
}

// A friendship has a row for each side, so counting the rows in which the player comes first
// counts each friend once.
bool IsFull(const Work& work, const std::string& player)
{
    return CountOf(work, "SELECT count(*) FROM friends WHERE player = ?", {player}) >=
           work.content.limits.friends;
}

// Asks for one direction only, which suffices as long as both rows are written and deleted
// together, as AcceptFriend and DeleteFriends do.
bool AreFriends(const Work& work, const std::string& player, const std::string& other)
{
    return CountOf(work, "SELECT count(*) FROM friends WHERE player = ? AND friend = ?", {player, other}) > 0;
}

/// Whether either has invited the other.
bool IsInvited(const Work& work, const std::string& player, const std::string& other)
{
    // The numbered parameters let both ids be used twice, once for each direction. An expired
    // invitation doesn't count, even while its row is still there.
    return CountOf(work,
                   "SELECT count(*) FROM messages WHERE type = ?1 AND expiration > ?2 AND"
                   " (sender = ?3 AND player = ?4 OR sender = ?4 AND player = ?3)",
                   {invitation, std::int64_t(work.now), player, other}) > 0;
}

// The exact opposite of the "expiration > now" with which messages are read: one that expires at
// this very second is already gone for both.
void DropExpired(const Work& work, const std::string& player)
{
    work.database.Run("DELETE FROM messages WHERE player = ? AND expiration <= ?",
                      {player, std::int64_t(work.now)});
}

/// False when there is no room in the inbox.
bool Post(const Work& work, const std::string& player, const std::string& sender, Message message)
{
    // Must come before the count, or expired messages that nobody can see would still take up
    // room.
    DropExpired(work, player);
    if (CountOf(work, "SELECT count(*) FROM messages WHERE player = ?", {player}) >=
        work.content.limits.messages) {
        return false;
    }
    // Messages for everybody bring their own id, by which SendToEverybody knows them again; all
    // others get a new one here.
    if (message.id.empty()) {
        message.id = NewSecretId();
    }
    // Id and expiration have to be set before WriteJson, since the stored content carries them as
    // well as the columns do.
    message.expiration = work.now + work.content.limits.messageDays * secondsOfDay;
    work.database.Run(
        "INSERT OR IGNORE INTO messages (player, id, type, sender, expiration, content)"
        " VALUES (?, ?, ?, ?, ?, ?)",
        {player, message.id, message.type, sender, std::int64_t(message.expiration), WriteJson(message)});
    // Also true when OR IGNORE has skipped a row that was there already: for the caller the
    // message has been delivered.
    return true;
}

/// One that says what it is, and the sender's name.
Message MessageFrom(const Work& work, const char* type, const char* title)
{
    Message message;
    message.type = type;
    message.from = work.account.player.nick.Get();
    // The title is a key to be translated, not the text itself.
    message.title = {.translate = true, .key = title, .translations = {}};
    return message;
}

// For messages to somebody else, where a full inbox ends the whole command. SendToEverybody calls
// Post itself, because there it is no reason to refuse.
void PostToOther(const Work& work, const std::string& player, Message message)
{
    if (!Post(work, player, work.PublicId(), std::move(message))) {
        throw Refusal{ErrorCodes::FriendsOtherMaxFriendsReached, "the other's inbox is full"};
    }
}

// Reads columns by position: nick, avatar, building, last login, and whether a gift was given
// today. FriendsOf and SuggestedFriendsOf must both select them in this order, and the numbers
// must not be empty text, or stoi throws.
GameData::FriendModel ReadFriends(const Work& work, const std::vector<Database::Row>& rows)
{
    GameData::FriendModel read;
    for (const Database::Row& row : rows) {
        read.friends[row[0]] = {.Nick = row[0],
                                .Avatar = row[1],
                                .Level = std::stoi(row[2]),
                                .LastConnection = std::stoi(row[3]),
                                .todayGifted = row[4] != "0"};
    }
    read.last_refresh = work.now;
    read.friendsCount.Set(static_cast<int>(rows.size()));
    return read;
}

/// Takes the invitation that the parameters name out of the inbox, and tells who had sent it.
std::string TakeInvitation(const Work& work)
{
    // Finding and deleting are one statement, so an invitation can be used only once. A nick that
    // nobody has makes the inner SELECT null, which equals no sender, and nothing is deleted.
    const auto rows = work.database.Ask(
        "DELETE FROM messages WHERE player = ? AND id = ? AND type = ? AND expiration > ? AND"
        " sender = (SELECT player FROM profiles WHERE nick = ?) RETURNING sender",
        {work.PublicId(), work.parameters.Get<std::string>("message_id"), invitation, std::int64_t(work.now),
         work.parameters.Get<std::string>("nick")});
    if (rows.empty()) {
        throw Refusal{ErrorCodes::FriendsUserNotPending, "there is no such invitation"};
    }
    return rows[0][0];
}

// Deletes the message and returns what was in it. The row is already gone when loot turns out to
// be missing, so a refusal at that point keeps the message only if the caller rolls back.
Message TakeMessage(const Work& work, bool needsLoot)
{
    const std::string id = work.parameters.Get<std::string>("message_id");
    const auto rows = work.database.Ask(
        "DELETE FROM messages WHERE player = ? AND id = ? AND expiration > ? RETURNING content",
        {work.PublicId(), id, std::int64_t(work.now)});
    if (rows.empty()) {
        throw Refusal{ErrorCodes::InBoxMessageNotFound, "there is no such message"};
    }
    Message message;
    ReadJson(rows[0][0], message);
    if (needsLoot && message.body.loot.empty()) {
        throw Refusal{ErrorCodes::InBoxMessageHasNoRewards, "nothing is in the message"};
    }
    return message;
}

void Reply(Work& work, std::initializer_list<Work::Part> parts)
{
    work.ReplyPlayer();
    work.ReplyDynamicData(parts);
}

} // namespace

void ShowPlayer(Work& work)
{
    std::string country;
    if (work.parameters.Has("country")) {
        country = work.parameters.Get<std::string>("country");
    }
    // A country that was not sent is still empty here and passes through the same check as one
    // that was.
    if (!IsPlainName(country)) {
        country = work.content.country;
    }
    // A returning player's nick, floors and building are left as they are, since the update names
    // only the other columns.
    work.database.Run(
        "INSERT INTO profiles (player, avatar, country, lastLogin) VALUES (?1, ?2, ?3, ?4)"
        " ON CONFLICT (player) DO UPDATE SET avatar = ?2, country = ?3, lastLogin = ?4",
        {work.PublicId(), work.account.player.data, country, std::int64_t(work.account.lastLogin)});
}

// Empty when nobody has the nick. InviteFriend checks for that itself; SendGift leaves it to
// AreFriends.
std::string PlayerOfNick(const Work& work, const std::string& nick)
{
    const auto rows = work.database.Ask("SELECT player FROM profiles WHERE nick = ?", {nick});
    return rows.empty() ? "" : rows[0][0];
}

std::string NickOf(const Work& work, const std::string& player)
{
    const auto rows = work.database.Ask("SELECT nick FROM profiles WHERE player = ?", {player});
    return rows.empty() ? "" : rows[0][0];
}

// Takes goals such as "FLOOR_12" and ignores all others, among them "FLOOR_" and "FLOOR_1a". At
// most six digits are let through, so stoll can't overflow.
void CountFloor(Work& work, const std::string& goal)
{
    constexpr std::string_view floor = "FLOOR_";
    const std::string number = goal.starts_with(floor) ? goal.substr(floor.size()) : "";
    if (number.empty() || number.size() > 6 || number.find_first_not_of("0123456789") != number.npos) {
        return;
    }
    work.account.Count("FLOORS", 1);
    // The two columns differ: floors is the running count, while building is the highest floor
    // plus one and never sinks. After "FLOOR_12" it is at least 13, and a later "FLOOR_3" leaves
    // it there.
    work.database.Run("UPDATE profiles SET floors = ?, building = max(building, ?) WHERE player = ?",
                      {std::int64_t(work.account.StatisticOf("FLOORS").int_value), std::stoll(number) + 1,
                       work.PublicId()});
}

void RefreshRanking(Work& work)
{
    Server::Ranking::RankingModel ranking;
    for (const Database::Row& row :
         work.database.Ask("SELECT player, nick, floors FROM profiles WHERE floors > 0 AND nick IS NOT NULL"
                           " ORDER BY floors DESC, player LIMIT 50")) {
        ranking.ranking.push_back(
            {.id_user = work.AsKnownToPlayer(row[0]), .nick = row[1], .RankingScore = row[2]});
    }
    ranking.score = work.account.StatisticOf("FLOORS").int_value;
    if (ranking.score > 0 && !work.account.player.nick.Get().empty()) {
        // Counts who stands before the player by the same order as the list above: more floors
        // first, then the smaller id. With 30, 20 and 20 floors, the one with 20 and the larger id
        // has 1 + 2 = 3. The two queries must change together, or list and position disagree. The
        // position may lie beyond the 50 that are listed.
        ranking.position =
            static_cast<std::int32_t>(1 + CountOf(work,
                                                  "SELECT count(*) FROM profiles WHERE nick IS NOT NULL AND"
                                                  " (floors > ?1 OR floors = ?1 AND player < ?2)",
                                                  {std::int64_t(ranking.score), work.PublicId()}));
    }
    Server::Ranking::RankingData data;
    data.rankings["FLOORS"] = std::move(ranking);
    work.reply.Set("rankingData", data);
}

GameData::InBoxModel InBoxOf(const Work& work)
{
    GameData::InBoxModel inbox;
    for (const Database::Row& row : work.database.Ask(
             "SELECT id, content FROM messages WHERE player = ? AND expiration > ? ORDER BY number",
             {work.PublicId(), std::int64_t(work.now)})) {
        try {
            // The entry exists as soon as it is named here, before anything is read into it, so
            // the handler has to erase it again.
            ReadJson(row[1], inbox.messages[row[0]]);
        } catch (const JsonError& error) { // a damaged one keeps nobody from his account
            inbox.messages.erase(row[0]);
            Log::Exception("Reading a message", error);
        }
    }
    inbox.last_refresh = work.now;
    // Counted after the loop, so that messages which couldn't be read are left out.
    inbox.message_count.Set(static_cast<int>(inbox.messages.size()));
    return inbox;
}

// The account remembers the ids it has been given, so a message that was deleted or has expired
// doesn't come back at the next login.
void SendToEverybody(Work& work)
{
    std::vector<std::string>& heard = work.account.messages;
    for (const auto& [id, written] : work.content.messages) {
        if (std::ranges::find(heard, id) == heard.end()) {
            Message message = written;
            message.id = id;
            if (Post(work, work.PublicId(), "", std::move(message))) { // else at a later login
                heard.push_back(id);
            }
        }
    }
}

void RefreshInBox(Work& work)
{
    DropExpired(work, work.PublicId());
    Reply(work, {Work::Part::InBox});
}

// Works for a message of any type, so an invitation can be thrown away like this too.
void DeleteMessage(Work& work)
{
    TakeMessage(work, false);
    Reply(work, {Work::Part::InBox});
}

// The message is taken out before its prizes are paid, so a second claim finds nothing. Only
// premium resources are added to the account here; the reply names the whole loot regardless.
void ClaimMessage(Work& work)
{
    const Message message = TakeMessage(work, true);
    for (const GameData::GachaPrizesModel& prize : message.body.loot) {
        const GameData::ResourceStaticModel* resource = work.content.FindResource(prize.json);
        if (prize.type == "RESOURCES" && resource && resource->premium) {
            work.account.AddPremium(prize.json, prize.value);
        }
    }
    work.reply.Set("prizes", message.body.loot);
    Reply(work, {Work::Part::InBox, Work::Part::Statistics});
}

// Parameters are bound in the order of the text, so the day for the inner SELECT comes before the
// player. Days are counted in whole multiples of secondsOfDay, the same way SendGift writes them.
GameData::FriendModel FriendsOf(const Work& work)
{
    return ReadFriends(
        work,
        work.database.Ask("SELECT nick, avatar, building, lastLogin, EXISTS (SELECT 1 FROM gifts WHERE"
                          " gifts.player = friends.player AND gifts.friend = friends.friend AND day = ?)"
                          " FROM friends JOIN profiles ON profiles.player = friends.friend"
                          " WHERE friends.player = ? ORDER BY nick",
                          {std::int64_t(work.now / secondsOfDay), work.PublicId()}));
}

// The five who logged in last, without the player himself, his friends, and anybody with an
// invitation open in either direction. The constant 0 fills the gift column that ReadFriends
// expects.
GameData::FriendModel SuggestedFriendsOf(const Work& work)
{
    return ReadFriends(
        work, work.database.Ask(
                  "SELECT nick, avatar, building, lastLogin, 0 FROM profiles AS other"
                  " WHERE nick IS NOT NULL AND player <> ?1"
                  " AND NOT EXISTS (SELECT 1 FROM friends WHERE player = ?1 AND friend = other.player)"
                  " AND NOT EXISTS (SELECT 1 FROM messages WHERE type = ?2 AND expiration > ?3 AND"
                  " (sender = ?1 AND player = other.player OR sender = other.player AND player = ?1))"
                  " ORDER BY lastLogin DESC LIMIT 5",
                  {work.PublicId(), invitation, std::int64_t(work.now)}));
}

void InviteFriend(Work& work)
{
    const std::string player = work.PublicId();
    const std::string other = PlayerOfNick(work, work.parameters.Get<std::string>("nick"));
    // The inviter needs a nick as well: TakeInvitation finds the sender by it, so an invitation
    // from a nameless player could never be accepted.
    if (other.empty() || other == player || work.account.player.nick.Get().empty()) {
        throw Refusal{ErrorCodes::FriendsInvalidUser, "friends need two players with names"};
    }
    if (AreFriends(work, player, other)) {
        throw Refusal{ErrorCodes::FriendsUserAlreadyFriend, "they are friends already"};
    }
    if (IsInvited(work, player, other)) {
        throw Refusal{ErrorCodes::FriendsUserAlreadyPending, "one has invited the other already"};
    }
    if (IsFull(work, player)) {
        throw Refusal{ErrorCodes::FriendsMaxFriendsReached, "the player has too many friends"};
    }
    if (IsFull(work, other)) {
        throw Refusal{ErrorCodes::FriendsOtherMaxFriendsReached, "the other has too many friends"};
    }
    PostToOther(work, other, MessageFrom(work, invitation, "FRIEND_REQUEST"));
}

void AcceptFriend(Work& work)
{
    const std::string player = work.PublicId();
    const std::string other = TakeInvitation(work);
    // Both were checked when the invitation was sent, but either may have found other friends
    // since.
    if (IsFull(work, player)) {
        throw Refusal{ErrorCodes::FriendsMaxFriendsReached, "the player has too many friends"};
    }
    if (IsFull(work, other)) {
        throw Refusal{ErrorCodes::FriendsOtherMaxFriendsReached, "the other has too many friends"};
    }
    // Writes both directions at once, which the checks and counts for either player rely on.
    work.database.Run("INSERT OR IGNORE INTO friends (player, friend) VALUES (?1, ?2), (?2, ?1)",
                      {player, other});
    Reply(work, {Work::Part::InBox, Work::Part::Friends});
}

void CancelFriend(Work& work)
{
    TakeInvitation(work);
    Reply(work, {Work::Part::InBox, Work::Part::Friends});
}

void DeleteFriends(Work& work)
{
    const auto nicks = work.parameters.Get<std::vector<std::string>>("nicks");
    // Goes through the friends rather than the given nicks, so names that are no friends cost no
    // query. The list has been read completely before the first row is deleted.
    for (const auto& [nick, friend_] :
         FriendsOf(work).friends) { // there are fewer of them than a call can name
        if (std::ranges::find(nicks, nick) != nicks.end()) {
            work.database.Run(
                "DELETE FROM friends WHERE player = ?1 AND friend = ?2 OR player = ?2 AND friend = ?1",
                {work.PublicId(), PlayerOfNick(work, nick)});
        }
    }
    Reply(work, {Work::Part::Friends});
}

void RefreshFriends(Work& work)
{
    Reply(work, {Work::Part::Friends, Work::Part::SuggestedFriends});
}

void SendGift(Work& work)
{
    const std::string player = work.PublicId();
    const std::string other = PlayerOfNick(work, work.parameters.Get<std::string>("nick"));
    const std::int64_t today = work.now / secondsOfDay;
    if (!AreFriends(work, player, other)) {
        throw Refusal{ErrorCodes::FriendsNotFriends, "gifts are for friends"};
    }
    const auto given =
        work.database.Ask("SELECT friend FROM gifts WHERE player = ? AND day = ?", {player, today});
    // Refuses a second gift to the same friend on one day as well as one beyond the daily limit.
    // With a limit of 3, the fourth friend of the day gets nothing.
    if (std::ranges::find(given, Database::Row{other}) != given.end() ||
        std::ssize(given) >= work.content.limits.gifts) {
        throw Refusal{ErrorCodes::FriendsTodayMaxFriendsReached, "that was enough for today"};
    }
    Message gift = MessageFrom(work, "REWARDS", "GIFT");
    const GameData::ConfigurationStaticModel& config = work.content.config;
    // Resources and values belong together by position, and the shorter list decides: three
    // resources with two values make two prizes.
    for (std::size_t i = 0; i < std::min(config.gift_resources.size(), config.gift_values.size()); ++i) {
        GameData::GachaPrizesModel& prize = gift.body.loot.emplace_back();
        prize.type = "RESOURCES";
        prize.json = config.gift_resources[i];
        prize.value = std::stoi(config.gift_values[i]);
    }
    PostToOther(work, other, std::move(gift));
    // Written only once the gift is in the other's inbox, since PostToOther throws when that is
    // full. From this row FriendsOf knows that the friend has had today's gift.
    work.database.Run("INSERT OR REPLACE INTO gifts (player, friend, day) VALUES (?, ?, ?)",
                      {player, other, today});
    Reply(work, {Work::Part::Friends});
}

} // namespace Velmora::Backend
