#pragma once

#include "server/calls/CallBase.h"

namespace Velmora::Server {

/// Has the server repeat a text: shows whether it can be reached.
class CallEcho : public CallBase {
public:
    CallEcho() : CallBase("echo") {}

    Parameter<std::string> voice{this, "voice", Sent::Once};

    std::string message;

private:
    void DescribeReply(Fields& reply) override { reply("message", message); }
};

} // namespace Velmora::Server
