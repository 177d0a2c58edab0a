/*
 * Connects the wheelbarrows to the obstacles, the grid, the overlay and the game's tables, and
 * binds these adapters together with the system and its use cases. WheelbarrowsSystem gets its
 * limits through the repository, and a new controller gets its cell and view from the view service
 * before it is registered. Strikes go on to the obstacle by id, and each event refreshes the
 * elements widget. Inject has to run first, since it sets the pointers that the calls use.
 */
#include <fmt/format.h>

#include <map>
#include <utility>

#include "data/tables/OstGameStaticModel.h"
#include "economy/wheelbarrows/WheelbarrowView.h"
#include "economy/wheelbarrows/WheelbarrowsInstaller.h"
#include "economy/wheelbarrows/WheelbarrowsSystem.h"
#include "economy/wheelbarrows/WheelbarrowsUseCases.h"
#include "engine/base/Container.h"
#include "engine/base/Errors.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "kernel/elements/ViewFactory.h"
#include "ui/shell/InfoFXUseCases.h"
#include "world/grid/GridUseCases.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::Wheelbarrows {
namespace {

class WheelbarrowDamageService : public IWheelbarrowsDamageService {
public:
    void Inject(Container& container) { container.Fill(_obstaclesSystem); }
    void ApplyDamage(double damage, const std::string& obstacleId) override
    {
        // An id without an obstacle does nothing, so a strike can arrive after its target has
        // gone.
        if (auto* obstacle = _obstaclesSystem->Find(obstacleId)) {
            obstacle->ApplyDamage(damage);
        }
    }

private:
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
};

class WheelbarrowsEventsEmitter : public IWheelbarrowsEventsEmitter {
public:
    void Inject(Container& container) { container.Fill(_gameElementsWidget, _infoFxUseCases); }
    void OnWheelbarrowCreated(IWheelbarrowController&) override { _gameElementsWidget->Refresh(); }
    void OnWheelbarrowLevelUp(IWheelbarrowController& wheelbarrow) override
    {
        const WheelbarrowModel& model = wheelbarrow.Model();
        // The level is already raised here: a rise from 2 to 3 shows "3".
        _infoFxUseCases->ShowInfoFx(model.Id, "icon_upgrade", std::to_string(model.Level),
                                    wheelbarrow.View()->GetSceneObject().Position(), false);
        _gameElementsWidget->Refresh();
    }
    void OnWheelbarrowMerged(IWheelbarrowController&, const std::string&) override
    {
        _gameElementsWidget->Refresh();
    }
    void OnWheelbarrowDamagedObstacle(IWheelbarrowController&, const std::string&, double) override
    {
        _gameElementsWidget->Refresh();
    }

private:
    Overlay::IGameElementsWidget* _gameElementsWidget = nullptr;
    UI::InfoFXUseCases* _infoFxUseCases = nullptr;
};

class WheelbarrowsRepository : public IWheelbarrowsRepository {
public:
    void Inject(Container& container) { container.Fill(_gameData); }
    const WheelbarrowsDataStaticModel* GetWheelbarrowsData(int level) override;

private:
    // Keyed by row id. Wheelbarrows hold pointers into it, and a map leaves its entries in place
    // when others are added.
    std::map<std::string, WheelbarrowsDataStaticModel> _data; // wheelbarrows keep theirs
    GameData::OstGameStaticModel* _gameData = nullptr;
};

/// Puts new wheelbarrows on their cells.
class WheelbarrowsViewService : public IWheelbarrowsViewService {
public:
    void Inject(Container& container)
    {
        container.Fill(_gridSystem, _gridUseCases, _wheelbarrowsSystem);
        _views.Inject(container);
    }
    IWheelbarrowView& CreateView(WheelbarrowModel& model) override;
    void ReleaseCell(const std::string& wheelbarrowId) override
    {
        _gridSystem->ReleaseElement(wheelbarrowId, false);
    }

private:
    Grid::IGridSystem* _gridSystem = nullptr;
    Grid::GridUseCases* _gridUseCases = nullptr;
    IWheelbarrowsSystem* _wheelbarrowsSystem = nullptr;
    ViewFactory _views{"WheelbarrowsRoot"};
};

} // namespace

/// The lowest row that reaches up to the level, in whatever order they stand; without one, the highest.
const WheelbarrowsDataStaticModel* WheelbarrowsRepository::GetWheelbarrowsData(int level)
{
    const GameData::GameWheelbarrowStaticModel* best = nullptr;
    // Pairs compare by the first number, so a row that reaches the level beats one that does not.
    // With rows 5, 10 and 20, level 7 ranks them (1, -5), (0, 10) and (0, 20), and 10 wins; level
    // 25 gives (1, -5), (1, -10) and (1, -20), and 20 wins.
    const auto rank = [level](const GameData::GameWheelbarrowStaticModel& row) {
        return row.level >= level ? std::pair(0, row.level) : std::pair(1, -row.level);
    };
    for (const auto& [id, row] : _gameData->wheelbarrows) {
        if (!best || rank(*row) < rank(*best)) {
            best = row.get();
        }
    }
    if (!best) {
        // An empty table ends here; WheelbarrowsSystem then falls back on its zero limits.
        return nullptr;
    }
    // Stored on the first request for a row; later ones return the same address and leave the
    // entry as it is.
    return &_data
                .try_emplace(best->id, WheelbarrowsDataStaticModel{best->id, best->max_wheelbarrows,
                                                                   best->max_level, best->dps_by_level})
                .first->second;
}

IWheelbarrowView& WheelbarrowsViewService::CreateView(WheelbarrowModel& model)
{
    const Grid::ICellController* cell = _gridUseCases->AssignCell(model.Id, model.GridPosition);
    if (!cell) {
        // Leaves the controller's constructor, so no wheelbarrow without a cell is registered.
        throw InvalidOperationError(fmt::format("There is no cell for '{}'.", model.Id));
    }
    // The grid may have chosen another cell, and the model is what the save and BringUp read.
    model.GridPosition = cell->Model().Coordinates();
    auto& view = _views.Create<WheelbarrowView>("WheelbarrowView");
    view.SetElementId(model.Id);
    // The controller is still being built and not yet in the list, so the first one in an empty
    // list is named wheelbarrow_00.
    view.Object().SetName(fmt::format("wheelbarrow_{:02}", _wheelbarrowsSystem->Wheelbarrows().size()));
    view.Object().SetPosition(cell->GetPosition());
    return view;
}

void WheelbarrowsModuleInstaller::InstallBindings(Container& container)
{
    container.Single<WheelbarrowsSystem, IWheelbarrowsSystem>();
    container.Single<WheelbarrowsViewService, IWheelbarrowsViewService>();
    container.Single<WheelbarrowDamageService, IWheelbarrowsDamageService>();
    container.Single<WheelbarrowsEventsEmitter, IWheelbarrowsEventsEmitter>();
    container.Single<WheelbarrowsRepository, IWheelbarrowsRepository>();
    container.Single<WheelbarrowsUseCases>();
}

void AddWheelbarrowsTypes(Types& types)
{
    types.Add<WheelbarrowDamageSensorBehaviour, WheelbarrowMergeSensorBehaviour, WheelbarrowView>();
}

} // namespace Velmora::Wheelbarrows
