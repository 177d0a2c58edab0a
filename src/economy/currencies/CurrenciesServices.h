#pragma once

#include "economy/currencies/CurrenciesPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::GameEvents {
struct IBiGameEvents;
}
namespace Velmora::UI {
class OstUISystem;
}

namespace Velmora::Currencies {

/// Keeps the counters of the header right, and the records of what players earn and spend.
class CurrenciesEventListener : public ICurrencyEventListener {
public:
    void Inject(Container& container);
    void OnAmountAdded(double delta, double total, const std::string& currencyType,
                       const std::string& context) override;
    void OnAmountSpent(double delta, double total, const std::string& currencyType,
                       const std::string& context) override;

private:
    GameEvents::IBiGameEvents* _gameEvents = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
};

/// Binds all of the currencies.
struct CurrenciesModuleInstaller {
    static void InstallBindings(Container& container);
};

} // namespace Velmora::Currencies
