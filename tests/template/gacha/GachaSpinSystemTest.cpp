/*
 * Launches spins against a running server and checks what reaches the player's gold and inventory.
 * A spin is answered some frames later, and the tests use that gap to move, remove or build in
 * items before the prizes arrive. If the game can place a prize in its own records, both sides
 * stay alike; if not, a sync error is counted. The prizes are filled in once the answer has come,
 * so AwaitAnswers() belongs between Spin() and reading them.
 */
#include "data/player/GameDynamicModel.h"
#include "debug/city/City.h"
#include "engine/files/Files.h"
#include "server/account/LoginCalls.h"
#include "server/clock/ServerTimeController.h"
#include "server/profile/ProfilePorts.h"
#include "server/profile/UserModel.h"
#include "support/CityFiles.h"
#include "support/ServerTest.h"
#include "template/gacha/GachaSpinSystem.h"
#include "template/items/ItemSystem.h"

namespace Velmora::Gacha {
namespace {

using Prizes = std::vector<GameData::GachaPrizesModel>;

/// The city's spin against the real server. It is free every ten minutes and gives a bow and nails.
class GachaSpinSystemTest : public ServerTest {
protected:
    void SetUp() override
    {
        serverFolder = Folder() / "data";
        WriteCityFiles(serverFolder / "server");
        std::string tables = ReadFile(serverFolder / "server/gamedata.json").value();
        // The free spin is added to the table as text. If the table did not hold exactly these
        // words, find() would return npos and replace() would throw.
        const std::string spin = R"("gacha": "SPIN")";
        tables.replace(tables.find(spin), spin.size(), R"("gacha": "SPIN", "free_every_minutes": 10)");
        WriteFile(serverFolder / "server/gamedata.json", tables);
        // One chest and one entry for each category leave nothing to chance: a spin gives one bow
        // and five nails.
        WriteFile(serverFolder / "server/gachas.json", R"({
            "gachas": { "SPIN": [{ "weight": 1, "prizes": [
                { "category": "bow", "qty": 1, "force_qty": "1" }, { "category": "nails", "qty": 1, "force_qty": "5" } ] }] },
            "categories": { "bow": [{ "type": "ITEMS", "json": "BOW" }], "nails": [{ "type": "ITEMS", "json": "NAILS" }] } })");
        City::AddCityTypes(GetEngine().GetTypes());
        Start(R"({ "DIGachaInstaller": {}, "DIItemInstaller": {} })");
        const auto login = Create<Server::CallUserRegister>();
        for (Server::AnyParameter* parameter : login->Parameters()) {
            parameter->SetExample();
        }
        bool isOver = false;
        login->Call([&](Server::CallBase&) { isOver = true; }, [](Server::CallBase&) { FAIL(); });
        for (int i = 0; i < 100 && !isOver; ++i) {
            Frames(1);
        }
        SetTime(serverTime);
        The<IMessageBus>().Subscribe<Server::SyncErrorEvent>({&_counter, &Counter::Count});
    }
    void SetTime(std::int32_t time)
    {
        serverTime = time;
        The<Server::ServerTimeController>().SetServerReferenceTime(time);
    }
    // A refusal fails the test, so this is for spins that the player is able to pay for.
    void Spin()
    {
        const auto onPrizes = [this](const Prizes& drawn) { prizes = drawn; };
        The<GachaSpinSystem>().LaunchSpin("DAILY", {&_counter, onPrizes},
                                          {&_counter, [](std::int32_t code) { FAIL() << code; }});
    }
    std::int32_t Gold() { return The<Server::UserModel>().resources.at("gold").Get(); }
    int SyncErrors() const { return _counter.count; }

    Prizes prizes;

private:
    // Counts the errors and also serves as the object to which the callbacks of Spin() are bound.
    struct Counter : Tracked {
        void Count(const Server::SyncErrorEvent&) { ++count; }
        int count = 0;
    };
    Counter _counter;
};

// A spin costs 25 gold unless ten minutes have passed since the last free one. The paid spin of
// minute 9 does not start the wait anew, as minute 10 is free again. Minute 19 is paid, since it
// comes nine minutes after that.
TEST_F(GachaSpinSystemTest, IsFreeNowAndThen)
{
    const std::int32_t start = serverTime;
    for (const auto& [minute, gold] : {std::pair(0, 400), {1, 375}, {9, 350}, {10, 350}, {19, 325}}) {
        SetTime(start + minute * 60);
        Spin();
        AwaitAnswers();
        EXPECT_EQ(Gold(), gold) << minute;
    }
}

TEST_F(GachaSpinSystemTest, PrizesComeToWhatThePlayerHasDoneMeanwhile)
{
    auto& player = The<GameData::GameDynamicModel>();
    auto& items = The<Items::ItemSystem>();
    Spin();
    // Both deeds come before the answer: the 20 nails go from slot 4 to slot 9 and lose 3. The 5
    // that were won must then join the 17 in the new slot, which makes 22.
    items.MoveOrSwap("BASE", 4, "BASE", 9);
    items.Remove("BASE", 9, 3);
    AwaitAnswers();
    ASSERT_EQ(prizes.size(), 2u);
    const GameData::InventoryDynamicModel& bag = *player.inventories.Find("BASE");
    EXPECT_EQ(items.Deeds().GetItemBySlotPosition(bag, 4), nullptr) << "the nails have moved";
    EXPECT_EQ(items.Deeds().GetItemBySlotPosition(bag, 9)->quantity, 20 - 3 + 5);
    const GameData::ItemDynamicModel* bow = items.Deeds().GetItemBySlotPosition(bag, 5);
    ASSERT_TRUE(bow);
    // The bow has to carry the id that came with the prize, because later deeds must mean the same
    // item on both sides.
    EXPECT_EQ(bow->id, prizes[0].items_created.at(0));
    EXPECT_EQ(bow->quantity, 1);
    // The server agrees.
    items.MoveOrSwap("BASE", 5, "WORN", 1);
    // Takes the whole stack of 22, which works on both sides only if the server has counted the
    // prize and the removal, too.
    items.Remove("BASE", 9, 22);
    AwaitAnswers();
    EXPECT_EQ(SyncErrors(), 0);
}

// All 20 nails go before the prize comes, so the game has no stack left to which it could add the
// 5.
TEST_F(GachaSpinSystemTest, APrizeForAStackThatWasThrownAwayStartsTheGameAgain)
{
    Spin();
    The<Items::ItemSystem>().Remove("BASE", 4, 20);
    AwaitAnswers();
    EXPECT_EQ(SyncErrors(), 1) << "only the server knows where the nails lie";
    TakeLog();
}

// Here 4 of the 20 nails are left, and the shield uses them up after the spin was launched.
// Finding the record of the stack is therefore not enough: it must also lie in a slot.
TEST_F(GachaSpinSystemTest, APrizeForAStackThatWasBuiltInStartsTheGameAgain)
{
    auto& items = The<Items::ItemSystem>();
    items.Remove("BASE", 4, 16);
    Spin();
    items.CraftItem("SHIELD", "BASE", {}, 1);
    AwaitAnswers();
    EXPECT_EQ(SyncErrors(), 1) << "its record is there, but lies nowhere";
    TakeLog();
}

} // namespace
} // namespace Velmora::Gacha
