#pragma once

#include <string>

namespace Velmora::EndLevel {

/// Knows what a finished level brings.
struct IEndLevelSystem {
    virtual ~IEndLevelSystem() = default;
    /// The id of the chest; empty for none.
    virtual std::string GetChest(int level) const = 0;
};

} // namespace Velmora::EndLevel
