#pragma once

#include "data/bundles/BundleRepository.h"
#include "engine/files/OrderedMap.h"
#include "kernel/tasks/Task.h"

namespace Velmora {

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

/// Where a start would fetch the bundles that the tables list. The game has none, so there is nothing to do.
class TaskLoadBundles : public Task {};

} // namespace Velmora
