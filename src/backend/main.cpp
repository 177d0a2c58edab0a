/*
 * Runs the game's server, or with `--player` looks up one account in the server's database and
 * ends. For the server, `main` blocks the ending signals, has `Read` check the options, loads the
 * keys from the data folder, starts `GameServer` and sleeps until a signal comes. Failures travel
 * as exceptions to `main`, which prints them and returns 2.
 */
#include <charconv>
#include <csignal>
#include <cstdio>
#include <ctime>
#include <exception>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <string_view>

#include "backend/Database.h"
#include "backend/GameServer.h"
#include "engine/files/Secrets.h"
#include "monetization/store/StoreReceipt.h"

namespace {

// Throws unless there are exactly two pairs after the program's name, which makes `count` 5. An
// unknown or repeated option takes the place of a needed one, so it ends in the same exception.
Velmora::Backend::GameServerSettings Read(int count, char** arguments)
{
    Velmora::Backend::GameServerSettings settings;
    settings.content = {VELMORA_CONTENT "/server"};
    settings.gameData = VELMORA_ASSETS "/data_bundles";
    settings.now = [] { return static_cast<std::int32_t>(std::time(nullptr)); };
    bool hasPort = false;
    for (int i = 1; i + 1 < count; i += 2) {
        const std::string name = arguments[i];
        if (name == "--port") {
            const std::string_view text = arguments[i + 1];
            std::uint16_t port = 0;
            const auto [end, error] = std::from_chars(text.begin(), text.end(), port);
            // The whole text must be a number that fits 16 bits: "80a" stops before the end and
            // "70000" is out of range, so both leave `hasPort` false.
            hasPort = end == text.end() && error == std::errc();
            settings.port = port;
        } else if (name == "--data") {
            settings.folder = arguments[i + 1];
        }
    }
    if (settings.folder.empty() || !hasPort || count != 5) {
        throw std::invalid_argument(
            "velmora-server --port NUMBER --data FOLDER, or --player ID --data FOLDER");
    }
    return settings;
}

/// For the customer support: players tell the id that their settings show, which others may see.
int ShowAccount(const std::filesystem::path& folder, const char* publicId)
{
    const std::filesystem::path file = folder / "server" / "server.db";
    // Tells a wrong folder, which ends with 2, from an unknown id, which ends with 1.
    if (!std::filesystem::exists(file)) {
        throw std::invalid_argument("no server has kept anything there");
    }
    // Opened as the server does it, the file might be mended while a server writes to it.
    Velmora::Backend::Database look("");
    const Velmora::Backend::Attached attached(look, "kept", file.native());
    const auto accounts =
        look.Ask("SELECT account FROM kept.players WHERE publicId(id) = ?", {std::string_view(publicId)});
    std::printf("%s\n", accounts.empty() ? "Nobody has this id." : accounts[0][0].c_str());
    return accounts.empty() ? 1 : 0;
}

} // namespace

int main(int count, char** arguments)
{
    try {
        // The order is fixed here: with `--data` first, the arguments go to `Read`, which rejects
        // them for want of a port.
        if (count == 5 && std::string_view(arguments[1]) == "--player" &&
            std::string_view(arguments[3]) == "--data") {
            return ShowAccount(arguments[4], arguments[2]);
        }
        // Before any thread starts, so that none of them takes the signal.
        sigset_t ends;
        sigemptyset(&ends);
        sigaddset(&ends, SIGINT);
        sigaddset(&ends, SIGTERM);
        pthread_sigmask(SIG_BLOCK, &ends, nullptr);

        Velmora::Backend::GameServerSettings settings = Read(count, arguments);
        Velmora::Secrets secrets(settings.folder);
        settings.keys = Velmora::Server::ServerKeys::Read(secrets);
        settings.storeKey = Velmora::Store::KeyOfStore(secrets);
        const Velmora::Backend::GameServer server(std::move(settings));
        std::printf("The game's server listens on %s\n", server.Address().c_str());
        // Output to a pipe or a file is buffered, and the process now waits; without the flush the
        // address might show only at its end.
        std::fflush(stdout);
        int signal = 0;
        // A blocked signal stays pending, so one that came while the server started is taken here
        // too. Returning then destroys `server`.
        sigwait(&ends, &signal);
        return 0;
    } catch (const std::exception& exception) {
        std::fprintf(stderr, "%s\n", exception.what());
        return 2;
    }
}
