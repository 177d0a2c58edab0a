#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "server/settings/ServerKeys.h"

namespace Velmora::Backend {

struct GameServerSettings {
    /// 0 takes a free one.
    int port = 0;
    /// Keeps accounts, and may replace what the content says. Without one nothing outlives the server.
    std::filesystem::path folder;
    /// What the server is authored by: variables, limits, country. Earlier folders win.
    std::vector<std::filesystem::path> content;
    /// The folder with the document of the game's tables.
    std::filesystem::path gameData;
    /// The folder holds a player's progress: who registers is that player, who has lost his name.
    bool hasPlayer = false;
    /// Those of the game.
    Server::ServerKeys keys;
    /// The store's; without it no receipt is good.
    std::string storeKey;
    /// Seconds since 1970; asked from other threads.
    std::function<std::int32_t()> now;
};

/// The game's server: keeps accounts and answers the game's calls over HTTP, on this device alone. Listens as
/// long as it lives. Its end waits a second for clients that are still connected.
class GameServer {
public:
    /// Throws when the port is taken or the folder can't be used.
    explicit GameServer(GameServerSettings settings);
    ~GameServer();

    int Port() const;
    /// Ends with "/".
    std::string Address() const;

private:
    struct Parts;
    std::unique_ptr<Parts> _parts;
};

} // namespace Velmora::Backend
