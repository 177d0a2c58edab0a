/*
 * Points references at scene objects or their components, here where the class is fully known, as
 * the casts need.
 */
#include "engine/files/Fields.h"

#include "engine/scene/SceneObject.h"

namespace Velmora {

bool FieldTypeFor<Ref<SceneObject>>::Point(void* reference, Tracked* target)
{
    // A null target also empties the reference and gives false.
    auto* object = dynamic_cast<SceneObject*>(target);
    *static_cast<Ref<SceneObject>*>(reference) = object;
    return object != nullptr;
}

void FieldTypeFor<Ref<SceneObject>>::Copy(void* to, const void* from)
{
    CopyField<Ref<SceneObject>>(to, from);
}

bool PointAtObject(void* reference, const ReferenceAccess& access, SceneObject* object)
{
    if (access.point(reference, object)) {
        return true;
    }
    // Components are tried in order and the first match wins; without one the reference ends up
    // empty.
    for (std::size_t i = 0; object && i < object->Components().size(); ++i) {
        if (access.point(reference, object->Components()[i].get())) {
            return true;
        }
    }
    return false;
}

} // namespace Velmora
