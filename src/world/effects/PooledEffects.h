#pragma once

#include <string>

#include "engine/base/Math.h"
#include "engine/base/Tracked.h"

namespace Velmora {
class Assets;
class Container;
class GeneralSettings;
class SceneObject;
class Tweens;
struct IGlobalPoolSystem;
} // namespace Velmora

namespace Velmora::Effects {

/// Plays short effects in the world: each has a second, then its object is used again.
class PooledEffects {
public:
    void Inject(Container& container);
    /// The id is the effect's own; whatever it belongs to may be gone long before its end.
    void Play(Ref<SceneObject> GeneralSettings::*effect, const std::string& id, Vec3 position);
    /// None plays nothing.
    void Play(const SceneObject* original, const std::string& id, Vec3 position);

private:
    static constexpr float lifetime = 1;

    Assets* _assets = nullptr;
    IGlobalPoolSystem* _pool = nullptr;
    Tweens* _tweens = nullptr;
};

} // namespace Velmora::Effects
