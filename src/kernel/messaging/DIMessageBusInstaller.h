#pragma once

#include "engine/scene/Installer.h"

namespace Velmora {

/// Binds the message bus and, for those who publish to or hear the global bus, its controller.
class DIMessageBusInstaller : public Installer {
public:
    void InstallBindings(Container& container) override;
};

} // namespace Velmora
