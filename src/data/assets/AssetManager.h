#pragma once

#include "data/assets/AssetProviderPorts.h"

namespace Velmora {

class Assets;
class Container;

/// Finds what tables name among everything that the game ships.
class AssetManager : public IAssetProvider {
public:
    void Inject(Container& container);
    std::shared_ptr<Sprite> ProvideSpriteByName(std::string_view name) override;
    SceneObject* ProvideTemplateByName(std::string_view name) override;

private:
    Assets* _assets = nullptr;
};

} // namespace Velmora
