#pragma once

#include <atomic>
#include <memory>

#include "backend/GameServer.h"
#include "engine/files/Secrets.h"
#include "server/calls/CallFactory.h"
#include "server/settings/CoreServerSettings.h"
#include "support/EngineTest.h"

namespace Velmora {

/// A server with the game's own content and these keys, on any port.
Backend::GameServerSettings SettingsOfServer(Secrets& secrets);

/// The game's side of the server, in a scene of its own, and the server itself with its own memory and time.
class ServerTest : public EngineTest {
protected:
    ServerTest();
    ~ServerTest() override;

    /// Before the start: calls and game data are enciphered.
    void UseCiphers();
    /// Opens the scene. The objects come on top of those that every call needs.
    void Start(const std::string& objects = "{}");
    template <class T>
    T& The()
    {
        return GetEngine().GetContainer().Get<T>();
    }
    template <class T>
    std::shared_ptr<T> Create()
    {
        return The<Server::CallFactory>().Create<T>();
    }
    /// Runs frames until nothing is on its way.
    void AwaitAnswers();

    /// Of the server, with files that replace its content. Without one it keeps nothing.
    std::filesystem::path serverFolder;
    std::atomic<std::int32_t> serverTime = 1'700'000'000;
    Server::ServerAddress address;
    std::unique_ptr<Backend::GameServer> server;
};

/// What must hold whether calls are enciphered or not.
class AnyCipherTest : public ServerTest, public ::testing::WithParamInterface<bool> {
protected:
    AnyCipherTest()
    {
        if (GetParam()) {
            UseCiphers();
        }
    }
};
inline std::string CipherName(const ::testing::TestParamInfo<bool>& isEnciphered)
{
    return isEnciphered.param ? "Enciphered" : "Plain";
}

} // namespace Velmora
