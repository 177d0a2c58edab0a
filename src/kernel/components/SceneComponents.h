#pragma once

#include "engine/base/Math.h"

namespace Velmora {

class SceneObject;
class Types;

/// The small components that only content files name.
void AddSceneComponents(Types& types);

/// Turns an object about its own axes: about z first, then x, then y.
void TurnBy(SceneObject& object, Vec3 degrees);

} // namespace Velmora
