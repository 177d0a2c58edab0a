/*
 * Ties the lists of songs and clips to their field names.
 */
#include "ui/audio/AudioSettings.h"

#include "engine/files/Fields.h"
#include "engine/sound/Sound.h"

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
