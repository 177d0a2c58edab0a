#pragma once

#include "engine/scene/Installer.h"

namespace Velmora {
class Types;
}

namespace Velmora::UI {

class OstUISystem;

/// Binds the menus of its scene, and everything that they offer to the other features.
class OstUIModuleInstaller : public Installer {
public:
    void Describe(Fields& fields) override;
    void InstallBindings(Container& container) override;

private:
    Ref<OstUISystem> _uiSystem;
};

/// Binds what menus ask of the other features.
struct OstUIServicesInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddShellTypes(Types& types);

} // namespace Velmora::UI
