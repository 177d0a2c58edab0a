/*
 * Swings the arm to a place and runs a callback when its clip lets the box go. PlayAnimation
 * stores the callback and starts the clip; an operation named DropBox reaches the listener, which
 * passes it up to the CraneView above it, and that runs the callback.
 */
#include "world/crane/CraneView.h"

#include <utility>

#include "engine/animation/Animator.h"
#include "engine/files/Fields.h"
#include "engine/scene/Operations.h"
#include "engine/scene/SceneObject.h"

namespace Velmora::Cranes {

void CraneView::Describe(Fields& fields)
{
    fields.Required("_animator", _animator)("_uiPosition", _uiPosition)("_regularBox", _regularBox);
    fields("_mysteryBox", _mysteryBox);
}

void CraneView::PlayAnimation(Vec3 worldPosition, bool isMystery, Callback<void()> onDrop)
{
    if (_regularBox && _mysteryBox) {
        _regularBox->SetActive(!isMystery);
        _mysteryBox->SetActive(isMystery);
    }
    DropBox(); // the one before is not there yet: it appears at once
    _onDrop = std::move(onDrop);
    _animator->Object().SetPosition(worldPosition);
    _animator->Object().SetActive(true);
    _animator->Play("action");
}

void CraneView::DropBox()
{
    // Emptied before it runs, so a second drop can't run it again.
    std::exchange(_onDrop, {})();
}

void CraneAnimationEventsListener::Offer(Operations& operations)
{
    operations("DropBox", this, &CraneAnimationEventsListener::DropBox);
}

void CraneAnimationEventsListener::DropBox()
{
    if (auto* crane = Object().GetUpwards<CraneView>()) {
        crane->DropBox();
    }
}

} // namespace Velmora::Cranes
