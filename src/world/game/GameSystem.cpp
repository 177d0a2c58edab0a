#include "world/game/GameSystem.h"

#include <algorithm>

#include "data/save/SavePorts.h"
#include "engine/Application.h"
#include "engine/base/Container.h"
#include "engine/world/VirtualCamera.h"
#include "kernel/restart/RestartManager.h"
#include "kernel/scenes/KernelSettings.h"
#include "server/clock/ServerClockPorts.h"
#include "ui/audio/AudioPorts.h"
#include "world/game/GameFeatures.h"

namespace Velmora::Game {

void GameSystem::Describe(Fields& fields)
{
    fields("_cameraBrain", _cameraBrain);
}

void GameSystem::Inject(Container& container)
{
    container.Fill(_application, _kernelSettings, _features, _saveService, _musicService, _restartManager);
    container.FillOptional(_serverTime);
}

void GameSystem::Initialize()
{
    if (_isInitialized) {
        return;
    }
    _application->SetRunsWithoutFocus(true);
    _application->SetTargetFrameRate(60);
    _application->SetMayScreenSleep(false);
    _features->Initialize();
    _musicService->PlayMusic();
    _isInitialized = true;
}

void GameSystem::Dispose()
{
    if (!_isInitialized) {
        return;
    }
    _saveService->SaveForGood();
    _features->Dispose();
    _isInitialized = false;
}

void GameSystem::Tick(float deltaTime)
{
    if (_isInitialized) {
        // One blow can end in several saves.
        const Save::SaveScope scope(*_saveService);
        _features->Tick(deltaTime);
        _saveService->OnPlayed(deltaTime);
    }
}

void GameSystem::LateTick(float deltaTime)
{
    if (_isInitialized) {
        _features->LateTick(deltaTime);
    }
}

void GameSystem::OnUpdate(float deltaTime)
{
    if (!_isInitialized || _isPaused) {
        return;
    }
    Tick(deltaTime);
    // Only from here: the camera follows what has just moved.
    if (_cameraBrain) {
        _cameraBrain->UpdateCamera(deltaTime);
    }
}

void GameSystem::OnLateUpdate(float deltaTime)
{
    if (!_isPaused) {
        LateTick(deltaTime);
    }
}

void GameSystem::OnPause(bool paused)
{
    if (!_serverTime) {
        return;
    }
    if (paused) {
        _saveService->SaveForGood();
        _pauseTime = _serverTime->Time();
    } else if (_pauseTime) {
        ReturnFromBackground();
    }
}

void GameSystem::ReturnFromBackground()
{
    // A player may turn the device's clock back; time that has been played stays played.
    const double elapsed = std::max(static_cast<double>(_serverTime->Time()) - *_pauseTime, 0.0);
    if (!_restartManager->IsMinimizedCheckDisabled() &&
        elapsed >= static_cast<double>(_kernelSettings->maxMinimizedDuration)) {
        // The restart begins a frame later. A save until then would end the absence before it was counted.
        _saveService->DisableSave();
        _restartManager->Restart();
    } else {
        _secondsMadeUpFor += elapsed;
        Tick(static_cast<float>(elapsed));
    }
}

void GameSystem::OnQuit()
{
    _saveService->SaveForGood();
    _saveService->DisableSave(); // whatever is still under way would be saved half done
}

} // namespace Velmora::Game
