#pragma once

namespace Velmora {
class Types;
} // namespace Velmora

namespace Velmora::OstCamera {

/// The classes that content files name.
void AddCameraTypes(Types& types);

} // namespace Velmora::OstCamera
