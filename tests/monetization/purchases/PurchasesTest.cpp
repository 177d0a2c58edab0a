/*
 * Buys things in the whole game against a real server in the same process, over a connection that
 * can be cut or lose answers, and checks that each payment ends in exactly one grant. The server
 * and its folder live apart from the game, so killing the game puts its disk back to an earlier
 * moment while the server keeps what it knows. Each test calls Open first, and again after Kill.
 * Besides kills, the tests cover a server that is away, prices in coins and refusals.
 */
#include <fmt/format.h>

#include "backend/GameServer.h"
#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/scene/Scenes.h"
#include "monetization/purchases/CallInGame.h"
#include "monetization/purchases/PurchasesPersistence.h"
#include "monetization/purchases/PurchasesPorts.h"
#include "monetization/timetravels/TimeTravelsPorts.h"
#include "monetization/videos/VideosPorts.h"
#include "support/BadLine.h"
#include "support/GameTest.h"
#include "support/ServerTest.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/UISystem.h"

namespace Velmora::Purchases {
namespace {

/// Somebody who buys things, in a game that can be killed at any moment beside a server that lives on.
class PurchasesTest : public GameTest {
protected:
    PurchasesTest()
    {
        Secrets secrets(folder.Path());
        Backend::GameServerSettings settings = SettingsOfServer(secrets);
        // A folder of its own, because Kill empties the game's folder and the server's records
        // have to outlast that.
        settings.folder = serverFolder.Path();
        settings.now = [this] { return serverTime.load(); };
        server.emplace(std::move(settings));
    }
    // The game is stopped here, while the server and the connection still exist. These members
    // would already be gone when the base class is destroyed.
    ~PurchasesTest() override { Stop(); }

    void Open()
    {
        // Replaces the connection that Kill has cut. The address has to be set before Load, so
        // that the game finds the server through it.
        connection.emplace(server->Port());
        line.server = connection->Address();
        Load();
        player->WaitUntil([this] { return engine->GetScenes().Find("SpawnWorker") != nullptr; }, 30,
                          "the building");
        player->Wait(1.5);
    }
    /// As if the process had ended at that moment.
    void Kill()
    {
        // The order matters: first nothing more may pass to or from the server, then the disk is
        // copied, and only then is the game stopped. Whatever Stop still writes is thrown away
        // with the folder, as it would be if the process had simply ended. A copy already taken at
        // an earlier step is used instead of a new one.
        connection->Cut();
        if (!isDiskKept) {
            KeepDisk();
        }
        Stop();
        std::filesystem::remove_all(folder.Path());
        std::filesystem::copy(disk.Path(), folder.Path(), std::filesystem::copy_options::recursive);
        isDiskKept = false;
    }
    void KeepDisk()
    {
        // Set before the copying, so that the test's log listener doesn't ask for a second copy.
        // Kill resets it for the next round.
        isDiskKept = true;
        std::error_code error;
        int tries = 0;
        do { // settings are written meanwhile
            std::filesystem::remove_all(disk.Path());
            std::filesystem::copy(folder.Path(), disk.Path(), std::filesystem::copy_options::recursive,
                                  error);
        } while (error && ++tries < 100);
        // An ASSERT leaves only this function; the caller goes on, with the test marked as failed.
        ASSERT_FALSE(error) << error.message();
    }

    void Buy(const std::string& id)
    {
        const auto note = [this](const char* answer) {
            return Callback<void()>([this, answer] { answers += answer; });
        };
        auto& purchases = Get<IPurchasesSystem>();
        // What the inApps table knows is paid in the store, whose button has to be tapped;
        // everything else is bought inside the game. Either way the outcome is added to answers,
        // so that text shows how many answers came and in which order.
        if (Get<GameData::OstGameStaticModel>().inApps.Has(id)) {
            purchases.PurchaseInApp(id, note("bought "), note("failed "));
            player->Wait(0.5);
            player->Tap("StoreBuyButton");
        } else {
            purchases.PurchaseInGame(id, note("bought "), note("failed "));
        }
    }
    /// Frames of the game, and as much real time as the server needs.
    void Await(const std::function<bool()>& condition, const char* what)
    {
        player->WaitUntil(condition, 60, what);
    }
    double Gems() { return Get<Currencies::ICurrenciesSystem>().GetAmount("gems"); }
    int Paid(const std::string& id)
    {
        // The player's statistics and the grants below are two separate records of the same
        // purchase. The tests compare both, so that one can't run ahead of the other.
        const auto* paid = Get<GameData::GameDynamicModel>().statistics.Find("PAID_" + id);
        return paid ? paid->int_value : 0;
    }
    int Granted(const std::string& id)
    {
        int all = 0;
        // Added up over all accounts, so a grant booked under another account would be noticed
        // too.
        for (const auto& [account, granted] : Get<IPaidContents>().GeneratePersistentData().granted) {
            const auto found = granted.find(id);
            all += found == granted.end() ? 0 : found->second;
        }
        return all;
    }
    bool IsNothingOpen()
    {
        // Nothing is open when the store has no unconfirmed purchase and the game's own list is
        // missing or empty.
        const auto kept = ReadFile(folder.Path() / "store" / "purchases.json");
        return Get<Store::INativeInAppSystem>().UnconfirmedPurchases().empty() && (!kept || *kept == "[]");
    }

