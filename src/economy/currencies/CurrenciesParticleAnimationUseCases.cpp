/*
 * Grants currencies and lets their icons fly to a counter. AddCurrency leaves the booking to the
 * currencies system and starts the flight only when that succeeds. While icons fly, the value
 * cache holds their amount, and GetCurrencyAmount subtracts it, so that a counter rises as they
 * land.
 */
#include "economy/currencies/CurrenciesParticleAnimationUseCases.h"

#include <cmath>

#include "economy/currencies/CurrenciesPorts.h"
#include "economy/flyingicons/ParticleAnimationsPorts.h"
#include "engine/base/Container.h"
#include "ui/shell/ShellPorts.h"

namespace Velmora::Currencies {

void CurrenciesParticleAnimationUseCases::Inject(Container& container)
{
    container.Fill(_currenciesSystem, _particleAnimationsSystem, _valueCacheSystem);
}

void CurrenciesParticleAnimationUseCases::AddCurrency(const std::string& currencyType, double amount,
                                                      const Transaction& transaction,
                                                      const CurrencyFeedback& feedback,
                                                      Callback<void()> onSuccess, Callback<void()> onError)
{
    // Capturing by reference works only because Add calls one of its callbacks before it returns;
    // kept for later, it would refer to dead arguments.
    const Callback<void()> onGranted([&] {
        ShowCurrencyAnimation(currencyType, amount, feedback);
        onSuccess();
    });
    _currenciesSystem->Add(currencyType, amount, transaction, onGranted, onError);
}

void CurrenciesParticleAnimationUseCases::ShowCurrencyAnimation(const std::string& currencyType,
                                                                double amount,
                                                                const CurrencyFeedback& feedback)
{
    // Cut like the booking itself: of 2.7 gems 2 are granted, so 2 must fly and be held in the
    // cache.
    const double granted = _currenciesSystem->IsPremium(currencyType) ? std::trunc(amount) : amount;
    ParticleAnimations::ParticleAnimationCreateInfo flight{.Id = currencyType,
                                                           .Amount = granted,
                                                           .Source = feedback.source,
                                                           .Target = feedback.target,
                                                           .ShowsAmount = feedback.showsAmount,
                                                           .ShouldFollowSource = true};
    // These callbacks run during the flight, so they hold copies of the currency and the amount.
    if (feedback.withCache) {
        flight.OnAnimationStarted = {this, [=, this] { _valueCacheSystem->AddValue(currencyType, granted); }};
        flight.OnAnimationFragmentsReachesTarget = {
            this, [=, this](double share) { _valueCacheSystem->ReleaseValue(currencyType, share); }};
    }
    _particleAnimationsSystem->ShowCurrencyReward(flight);
}

double CurrenciesParticleAnimationUseCases::GetCurrencyAmount(const std::string& currencyType,
                                                              bool withCache) const
{
    // With 130 in the account and 30 still in the cache, a counter gets 100.
    const double flying = withCache ? _valueCacheSystem->GetValue(currencyType) : 0;
    return _currenciesSystem->GetAmount(currencyType) - flying;
}

} // namespace Velmora::Currencies
