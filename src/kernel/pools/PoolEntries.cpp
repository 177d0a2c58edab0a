/*
 * Keeps the list of a pool's objects and marks each as free or used. It creates nothing itself:
 * when Provide finds no free object, it calls the owner's expand, which must call Add. References
 * can go empty when others destroy an object, so Add clears out dead used entries and Provide dead
 * free ones.
 */
#include "kernel/pools/PoolEntries.h"

#include <algorithm>

namespace Velmora {

void PoolEntries::Add(SceneObject& object)
{
    object.SetActive(false);
    // What was destroyed while in use never comes back.
    std::erase_if(_entries, [](const Entry& entry) { return entry.isUsed && !entry.object; });
    _entries.push_back({&object, false});
}

SceneObject& PoolEntries::Provide(const std::function<void()>& expand)
{
    auto free =
        std::find_if(_entries.begin(), _entries.end(), [](const Entry& entry) { return !entry.isUsed; });
    // The first free object was destroyed. Its entry is dropped and replaced by a new object, even
    // if other free ones follow.
    if (free != _entries.end() && !free->object) {
        _entries.erase(free);
        free = _entries.end();
    }
    if (free == _entries.end()) {
        expand();
        // Adding may have moved the entries, so the old iterator is no longer valid. Add appends,
        // which makes the last entry the new one.
        free = std::prev(_entries.end());
    }
    free->isUsed = true;
    SceneObject& object = *free->object;
    object.SetActive(true);
    return object;
}

std::vector<PoolEntries::Entry>::iterator PoolEntries::Find(const SceneObject& object)
{
    return std::find_if(_entries.begin(), _entries.end(),
                        [&](const Entry& entry) { return entry.object == &object; });
}

bool PoolEntries::GiveBack(const SceneObject& object)
{
    const auto entry = Find(object);
    if (entry == _entries.end()) {
        return false;
    }
    // Only the mark changes here; switching the object off is left to the calling pool.
    entry->isUsed = false;
    return true;
}

bool PoolEntries::Remove(const SceneObject& object)
{
    const auto entry = Find(object);
    if (entry == _entries.end()) {
        return false;
    }
    _entries.erase(entry);
    return true;
}

std::vector<Ref<SceneObject>> PoolEntries::All() const
{
    std::vector<Ref<SceneObject>> objects;
    for (const Entry& entry : _entries) {
        if (entry.object) {
            objects.push_back(entry.object);
        }
    }
    return objects;
}

std::vector<Ref<SceneObject>> PoolEntries::Used() const
{
    std::vector<Ref<SceneObject>> objects;
    for (const Entry& entry : _entries) {
        // An object destroyed while in use keeps its mark until the next Add, so the mark alone is
        // not enough.
        if (entry.object && entry.isUsed) {
            objects.push_back(entry.object);
        }
    }
    return objects;
}

} // namespace Velmora
