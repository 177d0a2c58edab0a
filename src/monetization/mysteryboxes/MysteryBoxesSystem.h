#pragma once

#include <memory>

#include "monetization/mysteryboxes/MysteryBoxesPorts.h"

namespace Velmora {
class Container;
class Random;
} // namespace Velmora

namespace Velmora::MysteryBoxes {

/// Decides when the next box comes and which kind it is. Who opens many in one run of the game gets the same
/// small one for a while.
class MysteryBoxesSystem : public IMysteryBoxesSystem {
public:
    void Inject(Container& container);

    IMysteryBoxController* MysteryBox() const override { return _mysteryBox.get(); }
    bool HasMysteryBox() const override { return _mysteryBox != nullptr; }
    void Initialize() override;
    void Dispose() override { _mysteryBox = nullptr; }
    void Tick(float deltaTime, bool isTimeSkip) override;
    void SetCurrentLevel(int level) override;
    bool Claim(const std::string& mysteryBoxId) override;
    MysteryBoxesSystemPersistentData GeneratePersistentData() const override;
    void LoadPersistentData(const MysteryBoxesSystemPersistentData& data) override;
    void CreateMysteryBox(const GameData::GameMysteryBoxStaticModel& staticModel) override;
    void ResetMysteryBox(const GameData::GameMysteryBoxStaticModel& staticModel) override;

private:
    using Kind = GameData::GameMysteryBoxStaticModel;

    /// The box that lies there is given up.
    void ScheduleNextSpawn();
    void TickConsolation(float deltaTime);
    /// None when nothing that boxes hold can be had now.
    const Kind* DrawKind() const;
    /// None while boxes are drawn by chance.
    const Kind* FindConsolation();
    const Kind* FindKind(const std::string& id) const;

    const GameData::GameMysteryBoxGroupStaticModel* _data = nullptr;
    std::unique_ptr<IMysteryBoxController> _mysteryBox;
    float _elapsedTime = 0;
    /// 0 when none will come.
    float _timeUntilNextSpawn = 0;
    /// Since the game was started; both are not saved.
    int _boxesOpenedThisSession = 0;
    float _consolationCooldownRemaining = 0;

    IMysteryBoxesDataService* _dataService = nullptr;
    IMysteryBoxesEventsEmitter* _eventsEmitter = nullptr;
    IMysteryBoxesRepository* _repository = nullptr;
    IMysteryBoxesRewardsService* _rewardsService = nullptr;
    IMysteryBoxesSpawnService* _spawnService = nullptr;
    Random* _random = nullptr;
};

} // namespace Velmora::MysteryBoxes
