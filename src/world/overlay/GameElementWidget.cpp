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
    const Vec3 place = _anchor.object->Position() + _anchor.beside + Vec3{_offset.x, 0, _offset.y};
    const Vec2 pixel = _worldToUIService->ConvertToScreenSpaceUiPosition(place);
    bubble.SetPosition({pixel.x, pixel.y, 0});
}

} // namespace Velmora::Overlay
