#pragma once

#include "engine/base/Callback.h"

namespace Velmora::Server {

struct GeoIpResult;

/// Begins the player's sessions. One of the callbacks runs at the end; a failure tells the result and the
/// error code of the call.
struct ICallUserController {
    using Completed = Callback<void()>;
    using Failed = Callback<void(int result, int errorCode)>;

    virtual ~ICallUserController() = default;
    virtual void Register(Completed completed, Failed failed, const GeoIpResult& geoData) = 0;
    virtual void Login(Completed completed, Failed failed, const GeoIpResult& geoData) = 0;
};

} // namespace Velmora::Server
