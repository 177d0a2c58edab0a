#pragma once

#include "server/calls/WebCallPorts.h"

namespace Velmora {

/// Calls nobody, so it is always idle.
class PendingWebCallEngine : public Server::IWebCallEngine {
public:
    void Stop() override {}
    bool IsLazy() const override { return true; }
};

} // namespace Velmora
