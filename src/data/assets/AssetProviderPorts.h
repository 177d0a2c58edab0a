#pragma once

#include <memory>
#include <string_view>
#include <type_traits>

namespace Velmora {

class SceneObject;
class Sprite;

/// When an asset lets go of the bundle that it came in: as soon as the scene is left, or only with
/// `UnloadResource`.
enum class CleanType { ON_EXIT_SCENE, MANUAL };

/// Finds pictures and templates that tables, rewards and texts call by name.
struct IAssetProvider {
    virtual ~IAssetProvider() = default;
    /// A `Sprite`, or as `SceneObject` a template to copy at once. None when there is none. A bundle that was
    /// opened for a picture can be closed again at once; a template needs its bundle.
    template <class T>
    auto ProvideResourceByName(std::string_view name, bool closeBundle = false,
                               CleanType cleanType = CleanType::ON_EXIT_SCENE)
    {
        if constexpr (std::is_same_v<T, SceneObject>) {
            return ProvideTemplate(name, cleanType);
        } else {
            static_assert(std::is_same_v<T, Sprite>, "tables name pictures and templates only");
            return ProvideSprite(name, closeBundle, cleanType);
        }
    }
    /// To be called once for each time that it was provided: a bundle goes with the last of its assets. A
    /// copy's name will do. False when it came in no bundle that is still open.
    virtual bool UnloadResource(std::string_view name) = 0;

protected:
    virtual std::shared_ptr<Sprite> ProvideSprite(std::string_view name, bool closeBundle,
                                                  CleanType cleanType) = 0;
    virtual SceneObject* ProvideTemplate(std::string_view name, CleanType cleanType) = 0;
};

/// Finds pictures by the further names that `SpriteAtlas` gives them, and by no others.
struct IProvideFromAtlas {
    virtual ~IProvideFromAtlas() = default;
    virtual std::shared_ptr<Sprite> ProvideSpriteFromAtlasByName(std::string_view name) const = 0;
};

} // namespace Velmora
