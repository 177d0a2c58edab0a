#pragma once

#include "engine/Math.h"
#include "tutorial/textcommands/TextCommandPorts.h"
#include "world/camera/CameraPorts.h"
#include "world/checkpoints/CheckpointsPorts.h"

namespace Velmora {

/// A building without checkpoints: none is destroyed, and none is in the way.
class PendingCheckpoints : public Checkpoints::ICheckpointsProgress {
public:
    bool IsPositionUnlocked(Vec2Int) const override { return true; }
    int GetCheckpointY() const override { return 1; }
};

/// The camera stays where the scene puts it.
class PendingCamera : public OstCamera::IOstCameraSystem {
public:
    void Initialize() override {}
    void Dispose() override {}
    void PanCamera(Vec2) override {}
    void RefreshCameraBounds() override {}
    void ResetCameraPosition() override {}
    void LookAt(SceneObject&) override {}
    void GoToCenter() override {}
    void SetPanZPosition(float) override {}
    void ZoomTo(float, float) override {}
};

/// No script listens yet.
class PendingTxtEvents : public TextCommands::ITxtEventService {
public:
    void SendEvent(const std::string&) override {}
};

} // namespace Velmora
