#pragma once

#include <string>

namespace Velmora {

class Random;

/// An id that nothing else has: 32 hexadecimal digits.
std::string NewId(Random& random);

} // namespace Velmora
