#pragma once

namespace Velmora {
class Types;

void AddWarehousesTypes(Types& types);

} // namespace Velmora
