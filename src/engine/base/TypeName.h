#pragma once

#include <string_view>

namespace Velmora {

/// The class's name without its namespaces: content files and error messages call it so.
template <class T>
constexpr std::string_view TypeName()
{
    std::string_view name = __PRETTY_FUNCTION__;
    name.remove_prefix(name.find("T = ") + 4);
    name = name.substr(0, name.find_first_of(";]<"));
    return name.substr(name.rfind(':') + 1);
}

} // namespace Velmora
