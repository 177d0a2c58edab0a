/*
 * Declares the function that adds the machines' types to a Types registry.
 */
#pragma once

namespace Velmora {
class Types;
}

namespace Velmora::Machines {

void AddMachinesTypes(Types& types);

} // namespace Velmora::Machines
