/*
 * Plays with the shell of the game through taps, the back key and its services: the order of menus
 * and header, the counters, the settings, the info effects and what is left after menus close. The
 * fixture starts the game in its constructor, so each test begins with the main menu open. Many
 * checks compare short strings that the helpers build from the state of the scene. Waits stand
 * between action and check, because menus and effects need game time.
 */
#include "debug/DeveloperProgram.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "server/account/AuthenticationPorts.h"
#include "support/GameTest.h"
#include "ui/audio/AudioPorts.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/MenuView.h"
#include "ui/framework/ToggleButton.h"
#include "ui/framework/UIVisibilityAnimationBase.h"
#include "ui/haptics/NoHapticMotor.h"
#include "ui/shell/HeaderWidget.h"
#include "ui/shell/InfoFXUseCases.h"
#include "ui/shell/InfoFxWidget.h"
#include "ui/shell/OstUISystem.h"
#include "ui/shell/ShellPorts.h"

namespace Velmora::UI {
namespace {

/// The real menus over a staged game, on a very small screen.
class ShellTest : public GameTest {
protected:
    ShellTest()
    {
        line.size = {108, 192};
        line.scene = "Menus";
        program = DeveloperProgram();
        Start();
        menus = engine->GetScenes().FindAny<OstUISystem>();
    }
    // Services come from the container of the scene the menus live in, not directly from the
    // engine's.
    Container& Services() { return menus->Object().GetScene()->GetContainer(); }
    // The name must exist and carry a T; the result is dereferenced without a check.
    template <class T>
    T& Find(const char* name)
    {
        return *engine->GetScenes().Find(name)->Get<T>();
    }
    // Writes the open menus in the order of the stack, each with its sorting order, and the header
    // last. "MAIN_MENU101 SETTINGS103 header102" means that the header lies over the main menu but
    // under the settings.
    std::string Stack()
    {
        std::string text;
        for (const MenuController* menu : menus->MenusInStack()) {
            text += menu->Id() + std::to_string(menu->View().SortingOrder()) + " ";
        }
        return text + "header" + std::to_string(menus->Header().Object().Get<Canvas>()->Order());
    }
    // Counts components rather than objects, and the inactive ones too, so that something left
    // behind but hidden is noticed.
    std::size_t CountObjects() { return menus->Object().GetAllBelow<Component>(Include::Inactive).size(); }

