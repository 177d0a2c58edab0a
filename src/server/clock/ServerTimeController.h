#pragma once

#include <chrono>

#include "engine/base/Container.h"
#include "kernel/messaging/IMessageBus.h"
#include "server/clock/ServerClockPorts.h"

namespace Velmora {
class Clock;
}

namespace Velmora::Server {

/// The server's clock: the time that it told at login, carried on by the device's clock.
class ServerTimeController : public ITimeProvider, public ITickable {
public:
    struct SecondElapsedEvent : IMessageBusEvent {
        explicit SecondElapsedEvent(std::int32_t time) : Time(time) {}
        std::int32_t Time;
    };

    void Inject(Container& container);
    /// Publishes about once a second, and one event a frame after a long one.
    void Tick(float deltaTime) override;

    std::int32_t ServerReferenceTime() const { return _serverReferenceTime; }
    void SetServerReferenceTime(std::int32_t time);
    /// The device's own time until the server has told one.
    std::int32_t Time() const override;
    std::int32_t GetServerTimestamp() const { return Time(); }
    std::chrono::sys_seconds GetServerTime() const;
    /// Whole hours between the device's place and UTC; nothing of the server's.
    int GetHoursDifferenceWithServer() const;

private:
    IMessageBusGlobalSubscriber* _messageBus = nullptr;
    Clock* _clock = nullptr;
    std::int32_t _serverReferenceTime = 0;
    std::int32_t _localTimeWhenReferenceSetted = 0;
    float _timeElapsed = 0;
};

} // namespace Velmora::Server
