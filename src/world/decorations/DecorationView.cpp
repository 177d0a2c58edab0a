/*
 * Shows furniture dirty or cleaned by switching two pictures so that just one is active. Either
 * may be absent and is then skipped.
 */
#include "world/decorations/DecorationView.h"

#include "engine/files/Fields.h"
#include "engine/scene/SceneObject.h"

namespace Velmora::Decorations {

void DecorationView::Describe(Fields& fields)
{
    fields("_dirtyVisual", _dirtyVisual)("_cleanedVisual", _cleanedVisual);
}

void DecorationView::SetState(DecorationState state)
{
    if (_dirtyVisual) {
        _dirtyVisual->SetActive(state != DecorationState::Cleaned);
    }
    if (_cleanedVisual) {
        _cleanedVisual->SetActive(state == DecorationState::Cleaned);
    }
}

} // namespace Velmora::Decorations
