#pragma once

#include "engine/tweens/Easing.h"
#include "engine/ui/Graphic.h"

namespace Velmora::Gallery {

/// Draws how a value travels with an easing: time to the right, the way covered upwards.
class EasingCurve : public Graphic {
public:
    EasingCurve() : Graphic(false) {}

    Color GetColor() const override { return _color; }
    void SetColor(Color color) override { _color = color; }
    Vec2 PreferredSize() const override { return {180, 120}; }
    void Describe(Fields& fields) override { fields("easing", _easing)("color", _color); }

private:
    void Draw(Painter& painter, const Quad& place, float scale, float alpha) const override;

    EasingKind _easing = EasingKind::Linear;
    Color _color{0.95f, 0.65f, 0.25f, 1};
};

} // namespace Velmora::Gallery
