/*
 * Declares the service between the claim menus and the systems of the building. A menu takes its
 * model from here by obstacle id, and the same id comes back when the player claims.
 */
#pragma once

#include "engine/base/Math.h"
#include "ui/shell/elements/ElementMenuPorts.h"

namespace Velmora {
// Forward declarations are enough for the pointers and references below, so including this header
// pulls in none of these systems.
class Container;
class FormatUtils;
class Localization;
class TimeFormatter;
} // namespace Velmora
namespace Velmora::Checkpoints {
struct ICheckpointsClaim;
struct ICheckpointsRepository;
} // namespace Velmora::Checkpoints
namespace Velmora::Generators {
class GeneratorsUseCases;
struct IGeneratorsSystem;
} // namespace Velmora::Generators
namespace Velmora::Levels {
struct ILevelTransition;
struct ILevelsSystem;
} // namespace Velmora::Levels
namespace Velmora::Obstacles {
struct IObstacleController;
struct IObstaclesSystem;
} // namespace Velmora::Obstacles

namespace Velmora::UI {

/// Knows what can be claimed of the building, and hands it over.
class ElementMenuService : public IElementMenuService {
public:
    void Inject(Container& container);
    // The caller owns the model it gets.
    std::unique_ptr<ElementMenuModel> GetMenuModel(const std::string& obstacleId) override;
    // ElementMenuController calls this after its menu has hidden, not at the tap itself.
    void OnClaimButtonClicked(const std::string& obstacleId) override;

private:
    /// Throws std::invalid_argument for an unknown id.
    Obstacles::IObstacleController& Find(const std::string& obstacleId) const;
    // The Describe methods fill in a model that the caller holds. Being const, they can't reseat
    // the pointers below.
    void DescribeApartment(ElementMenuModel& menu, Vec2Int position) const;
    void DescribeCheckpoint(ElementMenuModel& menu) const;
    void DescribeLift(ElementMenuModel& menu) const;
    void OpenApartment(const std::string& obstacleId, Vec2Int position);

    // Plain pointers, null at first and not freed here: the class owns none of these systems.
    Checkpoints::ICheckpointsClaim* _checkpointsClaim = nullptr;
    Checkpoints::ICheckpointsRepository* _checkpointsRepository = nullptr;
    FormatUtils* _formatUtils = nullptr;
    Generators::GeneratorsUseCases* _generatorsUseCases = nullptr;
    Generators::IGeneratorsSystem* _generatorsSystem = nullptr;
    Levels::ILevelTransition* _levelTransition = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    Localization* _localization = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    TimeFormatter* _times = nullptr;
};

} // namespace Velmora::UI
