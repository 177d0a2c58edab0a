/*
 * Defines the item types and categories and builds an item from its template and the player's
 * record. The constructor turns the template's texts into enum values and calls Refresh, which
 * derives the stat modifiers from two parallel lists in the record. Refresh has to be called again
 * whenever those lists change, as the modifiers are stored.
 */
#include "template/items/Item.h"

#include "template/stats/StatModifiers.h"

namespace Velmora::Items {

const ItemType ItemType::NONE("NONE"), ItemType::ITEM("ITEM"), ItemType::CRAFTING("CRAFTING"),
    ItemType::PETFRAGMENT("PETFRAGMENT"), ItemType::SLOTITEM("SLOTITEM"), ItemType::CHEST("CHEST");

std::span<const ItemType* const> ItemType::Members()
{
    // Must be kept in step with the definitions above, since the span shows only what is listed
    // here. The array is static, so the span stays valid after the return.
    static constexpr const ItemType* members[] = {&NONE, &ITEM, &CRAFTING, &PETFRAGMENT, &SLOTITEM, &CHEST};
    return members;
}

const ItemCategory ItemCategory::NONE("NONE"), ItemCategory::WEAPON("WEAPON"), ItemCategory::SHIELD("SHIELD"),
    ItemCategory::HEAD("HEAD"), ItemCategory::CHEST("CHEST"), ItemCategory::FEET("FEET"),
    ItemCategory::ONE_HAND("ONE_HAND"), ItemCategory::EQUIPPABLE("EQUIPPABLE"),
    ItemCategory::CONSUMABLE("CONSUMABLE"), ItemCategory::CRAFTING("CRAFTING"),
    ItemCategory::FRAGMENTS("FRAGMENTS"), ItemCategory::ALL("ALL");

std::span<const ItemCategory* const> ItemCategory::Members()
{
    static constexpr const ItemCategory* members[] = {&NONE,       &WEAPON,   &SHIELD,    &HEAD,
                                                      &CHEST,      &FEET,     &ONE_HAND,  &EQUIPPABLE,
                                                      &CONSUMABLE, &CRAFTING, &FRAGMENTS, &ALL};
    return members;
}

// Type and Categories read the member Template, not the parameter, which has been moved from by
// then. This relies on Template being declared before them.
Item::Item(std::shared_ptr<const TemplateRecord> definition, std::shared_ptr<DataRecord> data)
    : Template(std::move(definition)),
      Data(std::move(data)),
      Type(EnumBaseType::Parse<ItemType>(Template->type)),
      Categories(EnumBaseType::Parse<ItemCategory>(Template->categories))
{
    Refresh();
}

// Names and values are paired by index, and skipped names still use up theirs: with names A,
// empty, B and values 5, 7, A gets 5, the 7 is ignored and B is parsed with an empty value.
void Item::Refresh()
{
    _modifiers.clear();
    for (std::size_t i = 0; i < Data->stats_modified.size(); ++i) {
        const std::string& name = Data->stats_modified[i];
        const auto& type = name.empty() ? Stats::StatType::NONE : EnumBaseType::Parse<Stats::StatType>(name);
        if (!(type == Stats::StatType::NONE)) {
            const std::string value =
                i < Data->stats_modified_values.size() ? Data->stats_modified_values[i] : "";
            _modifiers.push_back(Stats::StatModifierFactory::Parse(value, type, false, false,
                                                                   Stats::EStatValueType::Equipped));
        }
    }
}

} // namespace Velmora::Items
