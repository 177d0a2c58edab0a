/*
 * Copies an object and everything below it in three walks over the original family. The first
 * builds the new objects and components and notes each new object in its original's _copy; the
 * second copies the fields and uses _copy to turn references within the family towards the copy;
 * the third clears _copy again. The walks must keep this order, and since an original has room for
 * one _copy, only one copy of a family can be under way at a time.
 */
#include "engine/scene/Copy.h"

#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"

namespace Velmora {
namespace {

/// Takes over the fields of a component. Both are of one class, so a field lies at the same place in both.
class FieldCopier : public Fields {
public:
    using Counterpart = Tracked* (*)(Tracked* original);
    explicit FieldCopier(Counterpart counterpart) : _counterpart(counterpart) {}

    // Describe hands out addresses in the copy, and _distance leads from there to the original.
    // With the original at 1000 and the copy at 5000 it is -4000, so the field at 5024 is read
    // from 1024. This holds only for fields that lie inside the component itself.
    void Copy(const Component& from, Component& to)
    {
        _distance = reinterpret_cast<const char*>(&from) - reinterpret_cast<const char*>(&to);
        to.Describe(*this);
    }

protected:
    void Field(const char*, void* value, const FieldType& type) override
    {
        type.copy(value, static_cast<const char*>(value) + _distance);
        LeadReferences(value, type);
    }

private:
    /// Walks a value that is copied already.
    class ReferenceLeader : public Fields {
    public:
        explicit ReferenceLeader(FieldCopier& copier) : _copier(copier) {}

    protected:
        // Does not copy again: the record came over whole, and in a list's own storage _distance
        // would not lead to the original.
        void Field(const char*, void* value, const FieldType& type) override
        {
            _copier.LeadReferences(value, type);
        }

    private:
        FieldCopier& _copier;
    };

    static bool MayHoldReferences(const FieldType& type)
    {
        using Kind = FieldType::Kind;
        return type.kind == Kind::Reference || type.kind == Kind::Record || type.kind == Kind::List ||
               type.kind == Kind::Map;
    }

    void LeadReferences(void* value, const FieldType& type)
    {
        if (type.reference) {
            // Null means that the target lies outside of the family or that the reference is
            // empty; the copied value then stays.
            if (Tracked* counterpart = _counterpart(type.reference->get(value))) {
                type.reference->point(value, counterpart);
            }
        } else if (type.describe) {
            ReferenceLeader leader(*this);
            type.describe(value, leader);
        } else if (type.list && MayHoldReferences(*type.list->element)) {
            for (std::size_t i = 0; i < type.list->size(value); ++i) {
                LeadReferences(type.list->at(value, i), *type.list->element);
            }
        } else if (type.map && MayHoldReferences(*type.map->value)) {
            for (std::size_t i = 0; i < type.map->size(value); ++i) {
                LeadReferences(type.map->valueAt(value, i), *type.map->value);
            }
        }
    }

    Counterpart _counterpart;
    std::ptrdiff_t _distance = 0;
};

} // namespace

/// Copies a family in two passes: all objects first, so that references find their counterparts.
class ObjectCopier {
public:
    static std::unique_ptr<SceneObject> CopyObjects(const SceneObject& original)
    {
        auto copy = std::make_unique<SceneObject>(original._name);
        original._copy = copy.get();
        copy->_layer = original._layer;
        copy->_isSwitchedOn = original._isSwitchedOn;
        copy->_position = original._position;
        copy->_angles = original._angles;
        copy->_scale = original._scale;
        if (original._rect) {
            copy->_rect = std::make_unique<RectTransform>(*copy, *original._rect);
        }
        copy->_components.reserve(original._components.size());
        // Keeps the original's order, because CopyFields and Counterpart match components by
        // index.
        for (const auto& component : original._components) {
            copy->Add(*component->_type);
        }
        copy->_children.reserve(original._children.size());
        for (const auto& child : original._children) {
            copy->_children.push_back(CopyObjects(*child));
            copy->_children.back()->_parent = copy.get();
        }
        return copy;
    }

    static void CopyFields(const SceneObject& original)
    {
        FieldCopier copier(Counterpart);
        for (std::size_t i = 0; i < original._components.size(); ++i) {
            Component& copy = *original._copy->_components[i];
            // Only this flag is taken over besides the described fields. _isCreated and
            // _hadFirstUpdate stay false, so the copy gets its own OnCreated and OnFirstUpdate.
            copy._isEnabled = original._components[i]->_isEnabled;
            copier.Copy(*original._components[i], copy);
        }
        for (const auto& child : original._children) {
            CopyFields(*child);
        }
    }

    // If _copy stayed set, copying another family that refers to this one would turn those
    // references towards the old copy.
    static void Forget(const SceneObject& original)
    {
        original._copy = nullptr;
        for (const auto& child : original._children) {
            Forget(*child);
        }
    }

private:
    /// None for what lies outside of the copied family.
    static Tracked* Counterpart(Tracked* original)
    {
        // Finds the component's index in its object and takes the one at the same index in the
        // copy. The search has no bound: a component must stand in its object's list.
        if (const auto* component = dynamic_cast<const Component*>(original)) {
            const SceneObject& object = component->Object();
            std::size_t index = 0;
            while (object._components[index].get() != component) {
                ++index;
            }
            return object._copy ? object._copy->_components[index].get() : nullptr;
        }
        const auto* object = dynamic_cast<const SceneObject*>(original);
        return object ? object->_copy : nullptr;
    }
};

std::unique_ptr<SceneObject> CopyObject(const SceneObject& original)
{
    std::unique_ptr<SceneObject> copy = ObjectCopier::CopyObjects(original);
    ObjectCopier::CopyFields(original);
    ObjectCopier::Forget(original);
    return copy;
}

} // namespace Velmora
