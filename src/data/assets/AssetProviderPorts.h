#pragma once

#include <memory>
#include <string_view>

#include "engine/Asset.h"

namespace Velmora {

class SceneObject;

/// Finds pictures and templates that tables and settings call by name.
struct IAssetProvider {
    virtual ~IAssetProvider() = default;

    /// None when nothing of that name is a T.
    template <class T>
    std::shared_ptr<T> ProvideResourceByName(std::string_view name)
    {
        return std::dynamic_pointer_cast<T>(
            Provide(name, [](const Asset& asset) { return dynamic_cast<const T*>(&asset) != nullptr; }));
    }
    /// None when there is none, and also when a picture has that name.
    virtual SceneObject* ProvideTemplateByName(std::string_view name) = 0;

protected:
    virtual std::shared_ptr<Asset> Provide(std::string_view name, bool (*isWanted)(const Asset&)) = 0;
};

} // namespace Velmora
