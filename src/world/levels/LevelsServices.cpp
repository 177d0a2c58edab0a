/*
 * Turns a level file into a building that can be played, and takes it down again. On StartLevel,
 * LevelsSystem has LevelLoadService clear the old building and build the new one, then tells
 * LevelsEventsEmitter, which refreshes the main menu and the floors. Loading walks the root cells
 * of the file, creates a decoration or an obstacle for each, some with a generator, and then
 * assigns the covered cells in the grid. An element whose creation throws is noted and left out,
 * so the rest of the building still gets built.
 */
#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <functional>
#include <string>
#include <utility>

#include "economy/bonuses/BonusesPorts.h"
#include "economy/cards/CardsPorts.h"
#include "economy/generators/GeneratorsUseCases.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/wheelbarrows/WheelbarrowsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/base/Container.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "kernel/enums/Enums.h"
#include "kernel/tasks/Task.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/mysteryboxes/MysteryBoxesPorts.h"
#include "telemetry/gameevents/BiGameEventPorts.h"
#include "ui/shell/OstUISystem.h"
#include "world/camera/CameraPorts.h"
#include "world/checkpoints/CheckpointsUseCases.h"
#include "world/crane/CranesUseCases.h"
#include "world/decorations/DecorationsPorts.h"
#include "world/exterior/GridExteriorUseCases.h"
#include "world/grid/CleanGridUseCases.h"
#include "world/grid/GridPorts.h"
#include "world/grid/LevelFile.h"
#include "world/grid/LoadGridElementsUseCases.h"
#include "world/grid/LoadGridFromJsonUseCases.h"
#include "world/levels/LevelsInstaller.h"
#include "world/levels/LevelsPorts.h"
#include "world/levels/LevelsUseCases.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Levels {
namespace {

// A missing key and an empty value look the same to the caller.
std::string PropertyOf(const Grid::GridCellDefinition& cell, const std::string& key)
{
    const auto found = cell.CustomProperties.find(key);
    return found == cell.CustomProperties.end() ? std::string() : found->second;
}

/// Anything that is no level counts as 1.
int ObstacleLevelOf(const Grid::GridCellDefinition& cell)
{
    const std::string text = PropertyOf(cell, "obstacleLevel");
    int level = 1;
    // The whole text has to be a number: "3" gives 3, but "3a" stops after one character and gives
    // 1. Empty text and numbers too large for an int set error and give 1 as well, while "0" and
    // "-2" are raised to 1.
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), level);
    return error == std::errc() && end == text.data() + text.size() ? std::max(level, 1) : 1;
}

/// Knows which building is played and changes it.
class LevelsSystem : public ILevelsSystem {
public:
    void Inject(Container& container);

    const LevelsModel& Model() const override { return _model; }
    void SetLastVisitedTimestamp(std::int32_t timestamp) override { _model.LastVisitedTimestamp = timestamp; }
    bool IsLevelActive() const override { return _isLevelActive; }
    // Back to level 1, without a timestamp or missing elements. The active flag is not part of the
    // model and keeps its value.
    void Initialize() override { _model = {}; }
    void Dispose() override { EndLevel(); }
    void StartLevel(int levelIndex) override;
    void EndLevel() override;
    bool ExistLevel(int levelIndex) const override;

private:
    LevelsModel _model;
    // Whether there is a building to unload. StartLevel sets it before loading, and EndLevel
    // clears it.
    bool _isLevelActive = false;
    // Both are null until Inject has run, so levels can be started, ended or looked up only after
    // that.
    ILevelLoadService* _loadService = nullptr;
    ILevelsEventsEmitter* _emitter = nullptr;
};

/// Builds a level from its file, and takes it down again.
class LevelLoadService : public ILevelLoadService {
public:
    void Inject(Container& container);
    bool ExistLevel(int levelIndex) const override;
    std::vector<std::string> LoadLevel(int levelIndex) override;
    void UnloadLevel(int levelIndex) override;

private:
    /// What was built for one cell of the file.
    struct Element {
        std::string id; // empty when nothing was
        // Whether the covered cells are put into CellState::HIDE once they are assigned.
        bool hidesCells = false;
    };

    // Both note what could not be built.

    static void Build(const std::string& id, std::vector<std::string>& missing,
                      const std::function<void()>& build);
    void PlaceElements(const Grid::GridDefinition& level, std::vector<std::string>& missing);
    /// What nobody knows places nothing. Throws when the game's data lacks something of what is known.
    void PlaceElement(const Grid::GridCellDefinition& cell);
    Element CreateDecoration(const Grid::GridCellDefinition& cell);
    Element CreateObstacle(const Grid::GridCellDefinition& cell);
    void CreateGenerator(const Grid::GridCellDefinition& cell);
    void PutOnRoot(SceneObject& view, const Grid::GridCellDefinition& cell);

