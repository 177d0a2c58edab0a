#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/base/Container.h"
#include "kernel/messaging/IMessageBus.h"

namespace Velmora::GameData {
template <class T>
class DataWarehouse;
}

namespace Velmora::Buildings {

class Building;
class BuildingSystem;

/// There is a building that was not there before.
struct BuildingCreatedEvent : IMessageBusEvent {
    std::shared_ptr<Building> building;
};

/// The construction of a building is over.
struct BuildingFinishedEvent : IMessageBusEvent {
    std::shared_ptr<Building> building;
};

/// Looks after the buildings about once a second while it is enabled: finishes what is due and tells what has
/// changed.
class BuildingsEventsDispatcher : public IInitializable, public ITickable {
public:
    static constexpr float checkCycle = 1;

    void Inject(Container& container);
    void Initialize() override;
    void Tick(float deltaTime) override;
    void Enable();
    void Disable() { _isEnabled = false; }

private:
    void Check(const std::shared_ptr<Building>& building);
    void Remember();

    GameData::DataWarehouse<Building>* _buildingsWarehouse = nullptr;
    IMessageBus* _messageBus = nullptr;
    BuildingSystem* _buildingSystem = nullptr;
    bool _isInitialized = false;
    bool _isEnabled = false;
    float _timeElapsed = 0;
    /// Whether each building was under construction when it was last looked at.
    std::map<std::string, bool> _buildingsStateHistory;
};

} // namespace Velmora::Buildings
