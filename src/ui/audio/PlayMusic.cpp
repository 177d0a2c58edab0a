/*
 * Asks the music service for a song on the component's first update, not while it is being
 * injected.
 */
#include "ui/audio/PlayMusic.h"

#include "engine/base/Container.h"
#include "engine/sound/Sound.h"
#include "ui/audio/AudioPorts.h"

namespace Velmora::Music {

void PlayMusic::Describe(Fields& fields)
{
    fields("useCustomSong", _useCustomSong)("song", _song);
}

void PlayMusic::Inject(Container& container)
{
    container.Fill(_musicService);
}

void PlayMusic::OnFirstUpdate()
{
    if (_useCustomSong) {
        // The service ignores a null song, so with none set whatever was playing simply goes on.
        _musicService->PlayMusicOneShot(_song);
    } else {
        _musicService->PlayMusic();
    }
}

} // namespace Velmora::Music
