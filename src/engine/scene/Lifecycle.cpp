/*
 * Runs the hooks of components and defers destruction. Enter injects what joins a scene and has it
 * switched on; Refresh compares the state an object should have with the one it has and goes
 * through SwitchOn or SwitchOff, which lead to Start and Stop. Start enters components in the
 * lists that Update, LateUpdate and ForEachListener walk. Stop only clears _isRunning, which those
 * walks check, and Tidy drops the entries later. Destroy queues an object, and Bury ends its life.
 */
#include "engine/scene/Lifecycle.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cstddef>
#include <memory_resource>

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"

namespace Velmora {
namespace {

/// One component's failure must not keep the others from their turn.
template <class Hook>
void Guard(Component& component, const char* hook, Hook&& call)
{
    try {
        call();
    } catch (const std::exception& exception) {
        Log::Exception(fmt::format("{} of {} on {}", hook, component.ClassName(), component.Object().Name()),
                       exception);
    }
}

/// Room for the lists of one moment. Objects go on and off in most frames, and only large families need more.
class Room {
public:
    template <class T>
    std::pmr::vector<T*> List()
    {
        // The lists must not outlive their Room. Its 4096 bytes hold 512 pointers of 8 bytes, but
        // a growing list does not give its old blocks back: if it doubles each time, 256 entries
        // take up to 511 * 8 = 4088 bytes. Beyond that the resource turns to the heap.
        return std::pmr::vector<T*>(&_memory);
    }

private:
    std::array<std::byte, 4096> _bytes;
    std::pmr::monotonic_buffer_resource _memory{_bytes.data(), _bytes.size()};
};

// Parents come before their children, and an unwanted object keeps its whole branch out.
void CollectObjects(SceneObject& object, std::pmr::vector<SceneObject*>& objects,
                    bool (*isWanted)(const SceneObject&))
{
    if (!isWanted(object)) {
        return;
    }
    objects.push_back(&object);
    for (std::size_t i = 0; i < object.ChildCount(); ++i) {
        CollectObjects(object.Child(i), objects, isWanted);
    }
}

std::pmr::vector<Component*> ComponentsOf(const std::pmr::vector<SceneObject*>& objects)
{
    // A list of its own, in the same Room, so that hooks may add components or move objects while
    // the caller walks it.
    std::pmr::vector<Component*> components(objects.get_allocator());
    for (const SceneObject* object : objects) {
        for (const auto& component : object->Components()) {
            components.push_back(component.get());
        }
    }
    return components;
}

} // namespace

Lifecycle::Lifecycle(Routines& routines, Tweens& tweens) : _routines(routines), _tweens(tweens) {}
Lifecycle::~Lifecycle() = default;

void Lifecycle::Enter(Scene& scene, const std::vector<SceneObject*>& objects)
{
    Room room;
    auto members = room.List<SceneObject>();
    for (SceneObject* object : objects) {
        CollectObjects(*object, members, [](const SceneObject&) { return true; });
        object->SetScene(scene);
    }
    Container& container = scene.GetContainer();
    try {
        // Switched off members are injected too, as they may wake up later without another Enter.
        // Switching on is handed over after the loop, so that no hook meets a member still waiting
        // for its injection.
        container.Build([&] {
            for (Component* component : ComponentsOf(members)) {
                if (component->_type->isInjected) {
                    container.Inject(*component);
                }
            }
            container.BeforeInitialize([this, objects] { SwitchOn(objects); });
        });
    } catch (...) {
        // Half filled, they must never wake up, not even together with their parent.
        for (SceneObject* object : objects) {
            // SwitchOn leaves buried objects out together with their branches. The objects
            // themselves go with the next Bury.
            object->_isBuried = true;
            Destroy(*object);
        }
        throw;
    }
}

void Lifecycle::EnterComponent(Component& component)
{
    Container& container = component.Object().GetScene()->GetContainer();
    container.Build([&] {
        if (component._type->isInjected) {
            container.Inject(component);
        }
        container.BeforeInitialize([this, &component] { RefreshComponent(component); });
    });
}

void Lifecycle::Refresh(SceneObject& object)
{
    const bool isActive = object.MayBeActive();
    if (isActive && !object._isActive) {
        SceneObject* top = &object;
        SwitchOn({&top, 1});
    } else if (!isActive && object._isActive) {
        SwitchOff(object);
    }
}

void Lifecycle::SwitchOn(std::span<SceneObject* const> tops)
{
    Room room;
    auto objects = room.List<SceneObject>();
    for (SceneObject* top : tops) {
        if (!top->_isActive && top->MayBeActive()) {
            CollectObjects(*top, objects, [](const SceneObject& member) {
                return member._isSwitchedOn && !member._isBuried;
            });
        }
    }
    // The whole group counts as active before the first hook runs, so hooks see one consistent
    // state.
    for (SceneObject* member : objects) {
        member->_isActive = true;
    }
    const auto components = ComponentsOf(objects);
    // Two rounds: for A with a child B the order is OnCreated of A, OnCreated of B, then OnEnabled
    // of A and of B. Activity is asked again each time, because an earlier hook may have switched
    // the object off.
    for (Component* component : components) {
        if (!component->_isCreated && component->Object().IsActive()) {
            component->_isCreated = true;
            Guard(*component, "OnCreated", [&] { component->OnCreated(); });
        }
    }
    for (Component* component : components) {
        if (component->Object().IsActive()) {
            Start(*component);
        }
    }
}

void Lifecycle::SwitchOff(SceneObject& object)
{
    Room room;
    auto objects = room.List<SceneObject>();
    CollectObjects(object, objects, [](const SceneObject& candidate) { return candidate.IsActive(); });
    for (SceneObject* member : objects) {
        member->_isActive = false;
    }
    for (Component* component : ComponentsOf(objects)) {
        // A hook may have switched it on again, perhaps below another parent: then it never stopped.
        if (!component->Object().IsActive()) {
            // Stop does not end routines by itself, so RefreshComponent, which calls it alone,
            // leaves them running.
            component->StopRoutines();
            Stop(*component);
        }
    }
}

void Lifecycle::Start(Component& component)
{
    if (!component._isCreated) {
        component._isCreated = true;
        Guard(component, "OnCreated", [&] { component.OnCreated(); });
    }
    // Asked after OnCreated, which may have disabled the component, switched its object off or
    // already led to a nested Start.
    if (component._isRunning || !component._isEnabled || !component.Object().IsActive()) {
        return;
    }
    component._isRunning = true;
    // A component that stopped and starts again before Tidy still stands in its lists; entering it
    // twice would call its hooks twice a frame.
    if (!component._isListed) {
        const ComponentType& type = *component._type;
        const auto enlist = [&](bool isWanted, List& list) {
            if (isWanted) {
                list.push_back(&component);
                component._isListed = true;
            }
        };
        enlist(type.isFirstUpdated && !component._hadFirstUpdate, _firstUpdates);
        enlist(type.isUpdated, _updates);
        enlist(type.isLateUpdated, _lateUpdates);
        enlist(type.isToldOfApplication, _listeners);
    }
    Guard(component, "OnEnabled", [&] { component.OnEnabled(); });
}

// OnDisabled runs only for a component that was running. The entries stay for now, since a list
// may just be walked by index.
void Lifecycle::Stop(Component& component)
{
    if (!component._isRunning) {
        return;
    }
    component._isRunning = false;
    _isUntidy = true;
    Guard(component, "OnDisabled", [&] { component.OnDisabled(); });
}

void Lifecycle::RefreshComponent(Component& component)
{
    if (component._isEnabled && component.Object().IsActive()) {
        Start(component);
    } else {
        Stop(component);
    }
}

void Lifecycle::Update(float deltaTime)
{
    // What joins a list meanwhile has its turn in the next frame.
    const std::size_t updateCount = _updates.size();
    // Goes by index with the count fixed beforehand, as a hook may start components and make the
    // vector move. A component that stopped before its first update is passed over and keeps its
    // claim to one.
    for (std::size_t i = 0, count = _firstUpdates.size(); i < count; ++i) {
        Component& component = *_firstUpdates[i];
        if (component._isRunning && !component._hadFirstUpdate) {
            component._hadFirstUpdate = true;
            Guard(component, "OnFirstUpdate", [&] { component.OnFirstUpdate(); });
        }
    }
    for (std::size_t i = 0; i < updateCount; ++i) {
        Component& component = *_updates[i];
        if (component._isRunning) {
            Guard(component, "OnUpdate", [&] { component.OnUpdate(deltaTime); });
        }
    }
}

void Lifecycle::LateUpdate(float deltaTime)
{
    for (std::size_t i = 0, count = _lateUpdates.size(); i < count; ++i) {
        Component& component = *_lateUpdates[i];
        if (component._isRunning) {
            Guard(component, "OnLateUpdate", [&] { component.OnLateUpdate(deltaTime); });
        }
    }
}

// The list holds classes that override at least one of OnPause, OnFocus and OnQuit; the hooks they
// lack are empty in Component.
void Lifecycle::ForEachListener(const std::function<void(Component&)>& tell)
{
    for (std::size_t i = 0, count = _listeners.size(); i < count; ++i) {
        Component& component = *_listeners[i];
        if (component._isRunning) {
            Guard(component, "A report of the application", [&] { tell(component); });
        }
    }
}

void Lifecycle::Tidy()
{
    // Done even when nothing has stopped, because a first update that has run is over for good.
    std::erase_if(_firstUpdates, [](const Component* component) { return component->_hadFirstUpdate; });
    if (!std::exchange(_isUntidy, false)) {
        return;
    }
    for (List* list : {&_firstUpdates, &_updates, &_lateUpdates, &_listeners}) {
        // Removal goes by _isRunning, as a component may stand in several lists and _isListed is
        // cleared at the first of them.
        std::erase_if(*list, [](Component* component) {
            component->_isListed = component->_isListed && component->_isRunning;
            return !component->_isRunning;
        });
    }
}

void Lifecycle::Destroy(SceneObject& object)
{
    if (!object._isDying) {
        object._isDying = true;
        _dying.push_back(&object);
    }
}

void Lifecycle::Bury()
{
    std::vector<std::unique_ptr<SceneObject>> dead;
    // The size is read anew each time, so what a hook destroys meanwhile is buried in the same
    // call.
    for (std::size_t i = 0; i < _dying.size(); ++i) {
        if (SceneObject* object = _dying[i].Get()) {
            dead.push_back(Bury(*object));
        }
    }
    _dying.clear();
    Tidy(); // before they go: the lists still name them
}

std::unique_ptr<SceneObject> Lifecycle::Bury(SceneObject& object)
{
    // Marked first, so that SwitchOn passes over it if a hook asks for it. Refresh then brings
    // OnDisabled before OnDestroyed.
    object._isBuried = true;
    Refresh(object);
    Room room;
    auto objects = room.List<SceneObject>();
    CollectObjects(object, objects, [](const SceneObject&) { return true; });
    for (Component* component : ComponentsOf(objects)) {
        const SceneObject& holder = component->Object();
        // Whatever a hook has moved out of the family lives on and must not hear OnDestroyed.
        const bool hasLeft = &holder != &object && !holder.IsBelow(object); // in the hook of another one
        if (component->_isCreated && !hasLeft) {
            Guard(*component, "OnDestroyed", [&] { component->OnDestroyed(); });
        }
    }
    object.ForgetFamily();
    // Ownership goes to the caller, which keeps the family alive until Tidy has dropped the
    // pointers to its components.
    return object.TakeOut();
}

} // namespace Velmora
