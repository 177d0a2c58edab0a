/*
 * Keeps a single count of gems in memory and answers through the callbacks before the call
 * returns. The strings are ignored, so every name shares the count.
 */
#pragma once

#include "economy/currencies/CurrenciesPorts.h"

namespace Velmora {

/// Lets the player have gems without a server.
class PendingPremiumAccounts : public Currencies::IPremiumAccounts {
public:
    int GetAmount(const std::string&) const override { return _gems; }
    void Add(const std::string&, int amount, const std::string&, Callback<void()> onSuccess,
             Callback<void()>) override
    {
        _gems += amount;
        onSuccess();
    }
    void Spend(const std::string&, int amount, const std::string&, Callback<void()> onSuccess,
               Callback<void()> onError) override
    {
        // Spending all is allowed: of 50 gems, 50 leave 0, while 51 take nothing and fail.
        if (amount > _gems) {
            onError();
            return;
        }
        _gems -= amount;
        onSuccess();
    }

private:
    int _gems = 50;
};

} // namespace Velmora
