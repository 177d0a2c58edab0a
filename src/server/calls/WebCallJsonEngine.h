#pragma once

#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "engine/web/Web.h"
#include "server/calls/WebCallPorts.h"

namespace Velmora {
class IMessageBusGlobalSubscriber;
namespace GameEvents {
struct IBiGameEventSystem;
}
} // namespace Velmora

namespace Velmora::Server {

class CoreServerSettings;
struct ISecuritySigner;
struct IWebCallScheduler;

/// Carries the calls to the server: signed, one at a time in the order of their priority, and again when the
/// line breaks. Whatever comes back, each call ends in one of its handlers and the next one goes out.
class WebCallJsonEngine : public Component, public IWebCallEngine {
public:
    void Inject(Container& container) override;
    void OnFirstUpdate() override { InitEngine(); }

    void InitEngine();
    void AddNewCall(std::shared_ptr<CallBase> newCall) override;
    void Stop() override;
    bool IsLazy() const override;

private:
    void Dispatch(std::shared_ptr<CallBase> call);
    Routine SendQueued();
    Routine Send(std::shared_ptr<CallBase> call);
    WebForm FormOf(const CallBase& call) const;
    void OnLost(const std::shared_ptr<CallBase>& call, const std::string& answer);
    void OnAnswered(CallBase& call, std::string reply);
    void OnUnreadable(CallBase& call, const std::exception& error, const std::string& reply);
    /// Ends a call that the engine gives up. Its failure handler may throw without holding up the others.
    void Fail(CallBase& call);

    IWebCallScheduler* _scheduler = nullptr;
    ISecuritySigner* signer = nullptr;
    CoreServerSettings* settings = nullptr;
    IMessageBusGlobalSubscriber* _messageBus = nullptr;
    Web* _web = nullptr;
    GameEvents::IBiGameEventSystem* _biGameEvents = nullptr;
    RoutineHandle _sendLoop;
    bool _processingCall = false;
};

} // namespace Velmora::Server
