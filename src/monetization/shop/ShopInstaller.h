#pragma once

namespace Velmora {
class Container;
class Types;
} // namespace Velmora

namespace Velmora::Shop {

/// Binds the shop.
struct ShopModuleInstaller {
    static void InstallBindings(Container& container);
};

/// The classes that content files name.
void AddShopTypes(Types& types);

// Parts of these types.
void AddShopMenuTypes(Types& types);
void AddPurchaseInGameTypes(Types& types);

} // namespace Velmora::Shop
