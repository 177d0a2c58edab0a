#pragma once

#include <functional>
#include <string>

namespace Velmora {
class Assets;
class Types;
} // namespace Velmora

namespace Velmora::City {

void AddCityTypes(Types& types);

using Report = std::function<void(const std::string& problem)>;
/// Reports every mistake in the city's tables.
void CheckCity(Assets& assets, const Report& report);

} // namespace Velmora::City
