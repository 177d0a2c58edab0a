#pragma once

#include "engine/scene/Installer.h"

namespace Velmora {

class Types;

/// Binds the game's tables, the server's record of the player, and those who read them.
class DIGameDataInstaller : public Installer {
public:
    void InstallBindings(Container& container) override;
};

void AddDataTypes(Types& types);

} // namespace Velmora
