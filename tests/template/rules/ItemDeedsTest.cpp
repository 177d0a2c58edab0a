/*
 * Checks ItemDeeds against two small inventories held in memory: base for loose goods and worn for
 * equipment. The fixture reads definitions, items, slots and money from JSON into tables, and the
 * deeds work on those same tables, so each change shows in the text that Slots builds from them.
 * One test runs a chain of deeds in which every step starts from what the step before left, and
 * compares the error code and all places each time. The other two ask about places and move items
 * by hand, each from a fresh fixture.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <functional>

#include "engine/files/Json.h"
#include "server/settings/ErrorCodes.h"
#include "template/rules/ItemDeeds.h"

namespace Velmora::Rules {
namespace {

using Server::ErrorCodes;

class ItemDeedsTest : public ::testing::Test {
protected:
    ItemDeedsTest()
    {
        // The sword's category has a leading space and small letters, yet it has to match the
        // group WEAPON below. HELMET names PLANKS twice and the amounts add up: one helmet takes 1
        // + 1 planks, 2 nails and 20 gold.
        ReadJson(R"({ "SWORD": { "categories": [" weapon"], "crafting_materials": ["none"] },
                      "HELMET": { "categories": ["HEAD"], "crafting_materials": ["PLANKS", "NAILS", "PLANKS"],
                                  "crafting_amount": [1, 2, 1], "crafting_currency": "gold", "crafting_cost": 20 },
                      "PLANKS": {}, "NAILS": {} })",
                 itemDefinitions);
        // BASE has one size per level and a single group for all its places. WORN has one group
        // per place: HEAD at 0, WEAPON at 1.
        ReadJson(R"({ "BASE": { "size": [2, 5], "slot_groups": ["ALL"] },
                      "WORN": { "size": [2], "slot_groups": ["HEAD", "WEAPON"] } })",
                 inventoryDefinitions);
        ReadJson(
            R"({ "s": { "templateId": "SWORD", "quantity": 1 }, "h": { "templateId": "HELMET", "quantity": 1 },
                      "p": { "templateId": "PLANKS", "quantity": 6 }, "n": { "templateId": "NAILS", "quantity": 7 } })",
            items);
        ReadJson(R"({ "base": { "templateId": "BASE", "slots": [{ "position": 0, "itemId": "s" },
                                { "position": 1, "itemId": "p" }, { "position": 2, "itemId": "n" }] },
                      "worn": { "templateId": "WORN", "slots": [{ "position": 0, "itemId": "h" }] } })",
                 inventories);
        ReadJson(R"({ "gold": 65 })", resources);
    }

    /// "s1@0 p6@1 | h1@0": what lies in both inventories, by place.
    std::string Slots() const
    {
        std::string text;
        // Five is the largest size of BASE, so nothing in it is missed. Places that are empty or
        // don't exist in worn give null and are left out.
        for (const char* id : {"base", "worn"}) {
            for (int place = 0; place < 5; ++place) {
                if (const auto* item = deeds.GetItemBySlotPosition(*inventories.Find(id), place)) {
                    text += fmt::format("{}{}@{} ", item->id, item->quantity, place);
                }
            }
            // Only the first round adds the bar, since by the end of worn the text already has
            // one.
            text += text.find('|') == text.npos ? "| " : "";
        }
        return text;
    }

    GameData::Table<GameData::ItemStaticModel> itemDefinitions;
    GameData::Table<GameData::InventoryStaticModel> inventoryDefinitions;
    GameData::Table<GameData::ItemDynamicModel> items;
    GameData::Table<GameData::InventoryDynamicModel> inventories;
    OrderedMap<Reactive<std::int32_t>> resources;
    // Built before the constructor's body fills the tables, so it has to refer to them and not to
    // copies. Declared last, it is made after the tables and destroyed before them.
    ItemDeeds deeds{{items, inventories, resources, itemDefinitions, inventoryDefinitions}};
};

TEST_F(ItemDeedsTest, EachDeedIsDoneOrChangesNothing)
{
    // The slots are those after the deed; a refused deed repeats the text of the step before. An
    // id and its quantity are written together, so "new2@0" is the item "new" twice at place 0.
    struct Step {
        std::function<std::int32_t()> deed;
        std::int32_t code;
        const char* slots;
    };
    constexpr std::int32_t done = ErrorCodes::ItemsNone;
    // The order matters. Three crafts bring the planks from 6 to 4, 2 and 0 and the nails from 7
    // to 5, 3 and 1. The empty stack of planks leaves its place, so the fourth craft is refused.
    // Crafting with the id "h" and no template adds to the helmet that is worn.
    const std::vector<Step> steps{
        {[&] { return deeds.Move("base", 0, "worn", 1); }, done, "p6@1 n7@2 | h1@0 s1@1 "},
        {[&] { return deeds.Move("base", 0, "worn", 1); }, ErrorCodes::InventoryInvalidSlot,
         "p6@1 n7@2 | h1@0 s1@1 "},
        {[&] { return deeds.Move("gone", 0, "worn", 1); }, ErrorCodes::InventoryInvalidInstanceId,
         "p6@1 n7@2 | h1@0 s1@1 "},
        {[&] { return deeds.Move("base", 1, "base", 2); }, done, "n7@1 p6@2 | h1@0 s1@1 "},
        {[&] { return deeds.Remove("base", 1, -1); }, ErrorCodes::ItemsNoQuantity, "n7@1 p6@2 | h1@0 s1@1 "},
        {[&] { return deeds.Remove("base", 1, 8); }, ErrorCodes::ItemsNoQuantity, "n7@1 p6@2 | h1@0 s1@1 "},
        {[&] { return deeds.ImproveItem("s", "base"); }, ErrorCodes::ItemsInvalidOperation,
         "n7@1 p6@2 | h1@0 s1@1 "},
        {[&] { return deeds.CraftItem("new", "HELMET", "base"); }, done, "new1@0 n5@1 p4@2 | h1@0 s1@1 "},
        {[&] { return deeds.CraftItem("new2", "HELMET", "base"); }, done, "new2@0 n3@1 p2@2 | h1@0 s1@1 "},
        {[&] { return deeds.CraftItem("h", "", "base"); }, done, "new2@0 n1@1 | h2@0 s1@1 "},
        {[&] { return deeds.CraftItem("new3", "HELMET", "base"); },
         ErrorCodes::ItemsCraftingNotEnoughResources, "new2@0 n1@1 | h2@0 s1@1 "},
        {[&] { return deeds.ImproveItem("h", "base"); }, ErrorCodes::ItemsSourceItemNotFound,
         "new2@0 n1@1 | h2@0 s1@1 "},
        {[&] { return deeds.Remove("base", 1, 1); }, done, "new2@0 | h2@0 s1@1 "},
    };
    for (std::size_t i = 0; i < steps.size(); ++i) {
        EXPECT_EQ(steps[i].deed(), steps[i].code) << i;
        EXPECT_EQ(Slots(), steps[i].slots) << i;
    }
    // 65 less three times 20; the refused craft has cost nothing.
    EXPECT_EQ(resources["gold"].Get(), 5);
    EXPECT_FALSE(items.Has("n")) << "an empty stack is thrown away";
    EXPECT_FALSE(items.Has("new2")) << "it has joined the stack";
    EXPECT_FALSE(items.Has("new3")) << "a refused craft leaves nothing";
}

TEST_F(ItemDeedsTest, PlacesTakeTheirKindAndWhatAlreadyLiesThere)
{
    const auto& worn = *inventories.Find("worn");
    EXPECT_TRUE(deeds.IsValidSlot(worn, 1, *items.Find("s")));
    EXPECT_FALSE(deeds.IsValidSlot(worn, 0, *items.Find("s")));
    EXPECT_TRUE(deeds.IsValidSlot(worn, 0, *items.Find("h")));
    EXPECT_FALSE(deeds.IsValidSlot(worn, 2, *items.Find("h"))) << "there is no such place";
    EXPECT_EQ(deeds.FindFreeValidSlotForItem(*inventories.Find("base"), *items.Find("h")), 3)
        << "the places of higher levels count";
    // Planks have no category, so neither HEAD nor WEAPON takes them.
    EXPECT_FALSE(deeds.CanStoreItem(worn, *items.Find("p")));
}

TEST_F(ItemDeedsTest, ItemsAreFoundWhereTheyLieAndMovedByHand)
{
    auto &base = *inventories.Find("base"), &worn = *inventories.Find("worn");
    // These planks have no id, so the place found for them can come only from their template.
    ItemDeeds::Item *helmet = items.Find("h"), morePlanks;
    morePlanks.templateId = "PLANKS";
    EXPECT_EQ(deeds.GetItems(worn), std::vector{helmet});
    EXPECT_EQ(deeds.GetItemById(worn, "h"), helmet);
    EXPECT_FALSE(deeds.GetItemById(base, "h"));
    EXPECT_EQ(deeds.GetSlotPostion(base, morePlanks), 1) << "where the others lie";
    EXPECT_EQ(deeds.GetSlotPostion(worn, morePlanks), -1);

    // This clears the place but keeps the item in its table, so the pointer to the helmet stays
    // usable below.
    ItemDeeds::Remove(worn, "h");
    EXPECT_FALSE(deeds.AddItemAtSlot(base, 0, *helmet)) << "the sword lies there";
    EXPECT_TRUE(deeds.AddItemAtSlot(base, 4, *helmet));
    EXPECT_FALSE(deeds.AddItemAtSlot(base, 3, *helmet)) << "it is there already";
    EXPECT_EQ(Slots(), "s1@0 p6@1 n7@2 h1@4 | ");
}

} // namespace
} // namespace Velmora::Rules
