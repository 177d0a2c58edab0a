#pragma once

#include <exception>
#include <string>

#include "kernel/messaging/IMessageBus.h"
#include "server/calls/CallBase.h"
#include "server/settings/ErrorCodes.h"

namespace Velmora::Server {

/// A call succeeded; its handler has yet to run.
struct OnCallBaseOk : IMessageBusEvent {
    explicit OnCallBaseOk(CallBase& call) : CallObject(call) {}
    CallBase& CallObject;
};

/// The server refused a call because the account is in use on another device.
struct OnCallAnotherDeviceError : IMessageBusEvent {
    explicit OnCallAnotherDeviceError(CallBase& call) : CallObject(call) {}
    CallBase& CallObject;
};

/// A call was sent, which a lost one is several times.
struct CallStartedEvent : IMessageBusEvent {
    explicit CallStartedEvent(CallBase& call) : Call(call) {}
    CallBase& Call;
};

struct CallSuccessEvent : IMessageBusEvent {
    CallSuccessEvent(CallBase& call, std::string reply) : Call(call), Reply(std::move(reply)) {}
    CallBase& Call;
    std::string Reply;
};

/// The server refused the call, or could not be reached.
struct CallServerErrorEvent : IMessageBusEvent {
    CallServerErrorEvent(CallBase& call, int errorCode, std::string reply)
        : Call(call), ErrorId(std::to_string(errorCode)), ErrorCode(errorCode), Reply(std::move(reply))
    {}
    CallBase& Call;
    std::string ErrorId;
    int ErrorCode;
    std::string Reply;
};

/// The game could not understand the reply, or failed over it.
struct CallClientErrorEvent : IMessageBusEvent {
    CallClientErrorEvent(CallBase& call, const std::exception& exception, std::string reply)
        : Exception(exception), Call(call), Reply(std::move(reply))
    {}
    const std::exception& Exception;
    CallBase& Call;
    std::string Reply;
};

/// Something between game and server answered with a page of its own.
struct CallProxyErrorEvent : IMessageBusEvent {
    explicit CallProxyErrorEvent(CallBase& call) : Call(call) {}
    CallBase& Call;
    std::string ErrorId = "PROXY_ERROR";
    int ErrorCode = ErrorCodes::ConnectionError;
    std::string Reply = "Your ISP or proxy is blocking the connection to the game servers.";
};

} // namespace Velmora::Server