    // All of these are filled by Inject, which has to run before any level is looked up, loaded or
    // unloaded.
    Grid::LoadGridFromJsonUseCases* _loadGridUseCases = nullptr;
    Grid::LoadGridElementsUseCases* _gridElements = nullptr;
    Grid::IGridSystem* _gridSystem = nullptr;
    Obstacles::IObstaclesSystem* _obstacleSystem = nullptr;
    Decorations::IDecorationSystem* _decorationSystem = nullptr;
    OstCamera::IOstCameraSystem* _ostCameraSystem = nullptr;
    Checkpoints::CheckpointsUseCases* _checkpointsUseCases = nullptr;
    Exterior::GridExteriorUseCases* _gridExteriorUseCases = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
    Wheelbarrows::IWheelbarrowsSystem* _wheelbarrowsSystem = nullptr;
    MysteryBoxes::IMysteryBoxesSystem* _mysteryBoxesSystem = nullptr;
    GachaChests::IGachaChestsOpening* _gachaChests = nullptr;
    Cards::ICardsSystem* _cardsSystem = nullptr;
    Pickups::IPickupsSystem* _pickupsSystem = nullptr;
    Cranes::ICranesSystem* _cranesSystem = nullptr;
    Cranes::CranesUseCases* _cranesUseCases = nullptr;
    Generators::IGeneratorsSystem* _generatorsSystem = nullptr;
    Generators::WorkersShedUseCases* _workersShedUseCases = nullptr;
};

// Passes the change of levels on to menu, floors, bonuses and game events, so that LevelsSystem
// depends on none of them.
class LevelsEventsEmitter : public ILevelsEventsEmitter {
public:
    void Inject(Container& container);
    void OnLevelStarted(int levelIndex) override;
    void OnUnloadLevel() override;

private:
    Grid::CleanGridUseCases* _cleanGridUseCases = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
    Bonuses::IBonusesSystem* _bonusesSystem = nullptr;
    GameEvents::IBiGameEvents* _gameEvents = nullptr;
};

/// Boot task: cleans the floors that nothing blocks any more, as the save left them, and looks at the next
/// ones.
class TaskRefreshLevelState : public Task {
public:
    void Inject(Container& container) override;

private:
    void DoStart() override;

    Checkpoints::CheckpointsUseCases* _checkpointsUseCases = nullptr;
    Grid::CleanGridUseCases* _cleanGridUseCases = nullptr;
};

} // namespace

void LevelsSystem::Inject(Container& container)
{
    container.Fill(_loadService, _emitter);
}

void LevelsSystem::StartLevel(int levelIndex)
{
    // Tested before anything changes, so a wrong number leaves the active level as it is.
    if (levelIndex <= 0) {
        throw ArgumentRangeError("Levels count from 1.", "levelIndex");
    }
    // The old building goes while CurrentLevel still holds its number, and before the new one is
    // built, since UnloadLevel empties the very systems that LoadLevel fills. Starting the same
    // number again takes this path too.
    if (_isLevelActive) {
        _loadService->UnloadLevel(_model.CurrentLevel);
        _emitter->OnUnloadLevel();
    }
    // Number and flag are set before loading. Whoever asks during the load gets the new number,
    // and if LoadLevel throws, the level still counts as active, so the next StartLevel or
    // EndLevel clears what was built until then.
    _model.CurrentLevel = levelIndex;
    _isLevelActive = true;
    _model.MissingElements = _loadService->LoadLevel(levelIndex);
    _emitter->OnLevelStarted(levelIndex);
}

void LevelsSystem::EndLevel()
{
    // Clears the flag and reads its old value in one step, so a second call, for instance through
    // Dispose, unloads nothing.
    if (std::exchange(_isLevelActive, false)) {
        _loadService->UnloadLevel(_model.CurrentLevel);
    }
}

bool LevelsSystem::ExistLevel(int levelIndex) const
{
    return _loadService->ExistLevel(levelIndex);
}

void LevelLoadService::Inject(Container& container)
{
    container.Fill(_loadGridUseCases, _gridElements, _gridSystem, _obstacleSystem, _decorationSystem,
                   _ostCameraSystem, _checkpointsUseCases, _gridExteriorUseCases, _workersSystem,
                   _pickupsSystem, _cranesSystem, _cranesUseCases, _generatorsSystem, _workersShedUseCases,
                   _wheelbarrowsSystem, _mysteryBoxesSystem, _cardsSystem, _gachaChests);
}

