#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/files/OrderedMap.h"

namespace Velmora::Currencies {

struct CurrencySaveModel {
    std::string currencyType;
    double amount = 0;
    double amountPending = 0;
    /// All that was added since the last reset, then all that ever was.
    double accumulatedAmount = 0;
    double lifetimeAmount = 0;

    void Describe(Fields& fields)
    {
        fields("currencyType", currencyType)("amount", amount)("amountPending", amountPending);
        fields("accumulatedAmount", accumulatedAmount)("lifetimeAmount", lifetimeAmount);
    }
};

/// What the player gets for a payment, by ids.
struct PurchaseSaveModel {
    /// Whose next level it completes: there is one purchase for each at a time.
    std::string cardId;
    OrderedMap<int> cardFragments;
    OrderedMap<int> resources;

    void Describe(Fields& fields)
    {
        fields("cardId", cardId)("cardFragments", cardFragments)("resources", resources);
    }
};

/// Something given or taken of a premium currency, as long as the server has not answered.
struct PremiumChangeSaveModel {
    /// Drawn, never counted: the server counts each number once, whatever save it comes from.
    std::string number;
    std::string currencyType;
    /// Below 0 when it is spent.
    int amount = 0;
    /// Follows with the answer. Without one, the player has got already what it was for.
    std::optional<PurchaseSaveModel> purchase;

    void Describe(Fields& fields)
    {
        fields("number", number)("currencyType", currencyType)("amount", amount)("purchase", purchase);
    }
};

/// The money's part of a level's save. The server keeps the premium currencies.
struct CurrenciesSystemPersistentData {
    std::vector<CurrencySaveModel> models;
    /// In the order in which the server must hear of them.
    std::vector<PremiumChangeSaveModel> premiumChanges;

    void Describe(Fields& fields) { fields("models", models)("premiumChanges", premiumChanges); }
};

} // namespace Velmora::Currencies
