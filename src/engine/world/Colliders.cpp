#include "engine/world/Colliders.h"

#include <algorithm>
#include <utility>

#include "engine/Input.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/BoxCollider.h"
#include "engine/world/Camera.h"
#include "engine/world/WorldRenderer.h"

namespace Velmora {
namespace {

void Tell(BoxCollider& collider, void (IColliderPressHandler::*call)())
{
    for (std::size_t i = 0; i < collider.Object().Components().size(); ++i) {
        if (auto* handler = dynamic_cast<IColliderPressHandler*>(collider.Object().Components()[i].get())) {
            try {
                (handler->*call)();
            } catch (const std::exception& exception) {
                Log::Exception("A press on " + collider.Object().Name(), exception);
            }
        }
    }
}

} // namespace

std::vector<ColliderHit> Colliders::CastAll(const Ray& ray, LayerMask layers) const
{
    std::vector<ColliderHit> hits;
    for (BoxCollider* collider : _colliders) {
        float distance = 0;
        if (layers & LayerMask{1} << collider->Object().Layer() && collider->Hit(ray, distance)) {
            hits.push_back({collider, distance, ray.At(distance)});
        }
    }
    std::stable_sort(hits.begin(), hits.end(),
                     [](const ColliderHit& a, const ColliderHit& b) { return a.distance < b.distance; });
    return hits;
}

ColliderHit Colliders::CastFirst(const Ray& ray, LayerMask layers) const
{
    const std::vector<ColliderHit> hits = CastAll(ray, layers);
    return hits.empty() ? ColliderHit{} : hits.front();
}

void Colliders::UpdatePointer(const Input& input, const WorldRenderer& world)
{
    if (!world.Main() || !(input.IsButtonDown(0) || input.IsButtonUp(0))) {
        return;
    }
    BoxCollider* hit = CastFirst(world.Main()->ScreenToRay(input.MousePosition())).collider;
    if (input.IsButtonDown(0)) {
        _pressed = hit;
        if (hit) {
            Tell(*hit, &IColliderPressHandler::OnColliderPressed);
        }
    }
    if (input.IsButtonUp(0)) {
        const Ref<BoxCollider> pressed = std::exchange(_pressed, nullptr);
        if (pressed && pressed == hit && !input.IsCanceled()) {
            Tell(*hit, &IColliderPressHandler::OnColliderReleased);
        }
    }
}

} // namespace Velmora
