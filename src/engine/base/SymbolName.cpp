/*
 * Asks the C++ runtime to unpack a compiler's symbol name and returns the name as given when that
 * fails.
 */
#include "engine/base/SymbolName.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

namespace Velmora {

std::string SymbolName(const char* packedName)
{
    int status = 0;
    // The runtime allocates the result with malloc, so free must release it.
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(packedName, nullptr, nullptr, &status), std::free);
    return name ? name.get() : packedName;
}

} // namespace Velmora
