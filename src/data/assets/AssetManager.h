#pragma once

#include <vector>

#include "data/assets/AssetProviderPorts.h"

namespace Velmora {

class Assets;
class Atlas;
class Container;
class FromBundleProvider;

/// Asks the bundles that were fetched first, then the atlases, then everything that the game ships. A picture
/// of an atlas hides a template of its name.
class AssetManager : public IAssetProvider, public IProvideFromAtlas {
public:
    void Inject(Container& container);
    bool UnloadResource(std::string_view name) override;
    std::shared_ptr<Sprite> ProvideSpriteFromAtlasByName(std::string_view name) const override;

protected:
    std::shared_ptr<Sprite> ProvideSprite(std::string_view name, bool closeBundle,
                                          CleanType cleanType) override;
    SceneObject* ProvideTemplate(std::string_view name, CleanType cleanType) override;

private:
    std::shared_ptr<Sprite> FindInAtlases(std::string_view name) const;

    Assets* _assets = nullptr;
    /// None where nothing is fetched.
    FromBundleProvider* _bundles = nullptr;
    std::shared_ptr<Atlas> _spriteAtlas;
    /// All of them; that one is the last.
    std::vector<std::shared_ptr<Atlas>> _atlases;
};

} // namespace Velmora
