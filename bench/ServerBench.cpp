#include <benchmark/benchmark.h>

#include "backend/GameServer.h"
#include "engine/Crypto.h"
#include "engine/Log.h"
#include "engine/Web.h"
#include "server/settings/ServerKeys.h"

namespace Velmora {
namespace {

Backend::GameServerSettings Settings()
{
    Backend::GameServerSettings settings;
    settings.content = VELMORA_CONTENT "/server";
    settings.gameData = VELMORA_ASSETS "/data_bundles";
    settings.now = [] { return 1'700'000'000; };
    return settings;
}

void StartServer(benchmark::State& state)
{
    for (auto _ : state) {
        const Backend::GameServer server(Settings());
        benchmark::DoNotOptimize(server.Port());
    }
}
BENCHMARK(StartServer)->Unit(benchmark::kMillisecond);

/// From the game's request to its answer, over the loopback.
void SmallCall(benchmark::State& state)
{
    const Backend::GameServer server(Settings());
    Web web;
    const std::string json = R"({"voice":"hello"})";
    for (auto _ : state) {
        bool isAnswered = false;
        web.Post(server.Address() + "index.php/echo", {{"data", json}, {"data2", Md5Hex(json)}},
                 Web::Answered([&](const WebAnswer& answer) { isAnswered = answer.IsGood(); }));
        web.WaitForAnswers();
        web.Deliver();
        if (!isAnswered) {
            state.SkipWithError("no answer");
        }
    }
}
BENCHMARK(SmallCall)->Unit(benchmark::kMillisecond)->UseRealTime();

} // namespace
} // namespace Velmora
