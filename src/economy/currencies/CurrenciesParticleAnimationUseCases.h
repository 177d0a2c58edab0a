#pragma once

#include <string>

#include "engine/base/Callback.h"

namespace Velmora {
class Container;
class SceneObject;
} // namespace Velmora
namespace Velmora::ParticleAnimations {
struct IParticleAnimationsSystem;
}
namespace Velmora::UI {
struct IValueCacheSystem;
}

namespace Velmora::Currencies {

struct ICurrenciesSystem;
struct Transaction;

/// How the player sees that an amount comes.
struct CurrencyFeedback {
    /// None: where its icons come from when nobody says so.
    const SceneObject* source = nullptr;
    /// None: its counter.
    const SceneObject* target = nullptr;
    /// Where no other number stands.
    bool showsAmount = false;
    /// `GetCurrencyAmount` can do without what still flies.
    bool withCache = true;
};

/// Grants what the player earns before his eyes.
class CurrenciesParticleAnimationUseCases : public Tracked {
public:
    void Inject(Container& container);
    /// Icons fly as soon as the amount is granted. Exactly one of the callbacks is called, within this call.
    void AddCurrency(const std::string& currencyType, double amount, const Transaction& transaction,
                     const CurrencyFeedback& feedback, Callback<void()> onSuccess = {},
                     Callback<void()> onError = {});
    /// For what was granted elsewhere.
    void ShowCurrencyAnimation(const std::string& currencyType, double amount,
                               const CurrencyFeedback& feedback);
    /// With the cache, what a counter may show by now.
    double GetCurrencyAmount(const std::string& currencyType, bool withCache) const;

private:
    ICurrenciesSystem* _currenciesSystem = nullptr;
    ParticleAnimations::IParticleAnimationsSystem* _particleAnimationsSystem = nullptr;
    UI::IValueCacheSystem* _valueCacheSystem = nullptr;
};

} // namespace Velmora::Currencies