    OstUISystem* menus = nullptr;
};

TEST_F(ShellTest, TheCountersLieAboveTheMenusThatWantThem)
{
    EXPECT_EQ(Stack(), "MAIN_MENU101 header102");
    player->Tap("SettingsButton");
    player->Wait(0.4);
    EXPECT_EQ(Stack(), "MAIN_MENU101 SETTINGS103 header102");
    player->Do("call Stage APARTMENT");
    player->Wait(0.4);
    // Menus are two apart, which leaves room for the header right above any of them: it stays at
    // 102 under the settings, rises to 106 over the apartment at 105 and falls back when that
    // closes.
    EXPECT_EQ(Stack(), "MAIN_MENU101 SETTINGS103 APARTMENT105 header106");
    player->Back();
    player->Wait(0.4);
    EXPECT_EQ(Stack(), "MAIN_MENU101 SETTINGS103 header102");
    player->Back();
    player->Wait(0.4);
    EXPECT_EQ(Stack(), "MAIN_MENU101 header102");
    player->Back();
    player->Wait(0.4);
    EXPECT_EQ(Stack(), "MAIN_MENU101 header102") << "the main menu stays";
    menus->HideMainMenu();
    player->Wait(0.8);
    EXPECT_EQ(Stack(), "MAIN_MENU101 header102") << "it comes back when the last menu closes";
    EXPECT_LT(menus->LoadingLevelBackground().Object().Get<Canvas>()->Order(), 101)
        << "between two buildings menus are seen over it";
}

TEST_F(ShellTest, ACounterWaitsForTheCoinsThatFlyToIt)
{
    // What the cache holds is taken off the counter: 1,234 less 100 shows 1,134, releasing 40
    // gives 1,174, and releasing the other 60 gives 1,234 again.
    auto& cache = Services().Get<IResourcesCacheService>();
    const Label& amount = *menus->Header().Object().FindBelow("MoneyCounter/Amount")->Get<Label>();
    // Lets a moment pass before reading, so that the counter can take over the change.
    const auto shown = [&] {
        player->Wait(0.02);
        return amount.Text();
    };
    EXPECT_EQ(shown(), "1,234 ");
    cache.AddCacheAmount("money", 100);
    EXPECT_EQ(shown(), "1,134 ");
    cache.ReleaseAmount("money", 40);
    cache.ReleaseAmount("gems", 7); // holds nothing
    EXPECT_EQ(shown(), "1,174 ");
    cache.ReleaseAmount("money", 60);
    EXPECT_EQ(shown(), "1,234 ");
    EXPECT_TRUE(menus->Header().GetTargetForParticle("gems"));
    // Nothing in the header counts stones, so there is no target to fly to.
    EXPECT_FALSE(menus->Header().GetTargetForParticle("stones"));
}

TEST_F(ShellTest, WhatIsHeldBackIsReleasedPieceByPiece)
{
    auto& held = Services().Get<IValueCacheSystem>();
    // Amounts under one name add up, 100 + 100 - 30 = 170, and releasing 200 more leaves a debt of
    // -30. A name that was never added stays at 0 when something is released.
    held.AddValue("stars", 100);
    held.AddValue("stars", 100);
    held.ReleaseValue("stars", 30);
    EXPECT_EQ(held.GetValue("stars"), 170);
    held.ReleaseValue("stars", 200);
    EXPECT_EQ(held.GetValue("stars"), -30) << "until more is added";
    held.ReleaseValue("moons", 5);
    EXPECT_EQ(held.GetValue("moons"), 0);
}

TEST_F(ShellTest, OnlyMoneyIsShortened)
{
    player->Do("call Stage Huge");
    player->Wait(0.02);
    const SceneObject& header = menus->Header().Object();
    EXPECT_EQ(header.FindBelow("MoneyCounter/Amount")->Get<Label>()->Text(), "888.88 AG");
    EXPECT_EQ(header.FindBelow("GemsCounter/Amount")->Get<Label>()->Text(), "123,456");
}

TEST_F(ShellTest, SettingsCountAtOnceAndAreRemembered)
{
    player->Tap("SettingsButton");
    player->Wait(0.4);
    player->Tap("MusicSwitch");
    player->Tap("NotificationsSwitch");
    EXPECT_TRUE(Services().Get<Music::IMusicService>().IsMuted());
    EXPECT_FALSE(Services().Get<Music::ISoundService>().IsMuted());
    const StoredSettings& stored = Services().Get<StoredSettings>();
    // The setting is stored the other way round: 1 stands for switched off, and switching on again
    // removes the key, as the end of this test checks.
    EXPECT_EQ(stored.GetInt("NOTIFICATIONS_DISABLED"), 1);

    const auto& motor = dynamic_cast<Haptics::NoHapticMotor&>(Services().Get<Haptics::IHapticMotor>());
    // Switching vibration off must be silent, while switching it on gives one pulse. The
    // difference is compared, so earlier pulses don't matter.
    for (const int pulses : {0, 1}) { // off, and on again
        const int before = motor.Count();
        player->Wait(0.3);
        player->Tap("VibrationSwitch");
        EXPECT_EQ(motor.Count() - before, pulses);
    }

    const Label& title = Find<Label>("TitleText");
    // A copy, since the label's own text changes with the language.
    const std::string english = title.Text();
    player->Tap("NextLanguageButton");
    EXPECT_NE(title.Text(), english) << "every visible text follows";
    player->Tap("PreviousLanguageButton");
    EXPECT_EQ(title.Text(), english) << "one press moves one language";

    player->Tap("BackButton");
    player->Wait(0.4);
    player->Tap("SettingsButton");
    player->Wait(0.4);
    // The menu was closed and opened again, so the switch has to show the setting that was kept.
    EXPECT_FALSE(Find<ToggleButton>("MusicSwitch").IsOn());
    player->Tap("NotificationsSwitch");
    EXPECT_FALSE(stored.Has("NOTIFICATIONS_DISABLED"));
}

TEST_F(ShellTest, TheSettingsSignInWithTheDevicesOwnGameService)
{
    const auto& platform = Services().Get<Server::IAuthenticationSystem>();
    player->Tap("SettingsButton");
    player->Wait(0.4);
    // The same switch signs in on the first tap and out on the second. In both cases the stack has
    // to be back to the settings alone after a second, with no waiting menu over them.
    for (const bool isSignedIn : {true, false}) {
        player->Tap("GameCenterSwitch");
        player->Wait(1);
        EXPECT_EQ(platform.IsAuthenticated(), isSignedIn);
        EXPECT_EQ(Stack(), "MAIN_MENU101 SETTINGS103 header102") << "nobody has to wait any longer";
    }
}

TEST_F(ShellTest, InfoEffectsOfOneThingComeOneAfterTheOther)
{
    auto& effects = Services().Get<InfoFXUseCases>();
    const auto shown = [&] {
        std::string text;
        for (const InfoFxWidget* effect :
             engine->GetScenes().Find("GameplayPools")->GetAllBelow<InfoFxWidget>()) {
            text += effect->Model().label + " ";
        }
        return text;
    };
    // The first argument names the thing an effect belongs to. The three of "worker" queue up,
    // while the one of "generator" appears next to the first: "2 X2" after 0.5 seconds, "3" after
    // 1.8, "4" after 3.1 and nothing after 4.5.
    for (const char* level : {"2", "3", "4"}) {
        effects.ShowInfoFx("worker", "icon_star", level, {}, false);
    }
    effects.ShowInfoFx("generator", "", "X2", {}, true);
    player->Wait(0.5);
    EXPECT_EQ(shown(), "2 X2 ");
    player->Wait(1.3);
    EXPECT_EQ(shown(), "3 ");
    player->Wait(1.3);
    EXPECT_EQ(shown(), "4 ");
    player->Wait(1.4);
    EXPECT_EQ(shown(), "");
}

TEST_F(ShellTest, OpeningMenusAgainAndAgainLeavesNothingBehind)
{
    // Complete ends each animation at once, so even 200 rounds take hardly any game time. The main
    // menu is left out by the condition of the inner loop.
    const auto openAll = [this](int times) {
        for (MenuController* menu : menus->Object().GetAllBelow<MenuController>(Include::Inactive)) {
            for (int i = 0; i < times && menu != menus->MainMenu(); ++i) {
                menus->ShowMenu(*menu).Complete();
                menus->HideMenu(*menu).Complete();
            }
        }
        player->Wait(0.5); // tutorials are tried a moment after the last menu has closed
    };
    // This round comes before counting, so that what menus create once and keep is not taken for a
    // leak.
    openAll(1); // lists keep what they once needed
    const Tweens& tweens = Services().Get<Tweens>();
    const std::size_t before = CountObjects();
    const std::size_t tweensBefore = tweens.Count();
    openAll(200);
    EXPECT_EQ(CountObjects(), before);
    EXPECT_EQ(tweens.Count(), tweensBefore);
    // Had each opening added another listener, one tap would switch many times, and an even number
    // would leave the sound as it was. So the tap must flip it: if it was on, it is now muted.
    menus->ShowMenu("SETTINGS");
    player->Wait(0.4);
    const bool wasOn = Find<ToggleButton>("SoundsSwitch").IsOn();
    player->Tap("SoundsSwitch");
    EXPECT_EQ(Services().Get<Music::ISoundService>().IsMuted(), wasOn) << "one click counts once";
}

} // namespace
} // namespace Velmora::UI
