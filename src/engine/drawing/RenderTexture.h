#pragma once

#include "engine/base/Math.h"
#include "engine/files/Asset.h"

namespace Velmora {

/// A picture that a camera draws anew in every frame, for a `TextureImage` to show in a menu.
class RenderTexture : public Asset {
public:
    /// In units of the design, so that it is as sharp as whatever else the screen shows. Nothing: the whole
    /// screen.
    Vec2Int size{512, 512};

    Vec2Int PixelsOn(Vec2Int screen) const;
    void Describe(Fields& fields) override;
};

} // namespace Velmora
