#pragma once

namespace Velmora {

class Types;

namespace Samples {

/// In seconds, for each menu of the examples.
inline constexpr float ANIMATIONS_DURATION = 0.2f;
/// From where their menus rise, in units of the canvas.
inline constexpr float below = -200;

void AddSmallSamplesTypes(Types& types);
void AddExampleGachaTypes(Types& types);
void AddExampleSalesTypes(Types& types);
void AddExampleGameplayTypes(Types& types);

} // namespace Samples
} // namespace Velmora
