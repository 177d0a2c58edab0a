#pragma once

#include "server/calls/CallBase.h"

namespace Velmora::Currencies {

/// Has the server add to a premium currency.
class CallAddPremium : public Server::CallBase {
public:
    CallAddPremium()
        : CallBase("/User/AddPremium", Server::Session::First,
                   Server::Changes::Player | Server::Changes::DynamicData)
    {}

    Server::Parameter<std::string> currency{this, "currency"};
    Server::Parameter<std::int32_t> amount{this, "amount"};
};

/// Has the server take from a premium currency.
class CallUsePremiumName : public Server::CallBase {
public:
    static constexpr int ERROR_NOT_ENOUGH_RESOURCES = 20000;
    static constexpr int NOT_A_PREMIUM_RESOURCE = 20001;

    CallUsePremiumName() : CallBase("/User/UsePremiumName", Server::Session::First, Server::Changes::Player)
    {}

    Server::Parameter<std::string> currency{this, "currency"};
    Server::Parameter<std::int32_t> amount{this, "amount", Server::Sent::AsText};
};

} // namespace Velmora::Currencies
