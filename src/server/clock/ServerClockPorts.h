#pragma once

#include <cstdint>

namespace Velmora::Server {

/// The time that the server goes by, for all that must survive a restart or that the server checks.
struct ITimeProvider {
    virtual ~ITimeProvider() = default;
    /// Seconds since 1970.
    virtual std::int32_t Time() const = 0;
};

} // namespace Velmora::Server
