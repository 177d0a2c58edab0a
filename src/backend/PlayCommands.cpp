/*
 * Answers the calls of the game that move premium resources, take payments, keep and return saves,
 * and collect reports. Each command reads its parameters from the Work it is given, throws a
 * Refusal where a rule is broken, and otherwise changes the account or the database and fills the
 * reply. Changes of premium resources by AddPremium and UsePremium pass through the changes table,
 * and payments through the receipts table, so that a call that is repeated with the same number is
 * answered again but not counted again.
 */
#include <algorithm>

#include "backend/AccountCommands.h"
#include "backend/Database.h"
#include "backend/Ids.h"
#include "backend/ServerContent.h"
#include "backend/SocialCommands.h"
#include "engine/base/Crypto.h"
#include "monetization/store/StoreReceipt.h"

namespace Velmora::Backend {
namespace {

using Server::ErrorCodes;

// Passes only for a resource that the game data marks as premium. The caller chooses the result
// for one that is known but not premium, as the calls have different numbers for it; an unknown
// resource is refused without that number.
void NeedPremium(const Work& work, const std::string& resource, int notPremiumResult)
{
    const GameData::ResourceStaticModel* model = work.content.FindResource(resource);
    if (!model) {
        throw Refusal{ErrorCodes::UserUnknownResource, "there is no such resource"};
    }
    if (!model->premium) {
        throw Refusal{ErrorCodes::UserResourcePremiumNotFound, "the game keeps this resource itself",
                      notPremiumResult};
    }
}

/// Numbers that come as text are whole, but may be too large.
std::int64_t NumberOf(const Work& work, const char* parameter)
{
    // The text is read as 64 bits; std::stoll throws when the number does not fit or when there
    // are no digits, so no cut-off value comes back.
    return std::stoll(work.parameters.Get<std::string>(parameter));
}

/// Notes a change of what the player owns under the number that the game has drawn for it. False when it was
/// counted before: the game asks again until it hears an answer.
bool NoteChange(Work& work, const std::string& currency, std::int64_t amount)
{
    const bool hasNumber = work.parameters.Has("number");
    // A call without a number gets a random one, so it is counted as a change of its own and has
    // no protection against being repeated.
    const std::string number = hasNumber ? work.parameters.Get<std::string>("number") : NewSecretId();
    // Numbers are compared within one user, so two players may draw the same one.
    if (!work.database.Ask("SELECT 1 FROM changes WHERE user = ? AND number = ?", {work.user, number})
             .empty()) {
        return false;
    }
    work.database.Run("INSERT INTO changes (user, number, time, currency, amount) VALUES (?, ?, ?, ?, ?)",
                      {work.user, number, std::int64_t(work.now), currency, amount});
    // Only a number that the game itself has sent is kept as the last change; the game would not
    // know one that was drawn here.
    if (hasNumber) {
        work.account.player.last_change = number;
    }
    return true;
}

// Adds up what was granted of one currency, leaving out what was spent, since UsePremium notes its
// amounts as negative. Spending therefore makes no room for further grants. A change that is
// exactly 3600 seconds old no longer counts.
std::int64_t GrantedInTheLastHour(Work& work, const std::string& currency)
{
    const auto rows = work.database.Ask(
        "SELECT total(amount) FROM changes WHERE user = ? AND currency = ? AND amount > 0 AND time > ?",
        {work.user, currency, std::int64_t(work.now) - 3600});
    // SQLite's total() gives a floating-point number, and 0.0 where no row matches, so the text is
    // read as a double first.
    return static_cast<std::int64_t>(std::stod(rows.at(0).at(0)));
}

/// The game grants what is behind the payments that it has not granted yet; the gems are the server's part.
void CountPayment(Work& work, const Store::Receipt& receipt)
{
    // The receipt names the store's sku, while the table is keyed by the product's own id, so the
    // rows are searched one by one.
    const auto& products = work.content.inApps;
    const auto product = std::find_if(products.begin(), products.end(),
                                      [&](const auto& row) { return row.second.sku == receipt.sku; });
    if (product == products.end()) {
        throw Refusal{ErrorCodes::InAppNotFound, "there is no such product"};
    }
    const InApp& content = product->second;
    // A product has up to three resources. An unused place holds "-", which the game data does not
    // name, so FindResource finds nothing and the place is skipped.
    for (const auto& [resource, amount] : {std::pair(content.resource1, content.amount1),
                                           {content.resource2, content.amount2},
                                           {content.resource3, content.amount3}}) {
        const GameData::ResourceStaticModel* model = work.content.FindResource(resource);
        // Of some players the server keeps other resources as well.
        if (model && (model->premium || work.account.player.resources.contains(resource))) {
            work.account.AddBought(resource, amount);
        }
    }
    // The statistic carries the product's id from the table and not its sku: a row "GEMS_1" is
    // counted as "PAID_GEMS_1".
    work.account.Count("PAID_" + product->first, 1);
    work.account.Count("TOTAL_PURCHASES", 1);
    // Prices in other currencies are left out, because the sum would mix units; such purchases
    // still count in TOTAL_PURCHASES.
    if (receipt.currency == "USD") {
        work.account.StatisticOf("TOTAL_USD").float_value += static_cast<float>(receipt.price);
    }
}

} // namespace

// Adds a premium currency within two limits, one for the call and one for the hour. A repeated
// number skips both the hourly check and the grant, and the player still gets the usual reply.
void AddPremium(Work& work)
{
    // The result that this call's users know: they may ask again later.
    constexpr int tooMuchAnHour = 20002;
    const std::string currency = work.parameters.Get<std::string>("currency");
    const std::int32_t amount = work.parameters.Get<std::int32_t>("amount");
    NeedPremium(work, currency, ErrorCodes::ResultCallError);
    // The sign is checked here because a negative amount would pass the upper limit and take from
    // the player.
    if (amount < 0 || amount > work.content.limits.grant) {
        throw Refusal{ErrorCodes::BadParameters, "no call may add so much"};
    }
    if (NoteChange(work, currency, amount)) {
        // NoteChange has already inserted this amount, so the sum includes it. With a limit of
        // 5000 and 4500 granted before, a call for 500 gives 5000 and passes, while one for 600
        // gives 5100 and is refused.
        if (GrantedInTheLastHour(work, currency) > work.content.limits.grantAnHour) {
            throw Refusal{ErrorCodes::BadParameters, "no player gets so much in an hour", tooMuchAnHour};
        }
        work.account.AddPremium(currency, amount);
    }
    work.ReplyPlayer();
    work.ReplyDynamicData();
}

// Takes a premium currency from the player. The amount comes as text here, unlike in AddPremium,
// so it goes through NumberOf.
void UsePremium(Work& work)
{
    // The results that this call's users know.
    constexpr int notEnough = 20000;
    constexpr int notPremium = 20001;
    const std::string currency = work.parameters.Get<std::string>("currency");
    const std::int64_t amount = NumberOf(work, "amount");
    NeedPremium(work, currency, notPremium);
    // This comes before the amount is negated below: a negative one would turn spending into a
    // gift.
    if (amount < 0) {
        throw Refusal{ErrorCodes::BadParameters, "nobody can spend less than nothing"};
    }
    // The balance is looked at only for a new number. A repeated call whose first try has spent
    // the amount must not fail because too little is left now.
    if (NoteChange(work, currency, -amount)) {
        if (work.account.player.resources[currency].Get() < amount) {
            throw Refusal{ErrorCodes::InGameInsufficientResources, "the player has too few", notEnough};
        }
        work.account.AddPremium(currency, -amount);
    }
    work.ReplyPlayer();
}

// Takes a receipt of the store and gives what it paid for, once for each receipt number. The same
// player may send it again and gets the normal reply; another player is refused.
void BuyInApp(Work& work)
{
    const std::string text = work.parameters.Get<std::string>("receipt");
    const std::string signature = work.parameters.Get<std::string>("signature");
    // The signature covers the text exactly as it was sent, so it is checked before the text is
    // parsed. Writing the receipt out anew could change spaces or order and spoil the match.
    if (work.storeKey.empty() || !AreSameSecretly(HmacSha256Hex(text, work.storeKey), signature)) {
        throw Refusal{ErrorCodes::BadParameters, "the store has not signed this receipt"};
    }
    Store::Receipt receipt;
    ReadJson(text, receipt);
    const auto rows = work.database.Ask("SELECT user FROM receipts WHERE number = ?", {receipt.number});
    if (!rows.empty() && rows[0][0] != work.user) {
        throw Refusal{ErrorCodes::BadParameters, "another player has used this receipt"};
    }
    // CountPayment throws for an unknown product before the receipt is noted, so such a receipt is
    // not marked as used.
    if (rows.empty()) {
        CountPayment(work, receipt);
        work.database.Run("INSERT INTO receipts (number, user, time, content) VALUES (?, ?, ?, ?)",
                          {receipt.number, work.user, std::int64_t(work.now), text});
    }
    work.mustLast = true;
    work.ReplyPlayer();
    work.ReplyDynamicData();
}

// Sells an offer of the game data. Only premium resources are moved here, on either side of the
// trade; an offer whose price is another resource is neither charged nor counted by the server.
void BuyInGame(Work& work)
{
    constexpr int notFound = 2;
    constexpr int tooFew = 3;
    const auto found = work.content.inGames.find(work.parameters.Get<std::string>("inGame"));
    if (found == work.content.inGames.end()) {
        throw Refusal{ErrorCodes::InGameNotFound, "nothing of this name is sold", notFound};
    }
    const GameData::InGameStaticModel& offer = found->second;
    // An id that the game data does not name counts as not premium, so an empty side of an offer
    // needs no case of its own.
    const auto isPremium = [&](const std::string& id) {
        const GameData::ResourceStaticModel* resource = work.content.FindResource(id);
        return resource && resource->premium;
    };
    if (isPremium(offer.resource)) {
        if (work.account.player.resources[offer.resource].Get() < offer.amount) {
            throw Refusal{ErrorCodes::InGameInsufficientResources, "the player has too few", tooFew};
        }
        work.account.AddPremium(offer.resource, -std::int64_t(offer.amount));
        // Only of what was paid for here: a changed game would get the rest for nothing.
        work.account.Count("PAID_" + found->first, 1);
        work.mustLast = true;
    }
    if (isPremium(offer.result_resource)) {
        work.account.AddPremium(offer.result_resource, offer.amount_result);
    }
    work.ReplyPlayer();
    work.ReplyDynamicData();
    work.reply.SetJson("prizes", "[]");
}

// Keeps the copy of a save under its name, unless a later one of the same session is there
// already.
void SaveData(Work& work)
{
    const std::string name = work.parameters.Get<std::string>("data_name");
    const std::string body = work.parameters.Get<std::string>("body");
    if (body.size() > static_cast<std::size_t>(work.content.limits.saveBytes)) {
        throw Refusal{ErrorCodes::BadParameters, "the save is too large"};
    }
    const double sent = work.parameters.Get<double>("ts");
    // Times are compared within one session only, as "ts" of different sessions need not share a
    // clock. If 20 is stored, 15 from the same session is dropped, while a second 20 is written
    // again.
    const auto older =
        work.database.Ask("SELECT 1 FROM saves WHERE user = ? AND name = ? AND session = ? AND ts > ?",
                          {work.user, name, work.session, sent});
    if (!older.empty()) {
        return; // it was lost on its way, and a newer one has come before it
    }
    work.database.Run("INSERT OR REPLACE INTO saves (user, name, session, ts, body) VALUES (?, ?, ?, ?, ?)",
                      {work.user, name, work.session, sent, body});
    // A device whose clock runs ahead would get this copy for ever.
    const std::int64_t time = std::clamp<std::int64_t>(NumberOf(work, "data_time"), 0, work.now);
    work.account.player.data_save_time = static_cast<std::int32_t>(time);
    work.mustLast = true;
}

// Returns the text that SaveData stored under the same name, unchanged; a name without a copy is
// refused, so the game can tell it from an empty save.
void LoadData(Work& work)
{
    const auto rows = work.database.Ask("SELECT body FROM saves WHERE user = ? AND name = ?",
                                        {work.user, work.parameters.Get<std::string>("data_name")});
    if (rows.empty()) {
        throw Refusal{ErrorCodes::ResultCallError, "there is no copy of the save"};
    }
    work.reply.Set("body", rows[0][0]);
}

void SetProgress(Work& work)
{
    const std::string chapter = work.parameters.Get<std::string>("chapter");
    // The last level sent replaces the one before, even a higher one. Quests that check
    // CHECK_PROGRESS_AMOUNT read their count from here.
    work.account.progress[chapter] = {chapter, work.parameters.Get<std::int32_t>("current_level")};
    work.ReplyDynamicData();
}

void KeepReport(Work& work)
{
    JsonObject told;
    // Only these names reach the report, and other parameters are dropped. The values are copied
    // as JSON, so a number or an object keeps its type.
    for (const char* name : {"goal", "event", "extra_body", "player_tag_1", "player_tag_2", "player_tag_3",
                             "player_tag_4", "app_version"}) {
        if (work.parameters.Has(name)) {
            told.SetJson(name, work.parameters.Members().at(name));
        }
    }
    work.Report("goal", told.Text());
    if (work.parameters.Has("goal")) {
        CountFloor(work, work.parameters.Get<std::string>("goal"));
    }
}

void AdViewed(Work& work)
{
    work.account.Count("VIEWED_ADS", 1);
    work.Report("advert", work.parameters.Get<std::string>("extra_info"));
}

void SendEventsAnonymous(Work& work)
{
    const std::string events = work.parameters.Get<std::string>("analytics_events");
    // Counts bytes and not events, against a limit that is separate from that of saves.
    if (events.size() > static_cast<std::size_t>(work.content.limits.anonymousBytes)) {
        throw Refusal{ErrorCodes::BadParameters, "the report is too long"};
    }
    work.Report("anonymous", events);
}

} // namespace Velmora::Backend
