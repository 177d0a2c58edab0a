#pragma once

#include <optional>
#include <string>

#include "engine/base/Callback.h"

namespace Velmora::Server {

/// Where the device is, as far as its address on the network tells.
struct GeoIpResult {
    std::optional<std::string> country;
};

/// Finds out in which country the player is.
struct ICallGeoIp {
    virtual ~ICallGeoIp() = default;
    /// What the last look-up found; without a country when it failed.
    virtual const GeoIpResult& GeoData() const = 0;
    /// Answers within this call when an earlier start has found out already.
    virtual void Localize(Callback<void(const GeoIpResult&)> onOk, Callback<void()> onFail) = 0;
};

} // namespace Velmora::Server
