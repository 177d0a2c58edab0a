/*
 * Holds the player's currencies in one map, where each entry pairs the static description of a
 * currency with its saved amounts. The rest of the game asks and changes amounts by currency id
 * through ICurrenciesSystem. Currency definitions, premium accounts and a listener for events are
 * reached through pointers that start out null, so the object has to be wired up before it is
 * initialized or used.
 */
#pragma once

#include "economy/currencies/CurrenciesPersistence.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "engine/files/OrderedMap.h"

namespace Velmora {
class Container;
}

namespace Velmora::Currencies {

/// The player's purse. The accounts of premium currencies lie on the server.
class CurrenciesSystem : public ICurrenciesSystem, public Tracked {
public:
    void Inject(Container& container);

    void Initialize() override;
    // Empties the map, so a pointer to one of its entries must not be kept beyond this call. The
    // injected pointers stay as they are.
    void Dispose() override { _currencies.clear(); }
    std::vector<std::string> CurrencyTypes() const override;
    bool IsPremium(const std::string& currency) const override;
    bool HasEnough(const std::string& currency, double amount) const override;
    double GetAmount(const std::string& currency) const override;
    // The outcome is told through one of the two callbacks, as there is no return value to check.
    void Add(const std::string& currency, double amount, const Transaction& transaction,
             Callback<void()> onSuccess, Callback<void()> onError) override;
    void Spend(const std::string& currency, double amount, const Transaction& transaction,
               Callback<void()> onSuccess, Callback<void()> onError) override;
    void ResetToInitial(const std::string& currency) override;
    CurrencySaveModel GetAmounts(const std::string& currency) const override;
    void SetAmountPending(const std::string& currency, double amount) override;
    void SetAmount(const std::string& currency, double amount, const std::string& tag) override;
    void ResetCurrency(const std::string& currency) override;
    CurrenciesSystemPersistentData GeneratePersistentData() const override;
    void LoadPersistentData(const CurrenciesSystemPersistentData& data) override;

private:
    struct Currency {
        CurrencyStaticModel staticModel;
        CurrencySaveModel model;
    };

    const Currency* Find(const std::string& currency) const;
    /// For a deed that needs it: an unknown one is logged.
    Currency* Need(const std::string& currency);
    /// The same for one that is not premium.
    CurrencySaveModel* NeedBooks(const std::string& currency);

    OrderedMap<Currency> _currencies;
    ICurrencyRepository* _repository = nullptr;
    ICurrencyEventListener* _listener = nullptr;
    IPremiumAccounts* _premiumAccounts = nullptr;
};

} // namespace Velmora::Currencies
