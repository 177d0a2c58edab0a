/*
 * Holds a shared colour table as a described field, which has to be filled before the bindings are
 * installed.
 */
#pragma once

#include <memory>

#include "engine/scene/Installer.h"
#include "kernel/utils/ColorLibrary.h"

namespace Velmora {

/// Binds the game's colour table.
class DIColorLibraryInstaller : public Installer {
public:
    void Describe(Fields& fields) override;
    void InstallBindings(Container& container) override;

private:
    std::shared_ptr<ColorLibrary> colorLibrary;
};

} // namespace Velmora
