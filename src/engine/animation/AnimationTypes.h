#pragma once

namespace Velmora {

class Types;

/// The animator and its clips, for content files.
void AddAnimationTypes(Types& types);

} // namespace Velmora
