#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/assets/AssetProviderPorts.h"
#include "engine/base/Container.h"
#include "engine/files/OrderedMap.h"

namespace Velmora {

class Assets;
class IMessageBus;
class StoredSettings;
struct ExitSceneEvent;
struct IBundleSource;

namespace GameData {
class OstGameStaticModel;
}

/// Finds assets in the bundles that were fetched, and keeps a bundle open as long as one of its assets is in
/// use. Which bundle has an asset stands in the stored settings.
class FromBundleProvider : public IDisposable {
public:
    void Inject(Container& container);
    void Dispose() override;

    std::shared_ptr<Sprite> ProvideSprite(std::string_view name, bool closeBundle, CleanType cleanType);
    SceneObject* ProvideTemplate(std::string_view name, CleanType cleanType);
    bool UnloadResource(std::string_view name);

private:
    struct BundleData {
        std::shared_ptr<Assets> bundle;
        int assetsCount = 0;
    };

    template <class Load>
    auto Provide(std::string_view name, bool closeBundle, CleanType cleanType, Load load);
    std::shared_ptr<Assets> OpenBundle(const std::string& id) const;
    void OnExitScene(const ExitSceneEvent&);

    IMessageBus* _bus = nullptr;
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    StoredSettings* _settings = nullptr;
    IBundleSource* _source = nullptr;
    OrderedMap<BundleData> openedBundles;
    std::vector<std::string> toCleanOnExitSceneBundles;
};

} // namespace Velmora
