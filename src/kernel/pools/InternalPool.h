#pragma once

#include "engine/base/Container.h"
#include "kernel/pools/PoolEntries.h"

namespace Velmora {

/// Hands out components of one kind, each with an object of its own, and takes them back.
template <class T>
class IPool : public IDisposable {
public:
    virtual T& Spawn() = 0;
    virtual void Despawn(T& object) = 0;
};

/// The part of a pool below one object that does not depend on the kind of component.
class ObjectsBelow {
public:
    ObjectsBelow(const SceneObject& original, SceneObject& parent) : _original(original), _parent(&parent) {}

    void Register(SceneObject& object) { _entries.Add(object); }
    void FillUpTo(int size);
    SceneObject& Spawn()
    {
        return _entries.Provide([this] { Expand(); });
    }
    void Despawn(SceneObject& object);
    void Dispose();
    std::size_t Size() const { return _entries.Size(); }

private:
    void Expand();

    const SceneObject& _original;
    Ref<SceneObject> _parent;
    PoolEntries _entries;
};

/// A pool that belongs to whoever uses it. Its objects are copies of a template below one parent; those that
/// lie there already are taken in. It only grows.
template <class T>
class InternalPool final : public IPool<T> {
public:
    /// The template must outlive the pool.
    InternalPool(const T& original, SceneObject& parent, int initialSize)
        : _objects(original.Object(), parent)
    {
        for (T* existing : parent.GetAllBelow<T>(Include::Inactive)) {
            _objects.Register(existing->Object());
        }
        _objects.FillUpTo(initialSize);
    }
    ~InternalPool() override = default;

    T& Spawn() override { return *_objects.Spawn().template Get<T>(); }
    /// Does nothing with an object of others.
    void Despawn(T& object) override { _objects.Despawn(object.Object()); }
    /// Destroys all its objects.
    void Dispose() override { _objects.Dispose(); }
    std::size_t Size() const { return _objects.Size(); }

private:
    ObjectsBelow _objects;
};

} // namespace Velmora