    std::atomic<std::int32_t> serverTime = 1'700'000'000;
    // Declared before the server, so the folders outlive it when the test ends.
    const TemporaryFolder serverFolder, disk;
    std::optional<Backend::GameServer> server;
    std::optional<BadLine> connection;
    bool isDiskKept = false;
    std::string answers;
};

TEST_F(PurchasesTest, EachPaymentEndsInOneGrantWhereverTheGameIsKilled)
{
    // The moments at which the game is killed: paid but not yet reported, handled by the server
    // without the answer arriving, grant begun, grant saved, and everything finished.
    enum Step { Pay, Count, Grant, Save, Confirm, End };
    struct Case {
        const char* id;
        int gems;
    };
    Open();
    const int price = Get<GameData::OstGameStaticModel>().inGames.Find("COMMON_CHEST")->amount;
    for (const Case& bought :
         {Case{"GEMS_1", 80}, {"STARTER_PACK", 450}, {"COMMON_CHEST", -price}, {"NO_ADS_OFFER", 0}}) {
        for (int step = Pay; step < End; ++step) {
            SCOPED_TRACE(fmt::format("{}, killed after step {}", bought.id, step + 1));
            const double gems = Gems();
            const int paid = Paid(bought.id);
            bool isGranting = false;
            const Log::Listening listening([&](LogLevel, const std::string& message) {
                // Worked out before isGranting is updated, so a save counts only if it follows the
                // grant. Both moments are recognized by the beginning of a log message: if those
                // texts change, no early copy is taken, and the steps Grant and Save quietly
                // become the same as Confirm.
                const bool isSaved = isGranting && message.starts_with("#Save# Saved save data to local");
                isGranting = isGranting || message.starts_with("#PURCHASES# Granting");
                if (!isDiskKept && ((isGranting && step == Grant) || (isSaved && step == Save))) {
                    KeepDisk();
                }
            });
            const int requests = connection->Requests();
            if (step == Pay) {
                connection->Cut();
            }
            // Many answers are lost in advance, so that the game's repeated requests get none
            // either.
            for (int i = 0; step == Count && i < 100; ++i) {
                connection->LoseAnswer();
            }
            Buy(bought.id);
            if (step == Count) { // a second request means that the first one was worked off
                // With 7 requests before the purchase this waits for the ninth, the second one
                // since then.
                Await([&] { return connection->Requests() > requests + 1; }, "the server's work");
            } else if (step != Pay) {
                Await([&] { return Granted(bought.id) > paid; }, "the grant");
                player->Wait(1);
            }
            Kill();
            Open();
            // What is paid in the store counts even if the server never heard of it before the
            // kill. COMMON_CHEST, with its negative gems, is not bought in that step. As a number,
            // isPaid adds 1 or 0 to the earlier count.
            const bool isPaid = step != Pay || bought.gems >= 0; // nobody sells for gems without the server
            Await([&] { return Granted(bought.id) == paid + isPaid && IsNothingOpen(); }, "the end");
            // Leaves time for a second grant to arrive, which the exact comparisons would then
            // reveal.
            player->Wait(1);
            EXPECT_EQ(Paid(bought.id), paid + isPaid);
            EXPECT_EQ(Granted(bought.id), paid + isPaid);
            EXPECT_EQ(Gems(), gems + (isPaid ? bought.gems : 0));
            OpenChest();
        }
    }
    EXPECT_TRUE(Get<Videos::IVideoSystem>().HasNoAds());
    Stop();
    Open();
    // One grant for each of the five steps, and still five after another start.
    EXPECT_EQ(Granted("GEMS_1"), 5) << "and none comes again later";
    EXPECT_TRUE(Get<Videos::IVideoSystem>().HasNoAds());
}

TEST_F(PurchasesTest, WhatIsPaidWhileTheServerIsGoneComesByItself)
{
    Open();
    const double gems = Gems();
    // Read while the server still exists. The new one has to listen on the same port, because the
    // connection keeps pointing there.
    const int port = server->Port();
    server.reset();
    Buy("GEMS_2");
    const auto isOpen = [this](const char* menu) {
        const auto* top = Get<UI::UISystem>().TopMostMenu();
        return top && top->Id() == menu;
    };
    Await([&] { return isOpen("PURCHASE_WAITS"); }, "the word that it is safe");
    // The buyer is told that it failed, although the payment is kept and the menu says that it
    // waits.
    EXPECT_EQ(answers, "failed ");
    player->Wait(1);
    player->Tap("PurchaseWaitsButton");
    player->Wait(1);
    Buy("COMMON_CHEST");
    Await([&] { return isOpen("PURCHASE_OFFLINE"); }, "the word that gems need a connection");
    EXPECT_EQ(Gems(), gems);
    player->Wait(1);
    player->Tap("PurchaseOfflineButton");
    Secrets secrets(folder.Path());
    Backend::GameServerSettings settings = SettingsOfServer(secrets);
    // With the same folder the new server carries on from the records of the old one.
    settings.folder = serverFolder.Path();
    settings.port = port;
    server.emplace(std::move(settings));
    // Nobody taps anything here: the waiting payment has to be sent again by itself within 31
    // seconds.
    player->WaitUntil([&] { return Gems() == gems + 450; }, 31, "the gems");
    Await([this] { return IsNothingOpen(); }, "the store's end");
    EXPECT_EQ(answers, "failed failed ") << "nobody waits for them any more";
}

TEST_F(PurchasesTest, WhatCostsCoinsIsGivenForThemAtOnce)
{
    Open();
    auto& held = Get<Currencies::ICurrenciesSystem>();
    GameData::OstInGameStaticModel& plans = *Get<GameData::OstGameStaticModel>().inGames.Find("COMMON_CHEST");
    plans.resource = "money";
    plans.amount = 600;
    plans.local_rewards = {"BLUEPRINTS"};
    plans.local_reward_amounts = {3};
    // Brings the money to exactly 1000 whatever there was. The first purchase leaves 400, too
    // little for a second at 600, which must fail without taking anything.
    held.Add("money", 1000 - held.GetAmount("money"), {});
    const double blueprints = held.GetAmount("blueprints");
    Buy("COMMON_CHEST");
    EXPECT_EQ(held.GetAmount("money"), 400);
    Buy("COMMON_CHEST");
    EXPECT_EQ(answers, "bought failed ");
    EXPECT_EQ(held.GetAmount("money"), 400);
    // Killed without waiting a single frame, so the goods and the price must already be on the
    // disk when the purchase returns.
    Kill();
    Open();
    EXPECT_EQ(Get<Currencies::ICurrenciesSystem>().GetAmount("blueprints"), blueprints + 3);
    // Not compared with 400, since some money may have been earned since. Had the price not been
    // saved, there would be 1000 or more.
    EXPECT_LT(Get<Currencies::ICurrenciesSystem>().GetAmount("money"), 600) << "the price was saved, too";

    GameData::OstInGameStaticModel& leaps =
        *Get<GameData::OstGameStaticModel>().inGames.Find("TIME_TRAVEL_5M");
    leaps.resource = "money";
    leaps.amount = 1;
    leaps.local_rewards = {"TIME_TRAVEL_5M", "TIME_TRAVEL_5M"};
    leaps.local_reward_amounts = {1, 2};
    Buy("TIME_TRAVEL_5M");
    // The two rewards add up to 1 + 2 = 3, and one of them is used straight away.
    EXPECT_EQ(Get<TimeTravels::ITimeTravelsSystem>().GetAmount("TIME_TRAVEL_5M"), 2) << "one is used at once";
}

TEST_F(PurchasesTest, ARefusalOfTheStoreLeavesAllAsItWas)
{
    Open();
    const double gems = Gems();
    // Cancelling and failing have to look the same to the buyer: one failure each and no change of
    // the gems.
    for (const char* button : {"StoreCancelButton", "StoreFailButton"}) {
        Get<IPurchasesSystem>().PurchaseInApp("GEMS_1", {},
                                              Callback<void()>([this] { answers += "failed "; }));
        player->Wait(0.5);
        player->Tap(button);
        player->Wait(0.5);
    }
    EXPECT_EQ(answers, "failed failed ");
    Get<IPurchasesSystem>().PurchaseInApp("NO_SUCH", {}, Callback<void()>([this] { answers += "unknown"; }));
    // Checked right after the call, without a frame in between: an unknown id is refused at once,
    // and the store is never opened.
    EXPECT_EQ(answers, "failed failed unknown");
    EXPECT_EQ(Gems(), gems);
    // The refusals before must not leave anything behind that blocks the same purchase.
    Buy("GEMS_1");
    Await([&] { return Gems() == gems + 80; }, "the next try");

    // A record made up here and absent from the tables, so the refusal has to come from the
    // server.
    GameData::OstInGameStaticModel dream;
    dream.id = "NO_SUCH";
    int result = 0;
    const IInGameSystem::OnInGamePurchaseEnds note([&](const CallInGame& call) { result = call.result; });
    Get<IInGameSystem>().Purchase(dream, "Test", note);
    Await([&] { return result != 0; }, "the server's refusal");
    EXPECT_EQ(result, CallInGame::ERROR_INGAME_NOT_FOUND);
    Get<IInGameSystem>().CommonPurchase(*Get<GameData::OstGameStaticModel>().inGames.Find("COMMON_CHEST"),
                                        "Test");
    // CommonPurchase is given no listener, yet the one handed to Purchase before has to hear this
    // answer too, turning the earlier error into RESULT_OK.
    Await([&] { return result == CallInGame::RESULT_OK; }, "the answer for the same one");
}

} // namespace
} // namespace Velmora::Purchases
