#pragma once

#include <string_view>

namespace Velmora {

class Assets;
class Component;
class Types;

/// Sets fields of a living component as a content file would: `{"_level": 7}`. Throws what is wrong, all of
/// it; the fields that are right are set nevertheless.
void SetFields(Component& component, std::string_view json, Assets& assets, Types& types);

} // namespace Velmora
