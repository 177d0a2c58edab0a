#pragma once

#include <string>
#include <utility>
#include <vector>

#include "world/checkpoints/CheckpointsPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::Bonuses {
struct IBonusesSystem;
}
namespace Velmora::Cards {
struct ICardsSystem;
}
namespace Velmora::Cranes {
class CranesUseCases;
}
namespace Velmora::GachaChests {
struct IGachaChestsOpening;
}
namespace Velmora::Generators {
class WorkersShedUseCases;
struct IGeneratorsSystem;
} // namespace Velmora::Generators
namespace Velmora::Grid {
class CleanGridUseCases;
}
namespace Velmora::Levels {
class LevelsUseCases;
struct ILevelsSystem;
} // namespace Velmora::Levels
namespace Velmora::Music {
struct ISoundService;
}
namespace Velmora::MysteryBoxes {
class MysteryBoxesUseCases;
}
namespace Velmora::Obstacles {
struct IObstaclesSystem;
}
namespace Velmora::OstCamera {
struct IOstCameraSystem;
}
namespace Velmora::Overlay {
struct IGameElementsWidgetService;
}
namespace Velmora::Pickups {
class PickupsUseCases;
}
namespace Velmora::Save {
struct ISaveService;
}
namespace Velmora::UI {
class OstUISystem;
}
namespace Velmora::Wheelbarrows {
class WheelbarrowsUseCases;
}
namespace Velmora::Workers {
class WorkersUseCases;
}

namespace Velmora::Checkpoints {

class BarrierShow;

/// A checkpoint locks all floors above it until it is destroyed; then shed, crane, whoever rests and
/// the view move up to it.
class CheckpointsUseCases : public ICheckpointsProgress {
public:
    void Inject(Container& container);
    bool IsPositionUnlocked(Vec2Int coordinates) const override;
    int GetCheckpointY() const override;
    /// How many the player has passed in this building.
    int CheckpointsUnlocked() const;
    /// Everything below must be open before a checkpoint can be claimed.
    bool IsAnyApartmentBelowLocked(const Obstacles::IObstacleController& obstacle) const;
    /// Opens the floors above: shed, crane and view move up.
    void ClaimCheckpoint(const std::string& obstacleId);
    /// Also when a save is loaded, for each one that was destroyed.
    void CheckpointUnlocked(const std::string& id, Vec2Int coordinates);
    /// The view goes up to the last checkpoint, or further: to the lift that takes the player away, or else
    /// to the lowest thing that still stands.
    void LookAtWork();
    /// For a new level.
    void RemoveCheckpointBonuses();

private:
    static constexpr int firstCheckpointY = 1;
    /// How far below a checkpoint's middle the view stops.
    static constexpr float CHECKPOINT_OFFSET_Z = 2;
    /// And below what still stands, so that shed and crane stay in sight as long as they can.
    static constexpr float workOffset = 5;

    /// False when the player was as high already.
    bool MoveUp(const std::string& id, Vec2Int coordinates);
    void ApplyCheckpointBonuses(const std::string& sourceId);
    void LookAtCheckpoint(const std::string& obstacleId);
    void LookAt(float height);

    Bonuses::IBonusesSystem* _bonusesSystem = nullptr;
    Cards::ICardsSystem* _cardsSystem = nullptr;
    Cranes::CranesUseCases* _cranesUseCases = nullptr;
    GachaChests::IGachaChestsOpening* _gachaChests = nullptr;
    Generators::IGeneratorsSystem* _generatorsSystem = nullptr;
    Generators::WorkersShedUseCases* _workersShedUseCases = nullptr;
    BarrierShow* _barrierShow = nullptr;
    ICheckpointsRepository* _repository = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    Levels::LevelsUseCases* _levelsUseCases = nullptr;
    Music::ISoundService* _soundService = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    OstCamera::IOstCameraSystem* _ostCameraSystem = nullptr;
    Overlay::IGameElementsWidgetService* _gameElementsWidgetService = nullptr;
    MysteryBoxes::MysteryBoxesUseCases* _mysteryBoxesUseCases = nullptr;
    Pickups::PickupsUseCases* _pickupsUseCases = nullptr;
    Save::ISaveService* _saveService = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
    Wheelbarrows::WheelbarrowsUseCases* _wheelbarrowsUseCases = nullptr;
    Workers::WorkersUseCases* _workersUseCases = nullptr;
    std::vector<std::pair<std::string, std::string>> _activeBonuses; // bonus and source
    int _lastCheckpointY = firstCheckpointY;
};

} // namespace Velmora::Checkpoints
