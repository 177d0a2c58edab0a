/*
 * Plays the game against a real server in the same process, over a line that the tests can spoil.
 * The server outlives each run of the game, so a change that is sent twice or lost shows up in the
 * balance after a restart. A change of gems is visible on the device at once, is kept in the save,
 * and only then goes to the server, which may confirm or refuse it. Purchases of card levels take
 * the same road and have to survive a cut line and a killed game.
 */
#include "backend/GameServer.h"
#include "data/save/SavePorts.h"
#include "economy/cards/CardsPorts.h"
#include "economy/currencies/CurrenciesPersistence.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/pickups/PickupsUseCases.h"
#include "engine/files/Files.h"
#include "server/profile/UserModel.h"
#include "support/BadLine.h"
#include "support/GameTest.h"
#include "support/ServerTest.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"

namespace Velmora::Currencies {
namespace {

/// The game with a server that outlives it, over a line that may be bad.
class PremiumAccountsTest : public GameTest {
protected:
    PremiumAccountsTest()
    {
        Secrets secrets(folder.Path());
        server.emplace(SettingsOfServer(secrets));
    }
    // Stops the game while the server and the connection still exist. They are members of this
    // class and would be gone by the time the base class is destroyed.
    ~PremiumAccountsTest() override { Stop(); }

    void Start()
    {
        // The old game goes first, as it still uses the old connection. The new one leads to the
        // same server and carries none of the earlier faults, and its address has to be set before
        // the game starts.
        Kill();
        connection.emplace(server->Port());
        line.server = connection->Address();
        GameTest::Start();
    }
    /// Without a last word.
    void Kill()
    {
        // The player acts on the engine and is therefore dropped before it.
        player.reset();
        engine.reset();
    }
    int Gems() { return static_cast<int>(Get<ICurrenciesSystem>().GetAmount("gems")); }

