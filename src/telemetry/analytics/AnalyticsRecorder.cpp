/*
 * Writes analytics calls to a recorder as JSON arguments instead of sending them to a service.
 * Both ways of sending an event meet in Record and differ only in the receiver's name, "analytics"
 * or "attribution". The settings can silence events, but the other calls are recorded regardless.
 */
#include "telemetry/analytics/AnalyticsRecorder.h"

#include <typeinfo>

#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/base/SymbolName.h"
#include "telemetry/analytics/AnalyticsSettings.h"
#include "telemetry/recorder/ServiceRecorder.h"

namespace Velmora::Analytics {
namespace {

constexpr const char* service = "analytics";

/// The class of the event, which is all that tells some of them apart.
std::string KindOf(const IEvent& event)
{
    const std::string name = SymbolName(typeid(event).name());
    // Keeps what follows the last colon: "Velmora::Analytics::LoginEvent" becomes "LoginEvent".
    // Without a colon rfind returns npos, adding 1 wraps it to 0, and the whole name stays.
    return name.substr(name.rfind(':') + 1);
}

} // namespace

void AnalyticsRecorder::Inject(Container& container)
{
    container.Fill(_recorder, _settings, _device);
}

void AnalyticsRecorder::Initialize(const std::string& country, const std::string& continent)
{
    JsonObject arguments;
    arguments.Set("country", country);
    arguments.Set("continent", continent);
    _recorder->Record(service, "Initialize", arguments);
}

void AnalyticsRecorder::SetUserId(const std::string&)
{
    // Without the id: whoever knows it can play as this player.
    _recorder->Record(service, "SetUserId");
}

void AnalyticsRecorder::SetCurrencyCode(const std::string& currencyCode)
{
    JsonObject arguments;
    arguments.Set("currencyCode", currencyCode);
    _recorder->Record(service, "SetCurrencyCode", arguments);
}

void AnalyticsRecorder::Resume()
{
    _recorder->Record(service, "Resume");
}

bool AnalyticsRecorder::SendEvent(const IEvent& event)
{
    return Record(service, event);
}

bool AnalyticsRecorder::SendEventToAppsflyer(const IEvent& event)
{
    return Record("attribution", event);
}

bool AnalyticsRecorder::Record(const char* receiver, const IEvent& event)
{
    // An event held back here still yields true, so the caller sees no difference.
    if (_settings->AreAnalyticsEnabled(_device->Facts().isDebugBuild)) {
        JsonObject arguments;
        // Describe is not const, hence the cast; it must not change the event, which the caller
        // passed as const. The class name is the key, so even events without fields can be told
        // apart.
        arguments.Set(KindOf(event), const_cast<IEvent&>(event));
        _recorder->Record(receiver, "SendEvent", arguments);
    }
    return true;
}

} // namespace Velmora::Analytics
