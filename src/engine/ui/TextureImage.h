/*
 * Holds a shared render texture and a tint, and offers both to the canvas as a graphic with the
 * texture's size as its preferred one.
 */
#pragma once

#include <memory>

#include "engine/drawing/RenderTexture.h"
#include "engine/ui/Graphic.h"

namespace Velmora {

/// Shows in a menu what a camera draws into a texture.
class TextureImage : public Graphic {
public:
    TextureImage() : Graphic(false) {}

    Color GetColor() const override { return _color; }
    void SetColor(Color color) override { _color = color; }
    const std::shared_ptr<RenderTexture>& Texture() const { return _texture; }
    void SetTexture(std::shared_ptr<RenderTexture> texture) { _texture = std::move(texture); }

    Vec2 PreferredSize() const override;
    void Describe(Fields& fields) override;

private:
    void Draw(Painter& painter, const Quad& place, float scale, float alpha) const override;

    // Shared ownership keeps the texture alive while it is shown here. It may be null, which
    // drawing and measuring both check.
    std::shared_ptr<RenderTexture> _texture;
    Color _color;
};

} // namespace Velmora
