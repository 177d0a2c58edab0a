/*
 * Declares the one handle by which the whole game is started, updated and ended. Callers can work
 * through IGameFeatures and needn't know a single system. GameFeatures implements it with a
 * pointer to each system, filled by Inject, and passes every call on to them. The expected course
 * is Inject, Initialize, then Tick and LateTick in each frame, and Dispose at the end. The systems
 * are only declared here, not included, so that a change in one of their headers doesn't reach
 * those who include this one.
 */
#pragma once

namespace Velmora {
// Declarations are enough for the pointers and references below; the full headers are needed only
// where the methods are called.
class Container;
struct IGlobalPoolSystem;
} // namespace Velmora
namespace Velmora::Bonuses {
struct IBonusesSystem;
}
namespace Velmora::Cards {
struct ICardsSystem;
}
namespace Velmora::Cranes {
struct ICranesSystem;
}
namespace Velmora::Currencies {
struct ICurrenciesSystem;
}
namespace Velmora::Decorations {
struct IDecorationSystem;
}
namespace Velmora::Dialog {
struct IDialogService;
}
namespace Velmora::DragAndDrop {
struct IDragAndDropSystem;
}
namespace Velmora::GachaChests {
struct IFreeGachaChestsSystem;
}
namespace Velmora::Generators {
struct IGeneratorsSystem;
}
namespace Velmora::Grid {
struct IGridSystem;
}
namespace Velmora::Levels {
struct ILevelsSystem;
}
namespace Velmora::MysteryBoxes {
struct IMysteryBoxesSystem;
}
namespace Velmora::Obstacles {
struct IObstaclesSystem;
}
namespace Velmora::Offers {
struct IOffersSystem;
}
namespace Velmora::OstCamera {
struct IOstCameraSystem;
}
namespace Velmora::Overlay {
struct IGameElementsWidget;
}
namespace Velmora::Pickups {
struct IPickupsSystem;
}
namespace Velmora::PlayerInput {
struct IPlayerInputSystem;
}
namespace Velmora::PointerHint {
struct IContextualPointerHintSystem;
}
namespace Velmora::ProgressGoals {
struct IOstProgressGoalsSystem;
}
namespace Velmora::Save {
struct ISaveService;
}
namespace Velmora::SpinningWheel {
struct ISpinningWheelSystem;
}
namespace Velmora::TimeTravels {
struct ITimeTravelsSystem;
}
namespace Velmora::TimedJobs {
struct ITimedJobsSystem;
}
namespace Velmora::Tutorials {
struct ITutorialsSystem;
}
namespace Velmora::UI {
class OstUISystem;
struct IResourcesCacheService;
} // namespace Velmora::UI
namespace Velmora::Wheelbarrows {
struct IWheelbarrowsSystem;
}
namespace Velmora::Workers {
struct IWorkersSystem;
}

namespace Velmora::Game {

/// All systems of the game at once.
struct IGameFeatures {
    // Virtual, so that an implementation can be deleted through a pointer to this interface.
    virtual ~IGameFeatures() = default;
    // Comes once before the first Tick, as the systems are updated without a test for whether they
    // have started.
    virtual void Initialize() = 0;
    // The same deltaTime is passed on to each system that is updated.
    virtual void Tick(float deltaTime) = 0;
    /// After all updates of a frame.
    virtual void LateTick(float deltaTime) = 0;
    virtual void Dispose() = 0;
};

/// Knows the three orders in which the systems start, take their steps and end. They differ, and the game
/// relies on each of them.
class GameFeatures : public IGameFeatures {
public:
    // Not part of the interface: whoever sets the game up needs the class itself, and those who
    // merely run it don't.
    void Inject(Container& container);
    void Initialize() override;
    void Tick(float deltaTime) override;
    void LateTick(float deltaTime) override;
    void Dispose() override;

private:
    // These pointers are null until Inject fills them, and nothing here deletes what they point
    // to. The systems must therefore outlive the last call, Dispose included. The fields are
    // sorted by namespace, which says nothing about the order of the calls.
    Bonuses::IBonusesSystem* _bonusesSystem = nullptr;
    Cards::ICardsSystem* _cardsSystem = nullptr;
    Cranes::ICranesSystem* _cranesSystem = nullptr;
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
    Decorations::IDecorationSystem* _decorationSystem = nullptr;
    Dialog::IDialogService* _dialogService = nullptr;
    IGlobalPoolSystem* _globalPoolSystem = nullptr;
    DragAndDrop::IDragAndDropSystem* _dragAndDropSystem = nullptr;
    GachaChests::IFreeGachaChestsSystem* _freeGachaChestsSystem = nullptr;
    Generators::IGeneratorsSystem* _generatorSystem = nullptr;
    Grid::IGridSystem* _gridSystem = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
    MysteryBoxes::IMysteryBoxesSystem* _mysteryBoxesSystem = nullptr;
    Obstacles::IObstaclesSystem* _obstacleSystem = nullptr;
    Offers::IOffersSystem* _offersSystem = nullptr;
    OstCamera::IOstCameraSystem* _ostCameraSystem = nullptr;
    // Used by LateTick alone.
    Overlay::IGameElementsWidget* _gameElementsWidget = nullptr;
    Pickups::IPickupsSystem* _pickupsSystem = nullptr;
    PlayerInput::IPlayerInputSystem* _playerInputSystem = nullptr;
    PointerHint::IContextualPointerHintSystem* _contextualPointerHintSystem = nullptr;
    ProgressGoals::IOstProgressGoalsSystem* _progressGoalsSystem = nullptr;
    // Started before all others, but ended in the midst of them.
    Save::ISaveService* _saveService = nullptr;
    SpinningWheel::ISpinningWheelSystem* _spinningWheelSystem = nullptr;
    TimeTravels::ITimeTravelsSystem* _timeTravelsSystem = nullptr;
    TimedJobs::ITimedJobsSystem* _timedJobsSystem = nullptr;
    Tutorials::ITutorialsSystem* _tutorialsSystem = nullptr;
    UI::IResourcesCacheService* _resourcesCacheService = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
    Wheelbarrows::IWheelbarrowsSystem* _wheelbarrowsSystem = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
};

} // namespace Velmora::Game
