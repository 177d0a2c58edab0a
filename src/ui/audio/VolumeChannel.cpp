/*
 * Sends a volume from 0 to 1 to the mixer in decibels, while the stored value of the same name
 * decides whether the channel is muted. Only SetMuted writes that value.
 */
#include "ui/audio/VolumeChannel.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Container.h"
#include "engine/files/StoredSettings.h"
#include "engine/sound/AudioMixer.h"

namespace Velmora::Music {
namespace {

/// In decibels. The natural logarithm makes half the volume sound like half of it.
float Attenuation(float volume)
{
    // The lower end of 0.001 keeps the logarithm finite: volume 0 gives 20 * ln(0.001), about
    // -138, and volume 1 gives 0.
    return 20 * std::log(std::lerp(0.001f, 1.0f, std::clamp(volume, 0.0f, 1.0f)));
}

} // namespace

void VolumeChannel::Inject(Container& container)
{
    container.Fill(_mixer, _storedSettings);
}

float VolumeChannel::SavedVolume() const
{
    return _storedSettings->GetFloat(_attribute, 1);
}

void VolumeChannel::SetMuted(bool isMuted)
{
    const float volume = isMuted ? 0 : 1;
    _storedSettings->SetFloat(_attribute, volume);
    SetVolume(volume);
}

void VolumeChannel::SetVolume(float volume)
{
    // SetMuted stores its value before it calls this, so IsMuted already sees the new state.
    _volume = IsMuted() ? 0 : volume;
    _mixer->Set(_attribute, Attenuation(_volume));
}

} // namespace Velmora::Music
