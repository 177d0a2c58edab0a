/*
 * Plays tutorials that are written as scripts, and checks their content. In the game a
 * TxtTutorialController launches its script, and the end of the script either completes the
 * tutorial or, if the player was lost, gives it up and tries again after some free play.
 * TutorialsSystem passes the outcome to TutorialEventsListener, which refreshes the screen and
 * saves. CheckTutorials takes another path: it reads the same controllers from a template,
 * compares the names in their conditions with what exists, runs their scripts through ScriptCheck
 * and weighs them against the tables. TutorialIdsHeader turns the ids of that template into
 * constants.
 */
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <set>

#include "data/save/SavePorts.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/base/NearestWord.h"
#include "engine/files/Json.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Installer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/tweens/Tweens.h"
#include "kernel/enums/GridElement.h"
#include "kernel/settings/GameSettings.h"
#include "kernel/tasks/Task.h"
#include "telemetry/gameevents/BiGameEventPorts.h"
#include "tutorial/textcommands/ScriptCheck.h"
#include "tutorial/textcommands/TextCommandPorts.h"
#include "tutorial/tutorials/TutorialConditions.h"
#include "tutorial/tutorials/TutorialController.h"
#include "tutorial/tutorials/TutorialsInstaller.h"
#include "tutorial/tutorials/TutorialsSystem.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/HeaderWidget.h"
#include "ui/shell/OstUISystem.h"
#include "world/grid/LevelFile.h"
#include "world/grid/LoadGridElementsUseCases.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::Tutorials {
namespace {

/// A tutorial that a script carries out.
class TxtTutorialController : public TutorialController {
public:
    // Null if no asset is set. CheckTutorials calls this on controllers of a template, so it must
    // not depend on the injected services.
    const TextAsset* Script() const { return _textAsset.get(); }
    void Event(const std::string& eventName) override { _txtEventService->SendEvent(eventName); }
    /// The deed has been saved by now: after a kill the lesson would wait for something that is over.
    void OnUpdate(float) override
    {
        // Acts once per lesson: Complete() makes IsCompleted() true, which closes this condition
        // for the following updates. The tutorial stays the active one until its script has ended,
        // so no other starts while the engine is still tidying up.
        if (_tutorialsSystem->ActiveTutorial() == this && _txtCommandEngine->IsTidyingUp() &&
            !IsCompleted()) {
            // Records the progress and ends the event subscription, but does not tell the system.
            // CompleteActiveTutorial does that later and completes the tutorial a second time,
            // which changes nothing.
            Complete();
            _saveService->Save(nullptr);
        }
    }

    void Describe(Fields& fields) override
    {
        TutorialController::Describe(fields);
        fields.Required("_textAsset", _textAsset);
    }
    void Inject(Container& container) override
    {
        TutorialController::Inject(container);
        container.Fill(_saveService, _txtEventService, _txtCommandEngine, _tutorialsSystem);
    }

protected:
    void StartTutorialInternal() override;

private:
    void PlayWithoutLessons();

