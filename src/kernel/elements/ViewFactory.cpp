/*
 * Loads templates by path and places their copies under a single root object. Where a template is
 * missing, Template throws, while ObjectFrom makes do with an empty object.
 */
#include "kernel/elements/ViewFactory.h"

#include "engine/base/Container.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Scene.h"

namespace Velmora {

void ViewFactory::Inject(Container& container)
{
    container.Fill(_assets, _scene);
}

const SceneObject& ViewFactory::Template(const std::string& path, std::string_view view)
{
    const SceneObject* found = _assets->LoadTemplate(path);
    if (!found) {
        throw InvalidOperationError(fmt::format("Could not load {} prefab at path '{}'.", view, path));
    }
    return *found;
}

SceneObject& ViewFactory::ObjectFrom(const std::string& path)
{
    const SceneObject* original = _assets->LoadTemplate(path);
    return original ? CopyOf(*original) : Root().AddChild(path);
}

SceneObject& ViewFactory::Root()
{
    // Found or created at first use, so an object of that name already in the scene is adopted.
    if (!_root) {
        SceneObject* found = _scene->Find(_rootName);
        _root = found ? found : &_scene->AddObject(_rootName);
    }
    return *_root;
}

} // namespace Velmora
