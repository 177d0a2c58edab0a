#pragma once

#include <cstddef>

namespace Velmora {

/// How often the process has asked for memory.
std::size_t AllocationCount();

} // namespace Velmora
