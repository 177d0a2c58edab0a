#pragma once

namespace Velmora {
class Types;
}

namespace Velmora::Older {

/// The classes that content files name.
void AddOlderTypes(Types& types);

// A part of them each, which the first adds, too.
void AddPopupTypes(Types& types);
void AddScreenFittingTypes(Types& types);

} // namespace Velmora::Older
