#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Scene.h"

namespace Velmora {

class Assets;
class Lifecycle;

enum class LoadMode { Replace, Add };

/// A scene on its way in or out. Ask it once per frame.
class SceneOperation {
public:
    /// 0 to 1.
    float progress = 0;
    bool isDone = false;
    /// Set it to give up a load; a scene that is open already stays.
    bool isCancelled = false;
    /// Why it ended without its scene; empty when all went well.
    std::string error;
};

/// The scenes that are open, and the ways in and out of them.
class Scenes {
public:
    Scenes(Assets& assets, Lifecycle& lifecycle, Container& application);
    ~Scenes();

    /// The first scene of the process fills the application's container itself; each later one that has
    /// installers gets a container of its own below it. Throws when the scene's file is missing or broken.
    Scene& Load(std::string_view name, LoadMode mode);
    /// An empty scene beside the others, for objects that no file describes.
    Scene& AddScene(std::string name);
    std::shared_ptr<SceneOperation> LoadInBackground(std::string name, LoadMode mode);
    std::shared_ptr<SceneOperation> UnloadInBackground(std::string_view name);
    bool IsLoaded(std::string_view name) const { return Get(name) != nullptr; }
    Scene* Get(std::string_view name) const;
    /// The scene that was loaded first of those that are open.
    Scene& Active() const;
    /// Ends every scene, the last one first.
    void UnloadAll();

    /// An active object by name or path ("Panel/Icon"), in any open scene.
    SceneObject* Find(std::string_view path) const;
    /// The first active component of the type, in any open scene.
    template <class T>
    T* FindAny() const
    {
        for (const auto& scene : _scenes) {
            for (std::size_t i = 0; !scene->_isLeaving && i < scene->RootCount(); ++i) {
                if (T* found = scene->Root(i).IsActive() ? scene->Root(i).template GetBelow<T>() : nullptr) {
                    return found;
                }
            }
        }
        return nullptr;
    }
    /// All of them.
    template <class T>
    std::vector<T*> FindAll(Include include = Include::Active) const
    {
        std::vector<T*> all;
        for (const auto& scene : _scenes) {
            for (std::size_t i = 0; !scene->_isLeaving && i < scene->RootCount(); ++i) {
                const bool counts = include == Include::Inactive || scene->Root(i).IsActive();
                const auto found = counts ? scene->Root(i).template GetAllBelow<T>(include) : decltype(all)();
                all.insert(all.end(), found.begin(), found.end());
            }
        }
        return all;
    }

    Lifecycle& GetLifecycle() const { return _lifecycle; }
    /// Takes the loads in the background one step further.
    void Update();
    /// The moment of the frame at which objects die, and with them the scenes that were left.
    void Bury();

private:
    using Objects = std::vector<std::unique_ptr<SceneObject>>;
    struct Background {
        std::string name;
        LoadMode mode;
        std::shared_ptr<SceneOperation> operation;
        Objects objects;
    };

    struct Leaving {
        Scene* scene;
        std::shared_ptr<SceneOperation> operation;
    };

    Objects Read(std::string_view name);
    Scene& Open(std::string_view name, LoadMode mode, Objects objects);
    void Step(Background& load);
    std::shared_ptr<SceneOperation> Leave(Scene& scene);

    Assets& _assets;
    Lifecycle& _lifecycle;
    Container& _application;
    std::vector<std::unique_ptr<Scene>> _scenes;
    std::vector<Background> _background;
    std::vector<Leaving> _leaving;
    bool _hadFirstScene = false;
};

} // namespace Velmora
