/*
 * Declares the function that adds the HeroLine component to Types.
 */
#pragma once

namespace Velmora {
class Types;
}

namespace Velmora::City {

void AddHeroLineTypes(Types& types);

} // namespace Velmora::City
