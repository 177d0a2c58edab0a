/*
 * Builds characters from small tables written as JSON and checks the numbers and links that come
 * out. CharacterFactory joins a definition from the tables with a character's record, takes the
 * hit points from level and curve and adds what the worn items change. The warehouses then tie
 * finished characters to each other and to their owner, also when the one referred to is
 * registered later.
 */
#include <gtest/gtest.h>

#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/files/Json.h"
#include "template/characters/Character.h"

namespace Velmora::Characters {
namespace {

using Stats::StatType;

class CharacterTest : public ::testing::Test {
protected:
    // Of the two inventories WORN alone affects its owner, so h1 counts from the start, while h2
    // lies in the bag without effect. h2 names two stats but has one value. The container has to
    // be built with both models before the factory is injected from it.
    CharacterTest()
    {
        ReadJson(R"({
            "characters": { "HERO": { "name": "Hero", "max_level": 10, "hp": [100, 200], "hp_curve": "STEADY", "evolution_target": "king" },
                            "KING": { "max_level": 0, "hp": [10, 16], "hp_curve": "FLAT" }, "BROKEN": { "hp": [1, 2], "hp_curve": "NONE" } },
            "leveling": { "STEADY": { "curve": [0, 0.5, 1] }, "FLAT": { "curve": [0.25] } },
            "inventories": { "WORN": { "affect_owner": true, "size": [4] }, "BAG": { "size": [4] } },
            "items": { "HELMET": { "type": " item", "categories": ["HEAD", "EQUIPPABLE"], "sell_price": [40, 60] } } })",
                 tables);
        ReadJson(R"({
            "inventories": { "w": { "templateId": "WORN", "slots": [{ "position": 0, "itemId": "h1" }] },
                             "b": { "templateId": "BAG", "slots": [{ "position": 0, "itemId": "h2" }] } },
            "items": { "h1": { "templateId": "HELMET", "stats_modified": ["MAX_HP", ""], "stats_modified_values": ["20", "1"] },
                       "h2": { "templateId": "HELMET", "stats_modified": ["MAX_HP", "hp"], "stats_modified_values": ["%10"] } } })",
                 player);
        container.Build([&] {
            container.Instance(player);
            container.Instance(tables);
        });
        container.Inject(factory);
    }
    // The player has no inventory "nowhere", so each character made here also shows that an
    // unknown id is passed over.
    std::shared_ptr<Character> Create(const char* definition, int level)
    {
        auto data = std::make_shared<GameData::CharacterDynamicModel>();
        data->id = "c7";
        data->level.Set(level);
        data->inventories = {"b", "nowhere", "w"};
        return factory.Create(tables.characters.Share(definition), data);
    }

    // The models are declared before the container and the factory and are therefore destroyed
    // after them.
    GameData::OstGameStaticModel tables;
    GameData::GameDynamicModel player;
    Container container;
    CharacterFactory factory;
};

// Hit points are the lower bound plus the curve's share of the span: at level 4 the share is 0.5,
// which makes 100 + 0.5 * 100 = 150. The king's 10 + 0.25 * 6 = 11.5 comes out as 12, and his
// level may lie above his max_level of 0.
TEST_F(CharacterTest, HitPointsFollowTheLevelInBands)
{
    for (const auto& [definition, level, hp] : {std::tuple("HERO", 0, 100.0f),
                                                {"HERO", 3, 100.0f},
                                                {"HERO", 4, 150.0f},
                                                {"HERO", 7, 200.0f},
                                                {"HERO", 10, 200.0f},
                                                {"KING", 5, 12.0f}}) {
        EXPECT_EQ(Create(definition, level)->GetStatValue(StatType::HP), hp) << definition << level;
    }
    std::string log;
    // Listens from here on, so the text holds what the broken template logs and nothing from the
    // characters before it.
    const Log::Listening listening([&](LogLevel, const std::string& line) { log += line; });
    EXPECT_FALSE(Create("BROKEN", 0));
    EXPECT_EQ(log, "#Warehouse# c7 was left out: the template \"BROKEN\" has no curve of hit points");
}

TEST_F(CharacterTest, StatsFollowWhatIsWorn)
{
    const auto hero = Create("HERO", 4);
    // The tests change the slots directly, without telling the character, so his equipment is
    // refreshed before each reading.
    const auto show = [&] {
        factory.RefreshEquipment(*hero);
        return fmt::format("{} {}", hero->GetStatValue(StatType::MAX_HP), hero->GetStatValue(StatType::HP));
    };
    EXPECT_EQ(hero->ToString(), "c7[HERO]");
    // 150 for the level and 20 from h1.
    EXPECT_EQ(hero->GetStatValue(StatType::MAX_HP), 170) << "he is made in what he wears";
    std::vector<GameData::Slot>& worn = player.inventories.Find("w")->slots;
    worn.push_back({1, "h2"});
    EXPECT_EQ(show(), "187 150") << "a tenth of 170; a text without a number changes nothing";
    worn.clear();
    // The item's record goes as well, so its 20 can no longer be looked up when they have to be
    // taken off.
    player.items.Remove("h1");
    EXPECT_EQ(show(), "150 150") << "what was thrown away is taken off, too";

    const auto cap = std::make_shared<Items::Item>(tables.items.Share("HELMET"), player.items.Share("h2"));
    // The same item twice, so that taking off the whole list has to remove both entries.
    hero->EquipItems({cap, cap});
    EXPECT_NE(hero->GetStatValue(StatType::MAX_HP), 150);
    hero->UnEquipItems(hero->EquipedItems());
    EXPECT_TRUE(hero->EquipedItems().empty());
    EXPECT_EQ(hero->GetStatValue(StatType::MAX_HP), 150);
    // Found by the id of the template, not by the inventory's own. Without a match the result is
    // empty.
    EXPECT_EQ(hero->GetInventoryByTemplate("BAG")->Id(), "b");
    EXPECT_FALSE(hero->GetInventoryByTemplate("SHELF"));
}

// A character can name a target that is not there yet. The hero comes first, so his target stays
// empty until the king is registered and fills it.
TEST_F(CharacterTest, WarehousesFindWhoBelongsTogether)
{
    CharactersWarehouse characters;
    const auto hero = Create("HERO", 0), king = Create("KING", 0);
    characters.RegisterAndResolve("hero", hero);
    EXPECT_FALSE(hero->EvolutionTarget.lock());
    characters.RegisterAndResolve("king", king);
    EXPECT_EQ(hero->EvolutionTarget.lock(), king);

    container.Build([&] { container.Instance(characters); });
    PlayersWarehouse players;
    container.Inject(players);
    const auto data = std::make_shared<GameData::PlayerDynamicModel>();
    data->ownedCharactersId = {"king", "queen", "hero"};
    const auto owner = std::make_shared<Player>(data);
    players.Register("p", owner);
    // False because one id, the queen's, is unknown. The others are linked all the same, in the
    // order of the ids and not in that of their registration.
    EXPECT_FALSE(players.ResolvePending());
    EXPECT_EQ(owner->OwnedCharacters, (std::vector{king, hero}));
}

} // namespace
} // namespace Velmora::Characters
