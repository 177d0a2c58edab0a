#include "ui/framework/SortOrders.h"

#include "engine/SceneObject.h"
#include "engine/ui/Canvas.h"

namespace Velmora::UI {

void ShiftSortOrders(const SceneObject& object, int shift)
{
    if (shift != 0) {
        for (Canvas* canvas : object.GetAllBelow<Canvas>(Include::Inactive)) {
            canvas->SetOrder(canvas->Order() + shift);
        }
    }
}

} // namespace Velmora::UI
