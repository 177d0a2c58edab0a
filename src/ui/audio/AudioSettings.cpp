#include "ui/audio/AudioSettings.h"

#include "engine/Fields.h"
#include "engine/Sound.h"

namespace Velmora {

void MusicSettings::Describe(Fields& fields)
{
    fields("songs", songs);
}

void SoundSettings::Describe(Fields& fields)
{
    fields("clips", clips);
}

} // namespace Velmora
