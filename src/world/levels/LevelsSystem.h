/*
 * Keeps the number of the current level and whether it is active, and leaves building, clearing
 * and announcing to two interfaces that Inject fills in.
 */
#pragma once

#include "world/levels/LevelsPorts.h"

namespace Velmora {
class Container;
}

namespace Velmora::Levels {

/// Knows which building is played and changes it.
class LevelsSystem : public ILevelsSystem {
public:
    void Inject(Container& container);

    const LevelsModel& Model() const override { return _model; }
    void SetLastVisitedTimestamp(std::int32_t timestamp) override { _model.LastVisitedTimestamp = timestamp; }
    bool IsLevelActive() const override { return _isLevelActive; }
    void Initialize() override { _model = {}; }
    void Dispose() override { EndLevel(); }
    void StartLevel(int levelIndex) override;
    void EndLevel() override;
    bool ExistLevel(int levelIndex) const override;

private:
    LevelsModel _model;
    // StartLevel and EndLevel unload only while this is true, so one building is not unloaded
    // twice.
    bool _isLevelActive = false;
    ILevelLoadService* _loadService = nullptr;
    ILevelsEventsEmitter* _emitter = nullptr;
};

} // namespace Velmora::Levels
