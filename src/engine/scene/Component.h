#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/base/Tracked.h"
#include "engine/base/TypeName.h"
#include "engine/files/Fields.h"
#include "engine/scene/Routine.h"

namespace Velmora {

class Container;
class Operations;
class SceneObject;
class Tweens;
struct IInitializable;

/// What a scene object can do: rules, looks, senses. Components are made by scene files, by copies of
/// templates or by `SceneObject::Add`, and live as long as their object.
///
/// The hooks come in this order: Inject, OnCreated (once, when the object is first active), OnEnabled; then,
/// from the next update on, OnFirstUpdate (once), OnUpdate and OnLateUpdate while active; OnDisabled whenever
/// the object, an ancestor or the component is switched off; OnDestroyed at the end of the frame that
/// destroys it. An exception that leaves a hook is logged and does not disturb others. Overrides stay public.
///
/// A scene wakes up as a whole, so that its objects find each other from OnCreated on. What is added to an
/// active object has been injected, created and enabled when `Add`, `AddChild` or `AddCopy` returns.
class Component : public Tracked {
public:
    /// The object it belongs to; valid from the first hook on.
    SceneObject& Object() const { return *_object; }
    /// As content files call it.
    std::string_view ClassName() const;
    /// Makes sequences; there once the object is part of a scene.
    Tweens& GetTweens() const;

    bool IsEnabled() const { return _isEnabled; }
    void SetEnabled(bool isEnabled);
    /// Enabled, on an object that is active together with all its ancestors.
    bool IsActive() const { return _isRunning; }

    /// The fields that scene files set and copies take over. Defaults stand in the class.
    virtual void Describe(Fields&) {}
    /// What buttons and other events of scene files may call by name.
    virtual void Offer(Operations&) {}
    /// Tells the content check what is wrong although every field holds what it should.
    virtual void Check(const std::function<void(const std::string& problem)>&) const {}

    virtual void Inject(Container&) {}
    virtual void OnCreated() {}
    virtual void OnEnabled() {}
    virtual void OnFirstUpdate() {}
    virtual void OnUpdate(float) {}
    virtual void OnLateUpdate(float) {}
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}
    /// The application went to the background (true) or came back (false). No frame runs in between.
    virtual void OnPause(bool) {}
    virtual void OnFocus(bool) {}
    virtual void OnQuit() {}

protected:
    Component() = default;

    /// Runs the routine's first step at once; the routine ends when this object is switched off or destroyed.
    RoutineHandle StartRoutine(Routine routine);
    void StopRoutines();

private:
    friend class ContentReader;
    friend class Lifecycle;
    friend class ObjectCopier;
    friend class SceneObject;

    SceneObject* _object = nullptr;
    const struct ComponentType* _type = nullptr;
    bool _isEnabled = true;
    bool _isCreated = false;
    bool _isRunning = false;
    bool _hadFirstUpdate = false;
    bool _isListed = false; // in the lists of Lifecycle
    bool _hasRoutines = false;
};

/// What the engine must know of a component's class.
struct ComponentType {
    std::string_view name;
    std::unique_ptr<Component> (*create)();
    bool isInjected;
    bool isFirstUpdated;
    bool isUpdated;
    bool isLateUpdated;
    bool isToldOfApplication;
    bool isFlat; // of menus: its object has a rectangle
};

/// Whether T or a class between it and Component overrides the hook: the engine calls only what is there.
template <class Hook, class BaseHook>
constexpr bool IsOverridden(Hook, BaseHook)
{
    return !std::is_same_v<Hook, BaseHook>;
}

/// Classes that say so, as `UiComponent` does.
template <class T>
concept ComponentOfMenus = requires
{
    T::isFlat;
};

template <class T>
inline constexpr ComponentType ComponentTypeOf{
    TypeName<T>(),
    []() -> std::unique_ptr<Component> { return std::make_unique<T>(); },
    IsOverridden(&T::Inject, &Component::Inject) || std::is_convertible_v<T*, IInitializable*>,
    IsOverridden(&T::OnFirstUpdate, &Component::OnFirstUpdate),
    IsOverridden(&T::OnUpdate, &Component::OnUpdate),
    IsOverridden(&T::OnLateUpdate, &Component::OnLateUpdate),
    IsOverridden(&T::OnPause, &Component::OnPause) || IsOverridden(&T::OnFocus, &Component::OnFocus) ||
        IsOverridden(&T::OnQuit, &Component::OnQuit),
    ComponentOfMenus<T>};

} // namespace Velmora
