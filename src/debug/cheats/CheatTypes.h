#pragma once

#include <functional>
#include <string>

namespace Velmora {
class Assets;
class Types;
} // namespace Velmora

namespace Velmora::Tools {

// The cheats that content files may name.
void AddEconomyCheats(Types& types);
void AddKernelCheats(Types& types);
void AddRewardCheats(Types& types);
void AddWorldCheats(Types& types);

/// Reports cheats that scripts could not tell apart, and settings that one should hold and doesn't.
void CheckCheats(Assets& assets, const std::function<void(const std::string&)>& report);

} // namespace Velmora::Tools
