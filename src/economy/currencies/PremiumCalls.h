#pragma once

#include "server/calls/CallBase.h"

namespace Velmora::Currencies {

/// Has the server add to a premium currency.
class CallAddPremium : public Server::CallBase {
public:
    /// The result of a grant that may be asked for again later.
    static constexpr int TOO_MUCH_AN_HOUR = 20002;

    CallAddPremium()
        : CallBase("/User/AddPremium", Server::Session::First,
                   Server::Changes::Player | Server::Changes::DynamicData)
    {}

    Server::Parameter<std::string> currency{this, "currency"};
    Server::Parameter<std::int32_t> amount{this, "amount"};
    /// The server counts each number once.
    Server::Parameter<std::string> number{this, "number"};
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
    Server::Parameter<std::string> number{this, "number"};
};

} // namespace Velmora::Currencies