    std::shared_ptr<TextAsset> _textAsset;
    Save::ISaveService* _saveService = nullptr;
    TextCommands::ITxtEventService* _txtEventService = nullptr;
    TextCommands::ITxtCommandEngine* _txtCommandEngine = nullptr;
    ITutorialsSystem* _tutorialsSystem = nullptr;
};

/// All tutorials of the scene stand below it.
class DefaultTutorialControllerRepository : public Installer, public ITutorialControllerRepository {
public:
    void InstallBindings(Container& container) override
    {
        container.Instance<DefaultTutorialControllerRepository, ITutorialControllerRepository>(*this);
    }
    std::vector<TutorialController*> GetTutorialControllers() const override
    {
        return Object().GetAllBelow<TutorialController>();
    }
};

/// Only developers can do without lessons.
class DefaultTutorialSettingsRepository : public ITutorialSettingsRepository {
public:
    void Inject(Container& container) { container.Fill(_device, _gameSettings); }
    bool AreTutorialsDisabled() const override
    {
        // Both must hold: in a build that is not a debug build the setting has no effect.
        return _device->Facts().isDebugBuild && _gameSettings->TUTORIAL_DISABLED;
    }

private:
    Device* _device = nullptr;
    GameSettings* _gameSettings = nullptr;
};

/// What the game does when a tutorial begins or ends: menus show what is unlocked, progress is saved.
class TutorialEventsListener : public ITutorialEventsListener {
public:
    void Inject(Container& container)
    {
        container.Fill(_uiSystem, _gameElementsWidget, _saveService, _gameEvents, _tutorialsSystem);
    }
    void OnTutorialStarted(TutorialController&) override
    {
        _uiSystem->RefreshMainMenu();
        _gameElementsWidget->Refresh();
    }
    void OnTutorialAutocompleted(TutorialController&) override
    {
        // What was locked until then is open.
        _uiSystem->RefreshMainMenu();
        _uiSystem->Header().Refresh();
    }
    void OnTutorialFinished(TutorialController& tutorial) override
    {
        // Does not refresh the game elements, because one of two calls follows at once:
        // OnTutorialStarted if another tutorial begins, or OnReturnToGameplay if none does. Both
        // refresh them.
        _saveService->Save(nullptr);
        const std::string id = tutorial.Id();
        const double index = _tutorialsSystem->GetTutorialIndex(id);
        _gameEvents->EnqueueUniqueObjectiveEvent("TUTORIAL", {index}, {id});
    }
    void OnReturnToGameplay() override { _gameElementsWidget->Refresh(); }

private:
    UI::OstUISystem* _uiSystem = nullptr;
    Overlay::IGameElementsWidget* _gameElementsWidget = nullptr;
    Save::ISaveService* _saveService = nullptr;
    GameEvents::IBiGameEvents* _gameEvents = nullptr;
    ITutorialsSystem* _tutorialsSystem = nullptr;
};

/// The last step into the game: from now on tutorials may begin.
class TaskTryStartTutorial : public Task {
public:
    void Inject(Container& container) override { container.Fill(_tutorialsSystem); }

private:
    void DoStart() override
    {
        // Without this the next call would return false at once. Its result is not needed: the
        // task is complete even if no tutorial can start now.
        _tutorialsSystem->Enable();
        _tutorialsSystem->TryStartAnyTutorial();
        Complete();
    }

    ITutorialsSystem* _tutorialsSystem = nullptr;
};

} // namespace

void TxtTutorialController::StartTutorialInternal()
{
    // Runs when the script ends, and decides by what became of the player. A lesson that OnUpdate
    // has already recorded as completed is not given up even if the player was lost in its last
    // part, since it must not come again.
    const Callback<void()> end(this, [this] {
        if (_txtCommandEngine->HasLostPlayer() && !IsCompleted()) {
            PlayWithoutLessons();
        } else {
            _tutorialsSystem->CompleteActiveTutorial();
        }
    });
    try {
        _txtCommandEngine->Launch(_textAsset ? _textAsset->text : "", end, Id());
    } catch (const std::exception& exception) {
        // The lesson is lost, the game is not: whatever waits for it is open now.
        Log::Exception("The tutorial " + Id(), exception);
        // Does not go through the end callback, which could give the lesson up and bring it back.
        // A script that fails to launch would only fail again.
        _tutorialsSystem->CompleteActiveTutorial();
    }
}

/// Whoever was lost in a lesson looks around for himself before it comes again.
void TxtTutorialController::PlayWithoutLessons()
{
    constexpr float freePlay = 20;
    // Also disables the system, so nothing starts during the free play. If the lesson is given up
    // for the second time, this completes it, and the next tutorial has to wait for the same
    // interval.
    _tutorialsSystem->GiveUpActiveTutorial();
    GetTweens().Create().AppendInterval(freePlay).AppendCallback({this, [this] {
                                                                      // Giving up has disabled the system, so it must be
                                                                      // enabled again before the attempt. The lesson that
                                                                      // was given up is still not completed and takes its
                                                                      // usual place in the order, so an earlier tutorial
                                                                      // may begin instead.
                                                                      _tutorialsSystem->Enable();
                                                                      _tutorialsSystem->TryStartAnyTutorial();
                                                                  }});
}

