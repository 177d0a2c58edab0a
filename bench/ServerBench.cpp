/*
 * Times the game's server and the client's side of its calls within one process. Client writes a
 * small scene, makes an engine and a GameServer on the same temporary folder, joins them by the
 * server's address and registers a user before a benchmark goes on. StartServer, SmallCall and
 * ReadLoginReply build on that pair, while FrameWithCall turns the client to a socket that gives
 * no answer. AmongPlayers does without Client and puts its calls straight to a CallGate, over a
 * database that it fills with SQL.
 */
#include <arpa/inet.h>
#include <benchmark/benchmark.h>
#include <fmt/format.h>
#include <sys/socket.h>
#include <unistd.h>

#include <filesystem>

#include "app/GameInstaller.h"
#include "backend/CallGate.h"
#include "backend/Database.h"
#include "backend/GameServer.h"
#include "backend/ServerContent.h"
#include "engine/Engine.h"
#include "engine/base/Container.h"
#include "engine/base/Crypto.h"
#include "engine/files/Files.h"
#include "engine/files/JsonObject.h"
#include "engine/files/Secrets.h"
#include "engine/scene/Scenes.h"
#include "server/account/AccountCalls.h"
#include "server/account/LoginCalls.h"
#include "server/calls/CallFactory.h"
#include "server/profile/UserModel.h"
#include "server/settings/CoreServerSettings.h"

namespace Velmora {
namespace {

/// The game's side of the server without a game, and a server that keeps its accounts on the disk.
class Client {
public:
    explicit Client(Clock::Mode mode = Clock::Mode::Stepped)
    {
        // A run that broke off may have left its folder, and its accounts would end up in this
        // one.
        std::filesystem::remove_all(folder);
        WriteFile(folder / "scenes" / "Client.jsonc", R"({ "objects": [
            { "DIMessageBusInstaller": {}, "DITaskManagerInstaller": {}, "DIKernelInstaller": {},
              "DIGameDataInstaller": {}, "Kernel": {}, "TaskManager": {}, "children": [
                  { "RestartManager": {}, "TaskManager": {} } ] },
            { "DIAnalyticsControllerInstaller": { "appsFlyerGameObject": "." }, "AppsFlyerGameObject": {}, "DiAssertionSystemInstaller": {}, "DICoreServerInstaller": {},
              "WebCallJsonEngine": {}, "GenericDownloader": {}, "CallGeoIp": {} } ] })",
                  OldFile::Drop);
        EngineSettings settings;
        settings.clock = mode;
        settings.screen = {.size = {540, 960}, .isHeadless = true, .title = ""};
        settings.contentFolders = {folder, VELMORA_CONTENT, VELMORA_ASSETS};
        settings.dataFolder = folder;
        engine = std::make_unique<Engine>(settings);
        engine->SetDrawsFrames(false);
        // The scene names its components by type, so the types are added before Load reads it.
        AddGameTypes(engine->GetTypes());
        StartServer();
        // The address comes from the started server and goes into the container before the scene
        // loads, so that whatever the scene builds can find it there.
        address.base = server->Address();
        engine->GetContainer().Instance(address);
        engine->GetScenes().Load("Client", LoadMode::Replace);
        Register();
    }
    ~Client()
    {
        engine.reset(); // the server waits for it
        server.reset();
        std::filesystem::remove_all(folder);
    }
    Client(const Client&) = delete;

    void StartServer()
    {
        Backend::GameServerSettings settings;
        settings.folder = folder;
        settings.content = {VELMORA_CONTENT "/server"};
        settings.gameData = VELMORA_ASSETS "/data_bundles";
        Secrets secrets(folder); // as the game reads them
        settings.keys = Server::ServerKeys::Read(secrets);
        // The server's clock stands at one second, so what it writes down doesn't depend on the
        // time of the run.
        settings.now = [] { return 1'700'000'000; };
        server = std::make_unique<Backend::GameServer>(std::move(settings));
    }
    template <class T>
    T& Get()
    {
        return engine->GetContainer().Get<T>();
    }

    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "velmora-server-bench";
    std::unique_ptr<Engine> engine;
    Server::ServerAddress address;
    std::unique_ptr<Backend::GameServer> server;

private:
    // Sends a registration with example values for all its parameters, then runs frames until the
    // settings hold a session. The loop has no other way out, so the server must be running and
    // the scene loaded before this.
    void Register()
    {
        const auto call = Get<Server::CallFactory>().Create<Server::CallUserRegister>();
        for (Server::AnyParameter* parameter : call->Parameters()) {
            parameter->SetExample();
        }
        call->Call();
        while (Get<Server::CoreServerSettings>().Session().empty()) {
            engine->RunFrame();
        }
    }
};

