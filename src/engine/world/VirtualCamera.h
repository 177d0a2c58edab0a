#pragma once

#include "engine/SceneObject.h"

namespace Velmora {

class Camera;

/// A place from which the camera may look: its own, or one that goes with a target.
class VirtualCamera : public Component {
public:
    SceneObject* Target() const { return _target.Get(); }
    /// Without a target it stays where it is.
    void SetTarget(SceneObject* target) { _target = target; }
    /// Where the camera wants to be: at the target, moved by the offset.
    Vec3 WantedPosition() const;

    void Describe(Fields& fields) override { fields("target", _target)("offset", _offset); }

private:
    Ref<SceneObject> _target;
    Vec3 _offset;
};

/// Carries the camera on its object along with the first active one of its virtual cameras, smoothly after a
/// change. It moves only when its owner says so: once per frame, after the world has moved.
class CameraBrain : public Component {
public:
    void UpdateCamera(float deltaTime);

    void Describe(Fields& fields) override { fields("cameras", _cameras)("blendTime", _blendTime); }

private:
    std::vector<Ref<VirtualCamera>> _cameras;
    Ref<VirtualCamera> _current;
    float _blendTime = 0.5f;
    Vec3 _blendFrom;
    float _blended = 0;
};

} // namespace Velmora
