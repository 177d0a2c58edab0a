/*
 * Notes the local position when a drag begins, follows the pointer in world coordinates, and
 * tweens back at the end.
 */
#include "debug/gallery/DraggedPiece.h"

#include "engine/scene/SceneObject.h"
#include "engine/tweens/Sequence.h"
#include "engine/tweens/Tween.h"
#include "engine/tweens/Tweens.h"

namespace Velmora::Gallery {

void DraggedPiece::OnBeginDrag(PointerEvent&)
{
    _home = Object().LocalPosition();
}

void DraggedPiece::OnDrag(PointerEvent& event)
{
    Object().SetPosition({event.position.x, event.position.y, 0});
}

void DraggedPiece::OnEndDrag(PointerEvent&)
{
    // OutBack runs a little past the target before it settles there.
    GetTweens().Create().Append(
        TweenTo(Object(), &SceneObject::LocalPosition, &SceneObject::SetLocalPosition, _home, 0.3f)
            .Ease(EasingKind::OutBack));
}

} // namespace Velmora::Gallery
