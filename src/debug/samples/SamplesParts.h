#pragma once

namespace Velmora {

class Types;

namespace Samples {

void AddSmallSamplesTypes(Types& types);
void AddExampleGachaTypes(Types& types);
void AddExampleSalesTypes(Types& types);
void AddExampleGameplayTypes(Types& types);

} // namespace Samples
} // namespace Velmora
