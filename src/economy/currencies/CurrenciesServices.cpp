#include "economy/currencies/CurrenciesServices.h"

#include "economy/currencies/CurrenciesParticleAnimationUseCases.h"
#include "economy/currencies/CurrenciesSystem.h"
#include "economy/currencies/CurrencyRepository.h"
#include "economy/currencies/PremiumAccounts.h"
#include "economy/currencies/PremiumCalls.h"
#include "engine/Container.h"
#include "server/calls/CallFactory.h"
#include "ui/shell/HeaderWidget.h"
#include "ui/shell/OstUISystem.h"

namespace Velmora::Currencies {

void CurrenciesEventListener::Inject(Container& container)
{
    container.Fill(_uiSystem);
}

void CurrenciesEventListener::OnAmountAdded(double, double, const std::string& currencyType,
                                            const std::string&)
{
    _uiSystem->Header().RefreshCurrency(currencyType);
}

void CurrenciesEventListener::OnAmountSpent(double, double, const std::string& currencyType,
                                            const std::string&)
{
    _uiSystem->Header().RefreshCurrency(currencyType);
}

void CurrenciesModuleInstaller::InstallBindings(Container& container)
{
    container.Single<CurrenciesSystem, ICurrenciesSystem>();
    container.Single<CurrencyRepository, ICurrencyRepository>();
    container.Single<CurrenciesEventListener, ICurrencyEventListener>();
    container.Single<PremiumAccounts, IPremiumAccounts>();
    container.SingleAtOnce<Server::CallCreators<CallAddPremium, CallUsePremiumName>>();
    container.Single<CurrenciesParticleAnimationUseCases>();
}

} // namespace Velmora::Currencies
