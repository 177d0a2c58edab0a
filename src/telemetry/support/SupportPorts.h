#pragma once

#include <string>

#include "engine/files/JsonObject.h"

namespace Velmora::Help {

/// Opens the pages where players get help.
struct IHelpSystem {
    virtual ~IHelpSystem() = default;
    virtual void ShowConversation() = 0;
    virtual void ShowFAQS() = 0;
};

/// Speaks to whoever gives that help.
struct IHelpProviderService {
    virtual ~IHelpProviderService() = default;
    virtual void ShowConversation() = 0;
    virtual void ShowFAQS() = 0;
};

/// The customer support, which brings its own pages.
struct ICustomerSupport {
    virtual ~ICustomerSupport() = default;
    /// Not every device has it.
    virtual bool IsAvailable() const = 0;
    virtual void Install(const std::string& key, const std::string& domain, const std::string& appId,
                         const JsonObject& configuration) = 0;
    virtual void Login(const std::string& id, const std::string& name) = 0;
    /// Where its answers reach the device.
    virtual void RegisterDeviceToken(const std::string& token) = 0;
    virtual void ShowConversation(const JsonObject& options) = 0;
    virtual void ShowFAQs(const JsonObject& options) = 0;
    virtual void ShowFAQSection(const std::string& section, const JsonObject& options) = 0;
    virtual void HandlePush(const OrderedMap<std::string>& data) = 0;
};

} // namespace Velmora::Help
