#include <memory>
#include <random>

#include "backend/GameServer.h"
#include "data/save/SavePorts.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "engine/base/Clock.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Label.h"
#include "server/account/LocalUser.h"
#include "support/GameTest.h"
#include "support/ServerTest.h"
#include "world/game/GameSystem.h"

namespace Velmora {
namespace {

/// A phone or a tablet of the same player.
class PlayedDevice {
public:
    PlayedDevice(const std::string& server, const TemporaryFolder& secrets)
    {
        line.isHeadless = true;
        line.size = {540, 960};
        line.data = folder.Path();
        line.seed = 1;
        line.server = server;
        std::filesystem::copy(secrets.Path(), folder.Path(), std::filesystem::copy_options::recursive);
    }
    ~PlayedDevice() { Close(); }
    PlayedDevice(const PlayedDevice&) = delete;

    bool IsOpen() const { return engine != nullptr; }
    void Close()
    {
        if (engine) {
            engine->Quit();
            player.reset();
            engine.reset();
        }
    }
    /// The empty id is that of a new player.
    void Open(const std::string& user)
    {
        Close();
        engine = MakeGame(line);
        engine->SetDrawsFrames(false);
        engine->GetContainer().Get<StoredSettings>().SetText(Server::LOCAL_USER_ID, user);
        player.emplace(*engine);
        AwaitBuilding();
    }
    void AwaitBuilding()
    {
        const auto isThere = [this](const char* object) {
            return engine->GetScenes().Find(object) != nullptr;
        };
        player->WaitUntil([&] { return isThere("SpawnWorker") || isThere("ClaimRentButton"); }, 20,
                          "the building");
        if (isThere("ClaimRentButton")) {
            player->Wait(1);
            player->Tap("ClaimRentButton");
            player->Wait(2);
        }
    }
    std::string User() const
    {
        return engine->GetContainer().Get<StoredSettings>().GetText(Server::LOCAL_USER_ID);
    }
    template <class T>
    T& Get()
    {
        return engine->GetScenes().FindAny<Game::GameSystem>()->Object().GetScene()->GetContainer().Get<T>();
    }
    /// The progress that can be counted.
    int Blueprints()
    {
        return static_cast<int>(Get<Currencies::ICurrenciesSystem>().GetAmount("blueprints"));
    }
    void Play()
    {
        engine->GetClock().Skip(130); // the server's copy is never older than two minutes
        Get<Currencies::ICurrenciesSystem>().Add("blueprints", 1, {});
        Get<Save::ISaveService>().Save(nullptr);
        player->Wait(0.5);
    }

    TemporaryFolder folder;
    CommandLine line;
    std::shared_ptr<Engine> engine;
    std::optional<ScriptedPlayer> player;
};

TEST(TwoDevicesTest, WhatWasPlayedLastGoesOnAndTheOtherDeviceSaysSo)
{
    TemporaryFolder secretsFolder;
    Secrets secrets(secretsFolder.Path());
    Backend::GameServerSettings settings = SettingsOfServer(secrets);
    std::atomic<std::int32_t> time = 1'700'000'000;
    settings.now = [&] { return time.load(); };
    const Backend::GameServer server(std::move(settings));
    PlayedDevice devices[] = {{server.Address(), secretsFolder}, {server.Address(), secretsFolder}};
    devices[0].Open("");
    const std::string user = devices[0].User();
    std::mt19937 random(1);
    PlayedDevice* last = &devices[0];
    int played = 0;
    for (int start = 0; start < 20; ++start) {
        SCOPED_TRACE(start);
        PlayedDevice& device = devices[random() % 2];
        if (last != &device && random() % 2) {
            last->Close(); // else it lies open
        }
        if (last != &device && device.IsOpen() && random() % 2) {
            device.Get<Save::ISaveService>().ForceSaveInRemote(nullptr);
            device.player->Wait(1);
            const SceneObject* title = device.engine->GetScenes().Find("LoginErrorPopup/Panel/TitleText");
            ASSERT_TRUE(title);
            EXPECT_EQ(title->Get<Label>()->Text(), "Playing elsewhere");
            device.player->Tap("TryAgainButton");
            device.player->Wait(2);
            device.AwaitBuilding();
        } else {
            device.Open(user);
        }
        EXPECT_EQ(device.Blueprints(), played);
        device.Play();
        ++played;
        time += static_cast<int>(random() % 1000);
        last = &device;
    }
}

} // namespace
} // namespace Velmora
