/*
 * Gates vibration: Pulse reaches the motor only when the stored setting allows it and enough game
 * time has gone by since the last pulse that did. Inject must run first, as it fills the pointers
 * that the other methods use.
 */
#include "ui/haptics/HapticsSystem.h"

#include "engine/base/Clock.h"
#include "engine/base/Container.h"
#include "engine/files/StoredSettings.h"
#include "ui/haptics/HapticsInstaller.h"
#include "ui/haptics/NoHapticMotor.h"

namespace Velmora::Haptics {
namespace {

constexpr const char* vibrationKey = "49c1c86c4dbbbe63d7522ee8395fc5f0";
constexpr float shortestPause = 0.25f;

} // namespace

void HapticsSystem::Inject(Container& container)
{
    container.Fill(_motor, _storedSettings, _clock);
}

bool HapticsSystem::IsVibrationEnabled() const
{
    return _storedSettings->GetInt(vibrationKey, 1) == 1;
}

void HapticsSystem::ToogleVibration(bool enable)
{
    _storedSettings->SetInt(vibrationKey, enable ? 1 : 0);
}

bool HapticsSystem::CanVibrate() const
{
    // After a pulse at 10.0, one at 10.2 is dropped and one at 10.25 passes.
    return _clock->GameTime() - _lastPulseTime >= shortestPause;
}

void HapticsSystem::Pulse(HapticFeedback feedback)
{
    if (IsVibrationEnabled() && CanVibrate()) {
        // Dropped pulses leave this time alone, so a steady stream of requests still gets through.
        _lastPulseTime = _clock->GameTime();
        _motor->Perform(feedback);
    }
}

void HapticsInstaller::InstallBindings(Container& container)
{
    container.Single<NoHapticMotor, IHapticMotor>();
    container.Single<HapticsSystem>();
}

} // namespace Velmora::Haptics
