#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/base/Math.h"

namespace Velmora {
class SceneObject;
}

namespace Velmora::Cranes {

// ---- what the crane offers

/// What shows the crane in the world.
struct ICraneView {
    virtual ~ICraneView() = default;
    virtual SceneObject& GetSceneObject() const = 0;
    /// Where its bubble belongs.
    virtual SceneObject* UIPosition() const = 0;
    /// Swings its arm over the place; the callback comes the moment that the box drops.
    virtual void PlayAnimation(Vec3 worldPosition, bool isMystery, Callback<void()> onDrop) = 0;
};

struct ICraneController {
    virtual ~ICraneController() = default;
    virtual const std::string& Id() const = 0;
    /// None once it is gone.
    virtual ICraneView* View() const = 0;
    virtual Vec2Int GridPosition() const = 0;
    virtual void SetGridPosition(Vec2Int gridPosition) = 0;
};

/// Holds the building's one crane, which drops boxes onto the floors.
struct ICranesSystem {
    virtual ~ICranesSystem() = default;
    /// None before the first level.
    virtual ICraneController* Crane() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void Tick(float deltaTime) = 0;
    virtual ICraneController& CreateCrane(const std::string& craneId) = 0;
};

// ---- what the crane needs

struct ICranesVisualService {
    virtual ~ICranesVisualService() = default;
    virtual ICraneView& CreateView(const std::string& craneId) = 0;
};

} // namespace Velmora::Cranes
