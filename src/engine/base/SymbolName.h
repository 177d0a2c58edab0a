#pragma once

#include <string>

namespace Velmora {

/// A name that the compiler has packed, as people write it: `SymbolName(typeid(object).name())` is the class
/// that the object really has, with its namespaces.
std::string SymbolName(const char* packedName);

} // namespace Velmora
