#pragma once

#include <memory>

#include "engine/drawing/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/world/WorldRenderer.h"

namespace Velmora {

/// Shows a picture in the world, upright in the plane of x and z, as large as its pixels per unit say. With
/// another size it is stretched, or repeated like wallpaper.
class SpriteRenderer : public Component, public WorldDrawing {
public:
    const std::shared_ptr<Sprite>& GetSprite() const { return _sprite; }
    void SetSprite(std::shared_ptr<Sprite> sprite) { _sprite = std::move(sprite); }
    Color GetColor() const { return _color; }
    void SetColor(Color color) { _color = color; }
    Vec2 Size() const { return _size; }
    /// In units; nothing takes the picture's own.
    void SetSize(Vec2 size) { _size = size; }

    Bounds WorldBounds() const override;
    void Draw(Painter& painter, const Camera& camera) const override;
    const Component& Owner() const override { return *this; }

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    /// Lower left corner and size, in the object's own space.
    Rect LocalRect() const;
    Vec2 OwnSize() const;

    std::shared_ptr<Sprite> _sprite;
    Color _color;
    Vec2 _size; // in units; nothing takes the picture's own
    bool _isTiled = false;
    WorldRenderer* _renderer = nullptr;
};

} // namespace Velmora
