#pragma once

#include "engine/scene/Installer.h"

namespace Velmora::Older {

class UISystem;

/// Binds the scene's stack of older menus.
class DIUIInstaller : public Installer {
public:
    void Describe(Fields& fields) override;
    void InstallBindings(Container& container) override;

private:
    Ref<UISystem> uiSystem;
};

} // namespace Velmora::Older
