/*
 * Checks the tables of purchases against the store catalogue, the other tables and the texts, and
 * passes each problem to a callback as a line of text. It reads everything first, then goes
 * through the in-app products and after them the in-game ones. A problem found by a check doesn't
 * stop the run, so one pass can list many. The checks share the loaded tables, the catalogue, the
 * skus met so far and the place that is put before each message.
 */
#include "monetization/purchases/PurchasesCheck.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "data/tables/OstGameStaticModel.h"
#include "data/tables/TablesCheck.h"
#include "engine/base/InvariantText.h"
#include "engine/files/Json.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Localization.h"
#include "kernel/enums/Enums.h"
#include "monetization/store/StoreCatalogue.h"

namespace Velmora::Purchases {
namespace {

class Checker {
public:
    Checker(Assets& assets, const Localization& texts, const std::function<void(const std::string&)>& report)
        : _assets(assets), _texts(texts), _report(report)
    {}

    void Run()
    {
        // Only the tables named here are loaded. A check that looks into another one needs its
        // name added, or it will find nothing there.
        GameData::ReadTables(
            _assets, {"cards", "gachaChests", "inApps", "inGames", "resources", "timeTravels"}, _tables);
        // Must come before the products, because CheckProduct looks up their skus in the catalogue
        // that this fills.
        CheckCatalogue();
        for (const auto& [id, inApp] : _tables.inApps) {
            _place = "tables/inApps.json: " + id;
            CheckProduct(*inApp);
            CheckContent(id, *inApp);
        }
        for (const auto& [id, inGame] : _tables.inGames) {
            _place = "tables/inGames.json: " + id;
            CheckInGame(*inGame);
            CheckContent(id, *inGame);
        }
    }

private:
    // The format is checked against the values at compile time. Set _place before calling this, or
    // the message will name the previous record.
    template <class... T>
    void Complain(fmt::format_string<T...> problem, const T&... values)
    {
        _report(_place + ": " + fmt::vformat(problem, fmt::make_format_args(values...)));
    }

    void CheckCatalogue()
    {
        _place = Store::storeCatalogueFile;
        const auto report = [this](const std::string& problem) { Complain("{}", problem); };
        // A catalogue that can't be read becomes a complaint, and the run goes on with whatever
        // was loaded. With nothing loaded, each in-app product is then also reported as not sold.
        try {
            ReadJson(_assets.ReadText(Store::storeCatalogueFile), _catalogue, report);
        } catch (const std::exception& exception) {
            Complain("{}", exception.what());
        }
        for (const auto& [sku, product] : _catalogue) {
            for (const std::string& key : {product.title, product.description}) {
                if (!_texts.Has(key, "STORE")) {
                    Complain("{}: there is no text STORE/{}", sku, key);
                }
            }
            if (product.price.empty() || product.value <= 0 || product.currency.size() != 3) {
                Complain("{}: needs a price, its value and its currency, such as USD", sku);
            }
        }
    }

    // False for a reward that isn't a resource and for a resource missing from the table, so
    // callers may pass any reward.
    bool IsPremium(const std::string& reward) const
    {
        const auto* resource = _tables.resources.Find(ToStaticId(ToResource(reward)));
        return IsResource(reward) && resource && resource->premium;
    }

