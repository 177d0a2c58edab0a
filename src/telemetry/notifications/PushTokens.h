#pragma once

#include <string>

#include "engine/base/Tracked.h"

namespace Velmora {
class Container;
class Device;
class GameSettings;
class IMessageBusGlobalSubscriber;
class StoredSettings;
namespace Server {
class CallFactory;
struct EventRequestToken;
struct LoginOkEvent;
} // namespace Server
} // namespace Velmora

namespace Velmora::Notifications {

struct IPushMessagingService;
struct PushMessage;

/// Tells the game's server, once for each version of the game, where messages reach this device.
class PushTokens : public Tracked {
public:
    /// The tag stands before each of its lines in the log.
    explicit PushTokens(std::string tag, bool tellsItsStart = false)
        : _tag(std::move(tag)), _tellsItsStart(tellsItsStart)
    {}
    void Inject(Container& container);

    /// Waits for the login, since the server wants to know whose device it is.
    void Subscribe();
    void Dispose();

private:
    void OnLogin(const Server::LoginOkEvent&) { Attach(); }
    void OnRequested(const Server::EventRequestToken&) { Attach(); }
    void Attach();
    void OnToken(const std::string& token);
    void OnMessage(const PushMessage& message);
    void Send(const std::string& token);

    std::string _tag;
    bool _tellsItsStart;
    bool _initialized = false;
    IPushMessagingService* _service = nullptr;
    Server::CallFactory* _callFactory = nullptr;
    Device* _device = nullptr;
    GameSettings* _gameSettings = nullptr;
    IMessageBusGlobalSubscriber* _messageBus = nullptr;
    StoredSettings* _storedSettings = nullptr;
};

} // namespace Velmora::Notifications
