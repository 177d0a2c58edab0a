#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/files/OrderedMap.h"
#include "engine/scene/Assets.h"
#include "engine/scene/SceneObject.h"

namespace Velmora {

/// Which bundle a repository fetches.
struct RepositoryConfig {
    std::string bundleName;
    std::string url;
    /// The hash of the bundle's content, to find it among those fetched earlier and to trust it.
    std::string hash;
    std::uint32_t version = 0;
    std::uint32_t crc = 0;
    std::function<void(const std::string& error)> taskOnError;
};

/// Fetches bundles, folders of further content. The game ships none, and nothing implements it yet.
struct IBundleSource {
    using OnBundle = std::function<void(std::unique_ptr<Assets> bundle)>;
    using OnError = std::function<void(const std::string& reason)>;
    virtual ~IBundleSource() = default;
    /// Calls one of them, at once or later.
    virtual void Download(const RepositoryConfig& config, OnBundle onBundle, OnError onError) = 0;
    /// From 0 to 1.
    virtual float Progress(const std::string& url) const = 0;
};

/// One bundle and what lies in it. Without the bundle everything is missing.
class BundleRepository : public Tracked {
public:
    BundleRepository(RepositoryConfig config, IBundleSource& source)
        : _config(std::move(config)), _source(source)
    {}

    const std::string& Name() const { return _config.bundleName; }
    std::uint32_t Version() const { return _config.version; }
    /// True once the last download has succeeded.
    bool Initialized() const { return _isInitialized; }
    float Progress() const { return _isDownloading ? _source.Progress(_config.url) : 0; }

    void Download();
    /// A template. None for an asset of another kind.
    SceneObject* GetResourceByName(const std::string& resourceName)
    {
        return _bundle ? _bundle->LoadTemplate(resourceName) : nullptr;
    }
    template <class T>
    std::shared_ptr<T> GetResourceByType(const std::string& resourceName)
    {
        return _bundle ? _bundle->Load<T>(resourceName) : nullptr;
    }
    template <class T>
    std::vector<std::shared_ptr<T>> GetResourcesByType()
    {
        return _bundle ? _bundle->LoadAll<T>() : std::vector<std::shared_ptr<T>>();
    }
    /// The templates that have such a component.
    template <class T>
    std::vector<SceneObject*> GetResourcesWithComponent()
    {
        std::vector<SceneObject*> templates =
            _bundle && _isInitialized ? _bundle->LoadTemplates("") : std::vector<SceneObject*>();
        std::erase_if(templates, [](const SceneObject* object) { return !object->Get<T>(); });
        return templates;
    }
    std::vector<std::string> GetAssetNames() const;
    /// Lets go of the bundle and its templates. Other assets stay with those who hold them.
    void FreeResources() { _bundle = nullptr; }

private:
    RepositoryConfig _config;
    IBundleSource& _source;
    std::unique_ptr<Assets> _bundle;
    bool _isInitialized = false;
    bool _isDownloading = false;
};

/// All bundles that were asked for, by their names.
class BundleRepositories {
public:
    void Inject(Container& container);

    /// None when there is one of that name.
    BundleRepository* CreateNewBundleRepositoryWithConfig(const RepositoryConfig& config);
    bool IsRepositoryInitializated(const std::string& name) const;
    /// False when there was none.
    bool UnloadRepository(const std::string& name) { return _bundles.erase(name) > 0; }

    // For an unknown bundle there is nothing.

    SceneObject* GetResourceFromBundle(const std::string& bundleName, const std::string& resourceName) const;
    template <class T>
    std::shared_ptr<T> GetResourceFromBundle(const std::string& bundleName,
                                             const std::string& resourceName) const
    {
        BundleRepository* bundle = Find(bundleName);
        return bundle ? bundle->GetResourceByType<T>(resourceName) : nullptr;
    }
    template <class T>
    std::vector<std::shared_ptr<T>> GetResourcesFromBundle(const std::string& bundleName) const
    {
        BundleRepository* bundle = Find(bundleName);
        return bundle ? bundle->GetResourcesByType<T>() : std::vector<std::shared_ptr<T>>();
    }
    template <class T>
    std::vector<SceneObject*> GetResourcesFromBundleWithComponent(const std::string& bundleName) const
    {
        BundleRepository* bundle = Find(bundleName);
        return bundle ? bundle->GetResourcesWithComponent<T>() : std::vector<SceneObject*>();
    }
    float GetBundleProgress(const std::string& bundleName) const;

    void FreeBundleResourcesByName(const std::string& name);
    void FreeBundlesResources();

private:
    BundleRepository* Find(const std::string& name) const;

    IBundleSource* _source = nullptr;
    OrderedMap<std::unique_ptr<BundleRepository>> _bundles;
};

} // namespace Velmora
