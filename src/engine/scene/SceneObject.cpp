/*
 * Keeps a tree of objects, each owned by its parent's _children or, for a root, by its scene's
 * _roots; Siblings picks the right list. Changes to the tree, the components or the switch are
 * passed to the scene's Lifecycle, and objects without a scene skip that step. World transforms
 * are cached: setters mark an object and everything below it as moved, and ToWorld computes again
 * on demand.
 */
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Copy.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/Scenes.h"

namespace Velmora {
namespace {

/// A place that was taken apart and put together again differs in the last digits; pooled objects would
/// drift.
Vec3 Settle(Vec3 kept, Vec3 computed)
{
    // Less than 0.0001 apart counts as unchanged: 2 against 2.00005 on one axis gives 2.5e-9, so
    // the kept value stays.
    return (kept - computed).SquaredLength() < 1e-8f ? kept : computed;
}

} // namespace

SceneObject::SceneObject(std::string name) : _name(std::move(name)) {}
SceneObject::~SceneObject()
{
    // Nobody may reach an object through a reference while it is taken apart.
    Forget();
}

void SceneObject::SetActive(bool isActive)
{
    // The switch is stored even without a scene or below an inactive parent; MayBeActive combines
    // it with the rest.
    _isSwitchedOn = isActive;
    if (_scene) {
        _scene->All().GetLifecycle().Refresh(*this);
    }
}

void SceneObject::SetScene(Scene& scene)
{
    _scene = &scene;
    for (const auto& child : _children) {
        child->SetScene(scene);
    }
}

bool SceneObject::MayBeActive() const
{
    // Looks one level up only, as the parent's _isActive already covers what is above it. Parents
    // must therefore be brought up to date before their children. A root must have a scene.
    return _isSwitchedOn && !_isBuried && (_parent ? _parent->_isActive : !_scene->_isClosed);
}

void SceneObject::ForgetFamily()
{
    Forget();
    for (const auto& component : _components) {
        component->Forget();
    }
    for (const auto& child : _children) {
        child->ForgetFamily();
    }
}

void SceneObject::Destroy()
{
    _scene->All().GetLifecycle().Destroy(*this);
}

// ---- family

std::vector<std::unique_ptr<SceneObject>>& SceneObject::Siblings() const
{
    // A root is listed in its scene, so an object with neither parent nor scene must not get here.
    return _parent ? _parent->_children : _scene->_roots;
}

std::size_t SceneObject::SiblingIndex() const
{
    const auto& siblings = Siblings();
    const auto place = std::find_if(siblings.begin(), siblings.end(),
                                    [this](const auto& sibling) { return sibling.get() == this; });
    return static_cast<std::size_t>(place - siblings.begin());
}

void SceneObject::SetSiblingIndex(std::size_t index)
{
    auto& siblings = Siblings();
    const auto from = siblings.begin() + static_cast<std::ptrdiff_t>(SiblingIndex());
    const auto to = siblings.begin() + static_cast<std::ptrdiff_t>(std::min(index, siblings.size() - 1));
    // Only the stretch between both places shifts. In A B C D, moving A to 2 gives B C A D, and
    // moving D to 1 gives A D B C. An index past the end means the last place.
    if (from < to) {
        std::rotate(from, from + 1, to + 1);
    } else {
        std::rotate(to, from, from + 1);
    }
    MarkRearranged();
}

void SceneObject::MarkRearranged() const
{
    if (_rect && _scene) {
        _scene->All().GetLifecycle().CountRearrangement();
    }
}

bool SceneObject::IsBelow(const SceneObject& ancestor) const
{
    // Starts at the parent, so an object is not below itself.
    const SceneObject* object = _parent;
    while (object && object != &ancestor) {
        object = object->_parent;
    }
    return object != nullptr;
}

std::unique_ptr<SceneObject> SceneObject::TakeOut()
{
    auto& siblings = Siblings();
    const auto position = siblings.begin() + static_cast<std::ptrdiff_t>(SiblingIndex());
    // Ownership moves out before the entry is erased, else erasing would delete the object.
    std::unique_ptr<SceneObject> self = std::move(*position);
    siblings.erase(position);
    return self;
}

void SceneObject::SetParent(SceneObject* parent, Keep keep)
{
    // A parent from its own family would close a ring of objects that own each other, cut off from
    // the scene.
    if (parent == _parent || parent == this || (parent && parent->IsBelow(*this))) {
        return;
    }
    // The world place has to be read while the old parent still counts.
    const Affine place = ToWorld();
    std::unique_ptr<SceneObject> self = TakeOut();
    // Changed between TakeOut and push_back: both use Siblings, which must give the old list first
    // and the new one afterwards. Without a parent the object joins the roots of the scene it is
    // in.
    _parent = parent;
    if (parent && parent->_scene && parent->_scene != _scene) {
        SetScene(*parent->_scene);
    }
    Siblings().push_back(std::move(self));
    MarkMoved();
    MarkRearranged();
    if (keep == Keep::WorldPlace) {
        // With an unturned, unscaled parent at x 10, an object at world x 13 gets the local x 3.
        const Affine local = parent ? parent->ToWorld().Inverse() * place : place;
        Vec3 angles, scale;
        local.TakeApart(angles, scale);
        SetLocalPosition(Settle(LocalPosition(), local.origin));
        SetLocalAngles(Settle(_angles, angles));
        SetLocalScale(Settle(_scale, scale));
    }
    // The new ancestors may be active where the old ones were not, or the other way round.
    if (_scene) {
        _scene->All().GetLifecycle().Refresh(*this);
    }
}

// Depth first. For "Panel/Icon" a child Panel is searched for "Icon"; if that fails, the same
// child is searched for the whole path, so levels in between may be left out. With Include::Active
// an inactive child hides everything below it.
SceneObject* SceneObject::FindBelow(std::string_view path, Include include) const
{
    const std::size_t slash = path.find('/');
    const std::string_view first = path.substr(0, slash);
    for (const auto& child : _children) {
        if (include == Include::Active && !child->IsActive()) {
            continue;
        }
        SceneObject* found = child->_name == first ? child.get() : nullptr;
        if (found && slash != path.npos) {
            found = found->FindBelow(path.substr(slash + 1), include);
        }
        found = found ? found : child->FindBelow(path, include);
        if (found) {
            return found;
        }
    }
    return nullptr;
}

SceneObject& SceneObject::Adopt(std::unique_ptr<SceneObject> child)
{
    SceneObject& adopted = *_children.emplace_back(std::move(child));
    // Linked before Enter, since MayBeActive would otherwise take the child for a root.
    adopted._parent = this;
    adopted.MarkMoved();
    if (_scene) {
        _scene->All().GetLifecycle().Enter(*_scene, {&adopted});
    }
    return adopted;
}

SceneObject& SceneObject::AddChild(std::string name)
{
    auto child = std::make_unique<SceneObject>(std::move(name));
    // Layer and rectangle follow the parent and are in place before the child enters the scene.
    child->_layer = _layer;
    if (_rect) {
        child->AddRect();
    }
    return Adopt(std::move(child));
}

SceneObject& SceneObject::AddCopy(const SceneObject& original)
{
    return Adopt(CopyObject(original));
}

// ---- components

Component& SceneObject::Add(const ComponentType& type)
{
    Component& component = *_components.emplace_back(type.create());
    component._object = this;
    component._type = &type;
    // A flat component brings a rectangle that fills the parent, but leaves an existing one as it
    // is. This comes before EnterComponent, so the component enters with its rectangle present.
    if (type.isFlat && !_rect) {
        AddRect().FillParent();
    }
    if (_scene) {
        _scene->All().GetLifecycle().EnterComponent(component);
    }
    return component;
}

// A visitor that returns false ends the whole walk. The starting object is visited even when
// switched off. Include::Active tests the children's own switches, not _isActive, so it also works
// on templates and on objects that have not entered a scene.
bool SceneObject::ForEachComponentBelow(Include include, void* state, Visitor visit) const
{
    for (const auto& component : _components) {
        if (!visit(state, *component)) {
            return false;
        }
    }
    for (const auto& child : _children) {
        if ((include == Include::Inactive || child->_isSwitchedOn) &&
            !child->ForEachComponentBelow(include, state, visit)) {
            return false;
        }
    }
    return true;
}

// ---- place

void SceneObject::MarkMoved() const
{
    if (_hasMoved) {
        return; // then everything below is marked, too
    }
    _hasMoved = true;
    for (const auto& child : _children) {
        child->MarkMoved();
    }
}

const Affine& SceneObject::ToWorld() const
{
    if (_hasMoved) {
        const Affine local = Affine::Place(LocalPosition(), _angles, _scale);
        // Asking the parent clears its mark as well. An up-to-date object thus has up-to-date
        // ancestors, which is what lets MarkMoved stop at the first marked object.
        _toWorld = _parent ? _parent->ToWorld() * local : local;
        _hasMoved = false;
    }
    return _toWorld;
}

Vec3 SceneObject::LocalPosition() const
{
    // The rectangle decides x and y; only z still comes from _position.
    if (_rect) {
        const Vec2 place = _rect->LocalPosition();
        return {place.x, place.y, _position.z};
    }
    return _position;
}

void SceneObject::SetLocalPosition(Vec3 position)
{
    _position = position;
    if (_rect) {
        _rect->SetLocalPosition({position.x, position.y});
    }
    MarkMoved();
}

void SceneObject::SetPosition(Vec3 position)
{
    // The position is given in the world and is converted into the parent's space.
    SetLocalPosition(_parent ? _parent->ToWorld().Inverse().Point(position) : position);
}

void SceneObject::SetLocalAngles(Vec3 degrees)
{
    _angles = degrees;
    MarkMoved();
}

void SceneObject::SetForward(Vec3 direction)
{
    if (_parent) {
        direction = _parent->ToWorld().Inverse().Direction(direction);
    }
    constexpr float degrees = 57.29577951f;
    const float flat = std::hypot(direction.x, direction.z);
    // Leaves no turn about z. In the parent's space, (1, 0, 0) gives 90 degrees about y, and (0,
    // 1, 0) gives -90 about x.
    SetLocalAngles(
        {-std::atan2(direction.y, flat) * degrees, std::atan2(direction.x, direction.z) * degrees, 0});
}

void SceneObject::SetLocalScale(Vec3 scale)
{
    _scale = scale;
    MarkMoved();
}

Vec3 SceneObject::Scale() const
{
    Vec3 angles, scale;
    // Read from the world transform, so the scales of the ancestors are included.
    ToWorld().TakeApart(angles, scale);
    return scale;
}

RectTransform& SceneObject::AddRect()
{
    if (!_rect) {
        _rect = std::make_unique<RectTransform>(*this);
        // From now on the local position comes from the rectangle, so the cached transform is out
        // of date.
        MarkMoved();
    }
    return *_rect;
}

} // namespace Velmora
