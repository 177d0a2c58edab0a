/*
 * Checks the rules of earning on a bare GeneratorController, without a scene or a running game.
 * The fixture gives the controllers a common static model, a view that notes the moments it is
 * told to celebrate, and one object that plays all three neighbouring services and adds up what is
 * paid. Time passes only through Tick, so each test chooses the length of its steps.
 */
#include <gtest/gtest.h>

#include "economy/generators/GeneratorController.h"
#include "economy/generators/GeneratorsUseCases.h"

namespace Velmora::Generators {
namespace {

// There is no scene behind it: GetSceneObject throws and the transforms are null, so the
// controller has to do its work without them.
struct View : IGeneratorView, Tracked {
    SceneObject& GetSceneObject() const override { throw std::logic_error("there is no scene"); }
    SceneObject* GenerationUITransform() const override { return nullptr; }
    SceneObject* InfoUITransform() const override { return nullptr; }
    SceneObject* CameraPosition() const override { return nullptr; }
    SceneObject* TenantsUITransform() const override { return nullptr; }
    SceneObject* InfoFxUITransform() const override { return nullptr; }
    void Initialize(const std::string&) override {}
    void Reverse() override {}
    void SetState(GeneratorState) override {}
    void Celebrate(GeneratorMoment moment) override { moments.push_back(moment); }
    std::vector<GeneratorMoment> moments;
};

/// Doubles what is earned, and counts it.
struct Neighbours : IGeneratorsDataService, IGeneratorsEventsEmitter, IGeneratorsGenerationService {
    float GetProfitsBonusMultiplier(const IGeneratorController&) const override { return 2; }
    float GetGenerationDurationWithBonuses(const std::string&, float duration) const override
    {
        return duration;
    }
    void OnGeneratorCreated(IGeneratorController&) override {}
    void OnGeneratorUnlocked(IGeneratorController&) override {}
    void OnGeneratorLevelUp(IGeneratorController&, int) override {}
    void OnGeneratorAutomated(IGeneratorController&) override {}
    void OnResourceGenerated(IGeneratorController&, double) override {}
    void OnResourceStored(IGeneratorController&, double) override { ++stored; }
    bool GenerationPaused() const override { return false; }
    void Generate(IGeneratorController&, double amount, bool) override
    {
        // Payments are counted apart from their sum, which shows whether many cycles were paid in
        // one call.
        ++payments;
        earned += amount;
    }
    int payments = 0, stored = 0;
    double earned = 0;
};

class GeneratorsTest : public ::testing::Test {
protected:
    GeneratorsTest()
    {
        // At level 1 a cycle of 4 seconds yields 4, and the neighbours double it to 8.
        staticModel.Amount = staticModel.Duration = 4;
        staticModel.MaxLevel = 100;
        staticModel.MultiplierSteps = {10, 25, 50};
        staticModel.MultiplierPerStep = {2, 3, 2};
    }
    GeneratorController Make(int level, bool isAutomated)
    {
        // The model points at staticModel and the services at neighbours, so a generator must not
        // outlive the fixture.
        return {GeneratorModel{"shed", &staticModel, {}, level, 0, 0, isAutomated}, services, view};
    }
    GeneratorStaticModel staticModel;
    Neighbours neighbours;
    GeneratorNeighbours services{&neighbours, &neighbours, &neighbours};
    View view;
};

TEST_F(GeneratorsTest, EveryStepThatIsReachedMultipliesTheIncome)
{
    struct Case {
        int level;
        std::vector<int> steps;
        std::vector<float> multipliers;
        double amount;
    };
    // The base is 4 per level: level 60 gives 240 * 2 * 3 * 2 = 2880. A reached step without a
    // multiplier of its own uses the last one, so level 30 gives 120 * 2 * 2 = 480. A step at
    // level 0 does not count, and an empty list of multipliers changes nothing.
    for (const Case& c : {Case{9, {10, 25, 50}, {2, 3, 2}, 36}, Case{10, {10, 25, 50}, {2, 3, 2}, 80},
                          Case{25, {10, 25, 50}, {2, 3, 2}, 600}, Case{60, {10, 25, 50}, {2, 3, 2}, 2880},
                          Case{30, {10, 25}, {2}, 480}, Case{10, {0, 10}, {2}, 80}, Case{10, {10}, {}, 40},
                          Case{0, {10}, {2}, 0}}) {
        staticModel.MultiplierSteps = c.steps;
        staticModel.MultiplierPerStep = c.multipliers;
        EXPECT_EQ(Make(c.level, true).Model().AmountToGenerate(), c.amount) << c.level;
    }
}

TEST_F(GeneratorsTest, ItRisesUpToItsHighestLevel)
{
    // The highest level itself can be reached: 99 + 1 = 100 is allowed, 99 + 2 = 101 is not.
    for (const auto& [level, levels, canLevelUp] :
         {std::tuple(99, 1, true), {99, 2, false}, {100, 1, false}, {90, 10, true}}) {
        EXPECT_EQ(Make(level, true).Model().CanLevelUp(levels), canLevelUp) << level << " + " << levels;
    }
}

TEST_F(GeneratorsTest, TheSameTimeEarnsTheSameInStepsOfAnyLength)
{
    for (const float step : {0.5f, 3.5f, 4.0f, 400.0f, 86'400.0f}) {
        // Sets the sums back to zero in place, so the pointers in services stay valid.
        neighbours = {};
        GeneratorController generator = Make(1, true);
        for (float time = 0; time < 86'400; time += step) {
            generator.Tick(step);
        }
        // A day has 86'400 / 4 = 21'600 cycles of 8. The tolerance of 16 is two cycles, for steps
        // that do not divide the day evenly and for rounding.
        EXPECT_NEAR(neighbours.earned, 86'400 / 4 * 8, 16) << step;
        EXPECT_LE(neighbours.payments, 86'400 / step + 1) << "all cycles of a step are paid at once";
    }
}

TEST_F(GeneratorsTest, AManualOneEarnsOneCycleAndWaits)
{
    GeneratorController generator = Make(1, false);
    generator.Tick(86'400);
    // The store is already full, so a second day adds nothing.
    generator.Tick(86'400);
    EXPECT_EQ(neighbours.stored, 1);
    EXPECT_EQ(generator.Model().AmountStored, 8);
    EXPECT_EQ(neighbours.earned, 0);
    generator.ClaimGeneration();
    // The first claim empties the store, and the second finds nothing to pay.
    generator.ClaimGeneration();
    EXPECT_EQ(neighbours.earned, 8);
    // Just short of a cycle of 4 seconds: the surplus of the two days must not count towards the
    // next one.
    generator.Tick(3.9f);
    EXPECT_EQ(generator.Model().AmountStored, 0);
}

TEST_F(GeneratorsTest, WhatHappensIsShownButNotWhatWasLoaded)
{
    using enum GeneratorMoment;
    GeneratorController generator = Make(0, false);
    generator.Load(3, 8, 0, false);
    EXPECT_TRUE(view.moments.empty());
    // Back to level 0, so that the next level up is an opening.
    generator.Load(0, 0, 0, false);
    generator.LevelUp(1);
    // Two levels at once are one moment, not two.
    generator.LevelUp(2);
    generator.Tick(5);
    generator.ClaimGeneration();
    generator.Automate();
    // Once automated it earns all day, yet adds no further Paid.
    generator.Tick(86'400);
    EXPECT_EQ(view.moments, (std::vector{Opened, LeveledUp, Paid}));
}

TEST_F(GeneratorsTest, ProgressRunsFromStepToStep)
{
    struct Case {
        int level, stepSize, levelsDone, levelsLeft;
    };
    staticModel.MaxLevel = 48;
    // Progress counts from the last step reached: level 24 lies 14 past step 10 and 1 before step
    // 25. The highest level cuts the way short, so level 40 has 48 - 40 = 8 left and not 10.
    // Beyond it, level 70 shows a full step with nothing left.
    for (const Case& c : {Case{1, 10, 1, 9}, Case{10, 15, 0, 15}, Case{24, 15, 14, 1}, Case{40, 25, 15, 8},
                          Case{70, 25, 25, 0}}) {
        const GeneratorController generator = Make(c.level, true);
        const StepProgress progress = GetCurrentMultiplierStepProgress(generator.Model());
        EXPECT_EQ(GetLevelsUntilNextStep(generator.Model()), c.levelsLeft) << c.level;
        EXPECT_EQ(progress.stepSize, c.stepSize) << c.level;
        EXPECT_EQ(progress.levelsDone, c.levelsDone) << c.level;
    }
    // Without steps the size is 1 and not 0, so dividing by it stays possible.
    staticModel.MultiplierSteps = {};
    EXPECT_EQ(GetCurrentMultiplierStepProgress(Make(7, true).Model()).stepSize, 1);
}

} // namespace
} // namespace Velmora::Generators
