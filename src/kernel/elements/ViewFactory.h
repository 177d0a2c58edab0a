#pragma once

#include <fmt/format.h>

#include <string>

#include "engine/base/Errors.h"
#include "engine/base/TypeName.h"
#include "engine/scene/SceneObject.h"

namespace Velmora {

class Assets;
class Container;
class Scene;

/// Puts copies of templates into the scene, all below one object there.
class ViewFactory {
public:
    explicit ViewFactory(std::string rootName) : _rootName(std::move(rootName)) {}
    void Inject(Container& container);

    /// Throws when the template has no such component; `role` then says which template it is.
    template <class View>
    View& Create(const SceneObject& original, const std::string& role)
    {
        if (!original.Get<View>()) {
            throw InvalidOperationError(
                fmt::format("The prefab {} does not contain a {} component.", role, TypeName<View>()));
        }
        return *CopyOf(original).template Get<View>();
    }
    /// A new view from the template at the path; throws when there is none.
    template <class View>
    View& Create(const std::string& path)
    {
        return Create<View>(Template(path, TypeName<View>()), "located at '" + path + "'");
    }

    /// The same, but what the template lacks is made here, if need be all of it.
    template <class View>
    View& Provide(const std::string& path)
    {
        return ObjectFrom(path).template GetOrAdd<View>();
    }

private:
    const SceneObject& Template(const std::string& path, std::string_view view);
    SceneObject& CopyOf(const SceneObject& original) { return Root().AddCopy(original); }
    SceneObject& ObjectFrom(const std::string& path);
    SceneObject& Root();

    std::string _rootName;
    Ref<SceneObject> _root;
    Assets* _assets = nullptr;
    Scene* _scene = nullptr;
};

} // namespace Velmora
