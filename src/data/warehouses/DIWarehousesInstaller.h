#pragma once

#include "engine/scene/Installer.h"

namespace Velmora::GameData {

/// Binds a warehouse for each kind of running model.
class DIWarehousesInstaller : public Installer {
public:
    void InstallBindings(Container& container) override;
};

} // namespace Velmora::GameData
