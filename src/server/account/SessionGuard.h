#pragma once

#include "engine/base/Container.h"

namespace Velmora {
class IMessageBusGlobalSubscriber;
}

namespace Velmora::Server {

struct OnCallAnotherDeviceError;

/// Has the player told, after each call that fails for it, that another device has taken the account over: a
/// start that ends so must not do it in silence. No restart: two devices would throw each other out without
/// end.
class SessionGuard : public IInitializable, public IDisposable {
public:
    void Inject(Container& container);
    void Initialize() override;
    void Dispose() override;

private:
    void OnAnotherDevice(const OnCallAnotherDeviceError& event);

    IMessageBusGlobalSubscriber* _messageBus = nullptr;
};

} // namespace Velmora::Server