    void CheckProduct(const GameData::OstInAppStaticModel& inApp)
    {
        if (!_catalogue.contains(inApp.sku)) {
            Complain("{} does not sell \"{}\"", Store::storeCatalogueFile, inApp.sku);
        }
        // emplace keeps the first entry, so if three products share a sku, the second and the
        // third are both reported with the id of the first.
        if (const auto [owner, isFirst] = _skus.emplace(inApp.sku, inApp.id); !isFirst) {
            Complain("{} has the same sku", owner->second);
        }
        if (_tables.inGames.Has(inApp.id)) {
            Complain("inGames has the same id, and both would be counted together");
        }
        // Amounts are summed by currency, so order and splitting don't matter: premium rewards of
        // 100 and 50 in one currency match a single slot of 150. A slot that names a currency with
        // amount 0 still adds a key, and makes the maps differ.
        std::map<std::string, int> wanted, given;
        // Stops at the shorter list, as CheckContent reports unequal lengths only after this.
        for (std::size_t i = 0; i < std::min(inApp.local_rewards.size(), inApp.local_reward_amounts.size());
             ++i) {
            if (IsPremium(inApp.local_rewards[i])) {
                wanted[ToStaticId(ToResource(inApp.local_rewards[i]))] += inApp.local_reward_amounts[i];
            }
        }
        for (int i = 0; i < 3; ++i) {
            if (inApp.GetResourceType(i) != "-") {
                given[inApp.GetResourceType(i)] += inApp.GetResourceAmount(i);
            }
        }
        if (given != wanted) {
            Complain(
                "resource1 to resource3 must repeat its premium rewards, with \"-\" for none: the server "
                "gives these");
        }
    }

    void CheckInGame(const GameData::OstInGameStaticModel& inGame)
    {
        const auto& rewards = inGame.local_rewards;
        if (!_tables.resources.Has(inGame.resource)) {
            Complain("there is no currency \"{}\"", inGame.resource);
        }
        if (inGame.amount <= 0) {
            Complain("needs a price above 0");
        }
        if (std::ranges::any_of(rewards, [this](const std::string& reward) { return IsPremium(reward); })) {
            Complain("the server sells no premium currency for another one");
        }
        // The test for an empty list must stay first, since it guards rewards[0].
        if (inGame.id.find("CHEST") != inGame.id.npos &&
            (rewards.empty() || !_tables.gachaChests.Has(rewards[0]))) {
            Complain("the shop opens the menu of chests for this id: its first reward must be one");
        }
        if (_tables.timeTravels.Has(inGame.id) && !inGame.use_instant) {
            Complain("the shop says of this id that it is used at once: it needs use_instant");
        }
    }

    // A template because both kinds of record have the same two reward columns, though their types
    // are unrelated.
    template <class Record>
    void CheckContent(const std::string& id, const Record& record)
    {
        if (record.local_rewards.empty() ||
            record.local_rewards.size() != record.local_reward_amounts.size()) {
            Complain("local_rewards and local_reward_amounts need the same length, at least 1");
        }
        for (const std::string& reward : record.local_rewards) {
            if (!_tables.gachaChests.Has(reward) && !_tables.timeTravels.Has(reward) &&
                !_tables.cards.Has(reward) && !IsResource(reward) && reward != "NO_ADS") {
                Complain("{} is no chest, leap through time, card or currency{}", reward,
                         GameData::SuggestReward(reward, _tables));
            }
        }
        // Looks at the whole column, including amounts that have no reward beside them, and
        // complains once per record, however many are too low.
        if (std::ranges::any_of(record.local_reward_amounts, [](int amount) { return amount < 1; })) {
            Complain("gives less than one of something");
        }
        if (!_texts.Has(id, "SHOP")) {
            Complain("there is no text SHOP/{}", id);
        }
    }

    Assets& _assets;
    const Localization& _texts;
    // A reference, like the assets and the texts, so a Checker must not outlive the arguments it
    // was made with.
    const std::function<void(const std::string&)>& _report;
    GameData::OstGameStaticModel _tables;
    Store::StoreCatalogue _catalogue;
    // From sku to the id of the first product that uses it, gathered over the whole run.
    std::map<std::string, std::string> _skus;
    std::string _place;
};

} // namespace

void CheckPurchases(Assets& assets, const Localization& texts,
                    const std::function<void(const std::string& problem)>& report)
{
    // The Checker lasts for this one statement, so each call starts with empty tables and no
    // remembered skus.
    Checker(assets, texts, report).Run();
}

} // namespace Velmora::Purchases
