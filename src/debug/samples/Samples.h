#pragma once

namespace Velmora {

class Types;

namespace Samples {

/// What the scene "Samples" shows, and what shows it.
void AddSamplesTypes(Types& types);

} // namespace Samples
} // namespace Velmora
