#pragma once

#include <string>

#include "engine/base/Math.h"

namespace Velmora::UI {

/// What has been granted but still flies to its counter: counters show the real amount without it.
struct IResourcesCacheService {
    virtual ~IResourcesCacheService() = default;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual double GetCachedAmount(const std::string& resource) const = 0;
    virtual void AddCacheAmount(const std::string& resource, double amount) = 0;
    /// More than was held back makes the counter show too much.
    virtual void ReleaseAmount(const std::string& resource, double amount) = 0;
};

/// The same for amounts that other counters than the header's wait for.
struct IValueCacheSystem {
    virtual ~IValueCacheSystem() = default;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual double GetValue(const std::string& valueId) const = 0;
    virtual void AddValue(const std::string& valueId, double value) = 0;
    virtual void ReleaseValue(const std::string& valueId, double value) = 0;
};

/// Where something of the world is seen on the screen, in pixels.
struct IWorldToUIService {
    virtual ~IWorldToUIService() = default;
    virtual Vec2 ConvertToScreenSpaceUiPosition(Vec3 worldPosition) const = 0;
};

} // namespace Velmora::UI
