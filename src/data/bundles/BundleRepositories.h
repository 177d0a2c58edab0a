#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/files/OrderedMap.h"
#include "engine/scene/Assets.h"
#include "engine/scene/SceneObject.h"
#include "kernel/tasks/MicroTasks.h"

namespace Velmora {

/// Which bundle a repository fetches.
struct RepositoryConfig {
    /// The download ends with it.
    Ref<Component> component;
    std::string bundleName;
    std::string url;
    /// The MD5 digest of the bundle: to find it among those fetched earlier, and to trust it.
    std::string hash;
    std::uint32_t version = 0;
    /// 0 when nobody has reckoned it.
    std::uint32_t crc = 0;
    MicroTask::ErrorAction taskOnError;
};

/// Brings bundles, folders of further content.
struct IBundleSource {
    virtual ~IBundleSource() = default;
    /// Throws when the bundle can't be had.
    virtual RoutineOf<std::shared_ptr<Assets>> Download(RepositoryConfig config) = 0;
    /// One that was downloaded before; none otherwise.
    virtual std::shared_ptr<Assets> Open(const std::string& hash) const = 0;
    /// From 0 to 1; 0 while none is under way.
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
    float Progress() const { return _source.Progress(_config.url); }

    /// Run it to fetch the bundle, and keep it until then.
    std::unique_ptr<MicroTask> InitializeRepositoryTask();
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
    /// The repository may be unloaded meanwhile.
    static Routine Download(Ref<BundleRepository> repository, MicroTask::ErrorAction onError);

    RepositoryConfig _config;
    IBundleSource& _source;
    std::shared_ptr<Assets> _bundle;
    bool _isInitialized = false;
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

/// Binds the repositories, and the web as the source of their bundles.
void BindBundles(Container& container);
void AddBundleTypes(Types& types);

} // namespace Velmora
