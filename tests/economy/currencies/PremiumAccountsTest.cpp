#include "backend/GameServer.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/pickups/PickupsUseCases.h"
#include "support/BadLine.h"
#include "support/GameTest.h"
#include "support/ServerTest.h"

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
    ~PremiumAccountsTest() override { Stop(); }

    void Start()
    {
        Kill();
        connection.emplace(server->Port());
        line.server = connection->Address();
        GameTest::Start();
    }
    /// Without a last word.
    void Kill()
    {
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
    Get<Pickups::IPickupsSystem>().CreatePickup("RESOURCE", "gems", 7, {3, 3}, "");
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

TEST_F(PremiumAccountsTest, WhatTheServerRefusesIsTakenBackAndHoldsUpNothing)
{
    Start();
    auto& currencies = Get<ICurrenciesSystem>();
    currencies.Add("gems", 1e6, {});
    currencies.Add("gems", 3, {});
    EXPECT_EQ(Gems(), 1'000'053);
    player->Wait(61); // until the next save
    EXPECT_EQ(Gems(), 53);
}

} // namespace
} // namespace Velmora::Currencies
