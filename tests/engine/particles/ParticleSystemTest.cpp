/*
 * Plays particle systems in small scenes and counts the living particles as time passes. Scenes
 * are opened from JSON put together by Make, and Seconds, Frames or a direct Animate moves time
 * on. The later tests cover nested systems, very long frames, the move between world and menu, and
 * particles drawn to a target that must be reported exactly once.
 */
#include "engine/particles/ParticleAttractor.h"
#include "engine/particles/ParticleGraphic.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/Canvas.h"
#include "support/EngineTest.h"

namespace Velmora {
namespace {

class ParticleSystemTest : public EngineTest {
protected:
    // Registers the types that the scene texts name.
    ParticleSystemTest() { AddTypes<Canvas, ParticleAttractor, ParticleSystem>(); }

    // Fields go inside the system's own braces. The rest follows after them in the object, so it
    // has to begin with a comma.
    ParticleSystem& Make(const std::string& fields, const std::string& rest = {})
    {
        return *Open(R"({ "name": "Dust", "ParticleSystem": {)" + fields + "}" + rest + "}")
                    .Root(0)
                    .Get<ParticleSystem>();
    }
};

TEST_F(ParticleSystemTest, ParticlesComeInBurstsAndBySecondsAndGo)
{
    // With rate 20, half a second gives 10, and a life of 0.25 seconds leaves only 5 alive at a
    // time. In the last case bursts of 2 come every 0.4 seconds and live 0.8, so two bursts
    // overlap and 4 are there.
    const struct {
        const char* fields;
        std::size_t atOnce, afterHalfASecond, afterTwoSeconds;
        bool playsOn;
    } cases[] = {
        {R"("life": 1, "bursts": [{ "count": 7 }])", 7, 7, 0, false},
        {R"("life": 1, "bursts": [{ "count": 7 }, { "at": 0.25, "count": 3 }])", 7, 10, 0, false},
        {R"("life": 10, "rate": 20)", 0, 10, 20, true},
        {R"("life": 0.25, "rate": 20, "loop": true)", 0, 5, 5, true},
        {R"("life": 0.8, "duration": 0.4, "loop": true, "bursts": [{ "count": 2 }])", 2, 4, 4, true},
    };
    for (const auto& test : cases) {
        ParticleSystem& system = Make(test.fields);
        EXPECT_FALSE(system.IsPlaying());
        system.Play();
        EXPECT_EQ(system.ParticleCount(), test.atOnce) << test.fields;
        // A little over half a second, so that a particle due at 0.5 is surely out.
        Seconds(0.51);
        EXPECT_EQ(system.ParticleCount(), test.afterHalfASecond) << test.fields;
        EXPECT_TRUE(system.IsPlaying());
        Seconds(1.5);
        EXPECT_EQ(system.ParticleCount(), test.afterTwoSeconds) << test.fields;
        EXPECT_EQ(system.IsPlaying(), test.playsOn) << test.fields;
    }
}

TEST_F(ParticleSystemTest, PlayAndStopReachTheSystemsBelow)
{
    ParticleSystem& system =
        Make(R"("life": 1, "rate": 60)",
             R"(, "children": [{ "name": "Sparks", "ParticleSystem": { "life": 1, "rate": 60 } }])");
    const auto& sparks = *system.Object().Child(0).Get<ParticleSystem>();
    system.Play();
    Seconds(0.2);
    EXPECT_GT(sparks.ParticleCount(), 0u);
    system.Stop();
    EXPECT_FALSE(system.IsPlaying() || sparks.IsPlaying());
    // A plain Stop ends the emission but lets the living particles finish; only Vanish takes them
    // away.
    EXPECT_GT(sparks.ParticleCount(), 0u);
    system.Stop(Leftovers::Vanish);
    EXPECT_EQ(system.ParticleCount() + sparks.ParticleCount(), 0u);
}

TEST_F(ParticleSystemTest, AFrameOfAnHourEmitsNoMoreThanIsSeenAtATime)
{
    ParticleSystem& system = Make(R"("life": 1, "rate": 50, "loop": true)");
    system.Play();
    // At rate 50 this one frame would emit 180000 particles, but with a life of one second no more
    // than 50 can be alive together.
    system.Animate(3600);
    EXPECT_LE(system.ParticleCount(), 50u);
}

TEST_F(ParticleSystemTest, AnEffectWorksWhereItIsPutWorldOrMenu)
{
    ParticleSystem& system = Make(R"("life": 1, "bursts": [{}], "speed": 0)");
    system.Play();
    EXPECT_FALSE(system.WorldBounds().IsEmpty());
    // Outside a canvas the system has world bounds and needs no graphic; below one it is the other
    // way round.
    EXPECT_EQ(system.Object().Get<ParticleGraphic>(), nullptr);
    system.Stop(Leftovers::Vanish);
    // The same object moves under a canvas, so the system has to choose again when it is played
    // the next time.
    system.Object().SetParent(&Open(R"({ "Canvas": {} })").Root(0));
    system.Play();
    Frames(2);
    EXPECT_TRUE(system.WorldBounds().IsEmpty());
    EXPECT_NE(system.Object().Get<ParticleGraphic>(), nullptr);
}

/// Counts what arrives.
struct Purse : Tracked {
    void Take() { ++coins; }
    int coins = 0;
};

TEST_F(ParticleSystemTest, EveryAttractedParticleIsReportedOnceWhateverHappens)
{
    using Act = std::function<void(ParticleSystem&)>;
    // Each act interferes with the flight in its own way. The coins are due even when the
    // particles are cleared or the system is switched off; only disabling the attractor calls them
    // off.
    const struct {
        const char* what;
        Act act;
        int coins;
    } cases[] = {
        {"nothing", [](ParticleSystem&) {}, 25},
        {"switched off", [](ParticleSystem& system) { system.Object().SetActive(false); }, 25},
        {"off and on again",
         [this](ParticleSystem& system) {
             system.Object().SetActive(false);
             // Lets some frames pass while the object is off, so that it is not merely switched
             // twice within one frame.
             Frames(3);
             system.Object().SetActive(true);
         },
         25},
        {"stopped", [](ParticleSystem& system) { system.Stop(); }, 25},
        {"cleared", [](ParticleSystem& system) { system.Stop(Leftovers::Vanish); }, 25},
        {"a long frame", [](ParticleSystem& system) { system.Animate(3600); }, 25},
        {"the target moves",
         [](ParticleSystem& system) {
             system.Object().Child(0).SetPosition({100, 0, 9});
         },
         25},
        {"called off",
         [](ParticleSystem& system) { system.Object().Child(0).Get<ParticleAttractor>()->SetEnabled(false); },
         0},
    };
    for (const auto& test : cases) {
        // Acts once right after Play and once in mid-flight.
        for (const bool waits : {false, true}) {
            ParticleSystem& system = Make(
                R"("life": [0.5, 0.8], "bursts": [{}])",
                R"(, "children": [{ "name": "Purse", "position": [3, 0, 3], "ParticleAttractor": {} }])");
            Purse purse;
            system.Object().Child(0).Get<ParticleAttractor>()->onArrival.Add({&purse, &Purse::Take});
            // The text leaves the burst's count open; it has to be set before Play sets the burst
            // off.
            system.SetBurstCount(25);
            system.Play();
            // 0.3 seconds is less than the shortest life of 0.5, so no particle has run out yet.
            Seconds(waits ? 0.3 : 0);
            test.act(system);
            // Longer than the longest life of 0.8, so every particle has had time to arrive, and a
            // second report would show as too many coins.
            Seconds(1);
            EXPECT_EQ(purse.coins, test.coins) << test.what;
        }
    }
}

} // namespace
} // namespace Velmora
