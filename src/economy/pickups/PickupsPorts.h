#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "kernel/enums/Enums.h"

namespace Velmora {
class SceneObject;
}

namespace Velmora::Pickups {

struct PickupsSystemPersistentData;

// ---- what the pickups offer

/// Something on a cell that the player can take: a pile, a box, a chest.
struct PickupModel {
    std::string Id;
    ePickup Type = ePickup::NONE;
    /// The currency, chest or mystery box; empty for a worker.
    std::string RewardId;
    /// How much of the currency, or the worker's level.
    double Amount = 0;
    Vec2Int GridPosition;
    std::string Name;
};

/// What shows a pickup in the world.
struct IPickupView {
    virtual ~IPickupView() = default;
    virtual SceneObject& GetSceneObject() const = 0;
    virtual void Initialize(const PickupModel& model) = 0;
};

struct IPickupController {
    virtual ~IPickupController() = default;
    virtual const PickupModel& Model() const = 0;
    /// None once it is gone.
    virtual IPickupView* View() const = 0;
    virtual void SetGridPosition(Vec2Int gridPosition) = 0;
};

/// Keeps what lies on the floors of the level that is played; never two on one cell.
struct IPickupsSystem {
    virtual ~IPickupsSystem() = default;
    /// In the order of their creation.
    virtual const std::vector<IPickupController*>& Pickups() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void Tick(float deltaTime) = 0;
    virtual IPickupController* Find(const std::string& id) const = 0;
    virtual IPickupController* Find(Vec2Int gridPosition) const = 0;
    virtual IPickupController& CreatePickup(ePickup pickup, const std::string& rewardId, double amount,
                                            Vec2Int gridPosition, const std::string& name) = 0;
    /// False when there is none of that id.
    virtual bool Claim(const std::string& id) = 0;
    virtual void Remove(IPickupController& controller) = 0;
    virtual void ClearPickups() = 0;
    virtual PickupsSystemPersistentData GeneratePersistentData() const = 0;
    virtual void LoadPersistentData(const PickupsSystemPersistentData& data) = 0;
};

// ---- what the pickups need

struct IPickupViewService {
    virtual ~IPickupViewService() = default;
    /// Already on its cell; a box whose cell is taken lies on the nearest free one.
    virtual IPickupView& CreateView(PickupModel& model) = 0;
};

struct IPickupsClaimService {
    virtual ~IPickupsClaimService() = default;
    virtual void Claim(IPickupController& pickup, Vec2Int coordinates) = 0;
};

struct IPickupsEventsEmitter {
    virtual ~IPickupsEventsEmitter() = default;
    virtual void EmitPickupCreated(IPickupController& controller) = 0;
    virtual void EmitPickupClaimed(IPickupController& controller) = 0;
};

} // namespace Velmora::Pickups
