/*
 * Makes characters from a template, a record and the player's inventories, and keeps their worn
 * items and stats together. The factory checks the tables, computes hit points through the
 * constructor and then dresses the character from those inventories that affect their owner.
 * Equipping adds an item's modifiers to the stats and unequipping removes them, so both have to go
 * through the methods here. The warehouses then link characters to what they evolve into and
 * players to the characters they own.
 */
#include "template/characters/Character.h"

#include <algorithm>
#include <cmath>

#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "server/calls/CallFactory.h"
#include "template/characters/CharacterCalls.h"
#include "template/characters/CharactersInstaller.h"

namespace Velmora::Characters {

using Items::Inventory;
using Stats::StatType;

// Members are initialized in the order of their declaration. Template and Data must come first,
// since the calculation reads them, and the maximum before the current hit points, which start at
// it. The collection holds pointers to this object's own stats, so a copied character would point
// into the original.
Character::Character(std::shared_ptr<const TemplateRecord> definition, std::shared_ptr<DataRecord> data,
                     const std::vector<float>& curve, std::vector<Inventory> inventories)
    : Template(std::move(definition)),
      Data(std::move(data)),
      _inventories(std::move(inventories)),
      _maxHp(StatType::MAX_HP, CalculateStatValue(Template->hp, curve)),
      _hp(StatType::HP, _maxHp.GetCurrentValue()),
      _stats({&_maxHp, &_hp})
{}

// Maps the level to an entry of the curve and uses that as the share of the way from minimum to
// maximum. With 5 entries, a highest level of 10 and level 4, the band is 4 * 5 / 10 = 2. If that
// entry is 0.5, limits of 100 and 175 give 137.5, rounded up to 138.
float Character::CalculateStatValue(const std::vector<int>& limits, const std::vector<float>& curve) const
{
    const auto count = static_cast<std::int64_t>(curve.size());
    const std::int64_t band = Template->max_level ? Level() * count / Template->max_level : 0;
    // At the highest level the band equals the number of entries, one past the end, so it is held
    // at the last one: 10 * 5 / 10 = 5 becomes 4.
    const float way = curve[static_cast<std::size_t>(std::max<std::int64_t>(std::min(band, count - 1), 0))];
    const auto minimum = static_cast<float>(limits[0]), maximum = static_cast<float>(limits[1]);
    return std::ceil((maximum - minimum) * way + minimum);
}

void Character::EquipItem(const ItemPointer& item)
{
    if (!item) {
        Log::Warning("#Item# trying to add null item");
        return;
    }
    // There is no check for an item that is already worn: equipping it twice counts its modifiers
    // twice. RefreshEquipment compares ids before it calls this.
    _stats.AddModifierList(item->Modifiers());
    equipedItems.push_back(item);
}

void Character::UnEquipitem(const ItemPointer& item)
{
    // Compares pointers, not ids. A second object for the same item isn't found, so pass one taken
    // from EquipedItems.
    const auto worn = std::find(equipedItems.begin(), equipedItems.end(), item);
    if (worn == equipedItems.end()) {
        Log::Error("#Item# trying to delete unequiped item");
        return;
    }
    // Keeps the item alive after the erase, as its modifiers are still needed. The parameter may
    // itself refer to an element of this vector.
    const ItemPointer kept = *worn;
    equipedItems.erase(worn);
    _stats.RemoveModifierList(kept->Modifiers());
}

void Character::EquipItems(const std::vector<ItemPointer>& items)
{
    for (const ItemPointer& item : items) {
        EquipItem(item);
    }
}

void Character::UnEquipItems(std::vector<ItemPointer> items)
{
    for (const ItemPointer& item : items) {
        UnEquipitem(item);
    }
}

const Inventory* Character::GetInventoryByTemplate(const std::string& inventoryTemplateId) const
{
    const auto found = std::find_if(
        _inventories.begin(), _inventories.end(),
        [&](const Inventory& inventory) { return inventory.TemplateId() == inventoryTemplateId; });
    return found == _inventories.end() ? nullptr : &*found;
}

// ---- the factory

void CharacterFactory::Inject(Container& container)
{
    container.Fill(_player, _tables);
}

std::shared_ptr<Character> CharacterFactory::Create(
    std::shared_ptr<const Character::TemplateRecord> definition,
    std::shared_ptr<Character::DataRecord> data) const
{
    const GameData::LevelingStaticModel* leveling = _tables->leveling.Find(definition->hp_curve);
    // The constructor reads two limits and at least one entry of the curve unchecked, so templates
    // without them are stopped here.
    if (definition->hp.size() < 2 || !leveling || leveling->curve.empty()) {
        Log::Warning("#Warehouse# {} was left out: the template \"{}\" has no {}", data->id, definition->id,
                     definition->hp.size() < 2 ? "range of hit points" : "curve of hit points");
        return nullptr;
    }
    std::vector<Inventory> inventories;
    for (const std::string& id : data->inventories) {
        auto record = _player->inventories.Share(id);
        auto places = record ? _tables->inventories.Share(record->templateId) : nullptr;
        if (places) {
            // Keeps one inventory for each template, and the later one wins: if two ids share a
            // template, only the second stays.
            std::erase_if(inventories, [&](const Inventory& other) { return other.Template == places; });
            inventories.emplace_back(std::move(places), std::move(record));
        }
    }
    const auto character = std::make_shared<Character>(std::move(definition), std::move(data),
                                                       leveling->curve, std::move(inventories));
    RefreshEquipment(*character);
    return character;
}

// Can be repeated without changing a character who is already dressed rightly. What left is taken
// off first, then missing items are put on. Items that stay keep their object and their modifiers.
void CharacterFactory::RefreshEquipment(Character& character) const
{
    const std::vector<Inventory>& inventories = character.Inventories();
    const auto isWorn = [&](const std::string& itemId) {
        return std::any_of(inventories.begin(), inventories.end(), [&](const Inventory& inventory) {
            return inventory.IsOwnerAffected() && inventory.Contains(itemId);
        });
    };
    std::vector<Character::ItemPointer> gone = character.EquipedItems();
    std::erase_if(gone, [&](const Character::ItemPointer& item) { return isWorn(item->Id()); });
    character.UnEquipItems(std::move(gone));
    for (const Inventory& inventory : inventories) {
        for (std::size_t i = 0; inventory.IsOwnerAffected() && i < inventory.Data->slots.size(); ++i) {
            const std::string& id = inventory.Data->slots[i].itemId;
            const auto& worn = character.EquipedItems();
            // Also covers an item whose id stands in two slots: it is worn once.
            if (std::any_of(worn.begin(), worn.end(), [&](const auto& item) { return item->Id() == id; })) {
                continue;
            }
            auto record = _player->items.Share(id);
            auto definition = record ? _tables->items.Share(record->templateId) : nullptr;
            // An id without a record, or whose template the tables lack, is passed over.
            if (definition) {
                character.EquipItem(std::make_shared<Items::Item>(std::move(definition), std::move(record)));
            }
        }
    }
}

// ---- who knows whom

bool CharactersWarehouse::Resolve(Character& character)
{
    const std::string& target = character.Template->evolution_target;
    character.EvolutionTarget = Find(target);
    // Having no target counts as resolved. A named target that isn't found gives false.
    return target.empty() || !character.EvolutionTarget.expired();
}

void PlayersWarehouse::Inject(Container& container)
{
    container.Fill(_characters);
}

bool PlayersWarehouse::Resolve(Player& player)
{
    // Emptied first, so resolving again doesn't list a character twice.
    player.OwnedCharacters.clear();
    for (const std::string& id : player.Data->ownedCharactersId) {
        if (auto character = _characters->Find(id)) {
            player.OwnedCharacters.push_back(std::move(character));
        }
    }
    // True only if each owned id was found. Otherwise the player still has those that were.
    return player.OwnedCharacters.size() == player.Data->ownedCharactersId.size();
}

namespace {

class DICharacterServiceInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        container.SingleAtOnce<Server::CallCreators<Server::Characters::CallCharacterEvolve>>();
    }
};

/// Binds what makes characters, and where they are found.
class DICharacterInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        container.Single<CharacterFactory>();
        container.Single<CharactersWarehouse>();
        // The players' warehouse looks up owned characters in the one for characters, so the two
        // are bound together.
        container.Single<PlayersWarehouse>();
    }
};

/// Binds somebody who plays on this device, as yet without a record.
class DIPlayerInstaller : public Installer {
public:
    void InstallBindings(Container& container) override { container.Single<Player>(); }
};

} // namespace

void AddCharactersTypes(Types& types)
{
    types.Add<DICharacterInstaller, DICharacterServiceInstaller, DIPlayerInstaller>();
}

} // namespace Velmora::Characters
