/*
 * Declares two calls that spend or fill the player's resources; both mark only the player as
 * changed and read no fields of their own from the answer.
 */
#pragma once

#include "server/calls/CallBase.h"

namespace Velmora::Server::Purchases {

/// Turns premium currency into another resource.
class CallUserConvertResource : public CallBase {
public:
    CallUserConvertResource() : CallBase("User/ConvertResource", Session::Last, Changes::Player) {}
    Parameter<std::string> resource{this, "resource", Sent::Once};
    Parameter<std::int32_t> amount{this, "amount", Sent::Once};
};

// Says how much to fill as a percentage, not as an amount; its range isn't checked here.
class CallUserFillWarehouse : public CallBase {
public:
    CallUserFillWarehouse() : CallBase("User/FillWarehouse", Session::Last, Changes::Player) {}
    Parameter<std::string> resource{this, "resource", Sent::Once};
    Parameter<float> percentage{this, "percentage", Sent::Once};
};

} // namespace Velmora::Server::Purchases
