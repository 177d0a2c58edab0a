#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Velmora::Rules {

class BuildingsController;

/// A worker who has a place in a room.
struct Worker {
    std::string character_id;
    /// The share of the room's own production that he adds.
    double production_boost_factor = 0;
};

/// Production of rooms: buildings in which workers have their places.
struct RoomOperations {
    // What was added to the room's stored resources: 0 without an id, -1 for an unknown room.

    static std::int32_t ProduceResources(BuildingsController& controller, const std::string& buildingId,
                                         const std::vector<Worker>& workers);
    /// For rooms that also stop when the player has enough.
    static std::int32_t ProduceResourcesCombined(BuildingsController& controller,
                                                 const std::string& buildingId,
                                                 const std::vector<Worker>& workers);
};

} // namespace Velmora::Rules
