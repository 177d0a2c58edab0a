#pragma once

#include "engine/scene/Component.h"

namespace Velmora {

/// Fills the container of its scene before anything in the scene wakes up. A scene may have several: they are
/// asked in the order of the hierarchy.
class Installer : public Component {
public:
    virtual void InstallBindings(Container& container) = 0;
};

} // namespace Velmora
