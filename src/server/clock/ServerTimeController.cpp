/*
 * Carries the server's time on between the moments it is told, by adding the seconds that the
 * device's clock has run since then. Tick announces that time on the message bus.
 */
#include "server/clock/ServerTimeController.h"

#include <algorithm>
#include <limits>

#include "engine/base/Clock.h"
#include "kernel/utils/Dates.h"

namespace Velmora::Server {

void ServerTimeController::Inject(Container& container)
{
    container.Fill(_messageBus, _clock);
}

void ServerTimeController::Tick(float deltaTime)
{
    // After one frame of 3.5 seconds the next three frames publish one event each, leaving 0.5.
    if (_timeElapsed >= 1) {
        _timeElapsed -= 1; // this frame's own time is left out
        _messageBus->Notify(SecondElapsedEvent(Time()));
        return;
    }
    _timeElapsed += deltaTime;
}

void ServerTimeController::SetServerReferenceTime(std::int32_t time)
{
    _localTimeWhenReferenceSetted = _clock->UtcSeconds();
    _serverReferenceTime = time;
}

std::int32_t ServerTimeController::Time() const
{
    using Limits = std::numeric_limits<std::int32_t>;
    // Told 1000 when the device showed 400, it gives 1060 at 460. The 64-bit start keeps the sum
    // from overflowing before the clamp.
    const std::int64_t time =
        std::int64_t(_serverReferenceTime) + _clock->UtcSeconds() - _localTimeWhenReferenceSetted;
    return static_cast<std::int32_t>(std::clamp<std::int64_t>(time, Limits::min(), Limits::max()));
}

std::chrono::sys_seconds ServerTimeController::GetServerTime() const
{
    return ToDate(Time());
}

int ServerTimeController::GetHoursDifferenceWithServer() const
{
    // The cast cuts towards zero, so an offset of 5:30 gives 5 and -3:30 gives -3.
    return static_cast<int>(std::chrono::duration_cast<std::chrono::hours>(_clock->UtcOffset()).count());
}

} // namespace Velmora::Server
