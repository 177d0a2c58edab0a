#pragma once

namespace Velmora {
class Assets;
class SceneObject;
} // namespace Velmora

namespace Velmora::Exterior {

/// The template of the house that stands in a building. Each has its own; after the last one the high
/// ones take turns. Throws when there is none at all.
const SceneObject& HouseOf(Assets& assets, int level);

} // namespace Velmora::Exterior
