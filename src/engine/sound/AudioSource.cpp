/*
 * Ties a voice to a scene object: fields from content set it up, Inject connects it to Audio,
 * enabling the object starts it if playsAtOnce is set, and disabling it stops it.
 */
#include "engine/sound/AudioSource.h"

#include "engine/base/Container.h"
#include "engine/scene/Operations.h"

namespace Velmora {

void AudioSource::Describe(Fields& fields)
{
    fields("clip", clip)("loop", isLooping)("group", group)("volume", volume)("playsAtOnce", _playsAtOnce);
}

void AudioSource::Offer(Operations& operations)
{
    operations("Play", this, &AudioSource::Play)("Stop", this, &AudioSource::Stop);
}

void AudioSource::Inject(Container& container)
{
    Connect(container.Get<Audio>());
}

void AudioSource::OnEnabled()
{
    if (_playsAtOnce) {
        Play();
    }
}

void AudioSource::OnDisabled()
{
    Stop();
}

} // namespace Velmora
