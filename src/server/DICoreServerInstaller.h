#pragma once

#include <memory>

#include "engine/scene/Installer.h"

namespace Velmora {
class Types;
}

namespace Velmora::Server {

class CoreServerSettings;

/// Binds what the game needs to talk to its server, and the calls that every game has. Belongs to the first
/// scene, together with the components of its own object.
class DICoreServerInstaller : public Installer {
public:
    void Describe(Fields& fields) override;
    void InstallBindings(Container& container) override;

private:
    void PrepareSettings(Container& container);

    std::shared_ptr<CoreServerSettings> settings;
    /// Off in a game that binds the player's profile together with its other models.
    bool BindUserModel = true;
};

void AddServerTypes(Types& types);

} // namespace Velmora::Server
