#pragma once

namespace Velmora {
class Types;
}

namespace Velmora::Buildings {

/// The installers of a scene with buildings.
void AddBuildingsTypes(Types& types);

} // namespace Velmora::Buildings
