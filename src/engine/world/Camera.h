#pragma once

#include <array>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/Layers.h"

namespace Velmora {

class Material;
class RenderTexture;
class Screen;
class Types;
class WorldRenderer;

/// Shows a part of the world on the whole screen, or in a texture for menus to show. It looks where its
/// object's z axis points: turned by [90, 0, 0] it sees the building from the front.
class Camera : public Component {
public:
    bool IsOrthographic() const { return _fieldOfView <= 0; }
    /// Half the height of what it shows, in the units of the world.
    float OrthographicSize() const { return _sameView ? _sameView->_orthographicSize : _orthographicSize; }
    void SetOrthographicSize(float size) { _orthographicSize = size; }
    /// The vertical angle in degrees; 0 for an orthographic camera.
    float FieldOfView() const { return _fieldOfView; }
    void SetFieldOfView(float degrees) { _fieldOfView = degrees; }
    float Aspect() const;
    /// Cameras with a higher order draw over the others.
    int Order() const { return _order; }

    /// None: the screen.
    const std::shared_ptr<RenderTexture>& Target() const { return _target; }
    void SetTarget(std::shared_ptr<RenderTexture> target) { _target = std::move(target); }
    /// Other colours for all that it shows; none: its own.
    void SetMaterial(std::shared_ptr<Material> material);
    const std::shared_ptr<Material>& GetMaterial() const { return _material; }
    /// What it draws into: the target, or what is then laid over the screen. None: the screen itself.
    const RenderTexture* Texture() const { return _target ? _target.get() : _recolored.get(); }
    /// The pixels of what it draws on.
    Vec2Int ViewSize() const;

    LayerMask Mask() const { return _mask; }
    void ShowLayer(const std::string& name);
    void HideLayer(const std::string& name);

    Vec3 Forward() const;
    Vec3 Right() const;
    Vec3 Up() const;

    /// Pixels from the lower left corner; z is the distance in front of the camera.
    Vec3 WorldToScreen(Vec3 point) const;
    Ray ScreenToRay(Vec2 pixel) const;
    /// 0 to 1 across the screen.
    Ray ViewportToRay(Vec2 point) const;
    /// The left, right, lower and upper edge of what it sees, facing inwards. Nothing is too near or too far.
    std::array<Plane, 4> FrustumPlanes() const;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    /// Half of what the screen shows from bottom to top, at a distance for cameras with a field of view.
    float HalfHeight(float distance) const;

    /// One that it lies over: both see things at the same size.
    Ref<Camera> _sameView;
    float _orthographicSize = 5;
    float _fieldOfView = 0;
    float _designAspect = 9.0f / 16;
    int _order = 0;
    std::vector<std::string> _layers; // empty shows all
    LayerMask _mask = ~LayerMask{0};
    std::shared_ptr<RenderTexture> _target;
    std::shared_ptr<Material> _material;
    std::shared_ptr<RenderTexture> _recolored; // as large as the screen, while there is a material
    Screen* _screen = nullptr;
    Types* _types = nullptr;
    WorldRenderer* _renderer = nullptr;
};

} // namespace Velmora
