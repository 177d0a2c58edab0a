#pragma once

#include <memory>

#include "engine/scene/Installer.h"
#include "kernel/tasks/TaskManagerSettings.h"

namespace Velmora {

/// Binds the settings of all task managers.
class DITaskManagerInstaller : public Installer {
public:
    void Describe(Fields& fields) override;
    void InstallBindings(Container& container) override;

private:
    std::shared_ptr<TaskManagerSettings> settings;
};

} // namespace Velmora
