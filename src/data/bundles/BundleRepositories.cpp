/*
 * Keeps the repositories by name and passes questions on to them. A repository is created first,
 * then its task is run, and the routine behind the task puts the bundle into the repository. Since
 * a repository can be unloaded during the download, the routine holds it by `Ref` and tests that
 * again after waiting.
 */
#include "data/bundles/BundleRepositories.h"

#include <fmt/format.h>

#include "engine/base/Container.h"
#include "engine/base/Errors.h"

namespace Velmora {

std::unique_ptr<MicroTask> BundleRepository::InitializeRepositoryTask()
{
    if (!_config.component) {
        throw InvalidOperationError("no component runs the download of the bundle " + Name());
    }
    // The task may outlive the repository, so it gets a `Ref` that can be tested instead of a
    // plain `this`.
    const Ref<BundleRepository> self = this;
    // This lambda is no coroutine itself; it passes everything as arguments to the static
    // `Download`, whose frame keeps its own copies.
    const auto download = [self](MicroTask::ErrorAction onError) {
        return Download(self, std::move(onError));
    };
    return MicroTaskFactory::CreateRoutineMicroTask(*_config.component, download, _config.taskOnError);
}

Routine BundleRepository::Download(Ref<BundleRepository> repository, MicroTask::ErrorAction onError)
{
    if (!repository) {
        co_return;
    }
    // Copied before the wait, because the error text needs it even when the repository is gone by
    // then.
    const std::string url = repository->_config.url;
    std::string problem;
    try {
        RoutineOf<std::shared_ptr<Assets>> download = repository->_source.Download(repository->_config);
        std::shared_ptr<Assets> bundle = co_await std::move(download);
        if (repository) {
            repository->_bundle = std::move(bundle);
        }
    } catch (const std::exception& exception) {
        problem = exception.what();
    }
    if (repository) {
        // A failed repeat clears the flag but leaves the earlier bundle in place, so its assets
        // can still be had while `Initialized` says false.
        repository->_isInitialized = problem.empty();
    }
    if (!problem.empty()) {
        // Reported last, so that the handler finds the repository's state already settled.
        onError(std::runtime_error(fmt::format("WWW download had an error:{} (url:{})", problem, url)));
    }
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
    // Has to come before `_bundles[...]`, which would itself insert an entry of that name.
    if (Find(config.bundleName)) {
        return nullptr;
    }
    auto& bundle = _bundles[config.bundleName];
    bundle = std::make_unique<BundleRepository>(config, *_source);
    // The map owns the repository through a pointer, so this address holds until
    // `UnloadRepository`, even when more are added.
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

// 0 can mean an unknown bundle, one that is not being downloaded, or a download that has just
// begun.
float BundleRepositories::GetBundleProgress(const std::string& bundleName) const
{
    const BundleRepository* bundle = Find(bundleName);
    return bundle ? bundle->Progress() : 0;
}

// Frees the content only: the repository stays listed, its name stays taken, and `Initialized`
// keeps its last answer.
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
