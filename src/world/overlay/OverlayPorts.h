#pragma once

#include <string>

#include "engine/tweens/Sequence.h"

namespace Velmora::Overlay {

/// The bubbles that hang over the building: health bars, coins, buttons.
struct IGameElementsWidget {
    virtual ~IGameElementsWidget() = default;
    /// Something has come, gone or changed its state.
    virtual void Refresh() = 0;
    virtual Sequence Show() = 0;
    virtual Sequence Hide() = 0;
};

/// What the bubbles do when they are touched.
struct IGameElementsWidgetService {
    virtual ~IGameElementsWidgetService() = default;
    /// The id of the generator that the view has gone to; empty while it is at the building.
    virtual const std::string& SelectedGenerator() const = 0;
    virtual void OnLevelUpButtonClicked(const std::string& generatorId) = 0;
    /// Goes to look at a generator, and back.
    virtual void OnShowButtonClicked(const std::string& id) = 0;
    virtual void OnReturnButtonClicked() = 0;
};

} // namespace Velmora::Overlay
