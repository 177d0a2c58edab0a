#include "data/bundles/BundleRepositories.h"

#include <fmt/format.h>

#include "engine/base/Callback.h"
#include "engine/base/Container.h"

namespace Velmora {

void BundleRepository::Download()
{
    _isDownloading = true;
    const Callback<void(std::unique_ptr<Assets>)> onBundle(this, [this](std::unique_ptr<Assets> bundle) {
        _bundle = std::move(bundle);
        _isInitialized = true;
        _isDownloading = false;
    });
    const Callback<void(const std::string&)> onError(this, [this](const std::string& reason) {
        _isInitialized = false;
        _isDownloading = false;
        if (_config.taskOnError) {
            _config.taskOnError(fmt::format("WWW download had an error:{} (url:{})", reason, _config.url));
        }
    });
    _source.Download(_config, onBundle, onError);
}

std::vector<std::string> BundleRepository::GetAssetNames() const
{
    return _bundle ? _bundle->FilePathsBelow("") : std::vector<std::string>();
}

void BundleRepositories::Inject(Container& container)
{
    container.Fill(_source);
}

BundleRepository* BundleRepositories::Find(const std::string& name) const
{
    const auto found = _bundles.find(name);
    return found == _bundles.end() ? nullptr : found->second.get();
}

BundleRepository* BundleRepositories::CreateNewBundleRepositoryWithConfig(const RepositoryConfig& config)
{
    if (Find(config.bundleName)) {
        return nullptr;
    }
    auto& bundle = _bundles[config.bundleName];
    bundle = std::make_unique<BundleRepository>(config, *_source);
    return bundle.get();
}

bool BundleRepositories::IsRepositoryInitializated(const std::string& name) const
{
    const BundleRepository* bundle = Find(name);
    return bundle && bundle->Initialized();
}

SceneObject* BundleRepositories::GetResourceFromBundle(const std::string& bundleName,
                                                       const std::string& resourceName) const
{
    BundleRepository* bundle = Find(bundleName);
    return bundle ? bundle->GetResourceByName(resourceName) : nullptr;
}

float BundleRepositories::GetBundleProgress(const std::string& bundleName) const
{
    const BundleRepository* bundle = Find(bundleName);
    return bundle ? bundle->Progress() : 0;
}

void BundleRepositories::FreeBundleResourcesByName(const std::string& name)
{
    if (BundleRepository* bundle = Find(name)) {
        bundle->FreeResources();
    }
}

void BundleRepositories::FreeBundlesResources()
{
    for (const auto& [name, bundle] : _bundles) {
        bundle->FreeResources();
    }
}

} // namespace Velmora
