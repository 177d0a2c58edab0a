#pragma once

#include "engine/scene/Installer.h"

namespace Velmora {

/// Binds stand-ins for the features that the game does not have yet. Whoever brings such a feature deletes
/// its stand-in here; in the end this folder is empty.
class PendingInstaller : public Installer {
public:
    void InstallBindings(Container& container) override;
};

} // namespace Velmora
