#pragma once

namespace Velmora {
class Types;
}

namespace Velmora::Core::Tutorial {

/// The classes that content files name.
void AddStateMachineTutorialTypes(Types& types);

} // namespace Velmora::Core::Tutorial
