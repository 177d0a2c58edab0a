#pragma once

#include <memory>
#include <vector>

#include "engine/drawing/Sprite.h"
#include "engine/files/Fields.h"

namespace Velmora {

/// So many at once, so many seconds after the start.
struct ParticleBurst {
    float at = 0;
    int count = 10;

    void Describe(Fields& fields) { fields("at", at)("count", count); }
};

/// How the particles of a system come, fly and go. Pairs are ranges to choose from by chance: one number
/// stands for both ends.
struct ParticleSettings {
    /// Each particle shows one of them.
    std::vector<std::shared_ptr<Sprite>> sprites;
    std::vector<ParticleBurst> bursts;
    /// Particles in a second, besides the bursts.
    float rate = 0;
    /// How long new ones come, in seconds; a loop then begins anew.
    float duration = 1;
    bool isLoop = false;

    /// Width and height of where they are born, around the object.
    Vec2 area;
    Vec2 life{0.6f, 1};
    Vec2 speed{1, 2};
    /// In degrees: 0 is to the right, 90 upwards.
    float direction = 90;
    /// The angle between the outermost directions.
    float spread = 360;
    /// Pulls downwards, in units per second and second.
    float gravity = 0;
    /// The part of the speed that the air takes in a second.
    float drag = 0;

    /// The longer side of the picture.
    Vec2 size{0.2f, 0.3f};
    Vec2 angle;
    /// Degrees in a second.
    Vec2 spin;
    /// Spread evenly over the life: what the size is multiplied by, and the tint.
    std::vector<float> sizes;
    std::vector<Color> colors{{}, {}, {1, 1, 1, 0}};

    void Describe(Fields& fields);
    float SizeAt(float part) const;
    Color ColorAt(float part) const;
};

} // namespace Velmora
