#pragma once

#include "tutorial/textcommands/TextCommandPorts.h"

namespace Velmora {

/// No script listens yet.
class PendingTxtEvents : public TextCommands::ITxtEventService {
public:
    void SendEvent(const std::string&) override {}
};

} // namespace Velmora
