/*
 * Registers the gallery's components in one call, the list together with the rows it is made of.
 */
#include "debug/gallery/GalleryTypes.h"

#include "debug/gallery/DraggedPiece.h"
#include "debug/gallery/EasingCurve.h"
#include "debug/gallery/NumberList.h"
#include "engine/scene/Types.h"

namespace Velmora::Gallery {

void AddGalleryTypes(Types& types)
{
    types.Add<DraggedPiece, EasingCurve, NumberList, NumberRow>();
}

} // namespace Velmora::Gallery
