/*
 * Declares the function that adds online types to a Types registry.
 */
#pragma once

namespace Velmora {
class Types;
}

namespace Velmora::Online {

void AddOnlineTypes(Types& types);

} // namespace Velmora::Online
