#include "engine/world/VirtualCamera.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/world/Camera.h"

namespace Velmora {

Vec3 VirtualCamera::WantedPosition() const
{
    return _target ? _target->Position() + _offset : Object().Position();
}

void CameraBrain::StartBlend(VirtualCamera& next, float seconds)
{
    const float size = Object().Get<Camera>()->OrthographicSize();
    if (!_current || _current->OrthographicSize() == 0) {
        _ownSize = size;
    }
    _isBlending = true;
    _blendLength = seconds;
    _blended = _current ? 0 : seconds; // the first one has the camera at once
    _blendFrom = {Object().Position(), size};
    _current = &next;
}

void CameraBrain::Glide(float seconds)
{
    if (_current) {
        StartBlend(*_current, seconds);
    }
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
        StartBlend(**active, _blendTime);
    }
    _blended = std::min(_blended + deltaTime, _blendLength);
    const float t = _blendLength > 0 ? _blended / _blendLength : 1;
    const float eased = t * t * (3 - 2 * t);
    Object().SetPosition(t < 1 ? Lerp(_blendFrom.position, _current->WantedPosition(), eased)
                               : _current->WantedPosition());
    // Afterwards others may zoom.
    if (_isBlending) {
        const float wanted = _current->OrthographicSize() > 0 ? _current->OrthographicSize() : _ownSize;
        Object().Get<Camera>()->SetOrthographicSize(Lerp(_blendFrom.size, wanted, eased));
        _isBlending = t < 1;
    }
}

} // namespace Velmora
