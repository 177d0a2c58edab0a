#include "engine/ui/Widget.h"

#include "engine/ui/CanvasGroup.h"

namespace Velmora {

bool Widget::MayBeUsed() const
{
    return _isInteractable && CanvasGroup::IsInteractable(Object());
}

} // namespace Velmora
