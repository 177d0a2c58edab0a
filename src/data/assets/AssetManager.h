#pragma once

#include <vector>

#include "data/assets/AssetProviderPorts.h"

namespace Velmora {

class Assets;
class Atlas;
class Container;

/// Asks the atlases first, then everything that the game ships. A picture hides a template of its name.
class AssetManager : public IAssetProvider {
public:
    void Inject(Container& container);

protected:
    std::shared_ptr<Sprite> ProvideSprite(std::string_view name) override;
    SceneObject* ProvideTemplate(std::string_view name) override;

private:
    std::shared_ptr<Sprite> FindInAtlases(std::string_view name) const;

    Assets* _assets = nullptr;
    std::vector<std::shared_ptr<Atlas>> _atlases;
};

} // namespace Velmora