/// Goes out at once, without the pauses between calls.
struct PromptCall : Server::CallChangeAvatar {
    PromptCall() { _priority = PRIORITY_NOW; }
};

/// On a folder with accounts. Budget: 50 milliseconds.
void StartServer(benchmark::State& state)
{
    Client client;
    client.engine.reset(); // or each end would wait for it
    for (auto _ : state) {
        state.PauseTiming();
        // The old server must be gone before the new one opens the same folder. Without this line
        // the assignment in StartServer would destroy it only after the new one was made. Closing
        // it is not part of the time.
        client.server.reset();
        state.ResumeTiming();
        client.StartServer();
    }
}
BENCHMARK(StartServer)->Unit(benchmark::kMillisecond);

/// From `Call` to its handler, with all that the server writes down, and a frame. Budget: 1 millisecond.
void SmallCall(benchmark::State& state)
{
    Client client;
    int answers = 0;
    for (auto _ : state) {
        const std::shared_ptr<PromptCall> call = client.engine->GetContainer().Make<PromptCall>();
        call->Avatar = "cat";
        const int before = answers;
        call->Call([&answers](PromptCall&) { ++answers; });
        // The answer arrives while frames run, so this goes on until the handler has raised the
        // counter. At least one frame is in each measurement.
        while (answers == before) {
            client.engine->RunFrame();
        }
    }
}
// Processor time is counted over all threads of the process, not just this one, and wall time
// decides how many iterations run.
BENCHMARK(SmallCall)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

/// The answer to a login with all tables of the game in it. Budget: 20 milliseconds.
void ReadLoginReply(benchmark::State& state)
{
    Client client;
    // The first data bundle serves as the body of the reply, so the folder must hold at least one
    // file. The player and the result are added to it below.
    JsonObject reply = JsonObject::Parse(
        ReadFile(VELMORA_ASSETS "/data_bundles/" + ListFiles(VELMORA_ASSETS "/data_bundles").front())
            .value());
    reply.SetJson("player", WriteJson(client.Get<Server::UserModel>()));
    reply.Set("result", 1);
    // The text is built once, so the loop times only the reading, always by the same call object.
    const std::string text = reply.Text();
    const auto call = client.Get<Server::CallFactory>().Create<Server::CallUserLogin>();
    for (auto _ : state) {
        call->ReadReply(text);
    }
    // Shown beside the time, which depends on the size of the tables.
    state.counters["bytes"] = static_cast<double>(text.size());
}
BENCHMARK(ReadLoginReply)->Unit(benchmark::kMillisecond);

