#pragma once

#include <memory>

#include "engine/scene/Installer.h"
#include "kernel/scenes/KernelSettings.h"
#include "kernel/settings/GameSettings.h"

namespace Velmora {

class Kernel;
class RestartManager;

/// Binds the kernel, what restarts it, and the application's container as "MainContainer". Belongs to the
/// first scene.
class DIKernelInstaller : public Installer {
public:
    void Describe(Fields& fields) override;
    void InstallBindings(Container& container) override;

private:
    std::shared_ptr<KernelSettings> settings;
    std::shared_ptr<GameSettings> gameSettings;
    /// The ones below this object, unless the scene names others.
    Ref<Kernel> kernel;
    Ref<RestartManager> restartManager;
};

} // namespace Velmora
