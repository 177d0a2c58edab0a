/*
 * Runs a pool set up in a scene: PoolEntries tracks which objects are free, while this code makes,
 * parks and destroys them. Objects from the scene and new copies both go through Register, which
 * parks them and enters them as free. Provide takes a free one or expands, and Free brings it
 * back.
 */
#include "kernel/pools/ObjectPool.h"

#include <utility>

#include "engine/base/Errors.h"

namespace Velmora {

void ObjectPool::Describe(Fields& fields)
{
    fields("original", original)("pooledElements", pooledElements)("initialElements", initialElements);
    fields("pooledParent", pooledParent)("pooledPosition", pooledPosition)("reparentOnFree", reparentOnFree);
}

void ObjectPool::Initialize()
{
    if (std::exchange(_isInitialized, true)) {
        return;
    }
    for (const Ref<SceneObject>& element : pooledElements) {
        if (element) {
            Register(*element);
        }
    }
    // Makes only what is missing: with initialElements 5 and three objects registered, it adds
    // two. A negative difference adds none.
    Expand(initialElements - static_cast<int>(_entries.Size()));
}

void ObjectPool::Dispose()
{
    for (const Ref<SceneObject>& object : _entries.All()) {
        object->Destroy();
    }
    _entries.Clear();
}

void ObjectPool::Park(SceneObject& object)
{
    object.SetParent(pooledParent ? pooledParent.Get() : &Object());
    object.SetPosition(pooledPosition);
}

void ObjectPool::Register(SceneObject& object)
{
    Park(object);
    _entries.Add(object);
}

SceneObject& ObjectPool::Expand()
{
    if (!original) {
        throw InvalidOperationError("the pool " + Object().Name() + " has nothing to copy");
    }
    SceneObject& object = (pooledParent ? *pooledParent : Object()).AddCopy(*original);
    Register(object);
    return object;
}

void ObjectPool::Expand(int amount)
{
    for (int i = 0; i < amount; ++i) {
        Expand();
    }
}

SceneObject& ObjectPool::Provide()
{
    // Expand enters its copy at the end of the entries, where PoolEntries::Provide picks it up.
    return _entries.Provide([this] { Expand(); });
}

bool ObjectPool::Free(SceneObject& object)
{
    // Asked first, so that an object of another pool is neither moved nor switched off.
    if (!_entries.GiveBack(object)) {
        return false;
    }
    if (reparentOnFree) {
        Park(object);
    }
    object.SetActive(false);
    return true;
}

void ObjectPool::FreeAll()
{
    for (const Ref<SceneObject>& object : _entries.Used()) {
        if (object) {
            Free(*object);
        }
    }
}

bool ObjectPool::Unregister(SceneObject& object)
{
    // The entry goes before the object, so the pool can't hand out one that is about to die.
    if (!_entries.Remove(object)) {
        return false;
    }
    object.Destroy();
    return true;
}

} // namespace Velmora
