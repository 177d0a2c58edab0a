/*
 * Points a reference at the object itself if it accepts that, otherwise at the first of its
 * components, in their order, that it accepts.
 */
#include "engine/Fields.h"

#include "engine/SceneObject.h"

namespace Velmora {

bool PointAtObject(void* reference, const ReferenceAccess& access, SceneObject* object)
{
    if (access.point(reference, object)) {
        return true;
    }
    for (std::size_t i = 0; object && i < object->Components().size(); ++i) {
        if (access.point(reference, object->Components()[i].get())) {
            return true;
        }
    }
    return false;
}

} // namespace Velmora
