/*
 * Works out what a card's next level lacks, prices it in gems, starts the payment and delivers the
 * goods. FindMissing yields a purchase, Convert sends it with its price to the premium accounts,
 * and Deliver adds the goods and levels the card up. A second Convert takes another path, turning
 * card fragments into blueprints without any payment. Prices come from the conversors service,
 * where fragments go by the rarity of their card.
 */
#include "economy/conversors/ConversorsUseCases.h"

#include <algorithm>
#include <cmath>

#include "economy/cards/CardsPorts.h"
#include "economy/cards/CardsUseCases.h"
#include "economy/conversors/ConversorsPorts.h"
#include "engine/base/Container.h"

namespace Velmora::Conversors {

void ConversorsUseCases::Inject(Container& container)
{
    container.Fill(_conversorsService, _cardsSystem, _cardsUseCases, _currenciesSystem, _premiumAccounts);
}

int ConversorsUseCases::CalculateConvertPrize(const OrderedMap<int>& cardFragments,
                                              const OrderedMap<int>& resources) const
{
    int price = 0;
    const auto add = [&](const std::string& earnResourceId, int amount) {
        // Rounding happens before the sum: parts worth 12.5 and 3.2 gems cost 13 + 4 = 17, not 16.
        // Empty maps cost 0.
        price += CalculateResourceConvertPrize("gems", earnResourceId, amount);
    };
    for (const auto& [cardId, amount] : cardFragments) {
        // Fragments of an unknown card have no rarity to look up, so they add nothing to the
        // price.
        if (const Cards::ICardController* card = _cardsSystem->Find(cardId)) {
            add(EnumText(card->Model().StaticModel->Rarity), amount);
        }
    }
    for (const auto& [resourceId, amount] : resources) {
        add(resourceId, amount);
    }
    return price;
}

int ConversorsUseCases::CalculateResourceConvertPrize(const std::string& sinkResourceId,
                                                      const std::string& earnResourceId, double amount) const
{
    return _conversorsService->GetAmountNeededToConvert(sinkResourceId, earnResourceId,
                                                        static_cast<float>(amount));
}

Currencies::PurchaseSaveModel ConversorsUseCases::FindMissing(const std::string& cardId) const
{
    // For an unknown card, or one that lacks nothing, both maps stay empty.
    Currencies::PurchaseSaveModel missing{cardId, {}, {}};
    if (const Cards::ICardController* card = _cardsSystem->Find(cardId)) {
        const int fragments = card->Model().FragmentsToLevelUp() - card->Model().Fragments;
        // A surplus gives a negative number and is left out. With 18 of 30 fragments, 12 are
        // missing.
        if (fragments > 0) {
            missing.cardFragments[cardId] = fragments;
        }
        const double blueprints =
            card->Model().BlueprintsToLevelUp() - _currenciesSystem->GetAmount("blueprints");
        if (blueprints > 0) {
            // Rounded up so that the delivery is enough: needing 50 with 42.5 in hand asks for 8,
            // not 7.
            missing.resources["blueprints"] = static_cast<int>(std::ceil(blueprints));
        }
    }
    return missing;
}

void ConversorsUseCases::Convert(const Currencies::PurchaseSaveModel& purchase,
                                 const Callback<void(bool)>& onConvert)
{
    const int price = CalculateConvertPrize(purchase.cardFragments, purchase.resources);
    // The whole purchase travels with the payment, so Deliver can later work from that record
    // alone.
    _premiumAccounts->Purchase("gems", price, purchase, onConvert);
}

void ConversorsUseCases::Convert(const OrderedMap<int>& cardFragments, const Callback<void(bool)>&)
{
    // Summed as a double, so fractions from several cards add up instead of being cut off one by
    // one.
    double blueprints = 0;
    for (const auto& [cardId, amount] : cardFragments) {
        if (const Cards::ICardController* card = _cardsSystem->Find(cardId)) {
            // The name under which price lists know blueprints that come from fragments.
            blueprints += _conversorsService->GetAmountConverted(EnumText(card->Model().StaticModel->Rarity),
                                                                 "supervisor_token", amount);
        }
    }
    _currenciesSystem->Add("blueprints", blueprints, {"Game", "none", "CONVERSOR"});
}

bool ConversorsUseCases::CanDeliver(const Currencies::PurchaseSaveModel& purchase) const
{
    const std::vector<std::string> currencies = _currenciesSystem->CurrencyTypes();
    // A purchase without resources passes the second test, so the card alone decides then.
    return _cardsSystem->Find(purchase.cardId) &&
           std::ranges::all_of(purchase.resources, [&](const auto& resource) {
               return std::ranges::count(currencies, resource.first) > 0;
           });
}

void ConversorsUseCases::Deliver(const Currencies::PurchaseSaveModel& purchase)
{
    for (const auto& [cardId, amount] : purchase.cardFragments) {
        _cardsSystem->AddFragments(cardId, amount);
    }
    for (const auto& [resourceId, amount] : purchase.resources) {
        _currenciesSystem->Add(resourceId, amount, {"CONVERSOR", "none", "none"});
    }
    // Has to come last: LevelUp checks the fragments and blueprints just added, spends the
    // blueprints, and silently does nothing if either falls short.
    _cardsUseCases->LevelUp(purchase.cardId);
}

} // namespace Velmora::Conversors
