#pragma once

namespace Velmora {
class SceneObject;
}

namespace Velmora::UI {

/// Moves the drawing order of all canvases and particles of the object and below it, inactive ones included,
/// so that they keep their distances.
void ShiftSortOrders(const SceneObject& object, int shift);

} // namespace Velmora::UI
