#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Older {

/// The classes that content files name.
void AddOlderTypes(Types& types);

// A part of them each, which the first adds, too.
void AddPopupTypes(Types& types);
void AddScreenFittingTypes(Types& types);

void BindScreenFitting(Container& container);

} // namespace Velmora::Older
