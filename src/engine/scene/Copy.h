#pragma once

#include <memory>

namespace Velmora {

class SceneObject;

/// A copy with everything below it, belonging to no scene yet. References inside the copied family point into
/// the copy, all others stay.
std::unique_ptr<SceneObject> CopyObject(const SceneObject& original);

} // namespace Velmora
