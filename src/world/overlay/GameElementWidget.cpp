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
    const Vec2 pixel =
        _worldToUIService->ConvertToScreenSpaceUiPosition(_anchor.object->Position() + _anchor.beside);
    const Vec3 offset = bubble.Parent()->ToWorld().Direction({_offset.x, _offset.y, 0});
    bubble.SetPosition(Vec3{pixel.x, pixel.y, 0} + offset);
}

} // namespace Velmora::Overlay
