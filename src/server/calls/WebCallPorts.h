#pragma once

#include <memory>

namespace Velmora::Server {

class CallBase;

/// Sends the calls to the game's server, one after another.
struct IWebCallEngine {
    virtual ~IWebCallEngine() = default;
    virtual void AddNewCall(std::shared_ptr<CallBase> newCall) = 0;
    /// Abandons every call, without an answer to anyone, and is then ready for new ones.
    virtual void Stop() = 0;
    /// No queued call is on its way and none waits.
    virtual bool IsLazy() const = 0;
};

/// Hears of each call twice: before it is sent, and before its handler runs.
struct IServerCallEventsListener {
    virtual ~IServerCallEventsListener() = default;
    virtual void OnServerCallStart(CallBase& call) = 0;
    virtual void OnServerCallFinished(CallBase& call, bool hasSucceed) = 0;
};

} // namespace Velmora::Server