// Only the asset is looked for. Its text is not parsed, so a file that fails to load later still
// counts as a level.
bool LevelLoadService::ExistLevel(int levelIndex) const
{
    return _loadGridUseCases->FindLevelAsset(levelIndex) != nullptr;
}

// An empty list means that no creation failed, but it also comes back when the level has no asset
// or no usable data; that case shows only in the log.
std::vector<std::string> LevelLoadService::LoadLevel(int levelIndex)
{
    const auto asset = _loadGridUseCases->FindLevelAsset(levelIndex);
    if (!asset) {
        Log::Error("[LevelLoadService] Level asset not found for index {}.", levelIndex);
        return {};
    }
    const auto level = _loadGridUseCases->TryLoadFromJson(asset);
    if (!level) {
        Log::Error("[LevelLoadService] Failed to load grid data for level {}.", levelIndex);
        return {};
    }
    // From here on the level's grid has to be the current one: PutOnRoot and SetupExterior both
    // dereference it.
    _checkpointsUseCases->RemoveCheckpointBonuses();
    std::vector<std::string> missing;
    // The shed is no cell of the file, yet it goes through Build too, so a failure puts it on the
    // missing list and the level still loads.
    Build("WORKERS_SHED", missing, [this] { _workersShedUseCases->CreateWorkersShed(); });
    _cranesUseCases->CreateCrane();
    PlaceElements(*level, missing);
    _workersSystem->SetCurrentLevel(levelIndex);
    _wheelbarrowsSystem->SetCurrentLevel(levelIndex);
    _mysteryBoxesSystem->SetCurrentLevel(levelIndex);
    _gachaChests->LoadPersistentData({}); // obstacles of two buildings may have one id
    _cardsSystem->RefreshBonuses();
    _ostCameraSystem->ResetCameraPosition();
    // Follows PlaceElements, so the exterior gets the grid with its elements assigned.
    _gridExteriorUseCases->SetupExterior(*_gridSystem->CurrentGrid());
    return missing;
}

// The number is ignored, because each system is emptied as a whole. LoadLevel relies on this: it
// adds obstacles, decorations and generators without clearing earlier ones.
void LevelLoadService::UnloadLevel(int)
{
    _gridSystem->DeleteCurrentGrid();
    _obstacleSystem->ClearObstacles();
    _decorationSystem->ClearDecorations();
    _workersSystem->Dispose();
    _wheelbarrowsSystem->ClearWheelbarrows();
    _generatorsSystem->Dispose();
    _pickupsSystem->ClearPickups();
    _cranesSystem->Dispose();
}

// Turns an exception into an entry on the missing list. If three cells name the same broken id,
// the log gets three lines and the list one entry. The function is called at once and not kept, so
// callers may capture their locals by reference.
void LevelLoadService::Build(const std::string& id, std::vector<std::string>& missing,
                             const std::function<void()>& build)
{
    try {
        build();
    } catch (const std::exception& exception) {
        Log::Exception(fmt::format("Element '{}' of the level is left out", id), exception);
        if (std::ranges::find(missing, id) == missing.end()) {
            missing.push_back(id);
        }
    }
}

void LevelLoadService::PlaceElements(const Grid::GridDefinition& level, std::vector<std::string>& missing)
{
    for (const Grid::GridCellDefinition& cell : level.Cells) {
        // An element of 2 x 2 covers four cells but is built once, from its root.
        if (!cell.IsRoot || cell.GridElementId.empty()) {
            continue;
        }
        // Asked before anything is created, so an element without room leaves no controller or
        // view behind. It is logged, but does not go on the missing list.
        if (!_gridSystem->CanAssignElement(cell.Root, cell.Size)) {
            Log::Warning("[LevelLoadService] Cannot assign element '{}' at ({}, {}) with size ({}, {}).",
                         cell.GridElementId, cell.Root.x, cell.Root.y, cell.Size.x, cell.Size.y);
            continue;
        }
        Build(cell.GridElementId, missing, [&] { PlaceElement(cell); });
    }
}

void LevelLoadService::PlaceElement(const Grid::GridCellDefinition& cell)
{
    Element element;
    if (_decorationSystem->IsDecoration(cell.GridElementId)) {
        element = CreateDecoration(cell);
    } else if (_obstacleSystem->IsObstacle(cell.GridElementId)) {
        element = CreateObstacle(cell);
    } else if (_gridElements->GetGridElements().contains(cell.GridElementId)) {
        // Build catches this and puts the id on the missing list. The unknown id below is only
        // logged and stays off that list.
        throw InvalidOperationError("The game's data lacks its row.");
    } else {
        Log::Error("[LevelLoadService] Nobody knows the element '{}' at ({}, {}).", cell.GridElementId,
                   cell.Root.x, cell.Root.y);
        return;
    }
    // The grid gets the id of the created model, not the one from the file. Cells are assigned
    // last, so an exception during creation leaves them free for others.
    for (Grid::ICellController* covered : _gridSystem->AssignElement(element.id, cell.Root, cell.Size)) {
        if (element.hidesCells) {
            covered->SetState(Grid::CellState::HIDE);
        }
    }
}

