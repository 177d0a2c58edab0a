/*
 * Feeds small JSON documents into the game data tables and checks the rows, settings, log lines
 * and error events that come of it. A document arrives in one of two ways: UseBundleInCache looks
 * for one by name and digest, shipped or kept from an earlier save, and SetAndSave takes the text
 * itself. Both fill the same tables, which the tests read through the pointers that Start sets.
 */
#include "data/DIGameDataInstaller.h"
#include "data/globals/GlobalsPorts.h"
#include "data/tables/GameDataBundles.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "engine/base/Crypto.h"
#include "engine/files/StoredSettings.h"
#include "support/EngineTest.h"
#include "support/FakeAnalytics.h"

namespace Velmora::GameData {
namespace {

// Digests are taken of this exact text, blanks included. W2 stands before W1, so that the order of
// the document can be told from an order by name or level.
const std::string shippedText = R"({ "gameData": {
    "crcList": { "a": "1f" },
    "resources": { "money": { "id": "money" }, "gems": { "id": "gems", "premium": true } },
    "workers": { "W2": { "level": 2, "dps_by_level": [1, 2.5] }, "W1": { "level": 1 } },
    "gachaChests": { "C": { "min_factor": [[0.5, 1], []] } },
    "inApps": { "P": { "resource1": "gems", "resource2": "-", "resource3": "-", "local_rewards": ["chest"] } },
    "globals": { "LIST": { "int_list_values": [3, 5, 8], "bool_list_values": [true, false] },
                 "ONE": { "int_value": 7 } } } })";

class GameDataTest : public EngineTest {
protected:
    // Keeps the message of each event. The cast to a reference throws std::bad_cast for an event
    // that is no ErrorEvent.
    struct Reports : FakeAnalytics {
        bool SendEvent(const Analytics::IEvent& event) override
        {
            texts.push_back(dynamic_cast<const Analytics::ErrorEvent&>(event).Message);
            return true;
        }
        std::vector<std::string> texts;
    };

    // Has to run before a test uses the pointers below, which are null until Fill. Tests call it
    // themselves, so that they can write their files first.
    void Start()
    {
        AddDataTypes(GetEngine().GetTypes());
        GetEngine().GetContainer().Instance<Reports, Analytics::IAnalyticsProvider>(reports);
        Open(R"({ "DIGameDataInstaller": {} })");
        GetEngine().GetContainer().Fill(tables, bundles, globals, settings);
    }

    Reports reports;
    OstGameStaticModel* tables = nullptr;
    GameDataBundles* bundles = nullptr;
    Globals::IGlobalsSystem* globals = nullptr;
    StoredSettings* settings = nullptr;
};

TEST_F(GameDataTest, ComesFromTheGameItselfWhenItShipsTheAnnouncedOne)
{
    Write("data_bundles/numbers-" + Md5Hex(shippedText) + ".json", shippedText);
    Start();
    EXPECT_TRUE(bundles->UseBundleInCache("numbers", Md5Hex(shippedText)));
    EXPECT_FALSE(settings->Has("gdbn"));
    EXPECT_EQ(tables->workers.begin()->first, "W2") << "the order of the document";
    EXPECT_EQ(tables->workers.Find("W2")->dps_by_level[1], 2.5f);
    EXPECT_EQ(tables->gachaChests.Find("C")->min_factor[0][0], 0.5f);
    // Of gems, - and -, one is counted: a dash stands for an empty place.
    EXPECT_EQ(tables->GetInApp("P")->GetResourcesCount(), 1);
    EXPECT_EQ(tables->GetInApp("P")->local_rewards[0], "chest");
    EXPECT_EQ(tables->GetPremiumResourceId(), "gems");
    EXPECT_TRUE(reports.texts.empty());
}

TEST_F(GameDataTest, IsKeptForTheNextStartAndFetchedAnewWhenDamaged)
{
    Start();
    const std::string digest = Md5Hex(shippedText);
    EXPECT_FALSE(bundles->UseBundleInCache("numbers", digest));
    EXPECT_TRUE(bundles->SetAndSave("numbers", shippedText));
    EXPECT_TRUE(bundles->UseBundleInCache("numbers", digest));
    EXPECT_FALSE(bundles->UseBundleInCache("numbers", Md5Hex("newer")));
    EXPECT_FALSE(bundles->UseBundleInCache("others", digest));
    EXPECT_FALSE(bundles->SetAndSave("numbers", "{"));
    EXPECT_NE(TakeLog().find("UNABLE TO DESERIALIZE GAME STATIC DATA CONTENT. FORCING RELOAD. "),
              std::string::npos);
    EXPECT_TRUE(bundles->UseBundleInCache("numbers", digest)) << "what makes no sense replaces nothing";
    // The settings keep the saved document under this key. With its text replaced, the digest that
    // matched a moment ago is refused.
    settings->SetText("gdf", "damaged");
    EXPECT_FALSE(bundles->UseBundleInCache("numbers", digest));
}

