/*
 * Lets a room produce and adds what its workers contribute, within the room's storage. The two
 * public methods differ only in the controller method that they pass to ProduceWith, which does
 * all the rest.
 */
#include "template/rules/RoomOperations.h"

#include <algorithm>
#include <cmath>

#include "kernel/utils/Bounded.h"
#include "kernel/utils/Levels.h"
#include "template/rules/BuildingsController.h"

namespace Velmora::Rules {
namespace {

using Production = std::int32_t (BuildingsController::*)(const std::string& id);

std::int32_t ProduceWith(BuildingsController& controller, const std::string& buildingId,
                         const std::vector<Worker>& workers, Production produce)
{
    if (buildingId.empty()) {
        return 0;
    }
    GameData::BuildingDynamicModel* room = controller.GetData(buildingId);
    const GameData::BuildingStaticModel* definition =
        room ? controller.GetTemplate(room->templateId) : nullptr;
    if (!definition) {
        return -1;
    }
    // A room under construction yields 0, not an error. A negative level stops here too, before it
    // could serve as an index into resource_storage.
    if (room->bIsBuilding || room->level < 0) {
        return 0;
    }
    // Read before the controller runs, because the result is the whole change, the room's own
    // production and the workers' part together.
    const std::int32_t before = room->storedResources;
    const std::int32_t own = (controller.*produce)(buildingId);
    double share = 0;
    for (const Worker& worker : workers) {
        share += worker.production_boost_factor;
    }
    const std::int64_t sum = std::int64_t(room->storedResources) + Bounded(std::floor(share * own));
    // What is above the storage already stays.
    const std::int64_t cap = std::max(before, SafeGet(definition->resource_storage, room->level));
    // Say 90 were stored, the controller made it 100 and returned 10, and the shares add up to
    // 0.75. The workers bring 7.5, rounded down to 7, so the sum is 107. With a storage of 105 the
    // room keeps 105 and 15 is returned.
    room->storedResources = Bounded(std::min(cap, sum));
    return room->storedResources - before;
}

} // namespace

std::int32_t RoomOperations::ProduceResources(BuildingsController& controller, const std::string& buildingId,
                                              const std::vector<Worker>& workers)
{
    return ProduceWith(controller, buildingId, workers, &BuildingsController::ProduceResources);
}

std::int32_t RoomOperations::ProduceResourcesCombined(BuildingsController& controller,
                                                      const std::string& buildingId,
                                                      const std::vector<Worker>& workers)
{
    return ProduceWith(controller, buildingId, workers, &BuildingsController::ProduceCombinedResources);
}

} // namespace Velmora::Rules
