#pragma once

namespace Velmora {
class Types;
}

namespace Velmora::Older {

/// The classes that content files name.
void AddOlderTypes(Types& types);

} // namespace Velmora::Older
