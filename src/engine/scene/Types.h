#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>

#include "engine/scene/Component.h"
#include "engine/scene/Layers.h"

namespace Velmora {

/// The classes that content files may name: components of scene objects and assets written as JSON. Each
/// feature adds its own ones.
class Types {
public:
    template <class... T>
    void Add()
    {
        (AddOne<T>(), ...);
    }

    const ComponentType* FindComponent(std::string_view name) const;
    std::unique_ptr<Asset> MakeAsset(std::string_view name) const;
    /// The known name that is nearest to a misspelt one; empty when none is near.
    std::string SuggestFor(std::string_view name) const;
    /// From now on content may call no object so: filters are set to such names to let nothing through.
    void ReserveName(std::string name) { _reservedNames.insert(std::move(name)); }
    bool IsReserved(const std::string& name) const { return _reservedNames.contains(name); }
    Layers& GetLayers() { return _layers; }

private:
    using AssetMaker = std::unique_ptr<Asset> (*)();

    /// Throws when another class has the name already: content could not tell them apart.
    void AddComponent(const ComponentType& type);
    template <class T>
    void AddOne()
    {
        if constexpr (std::is_convertible_v<T*, Component*>) {
            AddComponent(ComponentTypeOf<T>);
        } else {
            _assets.emplace(TypeName<T>(), []() -> std::unique_ptr<Asset> { return std::make_unique<T>(); });
        }
    }

    std::map<std::string, const ComponentType*, std::less<>> _components;
    std::map<std::string, AssetMaker, std::less<>> _assets;
    std::set<std::string> _reservedNames;
    Layers _layers;
};

} // namespace Velmora
