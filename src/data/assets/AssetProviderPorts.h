#pragma once

#include <memory>
#include <string_view>

namespace Velmora {

class SceneObject;
class Sprite;

/// Finds pictures and templates that tables and settings call by name.
struct IAssetProvider {
    virtual ~IAssetProvider() = default;
    /// None when there is none.
    virtual std::shared_ptr<Sprite> ProvideSpriteByName(std::string_view name) = 0;
    /// None when there is none, and also when a picture has that name: no name may serve both.
    virtual SceneObject* ProvideTemplateByName(std::string_view name) = 0;
};

} // namespace Velmora
