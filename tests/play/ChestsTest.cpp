/*
 * Opens chests by taps and checks that their content is owned from the claim on, while the show
 * that follows merely lets the counters catch up. The fixture breaks down the first home, so that
 * its chest waits to be claimed. Owned() puts the possible gains into one string, IsRevealing()
 * follows the show and IsOpen() the building, which opens last. Further tests show a set of cards
 * directly, end the game at chosen moments and open 200 chests in a row.
 */
#include <fmt/format.h>

#include "economy/cards/CardsPorts.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "engine/base/Random.h"
#include "engine/files/Files.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/ScrollView.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/rewards/RewardsPorts.h"
#include "support/GameTest.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"
#include "ui/shell/ShellPorts.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora {
namespace {

/// The first home's chest, as players open it.
class ChestsTest : public GameTest {
protected:
    ChestsTest()
    {
        Start();
        // Enough to break it, yet a home with a chest does not count as destroyed before the
        // player has gone through the claim, so IsOpen() is still false after this.
        Get<Obstacles::IObstaclesSystem>().Find("OBSTACLE_0_6")->ApplyDamage(1e9);
        player->Wait(0.5);
    }
    void OpenMenuAndClaim()
    {
        // The cell of OBSTACLE_0_6: the two names carry the same numbers in opposite order.
        player->Tap("Cell_6_0");
        player->Wait(0.5);
        player->Tap("ClaimApartmentButton");
    }
    void TapAnywhere(double thenWait)
    {
        player->Tap(Vec2{540, 960});
        player->Wait(thenWait);
    }
    bool IsRevealing() const { return engine->GetScenes().Find("GoOnButton") != nullptr; }
    /// All that the first chest can give.
    std::string Owned()
    {
        const Cards::CardModel& teacher = Get<Cards::ICardsSystem>().Find("TEACHER")->Model();
        const double money = Get<Currencies::ICurrenciesSystem>().GetAmount("money");
        // Money is told just as above 100 or not, so that the exact sum does not matter to the
        // comparison.
        return fmt::format("{} money, level {}, {} fragments", money > 100 ? "more" : "little", teacher.Level,
                           teacher.Fragments);
    }
    bool IsOpen() { return Get<Obstacles::IObstaclesSystem>().Find("OBSTACLE_0_6")->Model().IsDestroyed(); }
    /// Components, and whatever still moves.
    std::size_t CountRemains()
    {
        // Hidden components count too, or a widget that was switched off instead of removed would
        // go unnoticed.
        std::size_t count = engine->GetTweens().Count();
        for (const char* root : {"UI", "FlyingIcons"}) {
            count += engine->GetScenes().Find(root)->GetAllBelow<Component>(Include::Inactive).size();
        }
        return count;
    }
};

// These two must match the format in Owned() to the letter.
constexpr const char* nothing = "little money, level 0, 0 fragments";
constexpr const char* everything = "more money, level 1, 0 fragments";

TEST_F(ChestsTest, RevealsOneAfterTheOtherAndTheCountersClimbOnlyThen)
{
    const auto& held = Get<UI::IResourcesCacheService>();
    OpenMenuAndClaim();
    player->Wait(0.8);
    EXPECT_TRUE(IsRevealing());
    EXPECT_EQ(Owned(), everything) << "whatever is seen";
    EXPECT_GE(held.GetCachedAmount("money"), 60) << "it is still in the chest";
    player->Back();
    player->Wait(0.5);
    EXPECT_TRUE(IsRevealing()) << "the back key does not close it";

    TapAnywhere(1.2); // the lid, and the money
    EXPECT_TRUE(engine->GetScenes().Find("MoreToCome"));
    player->Wait(2);
    EXPECT_EQ(held.GetCachedAmount("money"), 0) << "it has flown";
    // The second tap brings the card, the last thing in the chest, so the sign for more is gone.
    // The third brings the summary and the fourth closes it; only then is the home open.
    TapAnywhere(1);
    EXPECT_FALSE(engine->GetScenes().Find("MoreToCome"));
    EXPECT_TRUE(engine->GetScenes().Find("CardWidget_TEACHER"));
    EXPECT_FALSE(IsOpen());
    TapAnywhere(1);
    EXPECT_TRUE(engine->GetScenes().Find("Summary"));
    player->Drag({540, 1300}, {540, 900});
    player->Wait(1);
    EXPECT_TRUE(IsRevealing()) << "a swipe is no tap";
    TapAnywhere(1);
    EXPECT_FALSE(IsRevealing());
    EXPECT_TRUE(IsOpen());
    EXPECT_EQ(Get<UI::OstUISystem>().TopMostMenu()->Id(), "MAIN_MENU");
}

TEST_F(ChestsTest, MayBeSkippedOnceSomethingHasComeOut)
{
    OpenMenuAndClaim();
    player->Wait(0.8);
    EXPECT_FALSE(engine->GetScenes().Find("SkipButton"));
    // Shorter than the wait in the test above, so the skip comes while the money is still on its
    // way.
    TapAnywhere(0.4);
    player->Tap("SkipButton");
    player->Wait(1);
    EXPECT_TRUE(engine->GetScenes().Find("Summary"));
    TapAnywhere(1);
    EXPECT_TRUE(IsOpen());
    EXPECT_TRUE(engine->GetScenes().Find("MoneyCounter")) << "the money arrived while the menu closed";
    player->Wait(2);
    EXPECT_EQ(Get<UI::IResourcesCacheService>().GetCachedAmount("money"), 0) << "whatever has flown";
}

TEST_F(ChestsTest, AllThatWasWonEndsWithTheBestAndCanBeScrolledUp)
{
    Rewards::RewardSet rewards;
    for (const char* card : {"TEACHER", "BANKER", "SINGER", "DOCTOR", "COUNT", "WITCH", "GUARDSMAN",
                             "PRINCESS", "FARMER", "LANDLADY"}) {
        rewards[card] = 1;
    }
    Get<UI::OstUISystem>().FindController<Rewards::IRewardsMenu>("REWARDS")->ShowRewards(
        rewards, Rewards::eRewardsMenuType::BASIC, "", {});
    player->Wait(1);
    player->Tap("SkipButton");
    player->Wait(2);
    const ScrollView& list = *engine->GetScenes().Find("Summary")->GetBelow<ScrollView>();
    // 0 is the lower end of the list and 1 the upper. Ten cards make it long enough to scroll, and
    // pulling it by 600 reaches the other end.
    EXPECT_NEAR(list.Position().y, 0, 0.01f);
    player->Drag({540, 1300}, {540, 700});
    player->Wait(1);
    EXPECT_NEAR(list.Position().y, 1, 0.01f);
}

TEST_F(ChestsTest, WhoeverEndsTheGameAtAnyMomentHasAllOfItOnce)
{
    const TemporaryFolder before;
    const auto copy = [](const std::filesystem::path& from, const std::filesystem::path& to) {
        std::filesystem::remove_all(to);
        std::filesystem::copy(from, to, std::filesystem::copy_options::recursive);
    };
    Start();
    copy(folder.Path(), before.Path());
    struct Moment {
        const char* name;
        int taps;
        double pause;
        const char* owned;
    };
    // With -1 taps the chest is not even claimed, with 0 it is claimed but untouched. Taps follow
    // one another after 0.4 s here, so the summary is given five of them instead of the three
    // slower ones above.
    for (const Moment& moment :
         {Moment{"before the claim", -1, 0, nothing}, Moment{"with the chest closed", 0, 0.8, everything},
          Moment{"with its lid in the air", 1, 0.2, everything},
          Moment{"between two rewards", 2, 0.1, everything}, Moment{"in the summary", 5, 0.3, everything}}) {
        SCOPED_TRACE(moment.name);
        Stop();
        copy(before.Path(), folder.Path());
        Start();
        if (moment.taps >= 0) {
            OpenMenuAndClaim();
            player->Wait(0.8);
        }
        for (int tap = 0; tap < moment.taps; ++tap) {
            TapAnywhere(0.4);
        }
        player->Wait(moment.pause);
        const TemporaryFolder killed;
        // Has to come before Stop(), whose own writing is then replaced by this copy: a killed
        // game could not have written it.
        copy(folder.Path(), killed.Path());
        Stop();
        copy(killed.Path(), folder.Path());

        Start();
        EXPECT_EQ(Owned(), moment.owned);
        EXPECT_FALSE(IsOpen());
        // The home is still closed in all five cases, so it is claimed again. A chest appears only
        // where the first claim was never made.
        OpenMenuAndClaim();
        player->Wait(0.8);
        EXPECT_EQ(IsRevealing(), moment.taps < 0) << "a chest that was given is not shown again";
        OpenChest();
        player->Wait(0.5);
        EXPECT_TRUE(IsOpen());
        // A second gift would show in the level or the fragments of the card.
        EXPECT_EQ(Owned(), everything);
    }
}

TEST_F(ChestsTest, HundredsLeaveNoMoreBehindThanOne)
{
    auto& chests = Get<GachaChests::IGachaChestsOpening>();
    Random& random = engine->GetContainer().Get<Random>();
    const char* ids[] = {"RARE_CHEST", "TOOLBOX", "APARTMENT_1_CHEST", "GACHA_CHEST_MYTHICAL"};
    std::size_t afterFirst = 0;
    int shown = 0;
    for (int i = 0; i < 200; ++i) {
        chests.LaunchGachaChest({ids[i % 4]}, Callback<void()>([&] { ++shown; }));
        player->Wait(0.2);
        // The callback raises shown when a chest is done, so for i = 0 the tapping goes on until
        // shown is 1.
        while (shown <= i) {
            player->Tap(Vec2{random.Range(100.0f, 980.0f), random.Range(200.0f, 1900.0f)});
            player->Wait(random.Range(0.02f, 0.3f));
        }
        if (i % 4 == 3) {
            player->Wait(5); // the last coins
            // Measured after the first round of all four kinds, so that whatever is made once and
            // kept belongs to the baseline. The last chest, i = 199, also ends a round and gets
            // its five seconds before the final count.
            afterFirst = i == 3 ? CountRemains() : afterFirst;
        }
    }
    EXPECT_EQ(shown, 200);
    EXPECT_LE(CountRemains(), afterFirst);
    EXPECT_EQ(Get<UI::IResourcesCacheService>().GetCachedAmount("blueprints"), 0);
    const UI::OstUISystem& menus = Get<UI::OstUISystem>();
    while (menus.MenusInStack().size() > 1) { // the last touch may have met the building
        player->Back();
        player->Wait(0.5);
    }
    player->Tap("SettingsButton");
    player->Wait(0.5);
    EXPECT_EQ(menus.TopMostMenu()->Id(), "SETTINGS") << "nothing is locked";
}

} // namespace
} // namespace Velmora
