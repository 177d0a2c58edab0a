#pragma once

namespace Velmora {

class Types;

namespace Samples {

void AddSmallSamplesTypes(Types& types);

} // namespace Samples
} // namespace Velmora
