#pragma once

#include <vector>

#include "engine/base/Container.h"
#include "engine/scene/Component.h"
#include "kernel/pools/PoolEntries.h"

namespace Velmora {

/// A pool that stands in a scene: copies of a template, parked at one place while they are free. It only
/// grows, except through `Unregister`.
class ObjectPool : public Component, public IInitializable, public IDisposable {
public:
    void Describe(Fields& fields) override;

    /// Takes in the objects that the scene gave it and makes the missing ones. Once: later calls do nothing.
    void Initialize() override;
    /// Destroys its objects.
    void Dispose() override;

    /// The first free object, else a new one. It keeps the place that it had while free.
    SceneObject& Provide();
    /// False when the object is not of this pool.
    bool Free(SceneObject& object);
    void FreeAll();
    SceneObject& Expand();
    void Expand(int amount);
    void Register(SceneObject& object);
    /// Destroys the object.
    bool Unregister(SceneObject& object);
    const PoolEntries& Entries() const { return _entries; }

private:
    void Park(SceneObject& object);

    /// What new objects are copies of.
    Ref<SceneObject> original;
    /// Objects of the scene that belong to the pool from the start.
    std::vector<Ref<SceneObject>> pooledElements;
    int initialElements = 0;
    /// Where free objects lie: below the pool's own object, unless the scene names another.
    Ref<SceneObject> pooledParent;
    Vec3 pooledPosition;
    /// Whether freed objects are parked, or only switched off where they are.
    bool reparentOnFree = true;

    PoolEntries _entries;
    bool _isInitialized = false;
};

/// One whose objects have a component of a kind, and are handed out as such. Each `Initialize` takes back all
/// that is in use.
template <class T>
class Pool : public ObjectPool {
public:
    void Initialize() override
    {
        ObjectPool::Initialize();
        FreeAll();
    }

    T& Provide() { return *ObjectPool::Provide().template Get<T>(); }
    bool Free(T& component) { return ObjectPool::Free(component.Object()); }
    using ObjectPool::Expand;
    T& Expand() { return *ObjectPool::Expand().template Get<T>(); }
    void Register(T& component) { ObjectPool::Register(component.Object()); }
    bool Unregister(T& component) { return ObjectPool::Unregister(component.Object()); }
};

} // namespace Velmora
