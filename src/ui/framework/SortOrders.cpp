/*
 * Adds the same shift to the order of every canvas and of those particle systems that have an
 * order of their own, and skips the search when there is nothing to shift.
 */
#include "ui/framework/SortOrders.h"

#include "engine/particles/ParticleSystem.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"

namespace Velmora::UI {

void ShiftSortOrders(const SceneObject& object, int shift)
{
    if (shift != 0) {
        for (Canvas* canvas : object.GetAllBelow<Canvas>(Include::Inactive)) {
            canvas->SetOrder(canvas->Order() + shift);
        }
        for (ParticleSystem* particles : object.GetAllBelow<ParticleSystem>(Include::Inactive)) {
            if (particles->HasOwnOrder()) {
                particles->SetOrder(particles->Order() + shift);
            }
        }
    }
}

} // namespace Velmora::UI
