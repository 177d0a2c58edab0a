#pragma once

#include <string>

#include "engine/tweens/Sequence.h"

namespace Velmora {
class SceneObject;
}

namespace Velmora::Overlay {

/// One bubble, for whoever points at it.
struct IGameElementWidget {
    virtual ~IGameElementWidget() = default;
    virtual SceneObject& GetSceneObject() const = 0;
    /// What leads on: to the next level of a generator, to the tenants of an apartment, to the next building.
    /// None where there is nothing to press.
    virtual SceneObject* ActionButton() const = 0;
};

/// The bubbles that hang over the building and say how things stand there.
struct IGameElementsWidget {
    virtual ~IGameElementsWidget() = default;
    /// Something has come, gone or changed its state.
    virtual void Refresh() = 0;
    /// Places them, once everything has moved and the camera with it.
    virtual void LateTick(float deltaTime) = 0;
    virtual Sequence Show() = 0;
    virtual Sequence Hide() = 0;

    // The bubble of an element, by the element's id; none when it has none.
    /// What it earns and what its next level costs: apartments, and the workers' shed.
    virtual IGameElementWidget* GetGeneratorWidget(const std::string& id) const = 0;
    /// Who lives there.
    virtual IGameElementWidget* GetApartmentWidget(const std::string& id) const = 0;
    virtual IGameElementWidget* GetObstacleWidget(const std::string& id) const = 0;
    virtual IGameElementWidget* GetObstacleFinishedWidget(const std::string& id) const = 0;
    virtual IGameElementWidget* GetEndLevelInfoWidget(const std::string& id) const = 0;
    virtual IGameElementWidget* GetWorkerWidget(const std::string& id) const = 0;
    virtual IGameElementWidget* GetPickupWidget(const std::string& id) const = 0;
    virtual IGameElementWidget* GetWheelbarrowWidget(const std::string& id) const = 0;
    /// By the id of the obstacle that would be struck.
    virtual IGameElementWidget* GetWheelbarrowDamageWidget(const std::string& id) const = 0;
};

/// What the bubbles do when they are touched.
struct IGameElementsWidgetService {
    virtual ~IGameElementsWidgetService() = default;
    /// The id of the generator that the view has gone to; empty while it is at the building.
    virtual const std::string& SelectedGenerator() const = 0;
    virtual void OnClaimButtonClicked(const std::string& generatorId) = 0;
    virtual void OnLevelUpButtonClicked(const std::string& generatorId) = 0;
    /// Opens the menu of a finished apartment or checkpoint.
    virtual void OnActionButtonClicked(const std::string& obstacleId) = 0;
    virtual void OnNextLevelButtonClicked(const std::string& obstacleId) = 0;
    /// Opens the tenants, at first only the one who runs the apartment.
    virtual void OnAutomateButtonClicked(const std::string& generatorId) = 0;
    virtual void OnTenantsButtonClicked(const std::string& generatorId) = 0;
    /// Goes to look at a generator, and back.
    virtual void OnShowButtonClicked(const std::string& generatorId) = 0;
    virtual void OnReturnButtonClicked() = 0;
};

} // namespace Velmora::Overlay
