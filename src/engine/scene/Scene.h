#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Tracked.h"
#include "engine/scene/SceneObject.h"

namespace Velmora {

class Container;
class Scenes;

/// One loaded scene file: the objects at its top and the container that fills them. A container with
/// installers binds its scene: who is filled from it and makes objects adds them there, so that they go with
/// the scene.
class Scene final : public Tracked {
public:
    Scene(Scenes& scenes, std::string name, Container& container);
    ~Scene() override;

    const std::string& Name() const { return _name; }
    Scenes& All() const { return _scenes; }
    /// Its objects go at the end of this frame.
    bool IsLeaving() const { return _isLeaving; }
    /// Its own one when the scene has installers, else the application's.
    Container& GetContainer() const { return *_container; }

    std::size_t RootCount() const { return _roots.size(); }
    SceneObject& Root(std::size_t index) const { return *_roots[index]; }
    SceneObject& AddObject(std::string name);
    SceneObject& AddCopy(const SceneObject& original);
    /// An active object by name or path ("Panel/Icon").
    SceneObject* Find(std::string_view path) const;

private:
    friend class Lifecycle;
    friend class SceneObject;
    friend class Scenes;

    SceneObject& Adopt(std::unique_ptr<SceneObject> object);
    void AdoptAll(std::vector<std::unique_ptr<SceneObject>> objects);

    Scenes& _scenes;
    std::string _name;
    std::unique_ptr<Container> _ownContainer;
    Container* _container;
    std::vector<std::unique_ptr<SceneObject>> _roots;
    bool _isLeaving = false;
    bool _isClosed = false; // what its dying objects still add never wakes up
};

} // namespace Velmora
