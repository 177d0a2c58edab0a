/*
 * Measures reading and writing the game's data as JSON, finding a row in a table, and formatting
 * amounts. Inputs are built before the loops, so that only the conversion or the search is timed.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "Allocations.h"
#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Culture.h"
#include "engine/files/Json.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Types.h"
#include "kernel/texts/AmountTexts.h"

namespace Velmora {
namespace {

// Gives the tables the outer key "gameData", under which the shipped text holds them.
struct Document {
    GameData::OstGameStaticModel gameData;

    void Describe(Fields& fields) { fields("gameData", gameData); }
};

/// Budget: 20 ms, for the document that the game ships.
void ShippedTables(benchmark::State& state)
{
    Types types;
    Assets assets(types, {VELMORA_ASSETS});
    const std::string text = assets.LoadAll<TextAsset>("data_bundles").front()->text;
    const JsonReport report = [](const std::string&) {};
    for (auto _ : state) {
        // A new document each time, so that reading always fills empty tables. Making and
        // destroying it is timed, too.
        Document document;
        ReadJson(text, document, report);
    }
}
BENCHMARK(ShippedTables)->Unit(benchmark::kMillisecond);

/// No allocation.
void FindRow(benchmark::State& state)
{
    GameData::OstGameStaticModel gameData;
    // At 31 characters it exceeds the inline buffer of the usual string implementations, so a copy
    // made during the search would show up as an allocation.
    const std::string id = "a row with an id of some length";
    gameData.generators.Make(id);
    Measure(state, [&] { benchmark::DoNotOptimize(gameData.generators.Find(id)); });
}
BENCHMARK(FindRow);

/// Budget: 2 ms, for a reply of the server with 500 records.
void MergeReply(benchmark::State& state)
{
    std::string text;
    for (int i = 0; i < 500; ++i) {
        // The first record brings the opening of the document, the others a comma. Levels go from
        // 0 to 8.
        text += fmt::format(R"({}"B{}":{{"id":"B{}","templateId":"HOUSE","level":{},"storedResources":5}})",
                            i ? "," : R"({"buildings":{)", i, i, i % 9);
    }
    text += "}}";
    GameData::GameDynamicModel model;
    for (auto _ : state) {
        // The model outlives the iteration: the first one makes the 500 records, and later ones
        // meet records that exist.
        ReadJson(text, model);
    }
}
BENCHMARK(MergeReply)->Unit(benchmark::kMillisecond);

/// 500 records into a text of 100 kB, ten times the save of a full building. Budget: 2 ms.
void WriteRecords(benchmark::State& state)
{
    GameData::GameDynamicModel model;
    for (int i = 0; i < 500; ++i) {
        model.buildings.Make(fmt::format("B{}", i)).templateId = "APARTMENT_1";
    }
    for (auto _ : state) {
        benchmark::DoNotOptimize(WriteJson(model));
    }
}
BENCHMARK(WriteRecords)->Unit(benchmark::kMillisecond);

/// Budget: 0.2 ms.
void HundredAmounts(benchmark::State& state)
{
    const Cultures cultures("de-DE", "German");
    const UnitUtils units(cultures);
    for (auto _ : state) {
        double amount = 1.2345;
        // Tripling goes from 1.2345 up to about 2e47, so small and huge amounts are both covered.
        for (int i = 0; i < 100; ++i, amount *= 3) {
            benchmark::DoNotOptimize(units.ToUnitReadableValue(amount));
        }
    }
}
BENCHMARK(HundredAmounts)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Velmora
