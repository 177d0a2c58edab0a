#pragma once

#include <memory>

#include "engine/scene/Installer.h"
#include "kernel/diagnostics/DebugSettings.h"

namespace Velmora {

/// Binds the checks of the running game and their settings.
class DiAssertionSystemInstaller : public Installer {
public:
    void Describe(Fields& fields) override;
    void InstallBindings(Container& container) override;

private:
    std::shared_ptr<DebugSettings> settings;
};

} // namespace Velmora
