#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Raycaster.h"

namespace Velmora {

class Camera;
class Colliders;
class PointerEvents;

/// Beside a camera: whatever has a collider there takes pointer events like a part of a menu, unless a menu
/// lies over it.
class ColliderCaster : public Component, public IRaycaster {
public:
    void Inject(Container& container) override;
    void OnEnabled() override;
    void OnDisabled() override;
    void Cast(Vec2 pixel, std::vector<PointerHit>& hits) override;

private:
    Colliders* _colliders = nullptr;
    PointerEvents* _pointerEvents = nullptr;
    const Camera* _camera = nullptr;
};

} // namespace Velmora
