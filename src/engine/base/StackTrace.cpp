#include "engine/base/StackTrace.h"

#include <dlfcn.h>
#include <execinfo.h>
#include <fmt/format.h>

#include "engine/base/SymbolName.h"

namespace Velmora {
namespace {

std::string NameOf(void* address)
{
    Dl_info info{};
    if (!dladdr(address, &info) || !info.dli_fname) {
        return fmt::format("{}", address);
    }
    if (!info.dli_sname) {
        // Without a name the offset in the program still tells the place to whoever has its symbols.
        const auto offset = static_cast<char*>(address) - static_cast<char*>(info.dli_fbase);
        return fmt::format("{}+{:#x}", info.dli_fname, offset);
    }
    return SymbolName(info.dli_sname);
}

} // namespace

std::string StackTrace()
{
    void* addresses[64];
    const int count = backtrace(addresses, 64);
    std::string lines;
    for (int i = 1; i < count; ++i) {
        lines += NameOf(addresses[i]) + '\n';
    }
    return lines;
}

} // namespace Velmora
