#pragma once

namespace Velmora {
class Types;
}

namespace Velmora::Tutorials {

/// When lessons of this game begin, and when they are over by themselves.
void AddConditionsTypes(Types& types);

} // namespace Velmora::Tutorials
