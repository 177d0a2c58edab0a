/*
 * Plays the shop end to end: taps on named scene objects open menus and buy goods, and the checks
 * read the outcome from the currency and time travel systems and from the topmost menu. A purchase
 * counts as done once the gems have reached the expected balance, so a buying tap is followed by
 * AwaitGems, while the fixture's own Tap just gives the menus time to settle. Two shorter tests
 * read what products contain and start the game with a store that does not open.
 */
#include <fmt/format.h>

#include "data/tables/OstGameStaticModel.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "engine/files/Files.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "monetization/shop/ShopPorts.h"
#include "monetization/store/StorePorts.h"
#include "monetization/timetravels/TimeTravelsPorts.h"
#include "support/GameTest.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/MenuView.h"
#include "ui/framework/TabButton.h"
#include "ui/shell/OstUISystem.h"

namespace Velmora::Shop {
namespace {

/// Somebody who walks through the shop.
class ShopTest : public GameTest {
protected:
    ShopTest() { Start(); }
    double Amount(const char* currency) { return Get<Currencies::ICurrenciesSystem>().GetAmount(currency); }
    int Price(const char* id) { return Get<GameData::OstGameStaticModel>().inGames.Find(id)->amount; }
    int Leaps() { return Get<TimeTravels::ITimeTravelsSystem>().GetAmount("TIME_TRAVEL_1H"); }
    std::string TopMenu() { return Get<UI::OstUISystem>().TopMostMenu()->Id(); }
    bool IsLit(const char* tab) { return engine->GetScenes().Find(tab)->Get<UI::TabButton>()->IsSelected(); }
    void Tap(const char* object)
    {
        player->Tap(object);
        player->Wait(0.8);
    }
    /// Waits for the server, which takes real time, and until nothing is shown above the shop.
    void AwaitGems(double amount)
    {
        // The comparison is exact, so the caller has to pass the full balance after the purchase,
        // not the change. A wrong price shows up as a timeout after 30.
        player->WaitUntil([&] { return Amount("gems") == amount; }, 30, "the right number of gems");
        player->WaitUntil([&] { return TopMenu() != "LOADING"; }, 5, "the end of LOADING");
        player->Wait(0.8);
    }
};

TEST_F(ShopTest, LeadsFromEachTouchToWhatWasBoughtAndKeepsIt)
{
    Tap("GetMoreGemsButton");
    EXPECT_TRUE(IsLit("ShopGemsTab"));
    Tap("GEMS_1");
    player->Tap("StoreBuyButton");
    // GEMS_1 brings 80 gems, as the next test confirms, so 130 means that a new game begins with
    // 50. From here on this variable follows the expected balance by hand.
    int gems = 130;
    AwaitGems(gems);

    Tap("GetMoreBlueprintsButton");
    EXPECT_TRUE(IsLit("ShopBlueprintsTab"));
    const double blueprints = Amount("blueprints");
    Tap("BLUEPRINTS_1");
    player->Tap("ConfirmPurchaseButton");
    AwaitGems(gems -= Price("BLUEPRINTS_1"));
    EXPECT_EQ(Amount("blueprints"), blueprints + 25);

    Tap("ShopTimeTravelsTab");
    Tap("TIME_TRAVEL_1H");
    player->Tap("ConfirmPurchaseButton");
    AwaitGems(gems -= Price("TIME_TRAVEL_1H"));
    EXPECT_EQ(Leaps(), 0) << "it is used at once";
    // These charges bypass the open menu, so its view has to be refreshed before the next tap can
    // use one of them instead of buying.
    Get<TimeTravels::ITimeTravelsSystem>().Add("TIME_TRAVEL_1H", 2);
    Get<UI::OstUISystem>().TopMostMenu()->View().Refresh();
    Tap("TIME_TRAVEL_1H");
    Tap("UseTimeTravelButton");
    EXPECT_EQ(Leaps(), 1) << "those that the player has come first";

    Tap("ShopChestsTab");
    Tap("COMMON_CHEST");
    const int price = Price("COMMON_CHEST");
    // Ends with fewer gems than one chest costs. The tap on the same button below relies on that:
    // it must lead to the gems section and buy nothing.
    while (gems >= price) {
        player->Tap("BuyChestButton");
        AwaitGems(gems -= price);
        OpenChest();
        player->Wait(1);
    }
    EXPECT_GT(Amount("blueprints"), blueprints + 25);

    Tap("BuyChestButton");
    player->Wait(1);
    EXPECT_EQ(TopMenu(), "SHOP") << "where there are gems";
    EXPECT_TRUE(IsLit("ShopGemsTab"));
    Tap("GEMS_1");
    Tap("StoreCancelButton");
    EXPECT_EQ(TopMenu(), "SHOP");
    for (int i = 0; i < 4; ++i) {
        player->Drag({540, 1500}, {540, 300});
    }
    player->Wait(1);
    EXPECT_TRUE(IsLit("ShopChestsTab")) << "tabs follow the finger";

    const double kept = Amount("blueprints");
    // The expected values were read or tracked before this point, so the checks after Start
    // compare them with what was loaded again. One leap is left of the two added.
    Stop();
    Start();
    EXPECT_EQ(Amount("gems"), gems);
    EXPECT_EQ(Amount("blueprints"), kept);
    EXPECT_EQ(Leaps(), 1);
}

TEST_F(ShopTest, KnowsWhatAProductContains)
{
    const auto pack = Get<IShopMenuService>().CreateInAppPurchaseWidgetModel("STARTER_PACK");
    std::string content;
    for (const auto& reward : pack->RewardsInfoModels()) {
        content += fmt::format("{} {}, {}\n", reward->RewardType(), reward->Amount(), reward->Description());
    }
    EXPECT_EQ(content,
              "GEMS 450, Gems: 450\n"
              "TIME_TRAVEL_4H 1, Time leap of 4 hours: 1\n"
              "RARE_CHEST 1, Golden chest: 1\n");

    struct Touches : IShopNavigationWidgetEventsListener {
        void OnTabButtonSelected(int) override { ++count; }
        int count = 0;
    } touches;
    auto& shop = *Get<UI::OstUISystem>().FindController<IShopMenu>("SHOP");
    const auto rewards = shop.GetInAppRewards("GEMS_1");
    ASSERT_EQ(rewards.size(), 1u);
    EXPECT_EQ(rewards.front()->Amount(), 80);
    shop.SetTabsListener(&touches);
    // This button lights the gems tab without a tap on a tab, so it is not counted. Only the
    // second tap reaches the listener, which makes the count 1.
    Tap("GetMoreGemsButton");
    Tap("ShopChestsTab");
    EXPECT_EQ(touches.count, 1);
    // The listener is a local of this test and the shop outlives it, so it has to be detached
    // before the test returns.
    shop.SetTabsListener(nullptr);
}

TEST_F(ShopTest, SellsNothingForMoneyWhileTheStoreIsSilent)
{
    Stop();
    // The fixture has already started a game, hence the Stop first: the file must be in place
    // before the next Start reads it.
    WriteFile(folder.Path() / "store.json", "out of order");
    Start();
    Tap("GetMoreGemsButton");
    EXPECT_TRUE(IsLit("ShopChestsTab"));
    for (const char* missing : {"GemSection", "ShopGemsTab"}) {
        EXPECT_FALSE(engine->GetScenes().Find(missing)) << missing;
    }
    dynamic_cast<Store::IDeviceStoreListener&>(Get<Store::INativeInAppSystem>())
        .OnStoreInitialized({{"velmora.gems.1", "", "", "$1", "", "USD", 1}});
    player->Wait(0.1);
    EXPECT_TRUE(engine->GetScenes().Find("GEMS_1")) << "the open shop shows what the store says late";
    EXPECT_FALSE(engine->GetScenes().Find("GEMS_2"));
}

} // namespace
} // namespace Velmora::Shop
