/*
 * Opens, finds and closes scenes. Loading reads the objects, collects their installers, chooses a
 * container and adopts the objects while that container is being built; background loads do the
 * same spread over calls of Update. Closing takes two steps: Leave marks the scene and destroys
 * its roots, and Bury later removes it and completes its operation. In between, the scene stays in
 * _scenes, but lookups pass over it.
 */
#include "engine/scene/Scenes.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Lifecycle.h"

namespace Velmora {

Scenes::Scenes(Assets& assets, Lifecycle& lifecycle, Container& application)
    : _assets(assets), _lifecycle(lifecycle), _application(application)
{}

Scenes::~Scenes() = default;

Scenes::Objects Scenes::Read(std::string_view name)
{
    return _assets.ReadScene(fmt::format("scenes/{}", name));
}

Scene& Scenes::Load(std::string_view name, LoadMode mode)
{
    // Reading comes first: if it throws, Open has not yet left the scenes that are to be replaced.
    return Open(name, mode, Read(name));
}

Scene& Scenes::AddScene(std::string name)
{
    return *_scenes.emplace_back(std::make_unique<Scene>(*this, std::move(name), _application));
}

Scene& Scenes::Open(std::string_view name, LoadMode mode, Objects objects)
{
    if (mode == LoadMode::Replace) {
        for (const auto& scene : _scenes) {
            Leave(*scene);
        }
    }
    Scene& scene = AddScene(std::string(name));
    std::vector<Installer*> installers;
    for (const auto& object : objects) {
        // An installer below a switched-off child does not count.
        const std::vector<Installer*> below = object->GetAllBelow<Installer>();
        installers.insert(installers.end(), below.begin(), below.end());
    }
    // The first scene installs into the application's container, and a later one with installers
    // gets its own. A later one without installers shares the application's and is not bound
    // there.
    const bool isFirst = std::exchange(_hadFirstScene, true) == false;
    if (!installers.empty() && !isFirst) {
        scene._ownContainer = std::make_unique<Container>(&_application);
        scene._container = scene._ownContainer.get();
    }
    try {
        scene.GetContainer().Build([&] {
            if (isFirst || scene._ownContainer) {
                scene.GetContainer().Instance(scene);
            }
            for (Installer* installer : installers) {
                installer->InstallBindings(scene.GetContainer());
            }
            // Last inside Build, so that the bindings are made before the objects enter the scene.
            scene.AdoptAll(std::move(objects));
        });
    } catch (...) {
        // The half-opened scene is left like any other, and the next Bury removes it.
        Leave(scene);
        throw;
    }
    return scene;
}

std::shared_ptr<SceneOperation> Scenes::LoadInBackground(std::string name, LoadMode mode)
{
    auto operation = std::make_shared<SceneOperation>();
    _background.push_back({std::move(name), mode, operation, {}});
    return operation;
}

std::shared_ptr<SceneOperation> Scenes::UnloadInBackground(std::string_view name)
{
    if (Scene* scene = Get(name)) {
        // Get passes over leaving scenes, so unloading a scene twice ends in the error below.
        return Leave(*scene);
    }
    auto operation = std::make_shared<SceneOperation>();
    operation->error = fmt::format("the scene {} is not open", name);
    operation->isDone = true;
    return operation;
}

std::shared_ptr<SceneOperation> Scenes::Leave(Scene& scene)
{
    // Only the first call destroys the roots and queues the scene; a repeated one, until Bury
    // takes the queue, gets the same operation.
    if (!std::exchange(scene._isLeaving, true)) {
        for (const auto& root : scene._roots) {
            _lifecycle.Destroy(*root);
        }
        _leaving.push_back({&scene, std::make_shared<SceneOperation>()});
    }
    return std::find_if(_leaving.begin(), _leaving.end(),
                        [&](const Leaving& leaving) { return leaving.scene == &scene; })
        ->operation;
}

void Scenes::Update()
{
    // By index, since opening a scene may append to _background. Such a load is reached in this
    // same pass.
    for (std::size_t i = 0; i < _background.size(); ++i) {
        Step(_background[i]);
    }
    std::erase_if(_background, [](const Background& load) { return load.operation->isDone; });
}

void Scenes::Step(Background& load)
{
    // One frame to read the file, one to wake the scene up: what it does there may start further loads.
    const std::shared_ptr<SceneOperation> operation = load.operation;
    // Tested before either step, so a load can still be cancelled after its file was read.
    if (operation->isCancelled) {
        operation->error = "cancelled";
        operation->isDone = true;
        return;
    }
    try {
        // Progress tells the steps apart: 0 reads, 0.5 opens. An exception in either ends the load
        // with its error set.
        if (operation->progress == 0) {
            load.objects = Read(load.name);
            operation->progress = 0.5f;
            return;
        }
        // Copied, because a load started while the scene opens may move the entries of
        // _background, and this one with them.
        const std::string name = load.name;
        Open(name, load.mode, std::move(load.objects));
    } catch (const std::exception& exception) {
        operation->error = exception.what();
        Log::Exception("Loading a scene failed", exception);
    }
    operation->progress = 1;
    operation->isDone = true;
}

void Scenes::Bury()
{
    // Taken out first: a scene left while this runs goes into the fresh list and waits for the
    // next Bury.
    const std::vector<Leaving> leaving = std::exchange(_leaving, {});
    for (const Leaving& left : leaving) {
        if (left.scene->_ownContainer) {
            left.scene->_ownContainer->Dispose();
        }
        // Set before the objects are taken down, so that MayBeActive refuses any root added from
        // here on.
        left.scene->_isClosed = true;
        for (const auto& root : left.scene->_roots) {
            _lifecycle.Destroy(*root); // also what was added since the scene was left
        }
    }
    _lifecycle.Bury();
    for (const Leaving& left : leaving) {
        // The scene owns its roots and container, so it goes only after the lifecycle is through
        // with them. Its operation is done once it is gone.
        std::erase_if(_scenes, [&](const auto& scene) { return scene.get() == left.scene; });
        left.operation->progress = 1;
        left.operation->isDone = true;
    }
}

void Scenes::UnloadAll()
{
    _background.clear();
    // The newest scene goes first. The list is looked at anew each round, which also catches
    // scenes opened during the unloading.
    while (!_scenes.empty()) {
        Leave(*_scenes.back());
        Bury();
    }
}

Scene* Scenes::Get(std::string_view name) const
{
    const auto found = std::find_if(_scenes.begin(), _scenes.end(), [&](const auto& scene) {
        return scene->Name() == name && !scene->_isLeaving;
    });
    return found == _scenes.end() ? nullptr : found->get();
}

// The scene opened earliest among those that are not leaving.
Scene& Scenes::Active() const
{
    for (const auto& scene : _scenes) {
        if (!scene->_isLeaving) {
            return *scene;
        }
    }
    throw std::logic_error("no scene is open");
}

SceneObject* Scenes::Find(std::string_view path) const
{
    for (const auto& scene : _scenes) {
        SceneObject* found = scene->_isLeaving ? nullptr : scene->Find(path);
        if (found) {
            return found;
        }
    }
    return nullptr;
}

} // namespace Velmora
