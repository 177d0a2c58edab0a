/*
 * Declares an object that hears of a call's start, its success and three kinds of error, with a
 * private method for each event. The container passes through Inject, and Initialize and Dispose
 * come from the engine's interfaces. Event methods take their events by const reference, while
 * Report takes its name and categories by value.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/base/Container.h"

namespace Velmora {
struct IAssertionSystem;
class IMessageBusGlobalSubscriber;
namespace Analytics {
struct IAnalyticsProvider;
}
} // namespace Velmora

namespace Velmora::Server {

class CallBase;
class CoreServerSettings;
struct CallClientErrorEvent;
struct CallProxyErrorEvent;
struct CallServerErrorEvent;
struct CallStartedEvent;
struct CallSuccessEvent;

/// Reports to the analytics what becomes of the calls.
class WebCallJsonEngineEventsHandler : public IInitializable, public IDisposable {
public:
    void Inject(Container& container);
    void Initialize() override;
    void Dispose() override;

private:
    void OnCallStarted(const CallStartedEvent& event);
    void OnCallSuccess(const CallSuccessEvent& event);
    void OnCallServerError(const CallServerErrorEvent& event);
    void OnCallClientError(const CallClientErrorEvent& event);
    void OnProxyErrorEvent(const CallProxyErrorEvent& event);

    void Report(std::string name, const char* parameter, const std::string& text,
                std::vector<std::string> categories);
    std::string WithoutSecrets(const std::string& text) const;

    // These four are plain pointers that start as null, and the class declares no destructor to
    // release them.
    IMessageBusGlobalSubscriber* _messageBus = nullptr;
    Analytics::IAnalyticsProvider* _analyticsProvider = nullptr;
    IAssertionSystem* _assertion = nullptr;
    CoreServerSettings* _settings = nullptr;
};

} // namespace Velmora::Server
