#pragma once

#include "engine/scene/SceneObject.h"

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
    /// Half the height of what it shows; 0 leaves that to the camera.
    float OrthographicSize() const { return _orthographicSize; }

    void Describe(Fields& fields) override
    {
        fields("target", _target)("offset", _offset)("orthographicSize", _orthographicSize);
    }

private:
    Ref<SceneObject> _target;
    Vec3 _offset;
    float _orthographicSize = 0;
};

/// Carries the camera on its object along with the first active one of its virtual cameras, smoothly after a
/// change. It moves only when its owner says so: once per frame, after the world has moved.
class CameraBrain : public Component {
public:
    void UpdateCamera(float deltaTime);
    /// Its virtual camera was set down somewhere else: it goes there as smoothly as to another one, in so
    /// many seconds.
    void Glide(float seconds);
    /// The size of the present view, also while the camera is still on its way there. Who zooms changes it
    /// for this view alone.
    float Size() const;
    void SetSize(float size);

    void Describe(Fields& fields) override { fields("cameras", _cameras)("blendTime", _blendTime); }

private:
    struct View {
        Vec3 position;
        float size = 0;
    };

    void Show(VirtualCamera& next);
    void StartBlend(float seconds);

    std::vector<Ref<VirtualCamera>> _cameras;
    Ref<VirtualCamera> _current;
    float _blendTime = 0.5f;
    /// How long the present change takes.
    float _blendLength = 0;
    View _blendFrom;
    /// Where the present change leads.
    float _size = 0;
    /// The size of the camera before a virtual one changed it.
    float _ownSize = 0;
    float _blended = 0;
    /// Also when that takes no time: the size is still to be set.
    bool _isBlending = false;
};

} // namespace Velmora
