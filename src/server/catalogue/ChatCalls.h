/*
 * Declares two chat calls, both bound to a channel: one sends a message, the other reads the
 * channel's past messages into a list.
 */
#pragma once

#include <vector>

#include "server/calls/CallBase.h"

namespace Velmora::Server::Friends {

class CallAddMessage : public CallBase {
public:
    CallAddMessage() : CallBase("/ChatService/AddMessage", Session::First) {}
    Parameter<std::string> channel{this, "channel"};
    Parameter<std::string> message{this, "message"};
};

class CallGetHistory : public CallBase {
public:
    CallGetHistory() : CallBase("/ChatService/GetHistory", Session::First) {}
    Parameter<std::string> channel{this, "channel"};

    // Filled through DescribeReply, so it stays empty until an answer has been read.
    std::vector<std::string> chat_history;

private:
    void DescribeReply(Fields& reply) override { reply("chat_history", chat_history); }
};

} // namespace Velmora::Server::Friends
