/*
 * Draws one sprite as a flat rectangle in the object's x-z plane. The renderer gets this drawing
 * while the component is enabled, then asks it for bounds and has it draw. Both go through the
 * same local rectangle, so what is culled and what is painted agree. The injected renderer has to
 * be there before the component is enabled.
 */
#include "engine/world/SpriteRenderer.h"

#include "engine/base/Container.h"
#include "engine/drawing/Painter.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/Camera.h"

namespace Velmora {

void SpriteRenderer::Describe(Fields& fields)
{
    fields("sprite", _sprite)("color", _color)("size", _size)("tiled", _isTiled)("order", order);
}

void SpriteRenderer::Inject(Container& container)
{
    container.Fill(_renderer);
}

void SpriteRenderer::OnEnabled()
{
    _renderer->Add(*this);
}

void SpriteRenderer::OnDisabled()
{
    _renderer->Remove(*this);
}

Vec2 SpriteRenderer::OwnSize() const
{
    const Vec2Int pixels = _sprite->Size();
    return Vec2{static_cast<float>(pixels.x), static_cast<float>(pixels.y)} / _sprite->pixelsPerUnit;
}

Rect SpriteRenderer::LocalRect() const
{
    // This has to come before `OwnSize`, which dereferences the sprite.
    if (!_sprite) {
        return {};
    }
    const Vec2 size = _size == Vec2{} ? OwnSize() : _size;
    // The pivot is a share of the size and lands on the object's origin: a size of 2 by 1 with
    // pivot (0.5, 0) starts at (-1, 0).
    return {Vec2{} - size * _sprite->pivot, size};
}

Bounds SpriteRenderer::WorldBounds() const
{
    const Rect rect = LocalRect();
    const Affine& place = Object().ToWorld();
    Bounds bounds;
    // All four corners are needed, because a turned object may have its extremes at any of them.
    for (const float x : {rect.min.x, rect.Max().x}) {
        for (const float z : {rect.min.y, rect.Max().y}) {
            bounds.Include(place.Point({x, 0, z}));
        }
    }
    return bounds;
}

void SpriteRenderer::Draw(Painter& painter, const Camera& camera) const
{
    if (!_sprite) {
        return;
    }
    const Rect rect = LocalRect();
    const Affine& place = Object().ToWorld();
    const auto onScreen = [&](float x, float z) {
        const Vec3 pixel = camera.WorldToScreen(place.Point({x, 0, z}));
        return Vec2{pixel.x, pixel.y};
    };
    const Vec2 origin = onScreen(rect.min.x, rect.min.y);
    // A quad is a corner and two edges, so the edges are differences from the origin, not corners.
    const Quad quad{origin, onScreen(rect.Max().x, rect.min.y) - origin,
                    onScreen(rect.min.x, rect.Max().y) - origin};
    SpritePaint paint{.tint = _color};
    if (_isTiled) {
        paint.mode = DrawMode::Tiled;
        // Counts how often the picture fits: a size of 6 by 2 over an own size of 2 by 1 gives 3
        // by 2 tiles.
        paint.tiles = {{}, rect.size / OwnSize()};
    }
    painter.DrawSprite(*_sprite, quad, paint);
}

} // namespace Velmora
