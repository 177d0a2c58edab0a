#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"

namespace Velmora::Currencies {

struct CurrenciesSystemPersistentData;
struct CurrencySaveModel;
struct PremiumChangeSaveModel;
struct PurchaseSaveModel;

/// One kind of money, as the tables define it.
struct CurrencyStaticModel {
    /// "money", "blueprints", "gems".
    std::string Id;
    int InitialAmount = 0;
    /// The server keeps the account of a premium currency.
    bool IsPremium = false;
};

/// What an amount comes from or goes into, as reports tell it.
struct Transaction {
    std::string itemType;
    std::string itemId;
    /// Such as "GENERATOR_LEVEL_UP".
    std::string context;
};

// ---- what the currencies offer

/// Holds all the player's money. Amounts of premium currencies are whole: fractions are cut off.
struct ICurrenciesSystem {
    virtual ~ICurrenciesSystem() = default;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    /// The ids of all currencies, in the order of their table.
    virtual std::vector<std::string> CurrencyTypes() const = 0;
    virtual bool IsPremium(const std::string& currency) const = 0;
    virtual bool HasEnough(const std::string& currency, double amount) const = 0;
    /// 0 for an unknown currency.
    virtual double GetAmount(const std::string& currency) const = 0;
    /// Exactly one of the callbacks is called, within this call.
    virtual void Add(const std::string& currency, double amount, const Transaction& transaction,
                     Callback<void()> onSuccess = {}, Callback<void()> onError = {}) = 0;
    /// Spends all or nothing; answers like `Add`.
    virtual void Spend(const std::string& currency, double amount, const Transaction& transaction,
                       Callback<void()> onSuccess = {}, Callback<void()> onError = {}) = 0;
    /// Back to what a new player has; not for premium currencies.
    virtual void ResetToInitial(const std::string& currency) = 0;

    // ---- books are kept of all but premium currencies

    /// What the player has, what was announced, and what ever came. Zeros for one without books.
    virtual CurrencySaveModel GetAmounts(const std::string& currency) const = 0;
    virtual void SetAmountPending(const std::string& currency, double amount) = 0;
    /// Listeners hear of the whole amount as added, for that reason.
    virtual void SetAmount(const std::string& currency, double amount, const std::string& tag) = 0;
    /// To nothing. What ever came stays in the books.
    virtual void ResetCurrency(const std::string& currency) = 0;

    virtual CurrenciesSystemPersistentData GeneratePersistentData() const = 0;
    virtual void LoadPersistentData(const CurrenciesSystemPersistentData& data) = 0;
};

// ---- what the currencies need

struct ICurrencyRepository {
    virtual ~ICurrencyRepository() = default;
    virtual std::vector<CurrencyStaticModel> GetCurrenciesStaticModel() = 0;
};

/// Hears of every amount that has come or gone.
struct ICurrencyEventListener {
    virtual ~ICurrencyEventListener() = default;
    virtual void OnAmountAdded(double delta, double total, const std::string& currencyType,
                               const std::string& context) = 0;
    virtual void OnAmountSpent(double delta, double total, const std::string& currencyType,
                               const std::string& context) = 0;
};

/// Hands over what was paid.
struct IPurchasesDelivery {
    virtual ~IPurchasesDelivery() = default;
    /// Not while the tables lack something of it: then it is better paid later.
    virtual bool CanDeliver(const PurchaseSaveModel& purchase) const = 0;
    virtual void Deliver(const PurchaseSaveModel& purchase) = 0;
};

/// The player's accounts on the server, and the one way to change them. Nobody waits for the server: what is
/// noted here counts, stands in the save, and is told to the server until it has answered.
struct IPremiumAccounts {
    virtual ~IPremiumAccounts() = default;
    virtual int GetAmount(const std::string& currency) const = 0;
    /// Below 0 it is spent; false when a purchase needs it. The server hears of it after the next save, which
    /// also holds what it was for.
    virtual bool Change(const std::string& currency, int amount) = 0;
    /// Here the server comes first: nothing is spent or handed over before it has answered, if need be after
    /// the next start. Who asks again meanwhile waits for the same payment. `onAnswer` hears whether it was
    /// paid now.
    virtual void Purchase(const std::string& currency, int price, const PurchaseSaveModel& purchase,
                          const Callback<void(bool)>& onAnswer) = 0;
    /// Answers once the server has counted all that is noted, or can't be told now: what it sells itself it
    /// sells only for what it knows of.
    virtual void Settle(const Callback<void()>& onSettled) = 0;
    /// Who asks saves them.
    virtual std::vector<PremiumChangeSaveModel> GeneratePersistentData() = 0;
    virtual void LoadPersistentData(const std::vector<PremiumChangeSaveModel>& changes) = 0;
};

} // namespace Velmora::Currencies