namespace {

/// Asks whether what a lesson's conditions promise is enough for its script.
void CheckPromises(const LessonState& state, const TextCommands::ScriptCheck& script,
                   const GameData::OstGameStaticModel& tables,
                   const std::function<void(const std::string&)>& report)
{
    // Level 0 means that the conditions name no level, and is then priced like level 1, with the
    // row WORKERS_1. If the table has no such row, the price is not checked.
    const auto* workers = tables.workers.Find(fmt::format("WORKERS_{}", std::max(1, state.level)));
    if (workers && script.Uses("HireWorkerButton")) {
        // The price grows by the multiplier with each worker already there. With a base cost of
        // 100, a multiplier of 1.5 and 2 workers it is 100 * 1.5 * 1.5 = 225, so conditions that
        // promise 200 money are reported.
        const double price = workers->base_cost * std::pow(workers->cost_multiplier, state.workers);
        if (state.money < price) {
            report(
                fmt::format("it hires a worker for {:.2f}, but may begin with {} money", price, state.money));
        }
    }
    for (const auto& [target, global] : {std::pair("SpinningWheelButton", "SPINNING_WHEEL_UNLOCK_LEVEL"),
                                         std::pair("wheelbarrow_", "WHEELBARROW_UNLOCK_LEVEL"),
                                         std::pair("BonusX2Button", "BONUS_X2_UNLOCK_LEVEL")}) {
        const auto* unlock = tables.globals.Find(global);
        // A lesson that names no level has 0 here and is reported for any unlock level above 0,
        // since it could begin too early. With an unlock level of 3, a promise of 2 is reported
        // and a promise of 3 is enough.
        if (unlock && script.Uses(target) && state.level < unlock->int_value) {
            report(fmt::format("it needs a CurrentLevelStartCondition: {} comes in building {}", target,
                               unlock->int_value));
        }
    }
}

void CheckNames(const char* kind, const std::vector<std::string>& names,
                const std::vector<std::string>& known, const std::function<void(const std::string&)>& report)
{
    for (const std::string& name : names) {
        if (std::ranges::find(known, name) == known.end()) {
            report(fmt::format("there is no {} \"{}\"{}", kind, name,
                               Suggestion(name, {known.begin(), known.end()})));
        }
    }
}

/// With which the building of that level begins; 0 for any.
std::vector<std::string> ReadObstacles(Assets& assets, int level)
{
    // Ignores case, so an element in a level file is recognised as an obstacle even if its id is
    // written with other capitals.
    std::set<std::string, Grid::IgnoringCase> kinds;
    for (const auto& kind : assets.LoadAll<ObstacleGridElement>("elements")) {
        kinds.insert(kind->id);
    }
    std::vector<std::string> files = assets.FilePathsBelow("Levels");
    if (level > 0) {
        // The number is padded to two digits: level 3 reads level_03.json, level 12 reads
        // level_12.json. For level 0 the list of all files stays, so an obstacle of any building
        // will do.
        files = {fmt::format("Levels/level_{:02}.json", level)};
    }
    std::vector<std::string> ids;
    for (const std::string& file : files) {
        // Created anew for each file, so no cells of the previous building remain.
        Grid::GridJsonData building;
        try {
            ReadJson(assets.ReadText(file), building);
        } catch (const std::exception&) {
            continue; // the check of levels says why
        }
        for (const Grid::GridCellJsonData& cell : building.cells) {
            // Only root cells count, so other cells of an element add no further ids. The id is
            // made from the root position and not from the kind of obstacle.
            if (cell.isRoot && kinds.contains(cell.gridElementId)) {
                ids.push_back(Obstacles::ObstacleModel::IdAt(cell.root));
            }
        }
    }
    return ids;
}

} // namespace

