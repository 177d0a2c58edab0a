#pragma once

namespace Velmora {
class Clock;
class Container;
class GameSettings;
class IMessageBusGlobalSubscriber;
class KernelSettings;
namespace Analytics {
struct IAnalyticsProvider;
}
namespace GameData {
class GameDynamicModel;
class OstGameStaticModel;
} // namespace GameData
namespace GameEvents {
struct IBiGameEventSystem;
}
} // namespace Velmora

namespace Velmora::Server {

class CoreServerSettings;
struct IServerCallEventsListener;
struct IWebCallEngine;
class ServerTimeController;
class UserModel;

/// What all calls need and what their replies fill. One for the whole process, so that each reply reaches the
/// one profile that the game shows.
struct CallServices {
    void Inject(Container& container);

    IWebCallEngine* engine = nullptr;
    CoreServerSettings* settings = nullptr;
    ServerTimeController* time = nullptr;
    UserModel* player = nullptr;
    GameData::GameDynamicModel* dynamicData = nullptr;
    GameData::OstGameStaticModel* gameData = nullptr;
    Clock* clock = nullptr;
    GameSettings* gameSettings = nullptr;
    KernelSettings* kernelSettings = nullptr;
    IMessageBusGlobalSubscriber* messageBus = nullptr;
    Analytics::IAnalyticsProvider* analytics = nullptr;
    /// None while the game keeps no such records.
    GameEvents::IBiGameEventSystem* biGameEvents = nullptr;
    /// None unless somebody wants to watch the calls.
    IServerCallEventsListener* listener = nullptr;
    /// Calls so far: no two calls carry the same "ts".
    int callCounter = 0;
};

} // namespace Velmora::Server
