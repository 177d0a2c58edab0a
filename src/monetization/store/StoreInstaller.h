#pragma once

namespace Velmora {
class Types;
}

namespace Velmora::Store {

/// The classes that content files name, among them the installer of the first scene.
void AddStoreTypes(Types& types);
void AddTestStoreTypes(Types& types); // the first adds these, too

} // namespace Velmora::Store
