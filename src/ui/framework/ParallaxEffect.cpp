/*
 * Scrolls an image by moving the origin of its visible piece a little each update, and sizes that
 * piece anew from the image's rectangle, so a resized image shows more or fewer tiles instead of
 * stretched ones.
 */
#include "ui/framework/ParallaxEffect.h"

#include <cmath>

#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

namespace Velmora::UI {

void ParallaxEffect::Describe(Fields& fields)
{
    fields("_image", _image)("_speed", _speed)("_keepHorizontalUVIntact", _keepHorizontalUVIntact);
    fields("_keepVerticalUVIntact", _keepVerticalUVIntact)("_uvScale", _uvScale);
}

void ParallaxEffect::OnCreated()
{
    if (!_image) {
        _image = Object().GetBelow<Image>(Include::Inactive);
    }
    // No time passes, but the tile size is right before the first real update.
    OnUpdate(0);
}

void ParallaxEffect::ChangeColor(Color color)
{
    _image->SetColor(color);
}

Vec2 ParallaxEffect::Proportion() const
{
    if (!_image->GetSprite()) {
        return _image->Tiles().size;
    }
    const Vec2 size = _image->Object().Rect()->Size();
    const Vec2Int pixels = _image->GetSprite()->Size();
    const Vec2 tiles = _image->Tiles().size;
    // An image 300 units wide with a sprite of 100 pixels shows 3 tiles, or 1.5 at a scale of 2.
    return {_keepHorizontalUVIntact ? tiles.x : size.x / static_cast<float>(pixels.x) / _uvScale,
            _keepVerticalUVIntact ? tiles.y : size.y / static_cast<float>(pixels.y) / _uvScale};
}

void ParallaxEffect::OnUpdate(float deltaTime)
{
    // Keeps the origin between 0 and 1, also when moving backwards: -0.1 becomes 0.9. A steadily
    // growing offset would lose precision.
    const auto wrap = [](float value) { return value - std::floor(value); };
    const Vec2 origin = _image->Tiles().min - _speed * deltaTime;
    _image->SetTiles({{wrap(origin.x), wrap(origin.y)}, Proportion()});
}

} // namespace Velmora::UI
