#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/player/PlayerRecords.h"
#include "data/tables/ServerRecords.h"
#include "data/warehouses/DataWarehouse.h"
#include "template/items/Item.h"
#include "template/stats/Stats.h"

namespace Velmora {
class Container;
namespace GameData {
class GameDynamicModel;
class OstGameStaticModel;
} // namespace GameData
} // namespace Velmora

namespace Velmora::Characters {

/// A hero of the player. His stats are those of the level that he had when he was made, and of what he wears.
class Character {
public:
    using TemplateRecord = GameData::CharacterStaticModel;
    using DataRecord = GameData::CharacterDynamicModel;
    using ItemPointer = std::shared_ptr<const Items::Item>;

    /// The template has a range of hit points, and the curve an entry at least.
    Character(std::shared_ptr<const TemplateRecord> definition, std::shared_ptr<DataRecord> data,
              const std::vector<float>& curve, std::vector<Items::Inventory> inventories);
    Character(const Character&) = delete;

    const std::string& Id() const { return Data->id; }
    const std::string& TemplateId() const { return Template->id; }
    const std::string& Name() const { return Template->name; }
    int Level() const { return Data->level.Get(); }
    /// "c7[t2]"
    std::string ToString() const { return Id() + '[' + TemplateId() + ']'; }

    Stats::IStat& GetStat(const Stats::StatType& type) const { return _stats.GetStat(type); }
    float GetStatValue(const Stats::StatType& type) const { return GetStat(type).GetCurrentValue(); }

    void EquipItem(const ItemPointer& item);
    void UnEquipitem(const ItemPointer& item);
    void EquipItems(const std::vector<ItemPointer>& items);
    /// A copy: it may be what he wears.
    void UnEquipItems(std::vector<ItemPointer> items);
    const std::vector<ItemPointer>& EquipedItems() const { return equipedItems; }
    /// One of each template.
    const std::vector<Items::Inventory>& Inventories() const { return _inventories; }
    /// None when he has none of them.
    const Items::Inventory* GetInventoryByTemplate(const std::string& inventoryTemplateId) const;

    std::shared_ptr<const TemplateRecord> Template;
    std::shared_ptr<DataRecord> Data;
    /// What he can become.
    std::weak_ptr<Character> EvolutionTarget;

private:
    float CalculateStatValue(const std::vector<int>& limits, const std::vector<float>& curve) const;

    std::vector<Items::Inventory> _inventories;
    std::vector<ItemPointer> equipedItems;
    Stats::Stat _maxHp;
    Stats::Stat _hp;
    Stats::StatsCollection _stats;
};

/// Makes characters, in what they wear.
class CharacterFactory {
public:
    void Inject(Container& container);

    /// None, and a warning, when the tables lack what he is made of.
    std::shared_ptr<Character> Create(std::shared_ptr<const Character::TemplateRecord> definition,
                                      std::shared_ptr<Character::DataRecord> data) const;
    /// Takes off what has left the inventories that count, and puts on what has come.
    void RefreshEquipment(Character& character) const;

private:
    GameData::GameDynamicModel* _player = nullptr;
    GameData::OstGameStaticModel* _tables = nullptr;
};

class CharactersWarehouse : public GameData::DataWarehouse<Character> {
    bool Resolve(Character& character) override;
};

/// Somebody who plays, with his characters.
class Player {
public:
    Player() = default;
    explicit Player(std::shared_ptr<const GameData::PlayerDynamicModel> data) : Data(std::move(data)) {}

    std::shared_ptr<const GameData::PlayerDynamicModel> Data;
    std::vector<std::shared_ptr<Character>> OwnedCharacters;
};

class PlayersWarehouse : public GameData::DataWarehouse<Player> {
public:
    void Inject(Container& container);

private:
    bool Resolve(Player& player) override;

    CharactersWarehouse* _characters = nullptr;
};

} // namespace Velmora::Characters
