#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Math.h"

namespace Velmora {
class SceneObject;
}

namespace Velmora::TextCommands {

class TxtCommandBase;

// ---- what the scripts offer

/// Runs one script at a time.
struct ITxtCommandEngine {
    virtual ~ITxtCommandEngine() = default;
    /// Throws when the script can't be read; nothing of it has run then. The id stands in messages.
    virtual void Launch(const std::string& entireText, Callback<void()> onFinished,
                        const std::string& id = {}) = 0;
    virtual void LaunchFromFile(const std::string& fileName, Callback<void()> onFinished = {}) = 0;
    /// The player has done all that the script wanted; what is left only tidies up. Never for a script that
    /// only talks.
    virtual bool IsTidyingUp() const = 0;
    /// The last script was given up though nothing is wrong with it: the player found no way to go on, or
    /// what he should touch has gone meanwhile.
    virtual bool HasLostPlayer() const = 0;
};

struct ITxtEventReceiver {
    virtual ~ITxtEventReceiver() = default;
    virtual void OnEvent(const std::string& eventName) = 0;
};

/// Tells the scripts of tutorials what happened; they wait for these names.
struct ITxtEventService {
    virtual ~ITxtEventService() = default;
    virtual void AddListener(ITxtEventReceiver& receiver) = 0;
    virtual void RemoveListener(ITxtEventReceiver& receiver) = 0;
    virtual void SendEvent(const std::string& eventName) = 0;
    /// At any time since the scene began.
    virtual bool HasBeenFired(const std::string& eventName) const = 0;
};

/// An object that scripts find by a key, whatever its name is.
struct ITargetable {
    virtual ~ITargetable() = default;
    virtual const std::string& SceneName() const = 0;
    virtual const std::string& KeyId() const = 0;
    virtual SceneObject& Transform() = 0;
    virtual void SetKey(const std::string& key) = 0;
};

struct ITargetableService {
    virtual ~ITargetableService() = default;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void Register(const std::string& key, ITargetable& targetable) = 0;
    virtual void Unregister(const std::string& key) = 0;
    virtual ITargetable* GetTarget(const std::string& key) const = 0;
    virtual bool HasTarget(const std::string& key) const = 0;
};

// ---- what they need

struct ITxtCommandsSelectService {
    virtual ~ITxtCommandsSelectService() = default;
    /// Only the object of that name takes clicks.
    virtual void Lock(const std::string& name) = 0;
    /// All that the script lets the player touch until it ends: what else is there looks switched off.
    virtual void Announce(std::vector<std::string> names) = 0;
    /// Everything takes clicks, and looks like it.
    virtual void Unlock() = 0;
};

struct ITxtCommandsCameraService {
    virtual ~ITxtCommandsCameraService() = default;
    virtual void CenterOn(SceneObject* target) = 0;
    /// The player can't move the view.
    virtual void Lock() = 0;
    virtual void LockOnElement(SceneObject& target) = 0;
    virtual void Unlock() = 0;
    virtual void ZoomTo(float zoom, float time) = 0;
};

/// Each operation calls back when the pointer has shown or hidden.
struct ITxtCommandPointerService {
    virtual ~ITxtCommandPointerService() = default;
    virtual void PointToInterface(SceneObject& target, Vec2 offset, int type, Callback<void()> onReached) = 0;
    virtual void PointToWorld(SceneObject& target, Vec3 offset, int type, Callback<void()> onReached) = 0;
    virtual void FollowWorldObject(SceneObject& target, Vec3 offset, Callback<void()> onReached) = 0;
    virtual void HidePointers(Callback<void()> onHidden) = 0;
    virtual void SwipeToWorld(SceneObject& from, SceneObject& to, Callback<void()> onReached) = 0;
};

/// Hears how a script goes on. Bound only where somebody wants to know.
struct ITxtEngineEventListener {
    virtual ~ITxtEngineEventListener() = default;
    virtual void OnCommandCompleted(const TxtCommandBase& command, int step, const std::string& id) = 0;
    virtual void OnTxtFileCompleted(const std::string& id) = 0;
};

} // namespace Velmora::TextCommands
