#pragma once

#include <memory>

#include "engine/drawing/Material.h"
#include "engine/drawing/Painter.h"
#include "engine/drawing/Sprite.h"
#include "engine/ui/Graphic.h"

namespace Velmora {

/// What becomes of a picture in a rectangle of another shape: it is stretched, seen whole with room around
/// it, or fills the rectangle and loses its edges.
enum class PictureFit { Stretch, Whole, Cover };
EnumNames NamesOf(PictureFit);

/// A picture in a menu.
class Image : public Graphic {
public:
    Image() : Graphic(true) {}

    Color GetColor() const override { return _color; }
    void SetColor(Color color) override { _color = color; }
    const std::shared_ptr<Sprite>& GetSprite() const { return _sprite; }
    /// Without a sprite nothing is seen, but the pointer still hits the rectangle.
    void SetSprite(std::shared_ptr<Sprite> sprite) { _sprite = std::move(sprite); }
    /// None: the sprite's own colours.
    void SetMaterial(std::shared_ptr<Material> material) { _material = std::move(material); }
    /// A sprite with a border is drawn sliced unless another mode is asked for.
    DrawMode Mode() const { return _mode; }
    /// How much of a filled picture is there, 0 to 1.
    void SetFillAmount(float amount) { _fillAmount = amount; }
    /// The piece of an endless wall of pictures that a tiled one shows; a picture is 1 wide and 1 high. Empty
    /// shows pictures of their own size.
    Rect Tiles() const;
    void SetTiles(Rect tiles) { _tiles = tiles; }

    Vec2 PreferredSize() const override;
    void Describe(Fields& fields) override;

private:
    void Draw(Painter& painter, const Quad& place, float scale, float alpha) const override;
    bool IsSliced() const;

    std::shared_ptr<Sprite> _sprite;
    std::shared_ptr<Material> _material;
    Color _color;
    DrawMode _mode = DrawMode::Simple;
    PictureFit _fit = PictureFit::Stretch;
    float _fillAmount = 1;
    FillDirection _fillDirection = FillDirection::Right;
    Rect _tiles;
};

} // namespace Velmora
