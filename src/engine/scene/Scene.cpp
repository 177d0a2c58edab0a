/*
 * Keeps the root objects of one scene and finds objects by path. Roots made from a name, copied or
 * handed over as a batch are first stored in _roots, which owns them, and then passed to the
 * Lifecycle.
 */
#include "engine/scene/Scene.h"

#include "engine/base/Container.h"
#include "engine/scene/Copy.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/Scenes.h"

namespace Velmora {

Scene::Scene(Scenes& scenes, std::string name, Container& container)
    : _scenes(scenes), _name(std::move(name)), _container(&container)
{}

Scene::~Scene() = default;

SceneObject& Scene::AddObject(std::string name)
{
    return Adopt(std::make_unique<SceneObject>(std::move(name)));
}

SceneObject& Scene::AddCopy(const SceneObject& original)
{
    return Adopt(CopyObject(original));
}

SceneObject& Scene::Adopt(std::unique_ptr<SceneObject> object)
{
    SceneObject& adopted = *_roots.emplace_back(std::move(object));
    _scenes.GetLifecycle().Enter(*this, {&adopted});
    return adopted;
}

void Scene::AdoptAll(std::vector<std::unique_ptr<SceneObject>> objects)
{
    std::vector<SceneObject*> adopted;
    for (auto& object : objects) {
        adopted.push_back(_roots.emplace_back(std::move(object)).get());
    }
    // One call for the whole batch: by the time the first root enters, its siblings can be reached
    // through the scene.
    _scenes.GetLifecycle().Enter(*this, adopted);
}

SceneObject* Scene::Find(std::string_view path) const
{
    const std::size_t slash = path.find('/');
    for (const auto& root : _roots) {
        if (!root->IsActive()) {
            continue;
        }
        if (root->Name() == path) {
            return root.get();
        }
        const bool isWayIn = slash != path.npos && root->Name() == path.substr(0, slash);
        // For "Panel/Icon" a root Panel is searched for "Icon", at any depth below it; other roots
        // are searched for the whole path.
        if (SceneObject* found = root->FindBelow(isWayIn ? path.substr(slash + 1) : path, Include::Active)) {
            return found;
        }
    }
    return nullptr;
}

} // namespace Velmora
