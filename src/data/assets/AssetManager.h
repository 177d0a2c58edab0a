#pragma once

#include "data/assets/AssetProviderPorts.h"

namespace Velmora {

class Assets;
class Container;

/// Finds them among the pictures that the game ships.
class AssetManager : public IAssetProvider {
public:
    void Inject(Container& container);
    std::shared_ptr<Sprite> ProvideSpriteByName(std::string_view name) override;

private:
    Assets* _assets = nullptr;
};

} // namespace Velmora