LevelLoadService::Element LevelLoadService::CreateDecoration(const Grid::GridCellDefinition& cell)
{
    auto& decoration = _decorationSystem->CreateDecorationController(cell.GridElementId);
    PutOnRoot(decoration.View()->GetSceneObject(), cell);
    // Furniture hides nothing: its cells are assigned but keep their state.
    return {decoration.Model().Id, false};
}

LevelLoadService::Element LevelLoadService::CreateObstacle(const Grid::GridCellDefinition& cell)
{
    auto& obstacle =
        _obstacleSystem->CreateObstacleController(cell.GridElementId, ObstacleLevelOf(cell), cell.Root);
    PutOnRoot(obstacle.View()->GetSceneObject(), cell);
    if (obstacle.Model().StaticModel->RewardType == eObstacleReward::GENERATOR) {
        try {
            CreateGenerator(cell);
        } catch (const std::exception&) {
            _obstacleSystem->Remove(obstacle); // else it would block its floors for ever, out of reach
            // Thrown on, so that Build notes the obstacle as missing and PlaceElement does not
            // assign its cells.
            throw;
        }
    }
    const eObstacleType type = obstacle.Model().StaticModel->Type;
    // Checkpoints and the lift leave their cells in view; obstacles of other types hide what they
    // cover.
    return {obstacle.Model().Id, type != eObstacleType::CHECKPOINT && type != eObstacleType::END_LEVEL};
}

/// It stands behind the obstacle that it comes out of, and opens towards its side of the house.
void LevelLoadService::CreateGenerator(const Grid::GridCellDefinition& cell)
{
    auto* generator =
        _generatorsSystem->CreateGeneratorController(PropertyOf(cell, "generatorStaticId"), cell.Root);
    PutOnRoot(generator->View()->GetSceneObject(), cell);
    // Column 0 is the left wall and keeps the direction as created. A higher column counts as the
    // right side, such as column 4 in a building 6 wide.
    if (cell.Root.x > 0) {
        generator->View()->Reverse();
    }
}

// Needs a current grid that holds the root; PlaceElements has asked CanAssignElement about that
// place before. The view is turned about its y axis only.
void LevelLoadService::PutOnRoot(SceneObject& view, const Grid::GridCellDefinition& cell)
{
    view.SetPosition(_gridSystem->CurrentGrid()->Find(cell.Root)->GetPosition());
    view.SetLocalAngles({0, cell.Rotation, 0});
}

void LevelsEventsEmitter::Inject(Container& container)
{
    container.Fill(_cleanGridUseCases, _uiSystem, _bonusesSystem, _gameEvents);
}

// StartLevel calls this between unloading and loading. The model still has the old number when the
// duration is queued, and bonuses granted while the new building loads are not cleared along with
// the old ones.
void LevelsEventsEmitter::OnUnloadLevel()
{
    _gameEvents->EnqueueGoalDurationEvent();
    _bonusesSystem->ClearLocalBonuses();
}

void LevelsEventsEmitter::OnLevelStarted(int)
{
    _uiSystem->RefreshMainMenu();
    // The new elements are already assigned here, so the rows are judged with them in place.
    _cleanGridUseCases->RefreshRowsCleanState(false);
}

void TaskRefreshLevelState::Inject(Container& container)
{
    container.Fill(_checkpointsUseCases, _cleanGridUseCases);
}

void TaskRefreshLevelState::DoStart()
{
    _cleanGridUseCases->RefreshRowsCleanState(false);
    // Comes after the refresh, so that it goes by the rows as they are now.
    _checkpointsUseCases->LookAtWork();
    Complete();
}

// The end of a building is bound by its own installer. LevelsUseCases is bound without an
// interface, so it is asked for by its class.
void LevelsModuleInstaller::InstallBindings(Container& container)
{
    container.Single<LevelsSystem, ILevelsSystem>();
    container.Single<LevelLoadService, ILevelLoadService>();
    EndLevel::EndLevelModuleInstaller::InstallBindings(container);
    container.Single<LevelsUseCases>();
    container.Single<LevelsEventsEmitter, ILevelsEventsEmitter>();
}

void AddLevelsTypes(Types& types)
{
    types.Add<TaskRefreshLevelState>();
}

} // namespace Velmora::Levels