TEST_F(GameDataTest, TheRowsOfTwoDocumentsDoNotMix)
{
    Start();
    bundles->SetAndSave("numbers", shippedText);
    bundles->SetAndSave("numbers",
                        R"({ "gameData": { "workers": { "W0": {}, "W1": { "max_level": 5 } } } })");
    // The first document had W2 and W1. Mixed with the second, there would be three rows.
    EXPECT_EQ(tables->workers.Size(), 2u);
    EXPECT_EQ(tables->workers.begin()->first, "W0") << "the order of the new document";
    EXPECT_EQ(tables->workers.Find("W1")->level, 0) << "a row is read anew";
}

TEST_F(GameDataTest, OneWrongValueLeavesTheRestInOrder)
{
    Start();
    EXPECT_TRUE(bundles->SetAndSave("numbers", R"({ "gameData": { "resources": { "money": {} }, "workers": {
        "W1": { "level": "one", "max_levle": 3, "max_workers": 4 }, "W2": { "level": 2 } } } })"));
    EXPECT_EQ(TakeLog(),
              "#GameData# gameData/workers/W1/level: \"one\" is no number\n"
              "#GameData# gameData/workers/W1: unknown key \"max_levle\" (did you mean \"max_level\"?)\n");
    EXPECT_EQ(tables->workers.Find("W1")->max_workers, 4);
    EXPECT_EQ(tables->workers.Find("W2")->level, 2);
}

TEST_F(GameDataTest, EncryptedDocumentsShipUnderAnotherName)
{
    Write("data_bundles/numbers-v2-" + Md5Hex(shippedText) + ".json", "secret");
    Start();
    // The file holds the encrypted text, but the digest in its name is that of what this function
    // makes of it.
    EXPECT_TRUE(bundles->UseBundleInCache("numbers", Md5Hex(shippedText), [](const std::string& document) {
        return document == "secret" ? shippedText : "";
    }));
}

TEST_F(GameDataTest, MissingRowsAreReported)
{
    Start();
    EXPECT_EQ(tables->GetChest("X"), nullptr);
    EXPECT_EQ(tables->GetCrc("Y"), "");
    EXPECT_EQ(tables->GetPremiumResourceId(), "");
    // Three lookups find nothing and two are reported: a missing premium resource gives an empty
    // id and no event.
    EXPECT_EQ(reports.texts, (std::vector<std::string>{"Missing static of type Chest with id X",
                                                       "Missing static of type Crc with id Y"}));
    TakeLog();
}

TEST_F(GameDataTest, GlobalsGiveTheNearestElementAndADefaultForNothing)
{
    Start();
    bundles->SetAndSave("numbers", shippedText);
    // The list has the indexes 0 to 2: -2 is drawn up to 0 and gives 3, while 7 is drawn down to 2
    // and gives 8.
    for (const auto& [index, value] : {std::pair(-2, 3), {1, 5}, {2, 8}, {7, 8}}) {
        EXPECT_EQ(globals->GetIntFromList("LIST", index), value) << index;
    }
    EXPECT_FALSE(globals->GetBool("LIST", 1));
    EXPECT_EQ(globals->GetInt("ONE", 1), 7);
    EXPECT_FALSE(globals->HasKey("NONE"));
    EXPECT_EQ(TakeLog(), "");
    EXPECT_EQ(globals->GetInt("NONE", 4), 4);
    EXPECT_EQ(globals->GetFloat("NONE", 3), 0);
    EXPECT_EQ(globals->GetString("NONE"), "") << "says so once, or it would fill the log";
    // Three lookups leave two lines: GetInt names its default 4, and GetFloat and GetString share
    // the second.
    EXPECT_EQ(TakeLog(),
              "#GLOBALS# could not find key = NONE, returning defaultValue = 4\n"
              "#GLOBALS# could not find global with id = NONE\n");
}

} // namespace
} // namespace Velmora::GameData
