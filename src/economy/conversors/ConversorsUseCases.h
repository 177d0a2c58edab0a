#pragma once

#include <string>

#include "economy/currencies/CurrenciesPersistence.h"
#include "economy/currencies/CurrenciesPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::Cards {
class CardsUseCases;
struct ICardsSystem;
} // namespace Velmora::Cards

namespace Velmora::Conversors {

struct IConversorsService;

/// Sells for gems what the player lacks, and hands it over once it is paid.
class ConversorsUseCases : public Currencies::IPurchasesDelivery {
public:
    void Inject(Container& container);

    /// In gems: each kind of fragments and each resource is rounded up on its own.
    int CalculateConvertPrize(const OrderedMap<int>& cardFragments, const OrderedMap<int>& resources) const;
    /// In one resource for another.
    int CalculateResourceConvertPrize(const std::string& sinkResourceId, const std::string& earnResourceId,
                                      double amount) const;
    /// What the next level of the card lacks, in whole pieces: of blueprints, the player may have a part of
    /// one.
    Currencies::PurchaseSaveModel FindMissing(const std::string& cardId) const;
    /// The player hears whether the server has taken the gems.
    void Convert(const Currencies::PurchaseSaveModel& purchase, const Callback<void(bool)>& onConvert);
    /// Blueprints for fragments, which whoever asks has taken from their cards. The callback would hear of a
    /// payment, and there is none.
    void Convert(const OrderedMap<int>& cardFragments, const Callback<void(bool)>& onConvert);
    bool CanDeliver(const Currencies::PurchaseSaveModel& purchase) const override;
    /// The card rises its level with it.
    void Deliver(const Currencies::PurchaseSaveModel& purchase) override;

private:
    IConversorsService* _conversorsService = nullptr;
    Cards::ICardsSystem* _cardsSystem = nullptr;
    Cards::CardsUseCases* _cardsUseCases = nullptr;
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
    Currencies::IPremiumAccounts* _premiumAccounts = nullptr;
};

} // namespace Velmora::Conversors
