#pragma once

#include "engine/scene/Component.h"
#include "server/account/GeoIpPorts.h"

namespace Velmora {
class Clock;
class StoredSettings;
class Web;
namespace Analytics {
struct IAnalyticsProvider;
}
} // namespace Velmora

namespace Velmora::Server {

class CoreServerSettings;

/// Asks the server in which country the device is, and remembers the answer for the next starts.
class CallGeoIp : public Component, public ICallGeoIp {
public:
    void Inject(Container& container) override;

    const GeoIpResult& GeoData() const override { return geoData; }
    void Localize(Callback<void(const GeoIpResult&)> onOk, Callback<void()> onFail) override;

private:
    Routine LookUp(Callback<void(const GeoIpResult&)> onOk, Callback<void()> onFail);
    void OnUnreadable(const Callback<void()>& onFail);

    GeoIpResult geoData;
    Analytics::IAnalyticsProvider* _analyticsProvider = nullptr;
    CoreServerSettings* _serverSettings = nullptr;
    StoredSettings* _storedSettings = nullptr;
    Web* _web = nullptr;
    Clock* _clock = nullptr;
    double _unreachableUntil = 0;
};

} // namespace Velmora::Server
