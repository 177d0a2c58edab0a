#include "debug/gallery/DraggedPiece.h"

#include "engine/SceneObject.h"
#include "engine/Sequence.h"
#include "engine/Tween.h"
#include "engine/Tweens.h"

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
    GetTweens().Create().Append(
        TweenTo(Object(), &SceneObject::LocalPosition, &SceneObject::SetLocalPosition, _home, 0.3f)
            .Ease(EasingKind::OutBack));
}

} // namespace Velmora::Gallery
