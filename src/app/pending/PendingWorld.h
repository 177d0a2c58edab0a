#pragma once

#include "tutorial/textcommands/TextCommandPorts.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora {

/// Nothing hangs over the building yet.
class PendingOverlay : public Overlay::IGameElementsWidget {
public:
    void Refresh() override {}
};

/// No script listens yet.
class PendingTxtEvents : public TextCommands::ITxtEventService {
public:
    void SendEvent(const std::string&) override {}
};

} // namespace Velmora
