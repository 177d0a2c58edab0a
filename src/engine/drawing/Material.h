#pragma once

#include <memory>
#include <vector>

#include "engine/base/Math.h"
#include "engine/files/Asset.h"

namespace Velmora {

struct Pixels;
class Sprite;

/// Other colours for whatever picture wears it: what cannot be had is faded.
class Material : public Asset {
public:
    Material();
    ~Material() override;

    /// The picture in these colours. It is made once, so that it costs a frame no more than any other.
    const Sprite& Paint(const Sprite& sprite) const;
    void Paint(Pixels& picture) const;
    void Describe(Fields& fields) override;

private:
    struct Painted {
        Life original;
        std::unique_ptr<Sprite> sprite;
    };

    float _saturation = 1; // 0 is grey
    Color _color;
    Color _added{0, 0, 0, 0};
    mutable std::vector<Painted> _painted;
};

} // namespace Velmora
