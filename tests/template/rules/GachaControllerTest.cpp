/*
 * Feeds small definitions to GachaController and checks what a launch gives. A definition is read
 * first. A launch then picks a chest by its weight and goes through its rows, which name a
 * category to draw from and the amount to give. The random numbers come from a generator with a
 * fixed seed, so a test draws the same in each run, but a draw also moves the generator on for
 * those that follow.
 */
#include <gtest/gtest.h>

#include "engine/base/Random.h"
#include "engine/files/Json.h"
#include "template/rules/GachaController.h"

namespace Velmora::Rules {
namespace {

class GachaControllerTest : public ::testing::Test {
protected:
    /// The amounts that a chest with these rows gives. Category "A" has one prize, "AB" has two.
    std::string Launch(const std::string& chest)
    {
        GachaController gacha(random);
        gacha.SetDefinition(R"({ "gachas": { "G": [)" + chest + R"(] }, "categories": {
            "A": [{ "type": "RESOURCES", "json": "a" }],
            "AB": [{ "type": "RESOURCES", "json": "%a,b" }], "EMPTY": [] } })");
        std::string text;
        const std::vector<PrizeResult> results = gacha.Launch("G").value();
        for (const PrizeResult& result : results) {
            text += result.json + std::to_string(result.value) + " ";
        }
        // This is an empty list and not a missing one. A controller that was given no definition
        // has no value at all.
        EXPECT_TRUE(gacha.Launch("G").value().empty()) << "the first launch has used it up";
        return text;
    }

    Random random{7};
};

// In the last case the rows can give 14 at most, so the forced total of 20 is out of reach and
// each ends at its upper limit, 5 and 9. Columns count from 1; 9 and -1 name no row and are passed
// over. The b rests on the seed and the draws before it, so a case put in above can change it.
TEST_F(GachaControllerTest, AChestGivesWhatItsRowsSay)
{
    struct Case {
        const char* chest;
        const char* given;
    };
    for (
        const Case& step : std::initializer_list<Case>{
            {R"({ "weight": 1, "prizes": [{ "category": "A", "qty": 3, "force_qty": "4" }] })", "a4 a4 a4 "},
            {R"({ "weight": 1, "prizes": [{ "category": "A", "qty": 3, "force_qty": "4", "probability": 0 }] })",
             ""},
            {R"({ "weight": 1, "prizes": [{ "category": "GONE", "qty": 1, "force_qty": "1" },
                                           { "category": "EMPTY", "qty": 1, "force_qty": "1" },
                                           { "category": "A", "qty": 1, "force_qty": "2" }] })",
             "a2 "},
            {R"({ "weight": 0, "prizes": [{ "category": "A", "qty": 1, "force_qty": "1" }] })", ""},
            {"", ""},
            {R"({ "weight": 1, "force_total": 20, "force_total_columns": [2, 1, 9, -1], "prizes": [
                   { "category": "A", "qty": 1, "force_qty": "1-5" }, { "category": "AB", "qty": 1, "force_qty": "9-9" }] })",
             "a5 b9 "}}) {
        EXPECT_EQ(Launch(step.chest), step.given) << step.chest;
    }
    EXPECT_FALSE(GachaController(random).Launch("G"));
}

// Two rows of 1 to 5 can add up to anything from 2 to 10. At the ends there is no choice, 1 and 1
// or 5 and 5. In between one row limits the other: for 7 neither may be below 2.
TEST_F(GachaControllerTest, ForcedRowsAddUpWithinTheirRanges)
{
    for (const int total : {2, 3, 7, 10}) {
        GachaController gacha(random);
        gacha.SetDefinition(fmt::format(
            R"({{ "gachas": {{ "G": [{{ "weight": 1, "force_total": {}, "force_total_columns": [1, 2],
                "prizes": [{{ "category": "A", "qty": 1, "force_qty": "1-5" }}, {{ "category": "B", "qty": 1, "force_qty": "1-5" }}] }}] }},
                "categories": {{ "A": [{{ "type": "X", "json": "a" }}], "B": [{{ "type": "X", "json": "b" }}] }} }})",
            total));
        const std::vector<PrizeResult> results = gacha.Launch("G").value();
        ASSERT_EQ(results.size(), 2u);
        EXPECT_EQ(results[0].value + results[1].value, total);
    }
}

TEST_F(GachaControllerTest, WhatIsTakenOutIsDrawnNoMore)
{
    GachaController gacha(random);
    gacha.SetDefinition(
        R"({ "gachas": { "G": [{ "weight": 1, "prizes": [{ "category": "A", "qty": 9, "force_qty": "1" }] }] },
             "categories": { "A": [{ "type": "X", "json": "gold" }, { "type": "X", "json": "wood" }] } })");
    // Has to follow SetDefinition(), since it works on the categories read there.
    gacha.RemoveJsonFromCategoriesPrizes("gold");
    // If gold still came half of the time, nine prizes of wood in a row would have a chance of 1
    // in 512.
    const std::vector<PrizeResult> results = gacha.Launch("G").value();
    EXPECT_EQ(results.size(), 9u);
    for (const PrizeResult& result : results) {
        EXPECT_EQ(result.json, "wood");
    }
}

// A weight counts against the sum of all: 1 of 10 makes 1000 in 10,000 draws. Such a count strays
// by about 30, so a tolerance of 100 leaves room for another seed and still notices a wrong
// weight.
TEST_F(GachaControllerTest, ChestsComeByTheirWeight)
{
    GachaController gacha(random);
    gacha.SetDefinition(
        R"({ "gachas": { "G": [{ "id": "often", "weight": 9 }, { "id": "rare", "weight": 1 }] } })");
    int rare = 0;
    for (int i = 0; i < 10'000; ++i) {
        // This picks a chest without using it up, unlike Launch(), so it can be asked again and
        // again.
        rare += gacha.GetRandomChest("G")->id == "rare";
    }
    EXPECT_NEAR(rare, 1000, 100);
}

} // namespace
} // namespace Velmora::Rules
