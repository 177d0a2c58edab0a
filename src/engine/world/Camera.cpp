#include "engine/world/Camera.h"

#include <numbers>

#include "engine/base/Container.h"
#include "engine/drawing/RenderTexture.h"
#include "engine/drawing/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/world/WorldRenderer.h"

namespace Velmora {

void Camera::Describe(Fields& fields)
{
    fields("sameView", _sameView)("orthographicSize", _orthographicSize)("fieldOfView", _fieldOfView);
    fields("designAspect", _designAspect)("order", _order)("layers", _layers)("target", _target);
}

void Camera::Inject(Container& container)
{
    container.Fill(_screen, _types, _renderer);
}

void Camera::OnCreated()
{
    if (!_layers.empty()) {
        _mask = 0;
        for (const std::string& name : _layers) {
            ShowLayer(name);
        }
    }
}

void Camera::OnEnabled()
{
    _renderer->Add(*this);
}

void Camera::OnDisabled()
{
    _renderer->Remove(*this);
}

void Camera::ShowLayer(const std::string& name)
{
    _mask |= _types->GetLayers().Mask(name);
}

void Camera::HideLayer(const std::string& name)
{
    _mask &= ~_types->GetLayers().Mask(name);
}

void Camera::SetMaterial(std::shared_ptr<Material> material)
{
    _material = std::move(material);
    _recolored = _material ? std::make_shared<RenderTexture>() : nullptr;
    if (_recolored) {
        _recolored->size = {};
    }
}

Vec3 Camera::Forward() const
{
    return Object().ToWorld().z.Normalized();
}

Vec3 Camera::Right() const
{
    return Object().ToWorld().x.Normalized();
}

Vec3 Camera::Up() const
{
    return Object().ToWorld().y.Normalized();
}

Vec2Int Camera::ViewSize() const
{
    return _target ? _target->PixelsOn(_screen->Size()) : _screen->Size();
}

float Camera::Aspect() const
{
    const Vec2Int size = ViewSize();
    return static_cast<float>(size.x) / static_cast<float>(size.y);
}

float Camera::HalfHeight(float distance) const
{
    const float halfHeight = IsOrthographic()
                                 ? OrthographicSize()
                                 : distance * std::tan(_fieldOfView * std::numbers::pi_v<float> / 360);
    return halfHeight * std::max(1.0f, _designAspect / Aspect());
}

Vec3 Camera::WorldToScreen(Vec3 point) const
{
    const Vec3 offset = point - Object().Position();
    const float distance = offset.Dot(Forward());
    const float halfHeight = HalfHeight(distance);
    const Vec2Int size = ViewSize();
    const float pixelsPerUnit = halfHeight != 0 ? static_cast<float>(size.y) / (2 * halfHeight) : 0;
    return {static_cast<float>(size.x) / 2 + offset.Dot(Right()) * pixelsPerUnit,
            static_cast<float>(size.y) / 2 + offset.Dot(Up()) * pixelsPerUnit, distance};
}

Ray Camera::ViewportToRay(Vec2 point) const
{
    const Vec3 position = Object().Position();
    const float halfHeight = HalfHeight(1);
    const Vec3 across =
        Right() * ((point.x * 2 - 1) * halfHeight * Aspect()) + Up() * ((point.y * 2 - 1) * halfHeight);
    return IsOrthographic() ? Ray{position + across, Forward()}
                            : Ray{position, (Forward() + across).Normalized()};
}

Ray Camera::ScreenToRay(Vec2 pixel) const
{
    const Vec2Int size = ViewSize();
    return ViewportToRay({pixel.x / static_cast<float>(size.x), pixel.y / static_cast<float>(size.y)});
}

std::array<Plane, 4> Camera::FrustumPlanes() const
{
    const Vec3 position = Object().Position();
    const float halfHeight = HalfHeight(1);
    const auto edge = [&](Vec3 inwards, float half) {
        return IsOrthographic() ? Plane{position - inwards * half, inwards}
                                : Plane{position, (inwards + Forward() * half).Normalized()};
    };
    return {edge(Right(), halfHeight * Aspect()), edge(-Right(), halfHeight * Aspect()),
            edge(Up(), halfHeight), edge(-Up(), halfHeight)};
}

} // namespace Velmora
