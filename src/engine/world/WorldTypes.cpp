/*
 * Registers the world's classes and holds the caster that feeds collider hits to the pointer
 * events. The caster signs up while it is enabled; a cast then turns the pixel into a ray of its
 * camera and reports the objects hit.
 */
#include "engine/world/WorldTypes.h"

#include "engine/base/Container.h"
#include "engine/drawing/RenderTexture.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/ui/PointerEvents.h"
#include "engine/world/BoxCollider.h"
#include "engine/world/Camera.h"
#include "engine/world/Colliders.h"
#include "engine/world/SpriteRenderer.h"
#include "engine/world/VirtualCamera.h"

namespace Velmora {
namespace {

/// Beside a camera: whatever has a collider there takes pointer events like a part of a menu, unless a menu
/// lies over it.
class ColliderCaster : public Component, public IRaycaster {
public:
    void Inject(Container& container) override { container.Fill(_colliders, _pointerEvents); }
    void OnEnabled() override
    {
        // Looked up once per enabling. There may be none, which `Cast` checks.
        _camera = Object().Get<Camera>();
        _pointerEvents->AddCaster(*this);
    }
    void OnDisabled() override { _pointerEvents->RemoveCaster(*this); }
    void Cast(Vec2 pixel, std::vector<PointerHit>& hits) override;

private:
    Colliders* _colliders = nullptr;
    PointerEvents* _pointerEvents = nullptr;
    const Camera* _camera = nullptr;
};

void ColliderCaster::Cast(Vec2 pixel, std::vector<PointerHit>& hits)
{
    if (!_camera || !_camera->IsActive()) {
        return;
    }
    // The camera's mask keeps out colliders on layers it does not show. The hits arrive nearest
    // first and are appended in that order, behind whatever the list already holds.
    for (const ColliderHit& hit : _colliders->CastAll(_camera->ScreenToRay(pixel), _camera->Mask())) {
        SceneObject& object = hit.collider->Object();
        hits.push_back({&object, object.Layer(), nullptr});
    }
}

} // namespace

// `ColliderCaster` is known only inside this file, so its entry here is what makes it available to
// content.
void AddWorldTypes(Types& types)
{
    types.Add<BoxCollider, Camera, CameraBrain, ColliderCaster, RenderTexture, SpriteRenderer,
              VirtualCamera>();
}

} // namespace Velmora
