#pragma once

#include "engine/ui/Graphic.h"

namespace Velmora {

class ParticleSystem;

/// Shows the particle system of its object among the menus. The system adds it by itself.
class ParticleGraphic : public Graphic {
public:
    ParticleGraphic() : Graphic(false) {}

    Color GetColor() const override { return _color; }
    void SetColor(Color color) override { _color = color; }
    Vec2 PreferredSize() const override { return {}; }
    void Reorder();

private:
    void Draw(Painter& painter, const Quad& place, float scale, float alpha) const override;

    int OrderOn(int canvasOrder) const override;
    const ParticleSystem& System() const;

    Color _color;
};

} // namespace Velmora
