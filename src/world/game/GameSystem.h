#pragma once

#include <cstdint>
#include <optional>

#include "engine/scene/Component.h"
#include "world/game/GamePorts.h"

namespace Velmora {
class Application;
class CameraBrain;
class KernelSettings;
class RestartManager;
} // namespace Velmora
namespace Velmora::Music {
struct IMusicService;
}
namespace Velmora::Save {
struct ISaveService;
}
namespace Velmora::Server {
struct ITimeProvider;
}

namespace Velmora::Game {

struct IGameFeatures;

/// The one driver of the game: starts, ticks and ends all feature systems, and makes up for the time that the
/// application was away.
class GameSystem : public Component, public IGameSystem {
public:
    void Initialize();
    void Dispose();
    /// Ignored before `Initialize`.
    void Tick(float deltaTime) override;
    void LateTick(float deltaTime);
    void Pause() override { _isPaused = true; }
    void Resume() override { _isPaused = false; }
    double SecondsMadeUpFor() const override { return _secondsMadeUpFor; }

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnUpdate(float deltaTime) override;
    void OnLateUpdate(float deltaTime) override;
    void OnPause(bool paused) override;
    void OnQuit() override;

private:
    void ReturnFromBackground();

    Application* _application = nullptr;
    KernelSettings* _kernelSettings = nullptr;
    Server::ITimeProvider* _serverTime = nullptr;
    IGameFeatures* _features = nullptr;
    Save::ISaveService* _saveService = nullptr;
    Music::IMusicService* _musicService = nullptr;
    RestartManager* _restartManager = nullptr;
    Ref<CameraBrain> _cameraBrain;

    bool _isInitialized = false;
    bool _isPaused = false;
    /// Server time at which the application last went to the background.
    std::optional<std::int32_t> _pauseTime;
    double _secondsMadeUpFor = 0;
};

} // namespace Velmora::Game
