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

namespace Velmora::Currencies {

struct ICurrenciesSystem;
struct Transaction;

/// Grants what the player earns before his eyes.
class CurrenciesParticleAnimationUseCases {
public:
    void Inject(Container& container);
    /// Icons fly from the source as soon as the amount is granted.
    void AddCurrency(const std::string& currencyType, double amount, const Transaction& transaction,
                     SceneObject& source);

private:
    ICurrenciesSystem* _currenciesSystem = nullptr;
    ParticleAnimations::IParticleAnimationsSystem* _particleAnimationsSystem = nullptr;
};

} // namespace Velmora::Currencies
