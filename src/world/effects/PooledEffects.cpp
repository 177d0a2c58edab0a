/*
 * Spawns an object from the pool under the caller's id, places it, starts its particles and
 * despawns it by that id once its lifetime is over. The overload that takes a settings field only
 * looks up the original and leaves the rest to the other.
 */
#include "world/effects/PooledEffects.h"

#include "data/looks/VisualSettings.h"
#include "engine/base/Container.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "kernel/pools/GlobalPoolPorts.h"

namespace Velmora::Effects {

void PooledEffects::Inject(Container& container)
{
    container.Fill(_assets, _pool, _tweens);
}

void PooledEffects::Play(Ref<SceneObject> GeneralSettings::*effect, const std::string& id, Vec3 position)
{
    const auto settings = GeneralSettings::GetSettings(*_assets);
    Play(settings ? ((*settings).*effect).Get() : nullptr, id, position);
}

void PooledEffects::Play(const SceneObject* original, const std::string& id, Vec3 position)
{
    if (SceneObject* played = _pool->SpawnObject(original, id)) {
        played->SetPosition(position);
        // Only now, or its first particles would be born where it was last.
        if (auto* particles = played->GetBelow<ParticleSystem>()) {
            particles->Play();
        }
        // Copies the id, since the caller's string may be gone when the callback runs a second
        // later.
        const Callback<void()> onEnd(played, [pool = _pool, id] { pool->Despawn(id); });
        _tweens->Create().AppendInterval(lifetime).AppendCallback(onEnd);
    }
}

} // namespace Velmora::Effects
