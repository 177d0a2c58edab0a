#pragma once

namespace Velmora {
class Container;
} // namespace Velmora

namespace Velmora::Checkpoints {

/// Binds all of the checkpoints.
struct CheckpointsModuleInstaller {
    static void InstallBindings(Container& container);
};

} // namespace Velmora::Checkpoints
