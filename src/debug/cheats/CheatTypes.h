#pragma once

namespace Velmora {
class Types;
}

namespace Velmora::Tools {

// The cheats that content files may name.
void AddEconomyCheats(Types& types);
void AddKernelCheats(Types& types);
void AddRewardCheats(Types& types);
void AddWorldCheats(Types& types);

} // namespace Velmora::Tools
