/*
 * Declares the two adapters by which scripts reach the click filter and the camera. Both implement
 * ports, and their pointers are null until Inject has run, so that has to come first.
 */
#pragma once

#include "tutorial/textcommands/TextCommandPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::Checkpoints {
class CheckpointsUseCases;
}
namespace Velmora::InputFilter {
class FilteredInputModule;
}
namespace Velmora::OstCamera {
struct IOstCameraSystem;
}
namespace Velmora::Overlay {
struct IGameElementsWidgetService;
}
namespace Velmora::PlayerInput {
struct IPlayerInputSystem;
}

namespace Velmora::TextCommands {

/// Scripts share the game's one click filter.
class TxtCommandsSelectService : public ITxtCommandsSelectService {
public:
    void Inject(Container& container);
    // May follow another Lock without an Unlock between, since the engine locks anew for each
    // command that asks for it.
    void Lock(const std::string& name) override;
    void Announce(std::vector<std::string> names) override;
    // May come twice for one lock: when a target has been missing for a while, and again at the
    // end.
    void Unlock() override;

private:
    InputFilter::FilteredInputModule* _filteredInputModule = nullptr;
};

/// Takes the view from the player, and gives it back where he works.
class TxtCommandsCameraService : public ITxtCommandsCameraService {
public:
    void Inject(Container& container);
    void CenterOn(SceneObject* target) override;
    void Lock() override;
    void LockOnElement(SceneObject& target) override;
    // Also called at the start of each script, before Lock, when nothing may be locked.
    void Unlock() override;
    void ZoomTo(float zoom, float time) override;

private:
    Checkpoints::CheckpointsUseCases* _checkpointsUseCases = nullptr;
    Overlay::IGameElementsWidgetService* _gameElementsWidgetService = nullptr;
    OstCamera::IOstCameraSystem* _ostCameraSystem = nullptr;
    PlayerInput::IPlayerInputSystem* _playerInputSystem = nullptr;
};

} // namespace Velmora::TextCommands