    std::optional<Backend::GameServer> server;
    std::optional<BadLine> connection;
};

TEST_F(PremiumAccountsTest, GemsArriveOnceHoweverOftenTheAnswerIsLostAndTheGameKilled)
{
    Start();
    Get<Pickups::IPickupsSystem>().CreatePickup(ePickup::RESOURCE, "gems", 7, {3, 3}, "");
    // With only its answer lost, a request may already have been carried out. Repeats have to be
    // recognised by the server: 50 + 7 must stay 57, where counting twice would give 64.
    for (int i = 0; i < 20; ++i) {
        connection->LoseAnswer();
    }
    Get<Pickups::PickupsUseCases>().TryCollectPickupAtPosition({3, 3});
    EXPECT_EQ(Gems(), 57) << "nobody waits for the server";
    for (int start = 0; start < 2; ++start) {
        player->Wait(1);
        Start();
        EXPECT_EQ(Get<Pickups::IPickupsSystem>().Find(Vec2Int{3, 3}), nullptr);
    }
    player->Wait(1);
    EXPECT_EQ(Gems(), 57);
    Get<ICurrenciesSystem>().Spend("gems", 57, {});
    EXPECT_EQ(Gems(), 0);
}

TEST_F(PremiumAccountsTest, AServerInTroubleIsAskedAgain)
{
    Start();
    auto& account = Get<Server::UserModel>().resources["gems"];
    int gems = 50;
    for (const char* trouble : {R"({"result":2,"errorCode":3})",
                                R"({"result":2,"errorCode":13})"}) { // its disk is full; maintenance
        for (int i = 0; i < 5; ++i) {
            connection->Answer(trouble);
        }
        Get<ICurrenciesSystem>().Add("gems", 7, {});
        // Saving makes the change ready to be sent. The five bad answers then come first, and the
        // change has to be kept and repeated until the server takes it.
        Get<Save::ISaveService>().Save(nullptr);
        gems += 7;
        player->WaitUntil([&] { return account.Get() == gems; }, 100, "the gems on the server's account");
        EXPECT_EQ(Gems(), gems);
    }
}

TEST_F(PremiumAccountsTest, TheServerHearsOfNothingThatTheDeviceHasNotKept)
{
    const std::filesystem::path saves = folder.Path() / "Save", kept = folder.Path() / "Kept";
    Start();
    Get<Pickups::IPickupsSystem>().CreatePickup(ePickup::RESOURCE, "gems", 7, {3, 3}, "");
    // Saved while the disk still works, so the pickup exists again after the restart.
    Get<Save::ISaveService>().Save(nullptr);
    std::filesystem::rename(saves, kept);
    // A plain file in place of the folder makes every later attempt to save fail.
    WriteFile(saves, "no folder");
    Get<Pickups::PickupsUseCases>().TryCollectPickupAtPosition({3, 3});
    // Empty until an answer comes, which tells a refusal from silence.
    std::optional<bool> isPaid;
    Get<IPremiumAccounts>().Purchase("gems", 5, {.cardId = "TEACHER", .cardFragments = {}, .resources = {}},
                                     Callback<void(bool)>([&](bool answer) { isPaid = answer; }));
    player->Wait(3);
    EXPECT_EQ(isPaid, false) << "nobody waits for a disk";
    Kill();
    std::filesystem::remove(saves);
    std::filesystem::rename(kept, saves);
    Start();
    // Had the server heard of the pickup, it would hold 57 gems already and the second collecting
    // would make 64.
    EXPECT_EQ(Gems(), 50);
    Get<Pickups::PickupsUseCases>().TryCollectPickupAtPosition({3, 3});
    player->Wait(3);
    EXPECT_EQ(Gems(), 57);
}

TEST_F(PremiumAccountsTest, WhatTheServerRefusesIsTakenBackAndHoldsUpNothing)
{
    Start();
    auto& currencies = Get<ICurrenciesSystem>();
    currencies.Add("gems", 1e6, {});
    currencies.Add("gems", 3, {});
    // Both additions show at once. The server later refuses only the million, and the 3 gems
    // queued behind it still arrive: 50 + 3 = 53.
    EXPECT_EQ(Gems(), 1'000'053);
    player->Wait(61); // until the next save
    EXPECT_EQ(Gems(), 53);
}

TEST_F(PremiumAccountsTest, ALevelIsBoughtOnceOrNotAtAllWhateverHappensOnTheWay)
{
    const auto level = [this] { return Get<Cards::ICardsSystem>().Find("TEACHER")->Model().Level; };
    const auto buy = [&] {
        player->Tap("BuyMissingButton");
        player->Wait(3);
    };
    struct Case {
        const char* what;
        void (*spoil)(BadLine& way);
        bool isPaidAtOnce;
    };
    int gems = 50;
    int bought = 1;
    for (const Case& c : {Case{"all is well", [](BadLine&) {}, true},
                          Case{"no server", [](BadLine& way) { way.Cut(); }, false}}) {
        SCOPED_TRACE(c.what);
        Start();
        auto& menus = Get<UI::OstUISystem>();
        Get<Cards::ICardsSystem>().AddFragments("TEACHER", bought == 1 ? 1 : 3);
        Get<ICurrenciesSystem>().Add("blueprints", bought == 1 ? 0.5 : 8, {});
        menus.FindController<Cards::INotEnoughtResourcesMenu>("NOT_ENOUGHT_RESOURCES")->SetData("TEACHER");
        menus.ShowMenu("NOT_ENOUGHT_RESOURCES");
        player->Wait(0.5);
        // The line is spoiled only after the menu is open, so the fault hits the purchase alone.
        c.spoil(*connection);
        buy();
        if (!c.isPaidAtOnce) {
            EXPECT_EQ(menus.TopMostMenu()->Id(), "PURCHASE_OFFLINE");
            player->Back();
            player->Wait(1);
            EXPECT_EQ(menus.TopMostMenu()->Id(), "NOT_ENOUGHT_RESOURCES") << "the player may try again";
            // Two attempts are now under way without an answer. After the restart with a working
            // line, the level must be bought once, for 17 gems and not 34.
            buy();
            EXPECT_EQ(level(), bought);
            EXPECT_EQ(Gems(), gems);
            Start();
            player->Wait(2);
        }
        // The gems pay for whatever is missing: 21 for the first level and 17 for the second, so
        // 50 becomes 29 and then 12.
        gems -= bought == 1 ? 21 : 17;
        EXPECT_EQ(level(), ++bought);
        EXPECT_EQ(Gems(), gems);
        EXPECT_EQ(Get<UI::OstUISystem>().TopMostMenu()->Id(), "MAIN_MENU");
    }
}

} // namespace
} // namespace Velmora::Currencies
