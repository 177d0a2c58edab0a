/*
 * Finds the device's country, from the answer stored by an earlier start if there is one, else
 * from the server. Localize answers at once from the stored text and still starts LookUp, which
 * then renews the store without callbacks. Only text that can be read is stored.
 */
#include "server/account/CallGeoIp.h"

#include "engine/base/Clock.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/files/JsonObject.h"
#include "engine/files/StoredSettings.h"
#include "engine/web/Web.h"
#include "server/settings/CoreServerSettings.h"
#include "telemetry/analytics/AnalyticsPorts.h"

namespace Velmora::Server {
namespace {

constexpr const char* storedKey = "geoip_data";
constexpr const char* noAnswer = "-";
/// Seconds. The tasks of a start ask one after the other, and each would wait as long for a server that can't
/// be reached.
constexpr double validityOfFailure = 2;

/// None when the text can't be read.
std::optional<GeoIpResult> Read(const std::string& text)
{
    try {
        GeoIpResult result;
        std::string country;
        // An answer without a country still counts as a result, with the field at its default.
        // Only broken JSON gives none.
        if (JsonObject::Parse(text).Read("country", country)) {
            result.country = country;
        }
        return result;
    } catch (const JsonError&) {
        return std::nullopt;
    }
}

} // namespace

void CallGeoIp::Inject(Container& container)
{
    container.Fill(_analyticsProvider, _serverSettings, _storedSettings, _web, _clock);
}

void CallGeoIp::Localize(Callback<void(const GeoIpResult&)> onOk, Callback<void()> onFail)
{
    geoData = {};
    const std::string stored = _storedSettings->GetText(storedKey, noAnswer);
    // Stored text that can't be read counts as no answer, so the server is asked.
    const std::optional<GeoIpResult> known = stored == noAnswer ? std::nullopt : Read(stored);
    if (!known) {
        StartRoutine(LookUp(std::move(onOk), std::move(onFail)));
        return;
    }
    Log::Info("GEO IP CACHED!");
    geoData = *known;
    onOk(geoData);
    StartRoutine(LookUp({}, {})); // for the next start
}

Routine CallGeoIp::LookUp(Callback<void(const GeoIpResult&)> onOk, Callback<void()> onFail)
{
    // If the server couldn't be reached at 10, a request at 11.5 fails without a connection, and
    // one at 12 tries again. Waiting for a frame keeps the failure from arriving inside the
    // caller's own call.
    if (_clock->RealTime() < _unreachableUntil) {
        co_await NextFrame{};
        onFail();
        co_return;
    }
    Log::Info("#networking# Calling geo ip...");
    std::string address = _serverSettings->ServerURL() + "geoip/country?q=" + _serverSettings->Keys().geoIp;
    const WebAnswer answer = co_await _web->Get(std::move(address));
    Log::Info("#networking# Geo ip result: {}", answer.body);
    // Only an unreachable server starts the pause; an error status doesn't.
    if (!answer.wasReached) {
        _unreachableUntil = _clock->RealTime() + validityOfFailure;
    }
    if (answer.status != 200 || !answer.wasReached) {
        onFail();
        co_return;
    }
    const std::optional<GeoIpResult> found = Read(answer.body);
    if (!found) {
        OnUnreadable(onFail);
        co_return;
    }
    _storedSettings->SetText(storedKey, answer.body);
    // A renewal has no onOk and leaves geoData alone, so the country stays the same until Localize
    // is called again.
    if (onOk) {
        geoData = *found;
        onOk(geoData);
    }
}

void CallGeoIp::OnUnreadable(const Callback<void()>& onFail)
{
    // A renewal that can't be read goes unreported, as the caller was already served.
    if (onFail) {
        _analyticsProvider->SendEvent(Analytics::ErrorEvent(
            "GEOIP_FAILED", Analytics::ErrorEvent::ESeverity::Error, "Failed to get Geo IP"));
        onFail();
    }
}

} // namespace Velmora::Server
