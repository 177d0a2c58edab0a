#pragma once

#include "engine/drawing/Sprite.h"
#include "engine/scene/SceneObject.h"

namespace Velmora {

class CanvasGroup;
class Graphic;
class SpriteRenderer;
struct AnimationPose;

/// A value that an animation holds away from its rest. Whoever else sets it meanwhile sets the new rest.
template <class T>
class Displaced {
public:
    template <class Get, class Set, class Displace>
    void Show(bool isAtRest, const Get& get, const Set& set, const Displace& displace)
    {
        if (isAtRest && !_isAway) {
            return;
        }
        const T current = get();
        if (!_isAway || !(current == _shown)) {
            _rest = current;
        }
        _isAway = !isAtRest;
        _shown = isAtRest ? _rest : displace(_rest);
        set(_shown);
    }

private:
    T _rest{};
    T _shown{};
    bool _isAway = false;
};

/// An object that an animator moves. What a pose leaves at rest is not touched.
class AnimatedObject {
public:
    /// None is there for what a clip names in vain.
    explicit AnimatedObject(SceneObject* object);

    const SceneObject* Get() const { return _object.Get(); }
    void Show(const AnimationPose& pose);

private:
    void Place(SceneObject& object, const AnimationPose& pose);
    void Paint(const AnimationPose& pose);

    Ref<SceneObject> _object;
    Ref<SpriteRenderer> _renderer;
    Ref<Graphic> _graphic;
    Ref<CanvasGroup> _group;
    Displaced<Vec3> _position;
    Displaced<Vec3> _angles;
    Displaced<Vec3> _scale;
    Displaced<Color> _color;
    Displaced<float> _alpha;
    Displaced<std::shared_ptr<Sprite>> _sprite;
    Displaced<bool> _activity;
};

} // namespace Velmora
