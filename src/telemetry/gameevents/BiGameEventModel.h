#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/files/OrderedMap.h"

namespace Velmora::GameEvents {

/// One thing that the player did, and how his game stood.
struct BiGameEventModel {
    void Describe(Fields& fields);

    bool IsResourceEvent() const { return event_name == "sink" || event_name == "earn"; }
    bool IsInGoalTimeEvent() const { return event_name == "ingoal_time"; }
    bool IsMultipleObjective() const { return event_name == "multiple_objective"; }
    bool IsMergeable() const { return IsResourceEvent() || IsInGoalTimeEvent() || IsMultipleObjective(); }
    /// Whether both tell of the same and differ in their numbers alone.
    bool CanBeMerged(const BiGameEventModel& other) const;
    /// Adds the other's values, counts included.
    void Merge(const BiGameEventModel& other);

    std::string event_name;
    std::int32_t event_time = 0;
    std::vector<double> event_values;
    std::vector<std::optional<std::string>> event_params;
    std::optional<std::string> custom_event_data;
    /// None where nobody said how the game stands.
    std::optional<std::string> current_goal;
    std::vector<std::string> current_subgoals;
    bool noads = false;
    std::int32_t ads_viewed = 0;
    std::vector<std::string> player_tags;
    OrderedMap<double> current_resources;

    /// A call has carried it, and no answer has said that it arrived. It may have: the server knows it again
    /// as long as it stays as it is.
    bool SendFlagActive = false;
};

} // namespace Velmora::GameEvents
