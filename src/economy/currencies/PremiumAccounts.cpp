#include "economy/currencies/PremiumAccounts.h"

#include "data/player/GameDynamicModel.h"
#include "economy/currencies/PremiumCalls.h"
#include "engine/base/Container.h"
#include "server/calls/CallFactory.h"
#include "server/profile/UserModel.h"

namespace Velmora::Currencies {
namespace {

template <class Call>
void Change(const Server::CallFactory& callFactory, const std::string& currency, int amount,
            Callback<void()> onSuccess, Callback<void()> onError)
{
    const auto call = callFactory.Create<Call>();
    call->currency = currency;
    call->amount = amount;
    call->Call([onSuccess](Call&) { onSuccess(); }, [onError](Call&) { onError(); });
}

} // namespace

void PremiumAccounts::Inject(Container& container)
{
    container.Fill(_callFactory, _player);
}

int PremiumAccounts::GetAmount(const std::string& currency) const
{
    const auto held = _player->resources.find(currency);
    return held == _player->resources.end() ? 0 : held->second.Get();
}

void PremiumAccounts::Add(const std::string& currency, int amount, const std::string&,
                          Callback<void()> onSuccess, Callback<void()> onError)
{
    Change<CallAddPremium>(*_callFactory, currency, amount, std::move(onSuccess), std::move(onError));
}

void PremiumAccounts::Spend(const std::string& currency, int amount, const std::string&,
                            Callback<void()> onSuccess, Callback<void()> onError)
{
    Change<CallUsePremiumName>(*_callFactory, currency, amount, std::move(onSuccess), std::move(onError));
}

} // namespace Velmora::Currencies
