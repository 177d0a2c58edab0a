/*
 * Binds haptics into a container: NoHapticMotor serves as the IHapticMotor, next to a single
 * HapticsSystem.
 */
#include "ui/haptics/HapticsInstaller.h"

#include "engine/base/Container.h"
#include "ui/haptics/HapticsSystem.h"
#include "ui/haptics/NoHapticMotor.h"

namespace Velmora::Haptics {

void HapticsInstaller::InstallBindings(Container& container)
{
    container.Single<NoHapticMotor, IHapticMotor>();
    container.Single<HapticsSystem>();
}

} // namespace Velmora::Haptics
