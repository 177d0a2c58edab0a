#pragma once

namespace Velmora {
class Types;
}

namespace Velmora::BaseGame {

// The screens that a scene may show.

void AddCityBuildingMenuTypes(Types& types);
void AddInventoryMenuTypes(Types& types);
/// Those that lead to all others.
void AddStartMenusTypes(Types& types);

} // namespace Velmora::BaseGame
