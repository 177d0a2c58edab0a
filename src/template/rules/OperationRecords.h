#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/files/Fields.h"

namespace Velmora::Rules {

/// What came of an operation: a new one reads as a failure.
struct OperationRecord {
    void Describe(Fields& fields)
    {
        fields("errorCode", errorCode)("message", message)("success", success)("time", time);
    }

    /// In seconds, as the rules count it.
    std::int32_t time = 0;
    bool success = false;
    /// Why it failed.
    std::string message;
    std::int32_t errorCode = 0;
};

/// What came of an operation on a building, with what it moved: `resources` and `amounts` lie side by side.
struct BuildingOperationRecord : OperationRecord {
    void Describe(Fields& fields)
    {
        fields("xp", xp)("amounts", amounts)("resources", resources);
        fields("buildingTemplateId", buildingTemplateId)("buildingDataId", buildingDataId);
        OperationRecord::Describe(fields);
    }

    std::string buildingDataId;
    std::string buildingTemplateId;
    /// Whether they were spent or gained follows from the operation.
    std::vector<std::string> resources;
    std::vector<std::int32_t> amounts;
    std::int32_t xp = 0;
};

} // namespace Velmora::Rules
