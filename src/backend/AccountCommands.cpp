/*
 * Handles the calls about who a player is: registering, logging in, linking identities, naming,
 * and the labels of campaigns and tests. Each handler works on one Work, which carries the
 * parameters, the database, the account and the reply, and a call that can't be granted throws a
 * Refusal. Register and Login first settle work.user and work.account, then open a session and
 * last fill the reply, because the later steps read what the earlier ones have set.
 */
#include "backend/AccountCommands.h"

#include <utility>

#include "backend/Database.h"
#include "backend/Ids.h"
#include "backend/ServerContent.h"
#include "backend/SocialCommands.h"
#include "data/player/GameDynamicModel.h"
#include "engine/base/Letters.h"
#include "server/profile/PublicId.h"

namespace Velmora::Backend {
namespace {

using Server::ErrorCodes;

std::string TextOf(const Work& work, const char* parameter)
{
    return work.parameters.Get<std::string>(parameter);
}

/// The last user of an id that a link names; empty when there is none.
std::string UserOfLink(Work& work, const std::string& identity)
{
    const auto rows = work.database.Ask("SELECT user FROM links WHERE identity = ?", {identity});
    return rows.empty() ? "" : rows[0][0];
}

// Needs work.user to be set, as the row names him. Both callers make sure beforehand that the
// identity has no user yet.
void Link(Work& work, const std::string& identity, const std::string& network, const std::string& realName,
          const std::string& email, const std::string& extra)
{
    work.database.Run("INSERT INTO links (identity, user) VALUES (?, ?)", {identity, work.user});
    work.account.player.social_network_data[network] = {identity, network, realName, email, extra};
}

/// Of the channels that the game asks for. All of them are empty: nobody chats on this server.
OrderedMap<std::vector<std::string>> ChatHistory(const Work& work)
{
    OrderedMap<std::vector<std::string>> history;
    try {
        std::vector<std::string> channels;
        ReadJson(work.parameters.Has("chats") ? TextOf(work, "chats") : "[]", channels);
        for (const std::string& channel : channels) {
            // Looking the channel up is enough to make an empty list for it: ["a","b"] gives two
            // channels without messages.
            history[channel];
        }
    } catch (const JsonError&) {
        history.clear(); // no list of channels is no reason to keep the player out
    }
    return history;
}

void ReplyLogin(Work& work, bool isRegistration)
{
    // The game ignores changes to resources that it never heard of, and some came after the player.
    for (const auto& [resource, model] : work.content.resources) {
        if (model->premium) {
            // The lookup adds an entry where the account lacks one and leaves an amount that is
            // already there alone.
            work.account.player.resources[resource];
        }
    }
    work.reply.Set("session", work.session);
    work.reply.Set("time_reference", work.now);
    JsonObject bundle;
    bundle.Set("bundleName", work.content.gameDataName);
    bundle.Set("crc", work.content.gameDataDigest);
    work.reply.SetJson("gameDataBundle", bundle.Text());
    ShowPlayer(work);
    SendToEverybody(work);
    GiveQuests(work, !isRegistration);
    RefreshRanking(work);
    work.reply.Set("chat_history", ChatHistory(work));
    work.ReplyPlayer();
    using enum Work::Part;
    work.ReplyDynamicData({GameVariables, Statistics, Progress, InBox, Friends, Clan, Quests, Belongings});
}

// Sessions on other devices are marked as replaced, those on the same device are not. So beginning
// on a second device replaces the first one's session, while a restart on the first does not.
void OpenSession(Work& work)
{
    const std::string device = TextOf(work, "IDFV");
    work.session = NewSecretId();
    work.database.Run("UPDATE sessions SET isReplaced = 1 WHERE user = ? AND device <> ?",
                      {work.user, device});
    work.database.Run("INSERT INTO sessions (id, user, device) VALUES (?, ?, ?)",
                      {work.session, work.user, device});
    // No call is repeated so late.
    work.database.Run("DELETE FROM answers WHERE number <= (SELECT max(number) FROM answers) - 2000");
}

/// The account that a lost registration has already made, if it was never used, or that of the player whose
/// device has forgotten him.
bool FindRegistered(Work& work)
{
    // A registration that is sent again carries the same signature, and so finds the row that the
    // first one wrote instead of making a second player.
    auto rows = work.database.Ask("SELECT id, account FROM players WHERE registration = ?", {work.signature});
    if (rows.empty() && work.hasPlayer) {
        // Two rows are enough to see that there is more than one player. Then nobody can tell
        // whose device it is, the size check below fails, and Register makes a new account.
        rows = work.database.Ask("SELECT id, account FROM players LIMIT 2");
    }
    if (rows.size() != 1) {
        return false;
    }
    work.user = rows[0][0];
    work.ReadAccount(rows[0][1]);
    return true;
}

} // namespace

Account NewAccount(const Work& work, const std::string& id)
{
    Account account;
    account.player.id_user = id;
    account.player.first_session = work.now;
    account.player.isfirstSessionOfDay = true;
    account.lastLogin = work.now;
    // A damaged account has lost it, others still know it.
    account.player.nick.Set(NickOf(work, Server::PublicId(id)));
    for (const auto& [resource, model] : work.content.resources) {
        if (model->premium) {
            // Set directly and not through AddPremium, so that what a player begins with doesn't
            // count as earned. The three statistics are only created here.
            account.player.resources[resource].Set(model->initial);
            account.StatisticOf("EARNED_" + resource);
            account.StatisticOf("SPENT_" + resource);
            account.StatisticOf("BOUGHT_" + resource);
        }
    }
    for (const char* statistic : {"NUM_SESSIONS", "VIEWED_ADS", "TOTAL_PURCHASES", "TOTAL_USD"}) {
        account.StatisticOf(statistic);
    }
    // Has to come before the loops below: the chests and sales of a new account come from this
    // text, with times that are relative to the beginning.
    ReadJson(work.content.newPlayer, account);
    // Its times count from now on.
    for (const auto& [key, chest] : account.freeChests) {
        // A chest that the content lets run from 0 to 3600 now runs from the present moment until
        // an hour later.
        chest->startOpenTime += std::chrono::seconds(work.now);
        chest->finishOpenTime += std::chrono::seconds(work.now);
    }
    for (const auto& [key, sale] : account.sales) {
        sale->start_time += work.now;
        sale->end_time += work.now;
    }
    if (GameData::CharacterDynamicModel* hero =
            account.characters.Find(GameData::GameDynamicModel::MAIN_PLAYER)) {
        // All new players get their hero from the same content, so the player's id is added to
        // tell the heroes apart.
        hero->id += "-" + id;
    }
    if (work.parameters.Has("version")) {
        account.StatisticOf("FIRST_CLIENT_VERSION").float_value = work.parameters.Get<float>("version");
    }
    return account;
}

void Register(Work& work)
{
    if (!FindRegistered(work)) {
        work.user = NewUserId();
        work.account = NewAccount(work, work.user);
        work.account.player.device = TextOf(work, "device");
        // The row begins with an empty object and holds only the id and the signature. The account
        // made above is as yet only in work.account.
        work.database.Run("INSERT INTO players (id, account, registration) VALUES (?, '{}', ?)",
                          {work.user, work.signature});
        const std::string identity = TextOf(work, "socialNetworkId");
        // An identity that is not a plain name, or that somebody has already, is passed over
        // without a refusal: the registration goes on without a link.
        if (IsPlainName(identity) && UserOfLink(work, identity).empty()) {
            Link(work, identity, TextOf(work, "socialNetwork"), "", "", "");
        }
    }
    OpenSession(work);
    ReplyLogin(work, true);
}

void Login(Work& work)
{
    work.user = TextOf(work, "id_user");
    const auto rows = work.database.Ask("SELECT account FROM players WHERE id = ?", {work.user});
    // There are three cases: a known player is read, an unknown but well-formed id gets a new
    // account under that same id, and anything else is refused.
    if (!rows.empty()) {
        work.ReadAccount(rows[0][0]);
    } else if (Server::IsUserId(work.user)) {
        // The server's memory may be lost while the device still knows its player.
        work.account = NewAccount(work, work.user);
        work.database.Run("INSERT INTO players (id, account) VALUES (?, '{}')", {work.user});
    } else {
        throw Refusal{ErrorCodes::UnableToLoadUser, "there is no such player"};
    }
    std::int32_t& lastLogin = work.account.lastLogin;
    // Whole division gives the number of the day, so two logins a minute apart on both sides of
    // midnight UTC fall on different days. It must be worked out before lastLogin is overwritten.
    const bool isFirstOfDay = lastLogin / secondsOfDay != work.now / secondsOfDay;
    lastLogin = work.now;
    work.account.player.isfirstSessionOfDay = isFirstOfDay;
    work.account.Count("NUM_SESSIONS", 1);
    OpenSession(work);
    ReplyLogin(work, false);
    work.reply.Set("first_session_of_day", isFirstOfDay);
}

void RefreshGameData(Work& work)
{
    // Only the member gameData of the stored text is sent, not the object around it.
    work.reply.SetJson("gameData", JsonObject::Parse(work.content.gameData).Members().at("gameData"));
}

void CheckLink(Work& work)
{
    const std::string user = UserOfLink(work, TextOf(work, "id"));
    if (user.empty()) {
        throw Refusal{ErrorCodes::SocialNetworkLinkDoesNotExist, "no account is linked with this identity"};
    }
    // A player without a profile gets no playerLevel in the reply, which is no error.
    for (const auto& row :
         work.database.Ask("SELECT building FROM profiles WHERE player = ?", {Server::PublicId(user)})) {
        work.reply.Set("playerLevel", std::stoi(row[0]));
    }
    if (user == work.user) { // another player's id would be enough to play as him
        work.ReplyPlayer();
    }
}

void UpdateLink(Work& work)
{
    const std::string identity = TextOf(work, "id");
    const std::string user = UserOfLink(work, identity);
    // An identity of another account is refused. One that this player has already is left as it
    // is, so a repeated call gets the same answer, but new values for the name or email are not
    // taken over.
    if (!user.empty() && user != work.user) {
        throw Refusal{ErrorCodes::SocialNetworkLinkAlreadyExists, "another account has this identity"};
    }
    if (user.empty()) {
        Link(work, identity, TextOf(work, "socialNetwork"), TextOf(work, "realName"), TextOf(work, "email"),
             TextOf(work, "extra"));
    }
    work.ReplyPlayer();
}

void UpdateToken(Work& work)
{
    work.account.token = TextOf(work, "token");
    work.reply.Set("session", work.session);
}

void UpdateNick(Work& work)
{
    const std::string nick = TextOf(work, "nick");
    const Letters letters(nick);
    // Counts letters and not bytes, and wants at least one that can be seen, so a name of nothing
    // but spaces or control characters doesn't pass.
    if (letters.visible == 0 || letters.count > longestName || letters.hasControls) {
        throw Refusal{ErrorCodes::UsedOrInvalidNick, "nobody can have this name"};
    }
    // A name can be set here only once: whoever has one is refused, even if he sends the same name
    // again.
    if (!work.account.player.nick.Get().empty()) {
        throw Refusal{ErrorCodes::UserAlreadyHasNick, "the player has a name already"};
    }
    if (!PlayerOfNick(work, nick).empty()) {
        throw Refusal{ErrorCodes::UsedOrInvalidNick, "another player has this name"};
    }
    // The name is kept in two places that have to agree, the row in profiles and the player's own
    // record. A change to one needs the other as well.
    work.database.Run("UPDATE profiles SET nick = ? WHERE player = ?", {nick, work.PublicId()});
    work.account.player.nick.Set(nick);
    work.ReplyPlayer();
}

void ChangeAvatar(Work& work)
{
    // The avatar is kept in the player's field data and in his profiles row, and both are written
    // together.
    work.account.player.data = TextOf(work, "avatar");
    work.database.Run("UPDATE profiles SET avatar = ? WHERE player = ?",
                      {work.account.player.data, work.PublicId()});
    work.ReplyPlayer();
}

void ResolveAttribution(Work& work)
{
    work.account.player.ServerAppsflyerId = TextOf(work, "appsflyer_id");
    work.account.player.Campaign = "organic";
    work.ReplyPlayer();
    work.ReplyDynamicData();
}

void SetCampaign(Work& work)
{
    work.account.player.Campaign = TextOf(work, "campaign");
    work.ReplyPlayer();
}

void AssignTest(Work& work)
{
    const std::string test = TextOf(work, "abTest");
    // The exchange stores the new test and gives back the former one. A variant belongs to its
    // test, so it is cleared when the test changes and stays when the same one is assigned again.
    if (std::exchange(work.account.player.test_ab_current, test) != test) {
        work.account.player.test_ab_current_variant.clear();
    }
    work.account.player.Campaign = TextOf(work, "campaign");
    work.ReplyPlayer();
    work.ReplyDynamicData();
}

void ForceTest(Work& work)
{
    work.account.player.test_ab_current = TextOf(work, "abTest");
    work.account.player.test_ab_current_variant = TextOf(work, "variant");
    work.ReplyPlayer();
}

void AdvertisingTracking(Work& work)
{
    work.reply.Set("showPrevious", false);
    work.reply.Set("isEnabled", false);
}

} // namespace Velmora::Backend
