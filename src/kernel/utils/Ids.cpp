/*
 * Joins eight random numbers, each padded with zeros to four hexadecimal digits, into an id.
 */
#include "kernel/utils/Ids.h"

#include <fmt/format.h>

#include "engine/Random.h"

namespace Velmora {

std::string NewId(Random& random)
{
    std::string id;
    for (int i = 0; i < 8; ++i) {
        id += fmt::format("{:04x}", random.Range(0, 0x10000));
    }
    return id;
}

} // namespace Velmora
