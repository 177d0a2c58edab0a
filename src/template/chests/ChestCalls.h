/*
 * Declares the requests that start and finish the opening of chests. Starting one brings no
 * prizes, so that call rests on the plain call base, while the calls that open a chest share an id
 * and a time and inherit the reading and crediting of prizes from CallWithPrizes.
 */
#pragma once

#include "template/gacha/PrizeCalls.h"

namespace Velmora::Server::Chests {

class CallStartOpen : public CallBase {
public:
    CallStartOpen()
        : CallBase("/ChestsService/StartOpen", Session::First,
                   Changes::Player | Changes::DynamicData | Changes::GameData)
    {}
    Parameter<std::string> Id{this, "id"};
    Parameter<std::int32_t> Time{this, "time", Sent::AsText};
};

/// Base of the calls that open a chest.
class CallChestsBase : public CallWithPrizes {
public:
    Parameter<std::string> Id{this, "id"};
    Parameter<std::int32_t> Time{this, "time", Sent::AsText};

protected:
    using CallWithPrizes::CallWithPrizes;
};

class CallOpenInstantly : public CallChestsBase {
public:
    CallOpenInstantly() : CallChestsBase("/ChestsService/OpenInstantly") {}
};

class CallFinishOpen : public CallChestsBase {
public:
    CallFinishOpen() : CallChestsBase("/ChestsService/FinishOpen") {}
};

class CallFinishOpenInstantly : public CallChestsBase {
public:
    CallFinishOpenInstantly() : CallChestsBase("/ChestsService/FinishOpenInstantly") {}
};

// Differs from the other opening calls only in its service: free chests are finished through a
// path of their own.
class CallFinishOpenFree : public CallChestsBase {
public:
    CallFinishOpenFree() : CallChestsBase("/FreeChestsService/FinishOpen") {}
};

} // namespace Velmora::Server::Chests
