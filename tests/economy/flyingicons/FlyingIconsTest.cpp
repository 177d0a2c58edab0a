/*
 * Checks the icons that fly to the purse when something is earned. The balance itself changes at
 * once, while a cache holds the part still in the air, so that the number shown can grow as the
 * icons land. The tests follow this from three sides: the callbacks and shares of a flight, its
 * place on the screen, and the use case that grants an amount and starts the flight.
 */
#include "economy/currencies/CurrenciesParticleAnimationUseCases.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/flyingicons/ParticleAnimationsPorts.h"
#include "engine/particles/ParticleAttractor.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Label.h"
#include "support/GameTest.h"
#include "ui/shell/ShellPorts.h"

namespace Velmora::ParticleAnimations {
namespace {

class FlyingIconsTest : public GameTest {
protected:
    FlyingIconsTest() { Start(); }
    SceneObject& Find(const char* name) { return *engine->GetScenes().Find(name); }
    // What is still on its way and not yet counted in the number shown.
    double Held(const char* currency) { return Get<UI::IResourcesCacheService>().GetCachedAmount(currency); }
};

TEST_F(FlyingIconsTest, EachIconBringsItsShareAndWhoeverAskedHearsOfIt)
{
    struct Case {
        const char* currency;
        int forced;
        bool isHeldAlready;
        bool flies;
        int icons;
    };
    // Ten units give ten icons unless a number is forced, and a forced 40 is cut to 25. There is
    // no flight for stones, so nothing starts and the end is reported immediately.
    for (const Case& c : {Case{"money", 0, false, true, 10}, Case{"money", 3, false, true, 3},
                          Case{"money", 40, false, true, 25}, Case{"gems", 3, true, true, 3},
                          Case{"stones", 3, true, false, 0}}) {
        SCOPED_TRACE(c.currency + std::to_string(c.forced));
        int started = 0, landed = 0, finished = 0;
        double sum = 0;
        if (c.isHeldAlready) {
            // Here the caller has put the amount into the cache beforehand. The flight must not
            // add it again, so 10 are held and not 20.
            Get<UI::IResourcesCacheService>().AddCacheAmount(c.currency, 10);
        }
        Get<IParticleAnimationsSystem>().ShowCurrencyReward(
            {.Id = c.currency,
             .Amount = 10,
             .IsAppearanceDelayed = c.isHeldAlready,
             .ForcedFragmentCount = c.forced,
             .OnAnimationStarted = Callback<void()>([&] { ++started; }),
             .OnAnimationFragmentsReachesTarget = Callback<void(double)>([&](double share) {
                 ++landed;
                 sum += share;
             }),
             .OnAnimationFinished = Callback<void()>([&] { ++finished; })});
        EXPECT_EQ(started, c.flies);
        EXPECT_EQ(finished, !c.flies);
        // Without a flight the held amount has to be released at once, or the number shown would
        // stay too low.
        EXPECT_EQ(Held(c.currency), c.flies ? 10 : 0);
        player->Wait(2);
        EXPECT_EQ(landed, c.icons);
        // Three icons carry a third of 10 each, so the sum is compared with room for rounding.
        EXPECT_DOUBLE_EQ(sum, c.flies ? 10 : 0);
        EXPECT_EQ(finished, 1);
        EXPECT_EQ(Held(c.currency), 0);
    }
}

TEST_F(FlyingIconsTest, TheyFlyBetweenAnyTwoPlacesAndTheNumberStaysWithItsSource)
{
    SceneObject& source = Find("Cell_1_1");
    Get<IParticleAnimationsSystem>().ShowCurrencyReward({.Id = "money",
                                                         .Amount = 1250000,
                                                         .Source = &source,
                                                         .Target = &Find("Cell_3_4"),
                                                         .ShowsAmount = true,
                                                         .ShouldFollowSource = true});
    player->Wait(0.1);
    // The flight belongs to the user interface and the cells to the world, so their positions can
    // be compared only after this conversion.
    const auto onScreen = [&](const SceneObject& object) {
        return Get<UI::IWorldToUIService>().ConvertToScreenSpaceUiPosition(object.Position());
    };
    const SceneObject& flight = Find("FlyingMoney");
    EXPECT_EQ(flight.FindBelow("Amount")->Get<Label>()->Text(), "+1.25 M");
    EXPECT_NEAR(flight.FindBelow("Purse")->Position().x, onScreen(Find("Cell_3_4")).x, 1);
    // Moved in mid-flight: the flight has to follow its source in the next frames.
    source.SetPosition(source.Position() + Vec3{1, 0, 0});
    player->Wait(0.1);
    EXPECT_NEAR(flight.Position().x, onScreen(source).x, 1);
    player->Wait(2);
    // The number is switched off once the flight is over.
    EXPECT_FALSE(flight.FindBelow("Amount")->IsActive());
}

TEST_F(FlyingIconsTest, AnAmountIsGrantedAtOnceAndCountedAsItArrives)
{
    auto& currencies = Get<Currencies::CurrenciesParticleAnimationUseCases>();
    std::string answers;
    const auto add = [&](const char* currency, bool withCache) {
        currencies.AddCurrency(currency, 20, {}, {.withCache = withCache},
                               Callback<void()>([&] { answers += "granted "; }),
                               Callback<void()>([&] { answers += "refused "; }));
    };
    // With true, the amount still in the air is left out.
    const double before = currencies.GetCurrencyAmount("blueprints", true);
    add("blueprints", true);
    add("blueprints", false);
    add("stones", true);
    EXPECT_EQ(answers, "granted granted refused ");
    // Both grants are in the balance, 20 + 20 = 40, but the one with a cache is still flying, so
    // only 20 are shown until it lands.
    EXPECT_EQ(currencies.GetCurrencyAmount("blueprints", false), before + 40);
    EXPECT_EQ(currencies.GetCurrencyAmount("blueprints", true), before + 20);
    player->Wait(2);
    EXPECT_EQ(currencies.GetCurrencyAmount("blueprints", true), before + 40);
}

} // namespace
} // namespace Velmora::ParticleAnimations
