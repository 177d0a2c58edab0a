/*
 * Each update picks the first active virtual camera and, if it is not the current one, starts a
 * blend from where the real camera is now. Position and size then run towards the goal with the
 * same eased share. `_size` is the goal of a blend and counts only while `_isBlending` is set;
 * otherwise the camera's own size does.
 */
#include "engine/world/VirtualCamera.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/world/Camera.h"

namespace Velmora {

Vec3 VirtualCamera::WantedPosition() const
{
    return _target ? _target->Position() + _offset : Object().Position();
}

float CameraBrain::Size() const
{
    return _isBlending ? _size : Object().Get<Camera>()->OrthographicSize();
}

void CameraBrain::SetSize(float size)
{
    _size = size;
    _isBlending = true;
}

void CameraBrain::StartBlend(float seconds)
{
    // Pins the present goal, so a glide in the middle of a blend still ends at the size that blend
    // was heading for.
    SetSize(Size());
    _blendLength = seconds;
    _blended = 0;
    _blendFrom = {Object().Position(), Object().Get<Camera>()->OrthographicSize()};
}

void CameraBrain::Show(VirtualCamera& next)
{
    // Only a view without a size of its own shows the camera's own one. Coming from a sized view,
    // this would store that view's size instead.
    if (!_current || _current->OrthographicSize() == 0) {
        _ownSize = Size();
    }
    StartBlend(_current ? _blendTime : 0); // the first one has the camera at once
    SetSize(next.OrthographicSize() > 0 ? next.OrthographicSize() : _ownSize);
    _current = &next;
}

void CameraBrain::Glide(float seconds)
{
    if (_current) {
        StartBlend(seconds);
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
        Show(**active);
    }
    _blended = std::min(_blended + deltaTime, _blendLength);
    const float t = _blendLength > 0 ? _blended / _blendLength : 1;
    // Slow at both ends: a quarter of the time covers about 0.16 of the way, half of it 0.5. The
    // goal is read anew each frame, so a moving target is still met.
    const float eased = t * t * (3 - 2 * t);
    Object().SetPosition(t < 1 ? Lerp(_blendFrom.position, _current->WantedPosition(), eased)
                               : _current->WantedPosition());
    // Afterwards others may zoom.
    if (_isBlending) {
        Object().Get<Camera>()->SetOrthographicSize(Lerp(_blendFrom.size, _size, eased));
        _isBlending = t < 1;
    }
}

} // namespace Velmora
