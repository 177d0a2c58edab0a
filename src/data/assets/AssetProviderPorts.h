#pragma once

#include <memory>
#include <string_view>

namespace Velmora {

class Sprite;

/// Finds pictures that tables, rewards and texts call by name.
struct IAssetProvider {
    virtual ~IAssetProvider() = default;
    /// None when there is none.
    virtual std::shared_ptr<Sprite> ProvideSpriteByName(std::string_view name) = 0;
};

} // namespace Velmora
