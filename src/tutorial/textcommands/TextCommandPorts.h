#pragma once

#include <string>

namespace Velmora::TextCommands {

/// Tells the scripts of tutorials what happened; they wait for these names.
struct ITxtEventService {
    virtual ~ITxtEventService() = default;
    virtual void SendEvent(const std::string& eventName) = 0;
};

} // namespace Velmora::TextCommands
