#pragma once

namespace Velmora {

class Types;

namespace Gallery {

/// The classes that only the scene "Gallery" uses.
void AddGalleryTypes(Types& types);

} // namespace Gallery
} // namespace Velmora
