#pragma once

#include "engine/base/Math.h"
#include "engine/ui/LayoutRule.h"

namespace Velmora {

class Painter;
struct Quad;

/// Something that a canvas shows in its object's rectangle.
class Graphic : public UiComponent, public IPreferredSize {
public:
    virtual Color GetColor() const = 0;
    virtual void SetColor(Color color) = 0;
    /// Off: pointers go through it to what lies behind.
    bool TakesHits() const { return _takesHits; }

    /// In units of the design; what layouts give it when nobody says otherwise.
    Vec2 PreferredSize() const override = 0;

protected:
    explicit Graphic(bool takesHits) : _takesHits(takesHits) {}

    bool _takesHits;

private:
    friend class Canvases;
    void Join(CanvasNode& node) override { node.graphic = this; }
    /// Graphics are drawn in the order of their canvas, unless they have one of their own.
    virtual int OrderOn(int canvasOrder) const { return canvasOrder; }
    /// The place is the rectangle in pixels of the screen, the scale its pixels for one unit.
    virtual void Draw(Painter& painter, const Quad& place, float scale, float alpha) const = 0;
};

} // namespace Velmora
