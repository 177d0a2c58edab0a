/*
 * Tells the contextual pointer hint which actions make sense right now and which object on the
 * screen the finger should touch for each. An action id picks a row of the table `actions`, whose
 * two functions read the game through one `Building` that holds the injected systems and the tests
 * on them. Availability looks at the state of the game alone, while a target must also be visible,
 * so an available action can still have no target. Nothing is remembered between calls: each
 * question walks the models anew. Three small services answer for the top menu, the level range
 * and running tutorials, and the installer binds them all by interface.
 */
#include <algorithm>

#include "economy/currencies/CurrenciesPorts.h"
#include "economy/generators/GeneratorsUseCases.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/workers/WorkersUseCases.h"
#include "engine/base/Container.h"
#include "engine/drawing/Screen.h"
#include "engine/scene/RectTransform.h"
#include "engine/ui/PointerEvents.h"
#include "kernel/enums/Enums.h"
#include "tutorial/hint/ContextualPointerHintSystem.h"
#include "tutorial/hint/PointerHintInstaller.h"
#include "tutorial/pointers/PointersPorts.h"
#include "tutorial/tutorials/TutorialsPorts.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"
#include "ui/shell/ShellPorts.h"
#include "world/levels/LevelsPorts.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::PointerHint {
namespace {

using Generators::IGeneratorController;
using Obstacles::IObstacleController;
using Pickups::IPickupController;

/// What the player could do in the building, and where.
struct Building {
    void Inject(Container& container)
    {
        container.Fill(currencies, generators, generatorsUseCases, obstacles, bubbles, pickups, pointerEvents,
                       screen, worldToUI, menus, workersUseCases);
    }

    // Level 0 counts as locked. One such apartment is enough to hold back the hint at the lift,
    // see the first row of `actions`.
    bool IsLockedApartment(const IGeneratorController& generator) const
    {
        return generator.Model().StaticModel->Type == eGeneratorType::APARTMENT &&
               generator.Model().Level == 0;
    }
    bool IsFinishedLift(const IObstacleController& obstacle) const
    {
        return obstacle.Model().StaticModel->Type == eObstacleType::END_LEVEL &&
               obstacle.Model().State == Obstacles::ObstacleState::Finished;
    }
    bool CouldAutomate(const IGeneratorController& generator) const
    {
        const Generators::GeneratorModel& model = generator.Model();
        // The use case is asked last, just for generators that have a level and aren't automated
        // yet.
        return model.Level > 0 && !model.IsAutomated && generatorsUseCases->CouldAutomate(model.Id);
    }
    bool IsWorkerBox(const IPickupController& pickup) const { return pickup.Model().Type == ePickup::WORKER; }
    /// The levels that the player can pay for lead to the next multiplier.
    bool ReachesNextStep(const IGeneratorController& generator) const;

    /// What the first one that fits has to touch, if the player can see it.
    template <class Element, class Touch>
    SceneObject* First(const std::vector<Element*>& elements, bool (Building::*fits)(const Element&) const,
                       const Touch& touch) const
    {
        // Order in the list decides. An element that fits but has no button, or whose button is
        // out of view, is passed over: if the first of three fitting homes is scrolled away, the
        // second one's button is returned. `touch` is called just for elements that fit.
        for (const Element* element : elements) {
            SceneObject* target = (this->*fits)(*element) ? touch(*element) : nullptr;
            if (target && IsSeen(*target)) {
                return target;
            }
        }
        // Null means either that nothing fits or that nothing fitting can be seen; `Any` tells the
        // two apart.
        return nullptr;
    }
    template <class Element>
    bool Any(const std::vector<Element*>& elements, bool (Building::*fits)(const Element&) const) const
    {
        // Visibility plays no part here, and an empty list gives false.
        return std::ranges::any_of(elements, [&](const Element* each) { return (this->*fits)(*each); });
    }
    bool IsSeen(const SceneObject& target) const;