/// Every command among players, with 10,000 of them and 500 clans. Budget: 5 milliseconds.
void AmongPlayers(benchmark::State& state)
{
    // Each row is a command and the inside of its JSON, without braces, where an empty text means
    // no parameters of its own. The benchmark's argument picks the row, so a new row also needs a
    // wider DenseRange below.
    constexpr const char* calls[][2]{{"User/RefreshRanking", ""},
                                     {"InBox/Refresh", ""},
                                     {"Friends/Refresh", ""},
                                     {"Friends/Invite", R"("nick":"Nobody")"},
                                     {"Friends/SendGift", R"("nick":"P77")"},
                                     {"Quests/Refresh", ""},
                                     {"Clan/FindClan", R"("fuzzyName":"n")"},
                                     {"Clan/FindSuggestions", ""},
                                     {"Clan/GetClanInfo", R"("clanId":"C7")"},
                                     {"Clan/JoinClan", R"("clanId":"C7")"}};
    const auto& [command, parameters] = calls[state.range(0)];
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "velmora-players-bench";
    std::filesystem::remove_all(folder);
    Secrets secrets("");
    const Server::ServerKeys keys = Server::ServerKeys::Read(secrets);
    const Backend::ServerContent content =
        Backend::ServerContent::Read({VELMORA_CONTENT "/server"}, "", VELMORA_ASSETS "/data_bundles");
    Backend::Database database(folder / "server.db");
    // Counts from 1 to 10,000. Player p77 gets the nick P77, a lastLogin of 77 and 77 % 40 = 37
    // floors. The statements below use lastLogin as the player's number.
    database.Run(
        "WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 10000)"
        " INSERT INTO profiles (player, nick, lastLogin, floors) SELECT 'p' || i, 'P' || i, i, i % 40 FROM "
        "n");
    // One friend for each player: for p77 it is 77 * 7 % 9973 + 1 = 540, so p540. The result stays
    // within 1 and 9973, so the friend exists.
    database.Run("INSERT INTO friends SELECT player, 'p' || (lastLogin * 7 % 9973 + 1) FROM profiles");
    // Everyone has one request from p5. It expires later than the time given to the gate, so it
    // still counts as open.
    database.Run(
        "INSERT INTO messages (player, id, type, sender, expiration, content)"
        " SELECT player, 'm', 'FRIEND_REQUEST', 'p5', 2000000000, '{}' FROM profiles");
    // Players 1 to 500 get a clan each: C7 comes from p7, with its name stored as it is and in
    // small letters.
    database.Run(
        "INSERT INTO clans SELECT 'C' || lastLogin, 'Clan ' || lastLogin, 'clan ' || lastLogin, '', '{}',"
        " player, 'ES' FROM profiles WHERE lastLogin <= 500");
    // Spreads the players evenly, 20 to a clan: p6, p506 and so on up to p9506 are in C7.
    database.Run(
        "INSERT INTO memberships (player, clan, joined) SELECT player, 'C' || (lastLogin % 500 + 1), "
        "lastLogin"
        " FROM profiles");
    Backend::CallGate gate(database, content, keys);
    int calling = 0;
    // Builds the body of a request as the gate expects it. Every byte is written as a percent sign
    // and two hex digits, so an opening brace becomes %7B, while the signature is taken over the
    // plain JSON followed by the signing key. The cast keeps bytes above 127 from turning
    // negative.
    const auto ask = [&](const char* name, const std::string& json) {
        std::string data;
        for (const char letter : json) {
            data += fmt::format("%{:02X}", static_cast<unsigned char>(letter));
        }
        return gate.Answer(name, "data=" + data + "&data2=" + Md5Hex(json + keys.signing), 1'700'000'000);
    };
    // The caller is one more player besides the 10,000, registered through the gate to get a
    // session.
    const JsonObject player = JsonObject::Parse(ask(
        "User/Register", R"({"device":"","appsflyer_id":"","lang":"EN","IDFA":"","IDFV":"","version":1})"));
    const std::string session = player.Get<std::string>("session");
    for (auto _ : state) {
        // The first call with a clan ends in "ts":1,"clanId":"C7"}. The comma is left out when
        // there are no parameters, and the rising number makes each request differ from the last.
        benchmark::DoNotOptimize(ask(command, fmt::format(R"({{"session":"{}","ts":{}{}{}}})", session,
                                                          ++calling, *parameters ? "," : "", parameters)));
    }
    state.SetLabel(command);
}
BENCHMARK(AmongPlayers)->DenseRange(0, 9)->Unit(benchmark::kMillisecond);

/// A frame while a call waits for its answer may be 20 microseconds dearer than one without.
void FrameWithCall(benchmark::State& state)
{
    Client client(Clock::Mode::Real);
    // Nobody accepts from this socket. The system still lets the client connect, as the socket
    // listens, but no answer follows and the call is left waiting.
    const int silent = socket(AF_INET, SOCK_STREAM, 0);
    // The port stays zero, so bind takes a free one and getsockname tells which.
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof(place);
    bind(silent, reinterpret_cast<sockaddr*>(&place), size);
    listen(silent, 1);
    getsockname(silent, reinterpret_cast<sockaddr*>(&place), &size);
    // Client has already registered with the real server by now. Only later calls go to the silent
    // socket.
    client.Get<Server::CoreServerSettings>().SetAddress(
        {"http://127.0.0.1:" + std::to_string(ntohs(place.sin_port)) + "/"});
    // Argument 0 sends nothing and gives the plain frame to compare with.
    if (state.range(0)) {
        const std::shared_ptr<PromptCall> call = client.engine->GetContainer().Make<PromptCall>();
        call->Call();
    }
    for (auto _ : state) {
        client.engine->RunFrame();
    }
    close(silent);
}
BENCHMARK(FrameWithCall)->ArgName("calls")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace Velmora
