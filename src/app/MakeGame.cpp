#include <random>

#include "app/Game.h"
#include "backend/GameServer.h"
#include "engine/Engine.h"
#include "server/settings/CoreServerSettings.h"

namespace Velmora {
namespace {

/// The engine and the server that it plays with, which goes last: until its end the game has things to tell.
struct GameWithServer {
    Server::ServerAddress address;
    std::unique_ptr<Backend::GameServer> server;
    std::unique_ptr<Engine> engine;
};

std::unique_ptr<Backend::GameServer> StartServer(const CommandLine& line, Engine& engine)
{
    Backend::GameServerSettings settings;
    settings.folder = line.data;
    settings.content = VELMORA_CONTENT "/server";
    settings.gameData = VELMORA_ASSETS "/data_bundles";
    settings.keys = Server::ServerKeys::Read(engine.GetContainer().Get<Secrets>());
    settings.now = [&clock = engine.GetClock()] { return clock.UtcSeconds(); };
    return std::make_unique<Backend::GameServer>(std::move(settings));
}

} // namespace

std::unique_ptr<Engine> MakeEngine(const CommandLine& line)
{
    EngineSettings settings;
    settings.clock = line.isHeadless ? Clock::Mode::Stepped : Clock::Mode::Real;
    settings.screen = {.size = line.size, .isHeadless = line.isHeadless, .title = "Velmora"};
    settings.contentFolders = {VELMORA_CONTENT, VELMORA_ASSETS};
    settings.dataFolder = line.data;
    settings.seed = line.seed.value_or(std::random_device()());
    // A run without a window looks the same on every machine.
    settings.culture = line.isHeadless ? "en-US" : "";
    auto engine = std::make_unique<Engine>(settings);
    engine->GetScreen().SetSafeArea(line.safeArea);
    AddGameTypes(engine->GetTypes());
    return engine;
}

std::shared_ptr<Engine> MakeGame(const CommandLine& line)
{
    const auto game = std::make_shared<GameWithServer>();
    game->engine = MakeEngine(line);
    game->address.base = line.server;
    if (line.server.empty()) {
        game->server = StartServer(line, *game->engine);
        game->address.base = game->server->Address();
    }
    game->engine->GetContainer().Instance(game->address);
    return {game, game->engine.get()};
}

} // namespace Velmora
