#pragma once

#include "engine/Clock.h"
#include "engine/Container.h"
#include "server/clock/ServerClockPorts.h"

namespace Velmora {

/// The device's time, as long as no server has told its own.
class PendingServerClock : public Server::ITimeProvider {
public:
    void Inject(Container& container) { container.Fill(_clock); }
    std::int32_t Time() const override { return _clock->UtcSeconds(); }

private:
    Clock* _clock = nullptr;
};

} // namespace Velmora
