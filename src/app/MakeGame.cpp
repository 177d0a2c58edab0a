#include <fmt/format.h>

#include <functional>
#include <mutex>
#include <random>
#include <stdexcept>

#include "app/Game.h"
#include "app/GameInstaller.h"
#include "backend/GameServer.h"
#include "engine/Engine.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Types.h"
#include "kernel/scenes/KernelSettings.h"
#include "kernel/settings/ProjectWideSettings.h"
#include "kernel/tasks/Task.h"
#include "monetization/store/StoreReceipt.h"
#include "server/settings/CoreServerSettings.h"

namespace Velmora {
namespace {

/// The one that boots.
constexpr const char* firstScene = "Boot";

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
    GameWithServer(const CommandLine& line, const Program& program)
        : address{line.server}, engine(MakeEngine(line, program)), clock(engine->GetClock())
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
    /// None where another server was named.
    std::function<void()> startServer;
};

/// What kept the server from its start may be over when the player tries again: he has made room on the disk.
class TaskStartServer : public Task {
public:
    void Inject(Container& container) override { container.Fill(_game, _settings); }

private:
    void DoStart() override
    {
        if (!_game->server && _game->startServer) {
            _game->startServer();
            _settings->SetAddress(_game->address);
        }
        Complete();
    }

    GameWithServer* _game = nullptr;
    Server::CoreServerSettings* _settings = nullptr;
};

/// Earlier folders win.
std::vector<std::filesystem::path> ContentFolders(const Program& program)
{
    std::vector<std::filesystem::path> folders;
    if (!program.content.empty()) {
        folders.push_back(program.content);
    }
    folders.emplace_back(VELMORA_CONTENT);
    return folders;
}

void StartServer(const CommandLine& line, const Program& program, GameWithServer& game)
{
    Backend::GameServerSettings settings;
    settings.folder = line.data;
    for (const std::filesystem::path& folder : ContentFolders(program)) {
        settings.content.push_back(folder / "server");
    }
    settings.gameData = VELMORA_ASSETS "/data_bundles";
    settings.hasPlayer = std::filesystem::exists(line.data / "Save");
    settings.keys = Server::ServerKeys::Read(game.engine->GetContainer().Get<Secrets>());
    settings.storeKey = Store::KeyOfStore(game.engine->GetContainer().Get<Secrets>());
    settings.now = [&clock = game.clock] { return clock.Now(); };
    game.server = std::make_unique<Backend::GameServer>(std::move(settings));
    game.address.base = game.server->Address();
}

/// A scene that the kernel enters needs what the boot brings, such as the player's account: the boot leads to
/// it in place of the building. Other scenes begin by themselves.
void OpenFirstScene(Engine& engine, const std::string& name, const Program& program)
{
    Assets& assets = engine.GetAssets();
    if (!assets.Exists("scenes/" + name)) {
        throw std::invalid_argument(
            fmt::format("there is no scene {}{}", name,
                        program.isDebugBuild ? "" : "; those of developers need --debug"));
    }
    const auto settings = assets.Load<KernelSettings>(GetRuntimeAssetPath<KernelSettings>());
    const SceneModel* scene = settings && name != firstScene ? settings->GetSceneByName(name) : nullptr;
    const bool isEntered = scene && !scene->sceneControllerName.empty();
    if (isEntered) {
        settings->gameSceneId = scene->id;
    }
    engine.GetScenes().Load(isEntered ? firstScene : name, LoadMode::Replace);
}

} // namespace

std::unique_ptr<Engine> MakeEngine(const CommandLine& line, const Program& program)
{
    EngineSettings settings;
    settings.clock = line.isHeadless ? Clock::Mode::Stepped : Clock::Mode::Real;
    settings.screen = {.size = line.size,
                       .isHeadless = line.isHeadless,
                       .title = "Velmora",
                       .icon = VELMORA_ASSETS "/sprites/icon_houses.png"};
    settings.contentFolders = ContentFolders(program);
    settings.contentFolders.emplace_back(VELMORA_ASSETS);
    settings.dataFolder = line.data;
    settings.seed = line.seed.value_or(std::random_device()());
    // A run without a window looks the same on every machine.
    settings.culture = line.isHeadless ? "en-US" : "";
    settings.isDebugBuild = program.isDebugBuild;
    auto engine = std::make_unique<Engine>(settings);
    engine->GetScreen().SetSafeArea(line.safeArea);
    AddGameTypes(engine->GetTypes());
    engine->GetTypes().Add<TaskStartServer>();
    program.addTypes(engine->GetTypes());
    return engine;
}

std::shared_ptr<Engine> MakeGame(const CommandLine& line, const Program& program)
{
    const auto game = std::make_shared<GameWithServer>(line, program);
    if (line.server.empty()) {
        game->startServer = [line, program, &started = *game] {
            try {
                StartServer(line, program, started);
            } catch (const std::exception& exception) { // the player reads why there is no way in
                Log::Exception("The start of the game's own server", exception);
                started.address.base = "http://127.0.0.1:0/"; // nobody's, lest somebody else answers
            }
        };
        game->startServer();
    }
    game->engine->GetContainer().Instance(*game);
    game->engine->GetContainer().Instance(game->address);
    OpenFirstScene(*game->engine, line.scene, program);
    return {game, game->engine.get()};
}

} // namespace Velmora
