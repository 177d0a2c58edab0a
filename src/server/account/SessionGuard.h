#pragma once

#include <string>

#include "engine/Container.h"

namespace Velmora {
class IMessageBusGlobalSubscriber;
}

namespace Velmora::Server {

class CoreServerSettings;
struct OnCallAnotherDeviceError;

/// Has the player told, once a session, that another device has taken the account over. No restart: two
/// devices would throw each other out without end.
class SessionGuard : public IInitializable, public IDisposable {
public:
    void Inject(Container& container);
    void Initialize() override;
    void Dispose() override;

private:
    void OnAnotherDevice(const OnCallAnotherDeviceError& event);

    IMessageBusGlobalSubscriber* _messageBus = nullptr;
    CoreServerSettings* _settings = nullptr;
    std::string _lostSession;
};

} // namespace Velmora::Server
