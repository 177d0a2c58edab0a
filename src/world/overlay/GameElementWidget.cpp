/*
 * Finds the screen point of a bubble from its anchor and offsets, anew at each call.
 */
#include "world/overlay/GameElementWidget.h"

#include "engine/base/Container.h"
#include "ui/shell/ShellPorts.h"

namespace Velmora::Overlay {

void Tether::Inject(Container& container)
{
    container.Fill(_worldToUIService);
}

void Tether::Place(SceneObject& bubble) const
{
    if (!_anchor.object) {
        return;
    }
    // Both _offset.y and _height go into z: 4 + 1 + 0.5 gives 5.5.
    const Vec3 place = _anchor.object->Position() + _anchor.beside + Vec3{_offset.x, 0, _offset.y + _height};
    const Vec2 pixel = _worldToUIService->ConvertToScreenSpaceUiPosition(place);
    bubble.SetPosition({pixel.x, pixel.y, 0});
    if (_anchor.isSized) {
        const float size = _anchor.object->LocalScale().x;
        bubble.SetLocalScale({size, size, 1});
    }
}

} // namespace Velmora::Overlay
