#include "engine/world/VirtualCamera.h"

#include <algorithm>

#include "engine/SceneObject.h"

namespace Velmora {

Vec3 VirtualCamera::WantedPosition() const
{
    return _target ? _target->Position() + _offset : Object().Position();
}

void CameraBrain::UpdateCamera(float deltaTime)
{
    const auto active = std::find_if(_cameras.begin(), _cameras.end(), [](const Ref<VirtualCamera>& camera) {
        return camera && camera->IsActive();
    });
    if (active == _cameras.end()) {
        return;
    }
    if (!(_current == *active)) {
        _blended = _current ? 0 : _blendTime; // the first one has the camera at once
        _blendFrom = Object().Position();
        _current = *active;
    }
    _blended = std::min(_blended + deltaTime, _blendTime);
    const float t = _blendTime > 0 ? _blended / _blendTime : 1;
    const float eased = t * t * (3 - 2 * t);
    Object().SetPosition(t < 1 ? Lerp(_blendFrom, _current->WantedPosition(), eased)
                               : _current->WantedPosition());
}

} // namespace Velmora
