#include "economy/currencies/CurrenciesParticleAnimationUseCases.h"

#include <cmath>

#include "economy/currencies/CurrenciesPorts.h"
#include "economy/flyingicons/ParticleAnimationsPorts.h"
#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"

namespace Velmora::Currencies {

void CurrenciesParticleAnimationUseCases::Inject(Container& container)
{
    container.Fill(_currenciesSystem, _particleAnimationsSystem);
}

void CurrenciesParticleAnimationUseCases::AddCurrency(const std::string& currencyType, double amount,
                                                      const Transaction& transaction, SceneObject& source)
{
    const double granted = _currenciesSystem->IsPremium(currencyType) ? std::trunc(amount) : amount;
    const Callback<void()> onSuccess(
        [&] { _particleAnimationsSystem->ShowCurrencyReward(currencyType, granted, source); });
    _currenciesSystem->Add(currencyType, amount, transaction, onSuccess);
}

} // namespace Velmora::Currencies