    // None of these are owned, and the tests use them without checking for null, so `Inject` has
    // to come first.
    Currencies::ICurrenciesSystem* currencies = nullptr;
    Generators::IGeneratorsSystem* generators = nullptr;
    Generators::GeneratorsUseCases* generatorsUseCases = nullptr;
    Obstacles::IObstaclesSystem* obstacles = nullptr;
    Overlay::IGameElementsWidget* bubbles = nullptr;
    Pickups::IPickupsSystem* pickups = nullptr;
    PointerEvents* pointerEvents = nullptr;
    Screen* screen = nullptr;
    UI::IWorldToUIService* worldToUI = nullptr;
    UI::OstUISystem* menus = nullptr;
    Workers::WorkersUseCases* workersUseCases = nullptr;
};

bool Building::ReachesNextStep(const IGeneratorController& generator) const
{
    const Generators::GeneratorModel& model = generator.Model();
    // Something at level 0 has no multiplier to work towards, so no offer is asked for.
    if (model.Level == 0) {
        return false;
    }
    const Generators::LevelsToUp offer = generatorsUseCases->GetLevelsToUpForGenerator(model.Id);
    const std::vector<int>& steps = model.StaticModel->MultiplierSteps;
    // The first step above the level is the next one only if the steps are in ascending order. A
    // step equal to the level is already reached: with steps 10, 25, 50 and level 10 the next is
    // 25, so an offer of 15 levels reaches it and one of 14 doesn't.
    const auto next = std::ranges::find_if(steps, [&](int step) { return step > model.Level; });
    // The test against `end()` must stay before `*next`, since past the last step there is nothing
    // to read.
    return offer.levels > 0 && currencies->HasEnough("money", offer.cost) && next != steps.end() &&
           model.Level + offer.levels >= *next;
}

bool Building::IsSeen(const SceneObject& target) const
{
    const RectTransform* rect = target.Rect();
    const Vec3 middle = rect ? rect->WorldCenter() : Vec3{};
    // An element with a rect lies in a menu, where world coordinates serve directly as pixels;
    // anything else stands in the building and has to be projected. The zero vector above is never
    // used as a place, as this line asks for the rect again.
    const Vec2 pixel =
        rect ? Vec2{middle.x, middle.y} : worldToUI->ConvertToScreenSpaceUiPosition(target.Position());
    const auto width = static_cast<float>(screen->Size().x), height = static_cast<float>(screen->Size().y);
    // A strip at the top and the bottom is left out, but none at the sides. On a screen 1920
    // pixels high it is 57.6 pixels, so heights from there to 1862.4 count.
    const float edge = height * 0.03f; // no finger goes there
    const SceneObject& mainMenu = menus->MainMenu()->Object();
    // For something inside the main menu `IsOverMenu` isn't asked at all, so the menu that holds a
    // button can't count as covering it.
    return target.IsActive() && Rect{{0, edge}, {width, height - 2 * edge}}.Contains(pixel) &&
           (target.IsBelow(mainMenu) || !pointerEvents->IsOverMenu(pixel, mainMenu));
}

SceneObject* ButtonOf(const Overlay::IGameElementWidget* bubble)
{
    // Passes a missing bubble on as null, which `First` takes as a reason to try the next element.
    return bubble ? bubble->ActionButton() : nullptr;
}

struct Action {
    // Plain function pointers, so the lambdas in the table must not capture anything. Whatever
    // they need comes through the `Building`; the inner lambdas may capture it, because they go to
    // a template.
    bool (*isAvailable)(const Building&);
    SceneObject* (*target)(const Building&);
};

/// By `eContextualPointerHintActionId`.
constexpr Action actions[] = {
    {[](const Building& b) {
         // The lift is suggested once no locked apartment is left. Without any generators the
         // first test holds as well, and the lift alone decides.
         return !b.Any(b.generators->Generators(), &Building::IsLockedApartment) &&
                b.Any(b.obstacles->Obstacles(), &Building::IsFinishedLift);
     },
     [](const Building& b) {
         // The condition about locked apartments isn't repeated here, so a target alone doesn't
         // prove that the action is available. Ask `IsActionAvailable` too.
         return b.First(b.obstacles->Obstacles(), &Building::IsFinishedLift,
                        [&](const IObstacleController& lift) {
                            return ButtonOf(b.bubbles->GetEndLevelInfoWidget(lift.Model().Id));
                        });
     }},
    {[](const Building& b) { return b.Any(b.generators->Generators(), &Building::CouldAutomate); },
     [](const Building& b) {
         // The test runs again instead of reusing the result of the availability check, so a home
         // automated in between is no longer offered.
         return b.First(b.generators->Generators(), &Building::CouldAutomate,
                        [&](const IGeneratorController& home) {
                            return ButtonOf(b.bubbles->GetApartmentWidget(home.Model().Id));
                        });
     }},
    {[](const Building& b) { return b.Any(b.pickups->Pickups(), &Building::IsWorkerBox); },
     [](const Building& b) {
         // The box itself is touched, not a bubble. One without a view gives null and is skipped.
         return b.First(b.pickups->Pickups(), &Building::IsWorkerBox, [](const IPickupController& box) {
             return box.View() ? &box.View()->GetSceneObject() : nullptr;
         });
     }},
    {[](const Building& b) { return b.workersUseCases->CanPurchaseWorker(); },
     [](const Building& b) {
         // There is a single button, so `First` isn't used and `IsSeen` is called directly. The
         // name has to match the menu's content: if it is changed there, this action quietly loses
         // its target.
         SceneObject* button = b.menus->MainMenu()->Object().FindBelow("HireWorkerButton", Include::Active);
         return button && b.IsSeen(*button) ? button : nullptr;
     }},
    {[](const Building& b) { return b.Any(b.generators->Generators(), &Building::ReachesNextStep); },
     [](const Building& b) {
         // Money and offer are read at this moment, so the target can change as soon as the player
         // earns or spends.
         return b.First(b.generators->Generators(), &Building::ReachesNextStep,
                        [&](const IGeneratorController& generator) {
                            return ButtonOf(b.bubbles->GetGeneratorWidget(generator.Model().Id));
                        });
     }}};

class ContextualPointerHintTargetsService : public IContextualPointerHintTargetsService {
public:
    void Inject(Container& container)
    {
        // `_building` is a plain member that isn't bound in the container, so the injection is
        // handed on to it here.
        _building.Inject(container);
        container.Fill(_standingHands);
    }

