/*
 * Binds the tables to their names in the document and answers the lookups that need more than a
 * plain find. Describe passes each table to the reader, which fills it by key. GetCrc and the
 * header's lookup template both send a failed search to ReportMissing, which logs it and also
 * sends an analytics event once Inject has supplied the provider.
 */
#include "data/tables/OstGameStaticModel.h"

#include <fmt/format.h>

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "telemetry/analytics/AnalyticsPorts.h"

namespace Velmora::GameData {

void OstGameStaticModel::Inject(Container& container)
{
    container.Fill(_analytics);
}

// The strings are keys of the document, so renaming one cuts its table off from the data. A new
// table needs an entry here as well as a member.
void OstGameStaticModel::Describe(Fields& fields)
{
    // After a restart the server may announce another document: the rows of two must not mix.
    fields.Replaced("crcList", crcList).Replaced("inApps", inApps).Replaced("inGames", inGames);
    fields.Replaced("resources", resources).Replaced("characters", characters);
    fields.Replaced("leveling", leveling).Replaced("items", items).Replaced("buildings", buildings);
    fields.Replaced("inventories", inventories).Replaced("config", config).Replaced("spins", spins);
    fields.Replaced("bundles", bundles).Replaced("arenas", arenas).Replaced("questGroups", questGroups);
    fields.Replaced("seasons", seasons).Replaced("seasonRewards", seasonRewards);
    fields.Replaced("quests", quests).Replaced("chests", chests).Replaced("generators", generators);
    fields.Replaced("generatorsLevels", generatorsLevels).Replaced("obstacles", obstacles);
    fields.Replaced("obstaclesRewards", obstaclesRewards).Replaced("workers", workers);
    fields.Replaced("wheelbarrows", wheelbarrows).Replaced("checkpoints", checkpoints);
    fields.Replaced("mysteryBoxes", mysteryBoxes).Replaced("mysteryBoxGroups", mysteryBoxGroups);
    fields.Replaced("cards", cards).Replaced("gachaChests", gachaChests);
    fields.Replaced("timeTravels", timeTravels).Replaced("spinningWheelRewards", spinningWheelRewards);
    fields.Replaced("spinningWheelTables", spinningWheelTables).Replaced("offers", offers);
    fields.Replaced("globals", globals).Replaced("conversors", conversors).Replaced("endLevel", endLevel);
}

// A missing id and an entry with empty text look the same to the caller; only the missing one is
// reported.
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
    // "First" means first in the table's own order, and the map key is returned, not the row's id
    // field. Having no premium row is not reported.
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
    // Lookups work without a provider too; the error then goes to the log alone.
    if (_analytics) {
        using Analytics::ErrorEvent;
        _analytics->SendEvent(ErrorEvent("MISSING_STATIC", ErrorEvent::ESeverity::Critical, message));
    }
    Log::Error("{}", message);
}

} // namespace Velmora::GameData
