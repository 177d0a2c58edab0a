#include <mutex>
#include <random>

#include "app/Game.h"
#include "app/GameInstaller.h"
#include "backend/GameServer.h"
#include "engine/Engine.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "server/settings/CoreServerSettings.h"

namespace Velmora {
namespace {

/// The game's clock for the threads of the server, which outlives it and then knows the last time.
class LentClock {
public:
    explicit LentClock(const Clock& clock) : _clock(&clock) {}

    std::int32_t Now()
    {
        const std::scoped_lock guard(_lock);
        return _last = _clock ? _clock->UtcSeconds() : _last;
    }
    void TakeBack()
    {
        Now();
        const std::scoped_lock guard(_lock);
        _clock = nullptr;
    }

private:
    std::mutex _lock;
    const Clock* _clock;
    std::int32_t _last = 0;
};

/// The engine and the server that it plays with, which goes last: until its end the game has things to tell.
struct GameWithServer {
    explicit GameWithServer(const CommandLine& line)
        : address{line.server}, engine(MakeEngine(line)), clock(engine->GetClock())
    {}
    ~GameWithServer()
    {
        clock.TakeBack();
        engine.reset(); // or the server would wait for its client
    }
    GameWithServer(const GameWithServer&) = delete;

    Server::ServerAddress address;
    std::unique_ptr<Engine> engine;
    LentClock clock;
    std::unique_ptr<Backend::GameServer> server;
};

void StartServer(const CommandLine& line, GameWithServer& game)
{
    Backend::GameServerSettings settings;
    settings.folder = line.data;
    settings.content = VELMORA_CONTENT "/server";
    settings.gameData = VELMORA_ASSETS "/data_bundles";
    settings.hasPlayer = std::filesystem::exists(line.data / "Save");
    settings.keys = Server::ServerKeys::Read(game.engine->GetContainer().Get<Secrets>());
    settings.now = [&clock = game.clock] { return clock.Now(); };
    game.server = std::make_unique<Backend::GameServer>(std::move(settings));
    game.address.base = game.server->Address();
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
    const auto game = std::make_shared<GameWithServer>(line);
    if (line.server.empty()) {
        try {
            StartServer(line, *game);
        } catch (const std::exception& exception) { // the player reads why there is no way in
            Log::Exception("The start of the game's own server", exception);
            game->address.base = "http://127.0.0.1:0/"; // nobody's, lest somebody else answers
        }
    }
    game->engine->GetContainer().Instance(game->address);
    return {game, game->engine.get()};
}

} // namespace Velmora
