#pragma once

namespace Velmora {
class Types;
}

namespace Velmora::InputFilter {

/// The classes that content files name.
void AddInputFilterTypes(Types& types);

} // namespace Velmora::InputFilter
