#include "economy/currencies/CurrenciesParticleAnimationUseCases.h"

#include "economy/currencies/CurrenciesPorts.h"
#include "economy/flyingicons/ParticleAnimationsPorts.h"
#include "engine/Container.h"
#include "engine/SceneObject.h"

namespace Velmora::Currencies {

void CurrenciesParticleAnimationUseCases::Inject(Container& container)
{
    container.Fill(_currenciesSystem, _particleAnimationsSystem);
}

void CurrenciesParticleAnimationUseCases::AddCurrency(const std::string& currencyType, double amount,
                                                      const Transaction& transaction, SceneObject& source,
                                                      Callback<void()> onError)
{
    // The source may be gone when the server answers.
    const Callback<void()> onSuccess(&source, [this, currencyType, amount, &source] {
        _particleAnimationsSystem->ShowCurrencyReward(currencyType, amount, source);
    });
    _currenciesSystem->Add(currencyType, amount, transaction, onSuccess, std::move(onError));
}

} // namespace Velmora::Currencies
