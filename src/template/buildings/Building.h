/*
 * Joins a player's building with its template in one view that only reads. Simple getters take a
 * value from one of the two records, while those with a level look up an entry in one of the
 * template's lists through SafeGet. Both pointers must be set at construction, since the getters
 * follow them without a check.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "data/player/PlayerRecords.h"
#include "data/tables/ServerRecords.h"
#include "kernel/utils/Levels.h"

namespace Velmora::Buildings {

/// A building of the player: its own record and its template, always as the rules last left them.
class Building {
public:
    using TemplateRecord = GameData::BuildingStaticModel;
    using DataRecord = GameData::BuildingDynamicModel;

    Building(std::shared_ptr<const TemplateRecord> definition, std::shared_ptr<const DataRecord> data)
        : Template(std::move(definition)), Data(std::move(data))
    {}

    // References returned by this and the other getters point into the records, so they are good
    // only as long as the record lives.
    const std::string& Id() const { return Data->id; }
    const std::string& TemplateId() const { return Template->id; }
    std::int32_t Level() const { return Data->level; }
    std::int32_t StoredResources() const { return Data->storedResources; }
    std::int32_t LastProductionTime() const { return Data->lastProductionTime; }
    std::int32_t StartBuildTime() const { return Data->startBuildTime; }
    bool IsBuilding() const { return Data->bIsBuilding; }
    bool IsBoosted() const { return Data->bIsBoosted; }
    std::int32_t BoostStartTime() const { return Data->boostStartTime; }

    const std::string& Name() const { return Template->name; }
    std::int32_t Width() const { return Template->width; }
    std::int32_t Height() const { return Template->height; }
    const std::string& Category() const { return Template->category; }
    const std::string& WorkerRequired() const { return Template->worker_required; }
    // Levels count from 0, so four durations make 3 the highest level. The cast comes before the
    // subtraction, so an empty list gives -1 and not a huge unsigned number.
    std::int32_t MaxLevel() const { return static_cast<std::int32_t>(Template->build_duration.size()) - 1; }
    std::int32_t BoostDuration() const { return Template->boost_duration; }
    double BoostFactor() const { return Template->boost_factor; }

    // What the template says of a level, or of the nearest one that it has.

    /// "none" for another index than 0 or 1.
    std::string GetBuildResource(std::int32_t level, int resourceIndex) const
    {
        // The level comes from the caller, not from Data, so Level() + 1 can be asked about before
        // an upgrade. Index 1 with level 2 reads entry 2 of build_resource_2.
        return resourceIndex == 0   ? SafeGet(Template->build_resource_1, level)
               : resourceIndex == 1 ? SafeGet(Template->build_resource_2, level)
                                    : "none";
    }
    std::int32_t GetBuildCost(std::int32_t level, int resourceIndex) const
    {
        // Uses the index as GetBuildResource does, so the same level and index give a resource and
        // its amount. Another index costs 0, which goes with "none".
        return resourceIndex == 0   ? SafeGet(Template->build_cost_1, level)
               : resourceIndex == 1 ? SafeGet(Template->build_cost_2, level)
                                    : 0;
    }
    std::int32_t GetBuildDuration(std::int32_t level) const
    {
        // The same list that MaxLevel counts, so MaxLevel() is the last level with an entry of its
        // own.
        return SafeGet(Template->build_duration, level);
    }
    std::int32_t GetExperienceReward(std::int32_t level) const
    {
        return SafeGet(Template->experience_reward, level);
    }
    std::int32_t GetMainBuildingRequirement(std::int32_t level) const
    {
        return SafeGet(Template->main_building_requeriment, level);
    }
    std::int32_t GetMaxPerMainBuildingLevel(std::int32_t mainBuildingLevel) const
    {
        // Looked up by the level of the main building, not by that of this one.
        return SafeGet(Template->max_per_main_building_level, mainBuildingLevel);
    }
    std::string GetResourceProduced(std::int32_t level) const
    {
        return SafeGet(Template->resource_produced, level);
    }
    std::int32_t GetResourceProduction(std::int32_t level) const
    {
        // Each list is looked up by itself, so what is produced, how much and how much can be
        // stored match only if the template fills all three lists for the level.
        return SafeGet(Template->resource_production, level);
    }
    std::int32_t GetResourceStorage(std::int32_t level) const
    {
        return SafeGet(Template->resource_storage, level);
    }
    // Only the cost of a boost depends on the level; its duration and factor are single values for
    // the whole template.
    std::int32_t GetBoostCost(std::int32_t level) const { return SafeGet(Template->boost_cost, level); }

    // Copies of a Building share these records. A pointer can be exchanged for another record, but
    // the record can't be changed through it.
    std::shared_ptr<const TemplateRecord> Template;
    std::shared_ptr<const DataRecord> Data;
};

} // namespace Velmora::Buildings
