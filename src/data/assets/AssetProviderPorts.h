#pragma once

#include <memory>
#include <string_view>
#include <type_traits>

namespace Velmora {

class SceneObject;
class Sprite;

/// Finds pictures and templates that tables, rewards and texts call by name.
struct IAssetProvider {
    virtual ~IAssetProvider() = default;
    /// A `Sprite`, or as `SceneObject` a template to copy. None when there is none.
    template <class T>
    auto ProvideResourceByName(std::string_view name)
    {
        if constexpr (std::is_same_v<T, SceneObject>) {
            return ProvideTemplate(name);
        } else {
            static_assert(std::is_same_v<T, Sprite>, "tables name pictures and templates only");
            return ProvideSprite(name);
        }
    }

protected:
    virtual std::shared_ptr<Sprite> ProvideSprite(std::string_view name) = 0;
    virtual SceneObject* ProvideTemplate(std::string_view name) = 0;
};

} // namespace Velmora
