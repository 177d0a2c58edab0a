#include "world/effects/PooledEffects.h"

#include "engine/Assets.h"
#include "engine/Container.h"
#include "engine/SceneObject.h"
#include "engine/Tweens.h"
#include "kernel/pools/GlobalPoolPorts.h"

namespace Velmora::Effects {

void PooledEffects::Inject(Container& container)
{
    container.Fill(_assets, _pool, _tweens);
}

void PooledEffects::Play(const std::string& templatePath, const std::string& id, Vec3 position)
{
    if (SceneObject* effect = _pool->SpawnObject(_assets->LoadTemplate(templatePath), id)) {
        effect->SetPosition(position);
        _tweens->Create().AppendInterval(lifetime).AppendCallback(
            {effect, [pool = _pool, id] { pool->Despawn(id); }});
    }
}

} // namespace Velmora::Effects
