#pragma once

#include <string>

namespace Velmora {

/// First and last page of an Ogg Vorbis file, without anything to hear in between.
std::string SoundFile(double seconds);

} // namespace Velmora
