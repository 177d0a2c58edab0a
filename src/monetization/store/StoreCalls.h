#pragma once

#include "server/calls/CallBase.h"

namespace Velmora::Store {

/// Has the server count what the player has paid to the store.
class CallInApp : public Server::CallBase {
public:
    CallInApp()
        : CallBase("Buy/InApp", Server::Session::Last, Server::Changes::Player | Server::Changes::DynamicData)
    {}
    /// As the store has signed it.
    Server::Parameter<std::string> receipt{this, "receipt"};
    Server::Parameter<std::string> signature{this, "signature"};
    Server::Parameter<std::string> PurchaseContext{this, "purchaseContext"};
};

} // namespace Velmora::Store
