#pragma once

#include <string>
#include <vector>

#include "engine/files/Fields.h"

namespace Velmora::Currencies {

struct CurrencySaveModel {
    std::string currencyType;
    double amount = 0;
    double amountPending = 0;
    /// All that was ever added.
    double accumulatedAmount = 0;
    double lifetimeAmount = 0;

    void Describe(Fields& fields)
    {
        fields("currencyType", currencyType)("amount", amount)("amountPending", amountPending);
        fields("accumulatedAmount", accumulatedAmount)("lifetimeAmount", lifetimeAmount);
    }
};

/// The money's part of a level's save. The server keeps the premium currencies.
struct CurrenciesSystemPersistentData {
    std::vector<CurrencySaveModel> models;

    void Describe(Fields& fields) { fields("models", models); }
};

} // namespace Velmora::Currencies
