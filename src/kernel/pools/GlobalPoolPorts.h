#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

namespace Velmora {

/// One pool for all short-lived objects of the game: effects, coins, info texts. The user's id finds an
/// object again, and gives it back; switching it off does, too.
struct IGlobalPoolSystem {
    virtual ~IGlobalPoolSystem() = default;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;

    /// None when nothing is spawned under the id or it has no T.
    template <class T>
    T* Find(const std::string& id) const
    {
        SceneObject* object = FindObject(id);
        return object ? object->Get<T>() : nullptr;
    }
    virtual SceneObject* FindObject(const std::string& id) const = 0;

    /// A copy of the template, switched on. None without a template.
    template <class T>
    T* Spawn(const T* original, const std::string& id)
    {
        SceneObject* object = SpawnObject(original ? &original->Object() : nullptr, id);
        return object ? object->Get<T>() : nullptr;
    }
    virtual SceneObject* SpawnObject(const SceneObject* original, const std::string& id) = 0;

    /// It is switched off with the next frame, and free from then on.
    virtual void Despawn(const std::string& id) = 0;
};

} // namespace Velmora
