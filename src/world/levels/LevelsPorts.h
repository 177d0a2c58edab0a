#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Velmora::Levels {

// ---- what the levels offer

/// Which building the player is in.
struct LevelsModel {
    int CurrentLevel = 1;
    /// Server time of the save that was loaded; 0 for a new player.
    std::int32_t LastVisitedTimestamp = 0;
    /// What the building has, but the game's data does not: it could not be built.
    std::vector<std::string> MissingElements;
};

/// Starts one level at a time.
struct ILevelsSystem {
    virtual ~ILevelsSystem() = default;
    virtual const LevelsModel& Model() const = 0;
    virtual void SetLastVisitedTimestamp(std::int32_t timestamp) = 0;
    virtual bool IsLevelActive() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    /// Leaves the level that is active. Throws for a number below 1.
    virtual void StartLevel(int levelIndex) = 0;
    virtual void EndLevel() = 0;
    virtual bool ExistLevel(int levelIndex) const = 0;
    bool ExistNextLevel() const { return ExistLevel(Model().CurrentLevel + 1); }
};

// ---- what the levels need

struct ILevelLoadService {
    virtual ~ILevelLoadService() = default;
    virtual bool ExistLevel(int levelIndex) const = 0;
    /// Returns the elements that could not be built.
    virtual std::vector<std::string> LoadLevel(int levelIndex) = 0;
    virtual void UnloadLevel(int levelIndex) = 0;
};

struct ILevelsEventsEmitter {
    virtual ~ILevelsEventsEmitter() = default;
    virtual void OnLevelStarted(int levelIndex) = 0;
    virtual void OnUnloadLevel() = 0;
};

} // namespace Velmora::Levels