    bool IsActionAvailable(eContextualPointerHintActionId actionId) const override
    {
        // The id serves as an index without a range check: each id needs a row, in the order of
        // the enum. The same holds for `GetTarget`.
        return actions[static_cast<std::size_t>(actionId)].isAvailable(_building);
    }
    SceneObject* GetTarget(eContextualPointerHintActionId actionId) const override
    {
        return actions[static_cast<std::size_t>(actionId)].target(_building);
    }
    bool IsOutweighed(eContextualPointerHintActionId actionId) const override
    {
        // Compares by position in the enum. Ids from `OpenWorkerBox` on give way while a standing
        // hand is in view, those before it don't, so where a new id is inserted decides how it
        // behaves.
        return actionId >= eContextualPointerHintActionId::OpenWorkerBox && _standingHands->IsAnyInView();
    }

private:
    Building _building;
    Pointers::IStandingHands* _standingHands = nullptr;
};

class UIContextualPointerHintService : public IUIContextualPointerHintService {
public:
    void Inject(Container& container) { container.Fill(_uiSystem); }
    bool IsMainMenuVisible() const override
    {
        // With no menu open the answer is false, and so it is when another menu lies on top of the
        // main one.
        const UI::MenuController* top = _uiSystem->TopMostMenu();
        return top && top->Id() == "MAIN_MENU";
    }

private:
    UI::OstUISystem* _uiSystem = nullptr;
};

class ContextualPointerLevelService : public IContextualPointerLevelService {
public:
    void Inject(Container& container) { container.Fill(_levelsSystem); }
    bool IsWithinLevelRange() const override
    {
        const int level = _levelsSystem->Model().CurrentLevel;
        // Both ends belong to the range: levels 1 and 5 pass, 0 and 6 don't.
        return level >= MinLevel && level <= MaxLevel;
    }

private:
    static constexpr int MinLevel = 1;
    static constexpr int MaxLevel = 5;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
};

class ContextualPointerTutorialService : public IContextualPointerTutorialService {
public:
    void Inject(Container& container) { container.Fill(_tutorialsSystem); }
    bool IsTutorialRunning() const override { return _tutorialsSystem->IsAnyTutorialRunning(); }

private:
    Tutorials::ITutorialsSystem* _tutorialsSystem = nullptr;
};

} // namespace

void ContextualPointerHintModuleInstaller::InstallBindings(Container& container)
{
    // The services live in an unnamed namespace, so other files can reach them only through the
    // interfaces named here.
    container.Single<ContextualPointerHintSystem, IContextualPointerHintSystem>();
    container.Single<ContextualPointerHintTargetsService, IContextualPointerHintTargetsService>();
    container.Single<UIContextualPointerHintService, IUIContextualPointerHintService>();
    container.Single<ContextualPointerLevelService, IContextualPointerLevelService>();
    container.Single<ContextualPointerTutorialService, IContextualPointerTutorialService>();
}

} // namespace Velmora::PointerHint
