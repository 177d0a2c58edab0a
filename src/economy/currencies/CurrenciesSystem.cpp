/*
 * Keeps an entry for each currency of the repository and answers what the player has, gets and
 * spends. Plain currencies are counted in the entry's own model, while premium ones are passed on
 * to the premium accounts, which deal in whole numbers. Initialize must run before
 * LoadPersistentData, since loading fills only entries that exist. A successful Add or Spend
 * changes the amount, then tells the listener, then the caller, so that both find the new amount.
 */
#include "economy/currencies/CurrenciesSystem.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "kernel/enums/Enums.h"

namespace Velmora::Currencies {
namespace {

/// Premium amounts are whole numbers.
int Whole(double amount)
{
    // The limits are symmetric so that a result can be negated without overflow. The cast cuts
    // towards zero: 2.9 becomes 2, and -2.9 becomes -2.
    constexpr double most = std::numeric_limits<int>::max();
    return static_cast<int>(std::clamp(amount, -most, most));
}

} // namespace

void CurrenciesSystem::Inject(Container& container)
{
    container.Fill(_repository, _listener, _premiumAccounts);
}

void CurrenciesSystem::Initialize()
{
    _currencies.clear();
    for (const CurrencyStaticModel& staticModel : _repository->GetCurrenciesStaticModel()) {
        // Only the id and the amount are given; what was accumulated starts at 0, even if the
        // initial amount is higher.
        _currencies[staticModel.Id] = {staticModel,
                                       {staticModel.Id, static_cast<double>(staticModel.InitialAmount)}};
    }
}

std::vector<std::string> CurrenciesSystem::CurrencyTypes() const
{
    std::vector<std::string> types;
    for (const auto& [type, currency] : _currencies) {
        types.push_back(type);
    }
    return types;
}

bool CurrenciesSystem::IsPremium(const std::string& currency) const
{
    const Currency* found = Find(currency);
    return found && found->staticModel.IsPremium;
}

bool CurrenciesSystem::HasEnough(const std::string& currency, double amount) const
{
    if (!Find(currency) || std::isnan(amount)) {
        return false;
    }
    // Cut in the same way as in Spend, so that both agree: 30 gems are enough for a price of 30.9.
    return (IsPremium(currency) ? Whole(amount) : amount) <= GetAmount(currency);
}

double CurrenciesSystem::GetAmount(const std::string& currency) const
{
    const Currency* found = Find(currency);
    if (!found) {
        return 0;
    }
    // The model of a premium currency is not read here; its amount comes from the accounts.
    return found->staticModel.IsPremium ? _premiumAccounts->GetAmount(currency) : found->model.amount;
}

void CurrenciesSystem::Add(const std::string& currency, double amount, const Transaction& transaction,
                           Callback<void()> onSuccess, Callback<void()> onError)
{
    Currency* found = Need(currency);
    // A single infinite amount or NaN would spoil the sums for good, as no later addition brings
    // them back.
    if (!found || !std::isfinite(amount)) {
        onError();
        return;
    }
    if (found->staticModel.IsPremium) {
        // The listener is to hear what was really counted: of 2.9 gems, 2.
        amount = Whole(amount);
        _premiumAccounts->Change(currency, Whole(amount));
    } else {
        // All three rise together, but Spend lowers only the first, so the other two tell what
        // came and not what is left.
        found->model.amount += amount;
        found->model.accumulatedAmount += amount;
        found->model.lifetimeAmount += amount;
    }
    _listener->OnAmountAdded(amount, GetAmount(currency), currency, transaction.context);
    onSuccess();
}

void CurrenciesSystem::Spend(const std::string& currency, double amount, const Transaction& transaction,
                             Callback<void()> onSuccess, Callback<void()> onError)
{
    Currency* found = Need(currency);
    // Written so that an amount that is no number is refused, too.
    const bool isAmount = amount >= 0;
    // The sign was tested before this cut: -0.5 would turn into 0 here and pass for a valid
    // amount.
    if (found && found->staticModel.IsPremium) {
        amount = Whole(amount);
    }
    if (!found || !isAmount || amount > GetAmount(currency)) {
        onError();
        return;
    }
    if (!found->staticModel.IsPremium) {
        found->model.amount -= amount;
    } else if (!_premiumAccounts->Change(currency, -Whole(amount))) {
        // GetAmount doesn't subtract open purchases, but Change does: with 70 shown and 50 of them
        // bound, spending 30 gets past the check above and is refused here.
        onError();
        return;
    }
    _listener->OnAmountSpent(amount, GetAmount(currency), currency, transaction.context);
    onSuccess();
}

void CurrenciesSystem::ResetToInitial(const std::string& currency)
{
    if (Currency* found = Need(currency)) {
        // The accumulated amounts stay as they are.
        found->model.amount = found->staticModel.InitialAmount;
    }
}

CurrenciesSystemPersistentData CurrenciesSystem::GeneratePersistentData() const
{
    CurrenciesSystemPersistentData data;
    for (const auto& [type, currency] : _currencies) {
        // Premium amounts belong to the server; the save takes only their unconfirmed changes,
        // below.
        if (!currency.staticModel.IsPremium) {
            data.models.push_back(currency.model);
        }
    }
    // This also marks the changes as saved, after which they may be sent, so the data must not be
    // generated just to look at it.
    data.premiumChanges = _premiumAccounts->GeneratePersistentData();
    return data;
}

void CurrenciesSystem::LoadPersistentData(const CurrenciesSystemPersistentData& data)
{
    _premiumAccounts->LoadPersistentData(data.premiumChanges);
    for (const CurrencySaveModel& saved : data.models) {
        auto found = _currencies.find(saved.currencyType);
        if (found == _currencies.end()) {
            // A currency that the tables no longer have is passed over, and so it is absent from
            // the next save.
            continue;
        }
        // The entry then keeps what Initialize gave it.
        if (!std::isfinite(saved.amount) || saved.amount < 0) {
            Log::Warning("The save holds {} {}, which makes no sense: it begins anew.", saved.amount,
                         saved.currencyType);
        } else if (!found->second.staticModel.IsPremium) {
            found.value().model = saved;
            // Rounded up in the player's favour: 2.3 become 3. The accumulated amounts stay
            // unrounded.
            if (ToResource(saved.currencyType) == eResource::BLUEPRINTS) {
                found.value().model.amount = std::ceil(saved.amount); // old saves hold parts of them
            }
        }
    }
}

// For questions, where an unknown currency is a normal case; Need is for changes, where it is
// logged as an error.
const CurrenciesSystem::Currency* CurrenciesSystem::Find(const std::string& currency) const
{
    const auto found = _currencies.find(currency);
    return found == _currencies.end() ? nullptr : &found->second;
}

CurrenciesSystem::Currency* CurrenciesSystem::Need(const std::string& currency)
{
    auto found = _currencies.find(currency);
    if (found == _currencies.end()) {
        Log::Error("#CURRENCIES# Cannot find currency controller with id {}", currency);
        return nullptr;
    }
    return &found.value();
}

} // namespace Velmora::Currencies
