#pragma once

#include <functional>
#include <string>

namespace Velmora {
class Assets;
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Adverts {

/// Binds what makes reports of adverts.
struct AdEventsInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddAdvertsTypes(Types& types);

/// Reports what is wrong in `adverts.json`.
void CheckAdverts(const Assets& assets, const std::function<void(const std::string& problem)>& report);

} // namespace Velmora::Adverts
