/*
 * Follows the free chests through a running game: from the badges to the shop, through the opening
 * of a chest to the video and the countdown, and back to the badge when the next one is there. The
 * player's taps drive the menus, while the chest system is asked or moved on directly where
 * waiting would take hours. Two shorter tests end the game, once as if it had been killed, and
 * check what is there after the restart.
 */
#include "economy/currencies/CurrenciesPorts.h"
#include "engine/files/Files.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Label.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/videos/OstVideoWidget.h"
#include "support/GameTest.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"

namespace Velmora::GachaChests {
namespace {

/// The free chests as players find them.
class FreeChestsTest : public GameTest {
protected:
    FreeChestsTest() { Start(); }
    IFreeGachaChestsSystem& Chests() { return Get<IFreeGachaChestsSystem>(); }
    double Blueprints() { return Get<Currencies::ICurrenciesSystem>().GetAmount("blueprints"); }
    bool Sees(const char* object) { return engine->GetScenes().Find(object) != nullptr; }
    std::string TopMenu() { return Get<UI::OstUISystem>().TopMostMenu()->Id(); }
    void Open()
    {
        player->Tap("ShopButton");
        player->Wait(1);
    }
};

TEST_F(FreeChestsTest, LeadFromTheBadgeThroughTheChestToTheVideoAndToTheCountdown)
{
    player->Wait(1.5);
    EXPECT_TRUE(Sees("ShopBadge"));
    Open();
    EXPECT_TRUE(Sees("FreeChestBadge")) << "it leads on, from whatever the shop opens with";
    EXPECT_EQ(Get<IGachaChestsUIService>().GetChestInfoWidgetModel("COMMON_CHEST").Blueprints, "2 - 4")
        << "no more than can come out";
    player->Tap("OpenShopChestButton");
    player->Wait(0.8);
    EXPECT_EQ(TopMenu(), "REWARDS");
    // The blueprints are already there while REWARDS is open: they are granted before the player
    // opens the chest on screen.
    EXPECT_GE(Blueprints(), 2);
    OpenChest();
    player->Wait(1);
    EXPECT_EQ(TopMenu(), "SHOP") << "it shows the next one";
    EXPECT_FALSE(Sees("FreeChestBadge"));
    EXPECT_FALSE(Sees("OpenShopChestButton"));

    const double before = Blueprints();
    // Calling the widget's callback stands for a watched video, so none has to run.
    engine->GetScenes().Find("ShopFreeChestVideoButton")->Get<Videos::OstVideoWidget>()->onVideoWatched();
    player->Wait(0.8);
    OpenChest();
    player->Wait(1);
    EXPECT_GT(Blueprints(), before);
    // One wait can be skipped only once, so no second video is offered.
    EXPECT_FALSE(Sees("WatchVideoButton"));
    const std::string left = engine->GetScenes().Find("ShopChestTimeLeft")->Get<Label>()->Text();
    player->Wait(1);
    EXPECT_NE(engine->GetScenes().Find("ShopChestTimeLeft")->Get<Label>()->Text(), left) << "each second";

    // The time goes straight to the system, past the menu, which has to notice the new chest
    // without being opened again.
    Chests().Tick(14400);
    player->Wait(0.1);
    EXPECT_TRUE(Sees("OpenShopChestButton")) << "the open menu follows by itself";
    player->Tap("FreeChestInfoButton");
    player->Wait(1);
    EXPECT_EQ(TopMenu(), "PURCHASE_CHEST");
    EXPECT_TRUE(Sees("OpenFreeChestButton"));
    player->Back();
    player->Wait(1);
    player->Back();
    player->Wait(1.5);
    EXPECT_TRUE(Sees("ShopBadge"));

    Open();
    player->Tap("FreeChestInfoButton");
    player->Wait(1);
    const double held = Blueprints();
    player->Tap("OpenFreeChestButton");
    player->Wait(0.8);
    OpenChest();
    player->Wait(1);
    EXPECT_GT(Blueprints(), held) << "its page opens it, too";
    // Opened from its own page, the chest leads back to that page and not to the shop.
    EXPECT_EQ(TopMenu(), "PURCHASE_CHEST");
    EXPECT_FALSE(Sees("OpenFreeChestButton")) << "once";
}

TEST_F(FreeChestsTest, WhoeverEndsTheGameAtAnyMomentHasAllOfItOnce)
{
    Open();
    player->Tap("OpenShopChestButton");
    // No wait after the tap: the amount has to be right at once.
    const double given = Blueprints();
    EXPECT_GE(given, 2);
    const TemporaryFolder killed;
    const auto copy = [](const std::filesystem::path& from, const std::filesystem::path& to) {
        // Copying onto files that exist would fail, and leftovers would mix with the older state.
        std::filesystem::remove_all(to);
        std::filesystem::copy(from, to, std::filesystem::copy_options::recursive);
    };
    // The copy is taken before Stop() and put back after it, so whatever Stop() still writes
    // doesn't count.
    copy(folder.Path(), killed.Path());
    Stop();
    copy(killed.Path(), folder.Path());
    Start();
    EXPECT_EQ(Blueprints(), given);
    EXPECT_EQ(Chests().AvailableDequeues(), 0);
}

TEST_F(FreeChestsTest, ComeWhileTheGameIsClosed)
{
    Chests().DequeueFreeGachaChest();
    Stop();
    Load();
    // The day passes between Load() and the first wait. The chest claimed before leaves none
    // waiting, so both of the two came meanwhile.
    engine->GetClock().Skip(86400);
    player->Wait(5);
    EXPECT_EQ(Chests().AvailableDequeues(), 2);
}

} // namespace
} // namespace Velmora::GachaChests
