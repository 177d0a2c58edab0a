#pragma once

#include <functional>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace Velmora {

/// The core of all pools: objects in the order in which they came, each free or in use.
class PoolEntries {
public:
    struct Entry {
        Ref<SceneObject> object;
        bool isUsed = false;
    };

    /// Switches the object off: it is free.
    void Add(SceneObject& object);
    /// The first free one, switched on and in use from now on. `expand` adds one when there is none, and also
    /// once for each free object that others have destroyed.
    SceneObject& Provide(const std::function<void()>& expand);
    /// False when the object is not of this pool.
    bool GiveBack(const SceneObject& object);
    bool Remove(const SceneObject& object);
    void Clear() { _entries.clear(); }

    std::size_t Size() const { return _entries.size(); }
    /// Copies, because whoever walks over them may free them.
    std::vector<Ref<SceneObject>> All() const;
    std::vector<Ref<SceneObject>> Used() const;

private:
    std::vector<Entry>::iterator Find(const SceneObject& object);

    std::vector<Entry> _entries;
};

} // namespace Velmora
