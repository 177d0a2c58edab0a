#pragma once

#include <string>
#include <vector>

#include "engine/files/Reactive.h"
#include "server/calls/CallHandler.h"

namespace Velmora::GameData {
struct Message;
}

namespace Velmora::Server::InBox {

/// The messages to the player. The handlers get the finished call, such as `CallInBoxClaim&`.
struct IInBoxSystem {
    virtual ~IInBoxSystem() = default;
    virtual void Refresh(CallHandler onOk = {}, CallHandler onFail = {}) = 0;
    virtual void Delete(const std::string& messageId, CallHandler onOk = {}, CallHandler onFail = {}) = 0;
    /// Takes what the message brings; the message goes.
    virtual void Claim(const std::string& messageId, CallHandler onOk = {}, CallHandler onFail = {}) = 0;
    /// Does nothing: `InBoxModel::SubscribeToClaimed` tells of the number.
    virtual void SubscribeToMessageCount(Reactive<int>::Subscriber handler) = 0;
    virtual std::vector<std::string> GetMessagesIds() const = 0;
    virtual int GetMessageCount() const = 0;
    /// None, and an error, for an id that no message has.
    virtual const GameData::Message* GetMessage(const std::string& messageId) const = 0;
};

} // namespace Velmora::Server::InBox
