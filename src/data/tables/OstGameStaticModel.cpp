#include "data/tables/OstGameStaticModel.h"

#include <fmt/format.h>

#include "engine/Container.h"
#include "engine/Log.h"
#include "telemetry/analytics/AnalyticsPorts.h"

namespace Velmora::GameData {

void OstGameStaticModel::Inject(Container& container)
{
    container.Fill(_analytics);
}

void OstGameStaticModel::Describe(Fields& fields)
{
    fields("crcList", crcList)("inApps", inApps)("inGames", inGames)("resources", resources)(
        "characters", characters)("leveling", leveling)("items", items)("buildings", buildings)(
        "inventories", inventories)("config", config)("spins", spins)("bundles", bundles)("arenas", arenas)(
        "questGroups", questGroups)("quests", quests)("chests", chests)("generators", generators)(
        "generatorsLevels", generatorsLevels)("obstacles", obstacles)("obstaclesRewards", obstaclesRewards)(
        "workers", workers)("wheelbarrows", wheelbarrows)("checkpoints", checkpoints)(
        "mysteryBoxes", mysteryBoxes)("mysteryBoxGroups", mysteryBoxGroups)("cards", cards)(
        "gachaChests", gachaChests)("timeTravels", timeTravels)("spinningWheelRewards", spinningWheelRewards)(
        "spinningWheelTables", spinningWheelTables)("offers", offers)("globals", globals)(
        "conversors", conversors)("endLevel", endLevel);
}

std::string OstGameStaticModel::GetCrc(const std::string& id) const
{
    const auto found = crcList.find(id);
    if (found == crcList.end()) {
        ReportMissing("Crc", id);
        return {};
    }
    return found->second;
}

std::string OstGameStaticModel::GetPremiumResourceId() const
{
    for (const auto& [id, resource] : resources) {
        if (resource->premium) {
            return id;
        }
    }
    return {};
}

void OstGameStaticModel::ReportMissing(const char* kind, const std::string& id) const
{
    const std::string message = fmt::format("Missing static of type {} with id {}", kind, id);
    if (_analytics) {
        using Analytics::ErrorEvent;
        _analytics->SendEvent(ErrorEvent("MISSING_STATIC", ErrorEvent::ESeverity::Critical, message));
    }
    Log::Error("{}", message);
}

} // namespace Velmora::GameData
