#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Tracked.h"
#include "engine/scene/Component.h"

namespace Velmora {

class RectTransform;
class Scene;

enum class Include { Active, Inactive };
/// What an object keeps when it gets another parent: its place in the world, or its place relative to the
/// parent.
enum class Keep { WorldPlace, LocalPlace };

/// A thing with a name and a place, made of components and child objects. Names are behaviour: scripts,
/// filters and tutorials find objects by them, and copies keep their template's name.
class SceneObject final : public Tracked {
public:
    explicit SceneObject(std::string name);
    ~SceneObject() override;

    const std::string& Name() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }
    /// None for templates: they are objects that belong to no scene, so that their hooks never run.
    Scene* GetScene() const { return _scene; }
    int Layer() const { return _layer; }
    void SetLayer(int layer) { _layer = layer; }

    /// Its own switch; it is active only while all its ancestors are, too.
    bool IsSwitchedOn() const { return _isSwitchedOn; }
    bool IsActive() const { return _isActive; }
    void SetActive(bool isActive);
    /// Dies at the end of the frame; until then the object works as before.
    void Destroy();

    // ---- family

    SceneObject* Parent() const { return _parent; }
    /// None detaches it: it becomes a root of its scene.
    void SetParent(SceneObject* parent, Keep keep = Keep::WorldPlace);
    std::size_t ChildCount() const { return _children.size(); }
    SceneObject& Child(std::size_t index) const { return *_children[index]; }
    std::size_t SiblingIndex() const;
    void SetSiblingIndex(std::size_t index);
    bool IsBelow(const SceneObject& ancestor) const;
    /// A descendant by name or path ("Icon", "Panel/Icon").
    SceneObject* FindBelow(std::string_view path, Include include = Include::Inactive) const;

    SceneObject& AddChild(std::string name);
    /// A copy of a template or of another object, with everything below it and the template's local place.
    SceneObject& AddCopy(const SceneObject& original);
    template <class T>
    T& AddCopy(const T& component)
    {
        return *AddCopy(component.Object()).template Get<T>();
    }

    // ---- components

    template <class T>
    T& Add()
    {
        return static_cast<T&>(Add(ComponentTypeOf<T>));
    }
    Component& Add(const ComponentType& type);
    template <class T>
    T& GetOrAdd()
    {
        T* found = Get<T>();
        return found ? *found : Add<T>();
    }
    const std::vector<std::unique_ptr<Component>>& Components() const { return _components; }

    /// The first component that is a T, or none. T may be an interface.
    template <class T>
    T* Get() const
    {
        for (const auto& component : _components) {
            if (T* found = dynamic_cast<T*>(component.get())) {
                return found;
            }
        }
        return nullptr;
    }
    /// The one of this object, or of the nearest ancestor that has one.
    template <class T>
    T* GetUpwards() const
    {
        T* found = nullptr;
        for (const SceneObject* object = this; object && !found; object = object->_parent) {
            found = object->Get<T>();
        }
        return found;
    }
    /// Those of this object and of all below it: depth first, parents before children, siblings in order.
    template <class T>
    std::vector<T*> GetAllBelow(Include include = Include::Active) const
    {
        std::vector<T*> found;
        ForEachComponentBelow(include, &found, [](void* list, Component& component) {
            if (T* match = dynamic_cast<T*>(&component)) {
                static_cast<std::vector<T*>*>(list)->push_back(match);
            }
            return true;
        });
        return found;
    }
    template <class T>
    T* GetBelow(Include include = Include::Active) const
    {
        T* found = nullptr;
        ForEachComponentBelow(include, &found, [](void* result, Component& component) {
            T* match = dynamic_cast<T*>(&component);
            *static_cast<T**>(result) = match;
            return match == nullptr;
        });
        return found;
    }

    // ---- place

    Vec3 LocalPosition() const;
    void SetLocalPosition(Vec3 position);
    Vec3 Position() const { return ToWorld().origin; }
    void SetPosition(Vec3 position);
    /// In degrees about each axis. In the world a picture turns about y, in a menu about z.
    Vec3 LocalAngles() const { return _angles; }
    void SetLocalAngles(Vec3 degrees);
    /// Where its z axis points in the world.
    Vec3 Forward() const { return ToWorld().z.Normalized(); }
    void SetForward(Vec3 direction);
    Vec3 LocalScale() const { return _scale; }
    /// A negative x mirrors.
    void SetLocalScale(Vec3 scale);
    Vec3 Scale() const;
    const Affine& ToWorld() const;

    /// Objects of menus have a rectangle, which then gives their local position; objects of the world have
    /// none.
    RectTransform* Rect() const { return _rect.get(); }
    RectTransform& AddRect();

private:
    friend class ContentReader;
    friend class Lifecycle;
    friend class RectTransform;
    friend class ObjectCopier;

    using Visitor = bool (*)(void* state, Component& component);
    bool ForEachComponentBelow(Include include, void* state, Visitor visit) const;
    std::vector<std::unique_ptr<SceneObject>>& Siblings() const;
    SceneObject& Adopt(std::unique_ptr<SceneObject> child);
    /// Ends its place among its siblings.
    std::unique_ptr<SceneObject> TakeOut();
    void SetScene(Scene& scene);
    /// Its own switch and everything above it allow it to be active.
    bool MayBeActive() const;
    /// Empties every reference to it, to its components and to all below.
    void ForgetFamily();
    /// Its place, or that of an ancestor, has changed.
    void MarkMoved() const;
    /// It lies elsewhere among its family: menus are drawn in that order.
    void MarkRearranged() const;

    std::string _name;
    Scene* _scene = nullptr;
    SceneObject* _parent = nullptr;
    std::vector<std::unique_ptr<SceneObject>> _children;
    std::vector<std::unique_ptr<Component>> _components;
    std::unique_ptr<RectTransform> _rect;
    Vec3 _position;
    Vec3 _angles;
    Vec3 _scale{1, 1, 1};
    mutable Affine _toWorld;
    mutable SceneObject* _copy = nullptr; // while it is being copied
    int _layer = 0;
    mutable bool _hasMoved = true;
    bool _isSwitchedOn = true;
    bool _isActive = false;
    bool _isDying = false;  // destroyed, but works until the frame ends
    bool _isBuried = false; // nothing switches it on again
};

} // namespace Velmora
