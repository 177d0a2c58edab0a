#pragma once

namespace Velmora {
class Types;
}

namespace Velmora::Splash {

/// The classes that content files name.
void AddSplashTypes(Types& types);

} // namespace Velmora::Splash
