/*
 * Holds the state behind the wheelbarrows: the system has the registry, the current level's data
 * and one set of neighbours that its controllers share. A controller owns its model and only
 * refers to its view, which can vanish earlier. Changes to a model go through its controller,
 * while lists and lookups go through the registry.
 */
#pragma once

#include "economy/wheelbarrows/WheelbarrowsPorts.h"
#include "engine/base/Tracked.h"
#include "kernel/elements/ControllerRegistry.h"

namespace Velmora {
class Container;
}

namespace Velmora::Wheelbarrows {

/// What a wheelbarrow needs of the game around it.
struct WheelbarrowNeighbours {
    IWheelbarrowsDamageService* damageService = nullptr;
    IWheelbarrowsEventsEmitter* eventsEmitter = nullptr;
    IWheelbarrowsViewService* viewService = nullptr;
};

/// A wheelbarrow: strikes once, or becomes part of a better one.
class WheelbarrowController : public IWheelbarrowController {
public:
    WheelbarrowController(WheelbarrowModel model, const WheelbarrowNeighbours& neighbours);

    const WheelbarrowModel& Model() const override { return _model; }
    IWheelbarrowView* View() const override { return _view.Get(); }
    bool Disabled() const override { return _disabled; }
    // Changes the model alone; the caller moves the view and takes the cell, as
    // WheelbarrowsUseCases::BringUp does.
    void SetGridPosition(Vec2Int position) override { _model.GridPosition = position; }
    void LevelUp() override;
    void ApplyDamage(const std::string& obstacleId) override;
    void Dispose();

private:
    WheelbarrowModel _model;
    // Refers to the system's own member, so the system must stay where it is while controllers use
    // it.
    const WheelbarrowNeighbours& _neighbours;
    // Tested before use: Dispose empties it.
    Ref<IWheelbarrowView> _view;
    // Never goes back to false: one strike uses the wheelbarrow up.
    bool _disabled = false;
};

/// Keeps the wheelbarrows of the level that is played.
class WheelbarrowsSystem : public IWheelbarrowsSystem {
public:
    void Inject(Container& container);

    const std::vector<IWheelbarrowController*>& Wheelbarrows() const override { return _wheelbarrows.All(); }
    int MaxWheelbarrows() const override { return _data->MaxWheelbarrows; }
    bool MaxWheelbarrowsReached() const override;
    void Initialize() override;
    void Dispose() override { ClearWheelbarrows(); }
    void SetCurrentLevel(int level) override;
    IWheelbarrowController* Find(const std::string& wheelbarrowId) const override;
    IWheelbarrowController& CreateWheelbarrowWithLevel(int level, Vec2Int coordinates) override;
    void ClearWheelbarrows() override { _wheelbarrows.Clear(); }
    void RemoveWheelbarrowController(const std::string& wheelbarrowId) override;
    WheelbarrowsSystemPersistentData GeneratePersistentData() const override;
    void LoadPersistentData(const WheelbarrowsSystemPersistentData& data) override;

private:
    WheelbarrowController& Create(const std::string& id, int level, Vec2Int coordinates);

    ControllerRegistry<IWheelbarrowController, WheelbarrowController> _wheelbarrows;
    WheelbarrowNeighbours _neighbours;
    /// Before the game has started, and without a table, there can be no wheelbarrows.
    const WheelbarrowsDataStaticModel _noData;
    // Never null. The empty data has a maximum of 0, and 0 wheelbarrows >= 0 already counts as
    // reached.
    const WheelbarrowsDataStaticModel* _data = &_noData;
    IWheelbarrowsRepository* _repository = nullptr;
};

} // namespace Velmora::Wheelbarrows
