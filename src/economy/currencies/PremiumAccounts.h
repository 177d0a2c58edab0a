#pragma once

#include "economy/currencies/CurrenciesPorts.h"

namespace Velmora {
class Container;
namespace Server {
class CallFactory;
class UserModel;
} // namespace Server
} // namespace Velmora

namespace Velmora::Currencies {

/// Premium currencies as the server keeps them: it adds and takes, and its replies change the player's
/// profile.
class PremiumAccounts : public IPremiumAccounts {
public:
    void Inject(Container& container);

    int GetAmount(const std::string& currency) const override;
    void Add(const std::string& currency, int amount, const std::string& context, Callback<void()> onSuccess,
             Callback<void()> onError) override;
    void Spend(const std::string& currency, int amount, const std::string& context,
               Callback<void()> onSuccess, Callback<void()> onError) override;

private:
    Server::CallFactory* _callFactory = nullptr;
    Server::UserModel* _player = nullptr;
};

} // namespace Velmora::Currencies
