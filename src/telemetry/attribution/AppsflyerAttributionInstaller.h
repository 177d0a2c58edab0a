#pragma once

#include "engine/scene/Installer.h"

namespace Velmora {
class Types;
}

namespace Velmora::Attribution {

class AppsflyerAttributionSystem;

/// Binds what finds the player's campaign out. Belongs to the first scene.
class AppsflyerAttributionInstaller : public Installer {
public:
    void Describe(Fields& fields) override;
    void InstallBindings(Container& container) override;

private:
    Ref<AppsflyerAttributionSystem> attributionSystem;
};

/// Binds what tells the service of the player's goal. Belongs to the game's scene.
struct ProgressCollectorInstaller {
    static void InstallBindings(Container& container);
};

void AddAttributionTypes(Types& types);

} // namespace Velmora::Attribution
