#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace Velmora::Analytics {

/// A record of something that happened. Receivers tell the kinds apart by their type and keep nothing after
/// the call.
struct IEvent {
    virtual ~IEvent() = default;
};

struct DesignEvent : IEvent {
    DesignEvent(std::string name, std::map<std::string, std::string> parameters,
                std::vector<std::string> categories, std::optional<float> value)
        : Name(std::move(name)),
          Parameters(std::move(parameters)),
          Categories(std::move(categories)),
          Value(value)
    {}

    std::string Name;
    std::map<std::string, std::string> Parameters;
    /// The path of the event, most general first.
    std::vector<std::string> Categories;
    std::optional<float> Value;
};

struct ErrorEvent : IEvent {
    enum class ESeverity { Info, Warning, Error, Critical, Debug };

    ErrorEvent(std::string name, ESeverity severity, std::string message)
        : Name(std::move(name)), Severity(severity), Message(std::move(message))
    {}

    std::string Name;
    ESeverity Severity;
    std::string Message;
};

/// Takes the reports of all features.
struct IAnalyticsProvider {
    virtual ~IAnalyticsProvider() = default;
    /// False when a receiver could not take the event.
    virtual bool SendEvent(const IEvent& event) = 0;
};

} // namespace Velmora::Analytics
