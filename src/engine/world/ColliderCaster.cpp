#include "engine/world/ColliderCaster.h"

#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/PointerEvents.h"
#include "engine/world/BoxCollider.h"
#include "engine/world/Camera.h"
#include "engine/world/Colliders.h"

namespace Velmora {

void ColliderCaster::Inject(Container& container)
{
    container.Fill(_colliders, _pointerEvents);
}

void ColliderCaster::OnEnabled()
{
    _camera = Object().Get<Camera>();
    _pointerEvents->AddCaster(*this);
}

void ColliderCaster::OnDisabled()
{
    _pointerEvents->RemoveCaster(*this);
}

void ColliderCaster::Cast(Vec2 pixel, std::vector<PointerHit>& hits)
{
    if (!_camera || !_camera->IsActive()) {
        return;
    }
    for (const ColliderHit& hit : _colliders->CastAll(_camera->ScreenToRay(pixel), _camera->Mask())) {
        SceneObject& object = hit.collider->Object();
        hits.push_back({&object, object.Layer(), nullptr});
    }
}

} // namespace Velmora
