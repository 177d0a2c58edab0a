#pragma once

#include <string>

#include "engine/Math.h"

namespace Velmora::Overlay {

/// The bubbles that hang over the building: health bars, coins, buttons.
struct IGameElementsWidget {
    virtual ~IGameElementsWidget() = default;
    /// Something has come, gone or changed its state.
    virtual void Refresh() = 0;
};

enum class ObstacleFinishedInfoAction { NONE = 0, CHECKPOINT = 1, GENERATOR = 3 };

/// Answers the buttons of the bubbles.
struct IGameElementsWidgetService {
    virtual ~IGameElementsWidgetService() = default;
    /// The id of the apartment that the view has gone to; empty for none.
    virtual std::string SelectedGenerator() const = 0;
    virtual void OnClaimButtonClicked(const std::string& generatorId) = 0;
    virtual void OnLevelUpButtonClicked(const std::string& generatorId) = 0;
    virtual void OnActionButtonClicked(const std::string& obstacleId, ObstacleFinishedInfoAction action,
                                       Vec2Int coordinates) = 0;
    virtual void OnShowButtonClicked(const std::string& generatorId) = 0;
    virtual void OnReturnButtonClicked() = 0;
    virtual void OnNextLevelButtonClicked(const std::string& obstacleId, Vec2Int coordinates) = 0;
};

} // namespace Velmora::Overlay
