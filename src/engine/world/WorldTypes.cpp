#include "engine/world/WorldTypes.h"

#include "engine/scene/Types.h"
#include "engine/world/BoxCollider.h"
#include "engine/world/Camera.h"
#include "engine/world/ColliderCaster.h"
#include "engine/world/SpriteRenderer.h"
#include "engine/world/VirtualCamera.h"

namespace Velmora {

void AddWorldTypes(Types& types)
{
    types.Add<BoxCollider, Camera, CameraBrain, ColliderCaster, SpriteRenderer, VirtualCamera>();
}

} // namespace Velmora
