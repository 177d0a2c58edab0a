/*
 * Checks the table of offers against the texts and the tables of purchases and cards, and hands
 * what is wrong to the caller's report, one problem at a time. Run turns a record into an
 * OfferModel, so that types and conditions are judged as that class reads them, and CheckOffer
 * goes on to its purchase and its conditions. A failed check does not stop the next, so one run
 * can list several problems of several offers.
 */
#include "monetization/offers/OffersCheck.h"

#include <fmt/format.h>

#include <algorithm>

#include "data/tables/OstGameStaticModel.h"
#include "data/tables/TablesCheck.h"
#include "engine/base/Culture.h"
#include "engine/scene/Localization.h"
#include "monetization/offers/OffersPorts.h"

namespace Velmora::Offers {
namespace {

// Holds references to the texts and the report, so it must not outlive the call that passes them
// in.
class Checker {
public:
    Checker(const Localization& texts, const std::function<void(const std::string&)>& report)
        : _texts(texts), _report(report)
    {}

    void Run(Assets& assets)
    {
        GameData::ReadTables(assets, {"cards", "inApps", "inGames", "offers"}, _tables);
        for (const auto& [id, record] : _tables.offers) {
            // Set before the checks, as Expect puts it in front of the problem.
            _place = "tables/offers.json: " + id;
            CheckOffer(OfferModel(*record));
        }
    }

private:
    template <class... T>
    void Expect(bool isSo, fmt::format_string<T...> problem, const T&... values)
    {
        // The text is put together on failure only. An offer STARTER without a duration gives
        // "tables/offers.json: STARTER: needs a duration".
        if (!isSo) {
            _report(_place + ": " + fmt::vformat(problem, fmt::make_format_args(values...)));
        }
    }

    void CheckOffer(const OfferModel& offer)
    {
        const GameData::GameOfferStaticModel& record = *offer.StaticModel;
        Expect(_texts.Has(record.id, "SHOP"), "there is no text SHOP/{}", record.id);
        Expect(record.duration > 0 || offer.Type == eOfferType::PERMANENT, "needs a duration");
        // With 3600 for both, the next round would begin as the last one ends; a frequency of 7200
        // leaves a pause of 3600.
        Expect(record.frequency > record.duration || offer.Type != eOfferType::FREQUENT,
               "needs a frequency that is longer than its duration");
        CheckPurchase(offer);
        if (record.id == "NO_ADS_OFFER") {
            Expect(offer.Type == eOfferType::PERMANENT && record.purchase_limit == 1 && !record.show_in_shop,
                   "is sold once, at any time, and has a card of its own in the shop: it must be PERMANENT, "
                   "with purchase_limit 1 and without show_in_shop");
        }
        for (const OfferCondition& condition : offer.Conditions) {
            CheckCondition(condition);
        }
        // An offer without conditions fails here, and LEVEL=1 or a LEVEL without a number does not
        // count either.
        Expect(std::ranges::any_of(offer.Conditions,
                                   [](const OfferCondition& condition) {
                                       return condition.Key == "LEVEL" && condition.Number.value_or(0) > 1;
                                   }),
               "nobody is asked for anything in the first building: needs the condition LEVEL=2 or more");
    }

    void CheckPurchase(const OfferModel& offer)
    {
        const GameData::GameOfferStaticModel& record = *offer.StaticModel;
        switch (offer.PurchaseType) {
            case eOfferPurchaseType::IN_APP:
                // With an id that the table lacks, the offer has no price, and the menus then
                // leave it out or hide its button.
                Expect(_tables.inApps.Has(record.purchase_id), "inApps has no \"{}\"", record.purchase_id);
                break;
            case eOfferPurchaseType::IN_GAME:
                Expect(_tables.inGames.Has(record.purchase_id), "inGames has no \"{}\"", record.purchase_id);
                Expect(record.purchase_limit > 0, "needs a purchase_limit: its menu says how many are left");
                break;
            case eOfferPurchaseType::NONE:
                // Reported without a test, as OfferWidgetModel would take such an offer for an
                // in-app one.
                Expect(false, "needs a purchase_type, IN_APP or IN_GAME");
                break;
        }
    }

    void CheckCondition(const OfferCondition& condition)
    {
        // Bound by position, so the names must follow the order of the members of OfferCondition.
        const auto& [key, value, number] = condition;
        if (key == "LEVEL") {
            Expect(number.has_value(), "{} is no level", value);
        } else if (key == "START_DATE") {
            // The day comes first where the rhythm is reckoned, the month where the condition is.
            const auto dayFirst = Culture("es-ES").ParseDate(value, std::chrono::seconds(0));
            // 05/05 is the same day in both orders and passes; 03/04 gives two different days and
            // is reported. The values are compared after both are known to exist.
            Expect(number && dayFirst && *number == *dayFirst,
                   "{} is no date, or one whose day and month differ: some read the month first", value);
        } else if (key == "CARD_UNLOCKED" || key == "CARD_FOUND" || key == "CARD_NOT_FOUND") {
            Expect(_tables.cards.Has(value), "there is no card {}", value);
        } else {
            // A misspelt key ends up here.
            Expect(false,
                   "{} is no condition and would always hold: there are LEVEL, START_DATE, CARD_UNLOCKED, "
                   "CARD_FOUND and CARD_NOT_FOUND",
                   key);
        }
    }

    const Localization& _texts;
    const std::function<void(const std::string&)>& _report;
    GameData::OstGameStaticModel _tables;
    std::string _place;
};

} // namespace

void CheckOffers(Assets& assets, const Localization& texts,
                 const std::function<void(const std::string& problem)>& report)
{
    Checker(texts, report).Run(assets);
}

} // namespace Velmora::Offers
