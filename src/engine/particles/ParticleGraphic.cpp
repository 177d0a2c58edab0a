/*
 * Lets a canvas draw the particle system that sits on the same object.
 */
#include "engine/particles/ParticleGraphic.h"

#include "engine/drawing/Painter.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvases.h"

namespace Velmora {

const ParticleSystem& ParticleGraphic::System() const
{
    // The object must have a ParticleSystem.
    return *Object().Get<ParticleSystem>();
}

void ParticleGraphic::Reorder()
{
    _canvases->MarkChanged();
}

int ParticleGraphic::OrderOn(int canvasOrder) const
{
    // A system with its own order 5 stays at 5 on a canvas of order 2.
    return System().HasOwnOrder() ? System().order : canvasOrder;
}

void ParticleGraphic::Draw(Painter& painter, const Quad&, float, float alpha) const
{
    // The world of menus is measured in pixels of the screen.
    System().Draw(painter, {{0, 0}, {1, 0}, {0, 1}}, alpha * _color.a);
}

} // namespace Velmora
