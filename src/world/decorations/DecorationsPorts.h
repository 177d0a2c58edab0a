#pragma once

#include <string>
#include <vector>

namespace Velmora {
class SceneObject;
}

namespace Velmora::Decorations {

enum class DecorationState { Dirty = 0, Cleaned = 1 };

// ---- what the decorations offer

/// One piece of furniture as it is.
struct DecorationModel {
    std::string Id;
    /// The kind of grid element.
    std::string StaticId;
    DecorationState State = DecorationState::Dirty;
};

/// What shows a decoration in the world.
struct IDecorationView {
    virtual ~IDecorationView() = default;
    virtual SceneObject& GetSceneObject() const = 0;
    virtual void SetState(DecorationState state) = 0;
};

struct IDecorationController {
    virtual ~IDecorationController() = default;
    virtual const DecorationModel& Model() const = 0;
    /// None once it is gone.
    virtual IDecorationView* View() const = 0;
    virtual void SetState(DecorationState state) = 0;
};

/// Keeps the furniture of the level that is played. It becomes clean with its floor.
struct IDecorationSystem {
    virtual ~IDecorationSystem() = default;
    /// In the order of their creation.
    virtual const std::vector<IDecorationController*>& Decorations() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void Tick(float deltaTime) = 0;
    virtual IDecorationController* Find(const std::string& id) const = 0;
    /// Throws when nobody knows a decoration of that kind.
    virtual IDecorationController& CreateDecorationController(const std::string& decorationId) = 0;
    virtual void ClearDecorations() = 0;
    /// Whether the text names a kind of decoration.
    virtual bool IsDecoration(const std::string& decorationId) const = 0;
};

// ---- what the decorations need

struct IDecorationsRepository {
    virtual ~IDecorationsRepository() = default;
    virtual bool Knows(const std::string& decorationId) = 0;
};

struct IDecorationViewService {
    virtual ~IDecorationViewService() = default;
    virtual IDecorationView& CreateView(const std::string& elementId) = 0;
};

} // namespace Velmora::Decorations
