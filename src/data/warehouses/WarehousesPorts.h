#pragma once

#include <memory>

namespace Velmora::GameData {

// The running models of features to come: each is made of what the server keeps of the player and of its
// definition in the tables.

class Arena;
class Building;
class Character;
class Chest;
class IncrementalSale;
class Inventory;
class Item;
class Player;

struct ArenaStaticModel;
struct BuildingDynamicModel;
struct BuildingStaticModel;
struct CharacterDynamicModel;
struct CharacterStaticModel;
struct ChestDynamicModel;
struct ChestStaticModel;
struct IncrementalSaleDynamicModel;
struct InventoryDynamicModel;
struct InventoryStaticModel;
struct ItemDynamicModel;
struct ItemStaticModel;
struct PlayerDynamicModel;

/// Makes running models, ready for use. The records outlive them, except those of sales: answers of the
/// server replace them, so that models of sales keep copies.
struct IModelFactory {
    virtual ~IModelFactory() = default;
    virtual std::shared_ptr<Building> Create(const BuildingStaticModel& definition,
                                             BuildingDynamicModel& record) = 0;
    virtual std::shared_ptr<Item> Create(const ItemStaticModel& definition, ItemDynamicModel& record) = 0;
    virtual std::shared_ptr<Inventory> Create(const InventoryStaticModel& definition,
                                              InventoryDynamicModel& record) = 0;
    virtual std::shared_ptr<Character> Create(const CharacterStaticModel& definition,
                                              CharacterDynamicModel& record) = 0;
    virtual std::shared_ptr<Chest> Create(const ChestStaticModel& definition, ChestDynamicModel& record) = 0;
    virtual std::shared_ptr<Player> Create(PlayerDynamicModel& record) = 0;
    virtual std::shared_ptr<IncrementalSale> Create(IncrementalSaleDynamicModel& record) = 0;
    virtual std::shared_ptr<Arena> Create(const ArenaStaticModel& definition) = 0;
};

/// Keeps the sales, whose models it makes itself.
struct ISalesWarehouses {
    virtual ~ISalesWarehouses() = default;
    virtual void RefreshWarehouses() = 0;
};

} // namespace Velmora::GameData
