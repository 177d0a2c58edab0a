#include "economy/currencies/CurrenciesServices.h"

#include "economy/currencies/CurrenciesParticleAnimationUseCases.h"
#include "economy/currencies/CurrenciesSystem.h"
#include "economy/currencies/CurrencyRepository.h"
#include "economy/currencies/PremiumAccounts.h"
#include "economy/currencies/PremiumCalls.h"
#include "engine/base/Container.h"
#include "server/calls/CallFactory.h"
#include "telemetry/gameevents/BiGameEventPorts.h"
#include "ui/shell/HeaderWidget.h"
#include "ui/shell/OstUISystem.h"

namespace Velmora::Currencies {

void CurrenciesEventListener::Inject(Container& container)
{
    container.Fill(_gameEvents, _uiSystem);
}

void CurrenciesEventListener::OnAmountAdded(double, double total, const std::string& currencyType,
                                            const std::string& context)
{
    _uiSystem->Header().RefreshCurrency(currencyType);
    _gameEvents->EnqueueResourceEvent(GameEvents::eResourceEventType::EARN, total, currencyType, context);
}

void CurrenciesEventListener::OnAmountSpent(double, double total, const std::string& currencyType,
                                            const std::string& context)
{
    _uiSystem->Header().RefreshCurrency(currencyType);
    _gameEvents->EnqueueResourceEvent(GameEvents::eResourceEventType::SINK, total, currencyType, context);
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
