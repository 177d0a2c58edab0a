#pragma once

namespace Velmora {
class Types;
}

namespace Velmora::CameraManager {

/// The classes that content files name.
void AddCameraKitTypes(Types& types);

} // namespace Velmora::CameraManager
