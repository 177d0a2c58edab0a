#include "economy/away/TaskSimulateAway.h"

#include "economy/away/AwayPorts.h"
#include "engine/base/Container.h"

namespace Velmora::Away {

void TaskSimulateAway::Inject(Container& container)
{
    Task::Inject(container);
    container.Fill(_awayService);
}

void TaskSimulateAway::DoStart()
{
    // Unknown for a new player; negative when the device's clock was turned back.
    if (_awayService->CalculateTimeAway() > 0) {
        _awayService->SimulateGame();
    }
    Complete();
}

} // namespace Velmora::Away
