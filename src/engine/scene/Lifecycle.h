#pragma once

#include <functional>
#include <memory>
#include <span>
#include <vector>

#include "engine/scene/Component.h"

namespace Velmora {

class Routines;
class Scene;
class Tweens;

/// Calls the hooks of components in their order and lets objects die at the one moment of the frame made for
/// it. Part of the engine's loop; game code has no use for it.
class Lifecycle {
public:
    Lifecycle(Routines& routines, Tweens& tweens);
    ~Lifecycle();

    Routines& GetRoutines() const { return _routines; }
    Tweens& GetTweens() const { return _tweens; }

    /// Fills everything below the objects and switches them on together, if their parents are.
    void Enter(Scene& scene, const std::vector<SceneObject*>& objects);
    void EnterComponent(Component& component);
    /// Puts the object's activity in step with its own switch and its parent's.
    void Refresh(SceneObject& object);
    void RefreshComponent(Component& component);
    void Destroy(SceneObject& object);
    /// Changes whenever an object of a menu got another parent or another place among its siblings.
    unsigned RearrangementCount() const { return _rearrangementCount; }
    void CountRearrangement() { ++_rearrangementCount; }

    void Update(float deltaTime);
    void LateUpdate(float deltaTime);
    /// Destroys what was asked to be destroyed, also what that leads to.
    void Bury();
    /// Tells the components that listen to the application.
    void ForEachListener(const std::function<void(Component&)>& tell);

private:
    using List = std::vector<Component*>;

    void SwitchOn(std::span<SceneObject* const> tops);
    void SwitchOff(SceneObject& object);
    void Start(Component& component);
    void Stop(Component& component);
    /// Drops the components that have stopped from the lists.
    void Tidy();
    /// Ends the object and all below it, and takes it out of its family.
    std::unique_ptr<SceneObject> Bury(SceneObject& object);

    Routines& _routines;
    Tweens& _tweens;
    List _firstUpdates;
    List _updates;
    List _lateUpdates;
    List _listeners;
    std::vector<Ref<SceneObject>> _dying;
    unsigned _rearrangementCount = 0;
    bool _isUntidy = false;
};

} // namespace Velmora
