/*
 * Lends out copies of templates, one pool for each template, and finds them by the user's id. An
 * object counts as free once it is switched off, not when its id is gone. Despawn therefore only
 * clears the id and queues the object; the next Tick switches it off, and a later spawn can reuse
 * it. Inject must run before the first spawn, which creates the root object if Initialize has not.
 */
#include "kernel/pools/GlobalPoolSystem.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace Velmora {

void GlobalPoolSystem::Inject(Container& container)
{
    container.FillNamed("PoolParent", _poolParent);
}

void GlobalPoolSystem::Initialize()
{
    if (!_root) {
        _root = &_poolParent->AddChild("GameplayPools");
    }
}

void GlobalPoolSystem::Dispose()
{
    if (_root) {
        _root->Destroy();
    }
    _root = nullptr;
    _pools.clear();
    _leaving.clear();
}

void GlobalPoolSystem::Tick(float)
{
    for (const Ref<SceneObject>& object : _leaving) {
        // The object may have been destroyed since it was queued.
        if (object) {
            object->SetActive(false);
        }
    }
    _leaving.clear();
}

GlobalPoolSystem::Pool& GlobalPoolSystem::PoolFor(const SceneObject& original)
{
    // Pools are told apart by the template's address, so two templates with the same name get a
    // pool each.
    const auto known = std::ranges::find(_pools, &original, &Pool::original);
    if (known != _pools.end()) {
        return *known;
    }
    Initialize();
    // Adding a pool can move the others in the vector, so a returned reference holds only until
    // the next new template.
    return _pools.emplace_back(Pool{&original, &_root->AddChild(original.Name() + " Pool"), {}});
}

SceneObject* GlobalPoolSystem::SpawnObject(const SceneObject* original, const std::string& id)
{
    if (!original) {
        Log::Error("The pool of the game was given no template for \"{}\"", id);
        return nullptr;
    }
    Pool& pool = PoolFor(*original);
    // Destroyed objects must go first, because the search below dereferences each entry.
    std::erase_if(pool.entries, [](const Entry& entry) { return !entry.object; });
    const auto free =
        std::ranges::find_if(pool.entries, [](const Entry& entry) { return !entry.object->IsSwitchedOn(); });
    if (free != pool.entries.end()) {
        free->id = id;
        SceneObject* object = free->object.Get();
        // Otherwise the next Tick would switch the object off under its new user.
        std::erase(_leaving, free->object); // given back in this frame
        object->SetActive(true);
        return object;
    }
    SceneObject& object = pool.parent->AddCopy(*original);
    pool.entries.push_back({&object, id});
    object.SetActive(true);
    return &object;
}

SceneObject* GlobalPoolSystem::FindObject(const std::string& id) const
{
    for (const Pool& pool : _pools) {
        for (const Entry& entry : pool.entries) {
            if (entry.id == id && entry.object) {
                return entry.object.Get();
            }
        }
    }
    return nullptr;
}

void GlobalPoolSystem::Despawn(const std::string& id)
{
    for (Pool& pool : _pools) {
        // If an id is used twice, one call gives back only the first match.
        const auto entry = std::ranges::find(pool.entries, id, &Entry::id);
        if (entry != pool.entries.end()) {
            Despawn(pool, *entry);
            return;
        }
    }
}

void GlobalPoolSystem::Despawn(Pool& pool, Entry& entry)
{
    entry.id.clear();
    if (entry.object) {
        // Its user may have moved it below another object.
        entry.object->SetParent(pool.parent.Get(), Keep::LocalPlace);
        _leaving.push_back(entry.object);
    }
}

} // namespace Velmora
