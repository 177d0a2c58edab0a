#pragma once

#include "monetization/chests/ChestsPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::GameData {
class OstGameStaticModel;
}
namespace Velmora::Globals {
struct IGlobalsSystem;
}

namespace Velmora::GachaChests {

/// Gives a chest away every few hours. The next ones are known before: most are the ordinary one, and every
/// so many turns it is another one's.
class FreeGachaChestsSystem : public IFreeGachaChestsSystem {
public:
    void Inject(Container& container);

    const std::deque<std::string>& AvailableFreeGachaChests() const override { return _chests; }
    bool CanBeSkipped() const override { return _canBeSkipped; }
    float TimeElapsed() const override { return static_cast<float>(_timeElapsed); }
    float NextTime() const override { return static_cast<float>(DequeueCooldownSeconds() - _timeElapsed); }
    int AvailableDequeues() const override { return _availableDequeues; }
    int MaxDequeueStack() const override;

    void Initialize() override;
    void Dispose() override { _chests.clear(); }
    void Tick(float deltaTime) override;
    void GenerateChest() override;
    std::optional<std::string> DequeueFreeGachaChest() override;
    void SkipCooldown() override;
    bool HasAvailableFreeGachaChests() const override { return !_chests.empty() && _availableDequeues > 0; }
    bool WasAnyOpened() const override { return _chestsCounter > 1; } // the first waits from the start
    std::optional<FreeGachaChestsPersistentModel> GeneratePersistentData() const override;
    void LoadPersistentData(const std::optional<FreeGachaChestsPersistentModel>& data) override;

private:
    double DequeueCooldownSeconds() const;
    bool IsFull() const { return _availableDequeues >= MaxDequeueStack(); }

    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    Globals::IGlobalsSystem* _globalsSystem = nullptr;
    IGachaChestEventsEmitter* _eventsEmitter = nullptr;
    int _chestsCounter = 0;
    int _availableDequeues = 0;
    /// A float would lose parts of short frames after some hours.
    double _timeElapsed = 0;
    bool _canBeSkipped = false;
    std::deque<std::string> _chests;
};

} // namespace Velmora::GachaChests
