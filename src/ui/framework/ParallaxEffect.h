#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace Velmora {
class Image;
}

namespace Velmora::UI {

/// Lets a tiled picture move on for ever, its tiles always as large as they were drawn.
class ParallaxEffect : public Component {
public:
    void ChangeColor(Color color);

    void Describe(Fields& fields) override;
    void OnCreated() override;
    void OnUpdate(float deltaTime) override;

private:
    /// The size of the visible piece, in tiles.
    Vec2 Proportion() const;

    /// The first image below unless the scene names another.
    Ref<Image> _image;
    /// In tiles a second.
    Vec2 _speed;
    bool _keepHorizontalUVIntact = false;
    bool _keepVerticalUVIntact = false;
    /// Units of the design for a pixel of the picture.
    float _uvScale = 1;
};

} // namespace Velmora::UI