void CheckTutorials(Assets& assets, const Fonts& letters, const TextCommands::TxtCommandList& commands,
                    const std::function<void(const std::string& problem)>& report)
{
    // Without the template there is nothing to check, and that is not reported as a problem.
    const SceneObject* all = assets.LoadTemplate("tutorials");
    if (!all) {
        return;
    }
    GameData::OstGameStaticModel tables;
    // Joins two files into one object with the keys workers and globals, the two tables that
    // CheckPromises reads. The doubled braces are how fmt writes a single one.
    ReadJson(fmt::format(R"({{"workers":{},"globals":{}}})", assets.ReadText("tables/workers.json"),
                         assets.ReadText("tables/globals.json")),
             tables);
    TextCommands::ScriptCheck script(assets, letters, commands, report);
    const auto lessons = all->GetAllBelow<TxtTutorialController>(Include::Inactive);
    std::vector<std::string> lessonIds, menuIds;
    // All ids are collected before the first lesson is checked, because a lesson may name one that
    // stands further down.
    for (const auto* lesson : lessons) {
        lessonIds.push_back(lesson->Id());
    }
    if (const SceneObject* menus = assets.LoadTemplate("menus/all")) {
        for (const auto* menu : menus->GetAllBelow<UI::MenuController>(Include::Inactive)) {
            menuIds.push_back(menu->Id());
        }
    }
    std::set<std::string> ids;
    for (const auto* lesson : lessons) {
        const std::string id = lesson->Id();
        const auto complain = [&](const std::string& problem) {
            report(fmt::format("tutorials.jsonc: {}: {}", id, problem));
        };
        // insert returns false in its second part if the id was there before. The lesson is still
        // checked further, so its other mistakes are reported in the same run.
        if (!ids.insert(id).second) {
            complain("there is a tutorial of this name already");
        }
        if (!lesson->Object().Get<TutorialConditions>()) {
            complain("it never begins without OstTutorialConditions");
        }
        if (!lesson->Script() || lesson->Script()->name != id) {
            complain(fmt::format("its script should be scripts/{}", id));
            // The steps below need the right script, so the rest is skipped for this lesson only.
            continue;
        }
        const LessonState state = ReadConditions(lesson->Object());
        CheckNames("menu", state.menus, menuIds, complain);
        CheckNames("lesson", state.lessons, lessonIds, complain);
        // Reading the level files is left out for lessons that name no obstacle.
        if (!state.obstacles.empty()) {
            CheckNames("obstacle", state.obstacles, ReadObstacles(assets, state.level), complain);
        }
        // Comes before CheckPromises, which asks the same object what the script uses.
        script.Run(id, state.level);
        CheckPromises(state, script, tables, complain);
    }
    // The game waits for these, or asks for them by name.
    for (const char* id : {"TUTORIAL_PICKUP", "TUTORIAL_SHOP", "TUTORIAL_APARTMENT", "TUTORIAL_TIME_SKIP"}) {
        if (!ids.contains(id)) {
            report(fmt::format("tutorials.jsonc: there is no {}", id));
        }
    }
}

std::string TutorialIdsHeader(Assets& assets)
{
    std::string header = "#pragma once\n\nnamespace Velmora::Tutorials {\n\n";
    std::set<std::string> ids;
    const SceneObject* all = assets.LoadTemplate("tutorials");
    for (const TutorialController* tutorial :
         all ? all->GetAllBelow<TutorialController>(Include::Inactive) : std::vector<TutorialController*>()) {
        const std::string id = tutorial->Id();
        // TUTORIAL_SHOP becomes a constant of that name with the value "TUTORIAL_SHOP". A repeated
        // id is logged and left out, because a second definition of the same constant would not
        // compile.
        if (ids.insert(id).second) {
            header += fmt::format("inline constexpr const char* {0} = \"{0}\";\n", id);
        } else {
            Log::Error("Duplicated tutorial name.");
        }
    }
    return header + "\n} // namespace Velmora::Tutorials\n";
}

void TutorialModuleInstaller::InstallBindings(Container& container)
{
    // The system and its listener each hold a pointer to the other, so neither may use its pointer
    // before injection is done.
    container.Single<TutorialsSystem, ITutorialsSystem>();
    container.Single<TutorialProgressService, ITutorialProgressService>();
    container.Single<TutorialEventsListener, ITutorialEventsListener>();
    container.Single<DefaultTutorialSettingsRepository, ITutorialSettingsRepository>();
}

void AddTutorialsTypes(Types& types)
{
    types.Add<TxtTutorialController, DefaultTutorialControllerRepository, TaskTryStartTutorial>();
    AddConditionsTypes(types);
}

} // namespace Velmora::Tutorials
