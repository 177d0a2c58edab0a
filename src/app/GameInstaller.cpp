/*
 * Joins the game's modules into one program through three lists. AddGameTypes makes their classes
 * known to Types, AddScriptCommands gathers the commands for scripts, and GameInstaller puts the
 * services into the container. The installer is itself one of the registered types: Describe fills
 * its references, and InstallBindings then binds those objects and calls the modules' installers
 * one after another. The modules keep their own details, so what is decided here is which of them
 * take part and in what order they are called.
 */
#include "app/GameInstaller.h"

#include "data/DIGameDataInstaller.h"
#include "economy/away/AwayInstaller.h"
#include "economy/bonuses/BonusesInstaller.h"
#include "economy/cards/CardsInstaller.h"
#include "economy/conversors/ConversorsInstaller.h"
#include "economy/currencies/CurrenciesInstaller.h"
#include "economy/flyingicons/FlyingIconsInstaller.h"
#include "economy/flyingicons/ParticleAnimationsSystem.h"
#include "economy/generators/GeneratorsInstaller.h"
#include "economy/pickups/PickupsInstaller.h"
#include "economy/wheelbarrows/WheelbarrowsInstaller.h"
#include "economy/workers/WorkersInstaller.h"
#include "engine/Application.h"
#include "engine/animation/AnimationTypes.h"
#include "engine/base/Container.h"
#include "engine/particles/ParticleTypes.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/StateMachine.h"
#include "engine/scene/Types.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/UiTypes.h"
#include "engine/world/Camera.h"
#include "engine/world/WorldTypes.h"
#include "kernel/KernelTypes.h"
#include "kernel/pools/GlobalPoolSystem.h"
#include "monetization/adverts/AdvertsInstaller.h"
#include "monetization/bonusx2/BonusX2Installer.h"
#include "monetization/chests/ChestsInstaller.h"
#include "monetization/mysteryboxes/MysteryBoxesInstaller.h"
#include "monetization/offers/OffersInstaller.h"
#include "monetization/purchases/PurchasesInstaller.h"
#include "monetization/rewards/RewardsInstaller.h"
#include "monetization/shop/ShopInstaller.h"
#include "monetization/store/StoreInstaller.h"
#include "monetization/timetravels/TimeTravelsInstaller.h"
#include "monetization/videos/VideosInstaller.h"
#include "monetization/wheel/SpinningWheelInstaller.h"
#include "server/DICoreServerInstaller.h"
#include "telemetry/achievements/AchievementSystem.h"
#include "telemetry/analytics/DIAnalyticsControllerInstaller.h"
#include "telemetry/attribution/AppsflyerAttributionInstaller.h"
#include "telemetry/consent/ConsentInstallers.h"
#include "telemetry/errors/ErrorCapture.h"
#include "telemetry/gameevents/BiGameEventInstaller.h"
#include "telemetry/goals/ProgressGoalsInstaller.h"
#include "telemetry/notifications/NotificationsInstaller.h"
#include "telemetry/review/ReviewSystem.h"
#include "telemetry/support/HelpshiftSystem.h"
#include "tutorial/dialog/DialogInstaller.h"
#include "tutorial/hint/PointerHintInstaller.h"
#include "tutorial/pointers/PointersInstaller.h"
#include "tutorial/statemachine/StateMachineTutorialsInstaller.h"
#include "tutorial/textcommands/TextCommandsInstaller.h"
#include "tutorial/textcommands/TxtCommandBase.h"
#include "tutorial/tutorials/TutorialsInstaller.h"
#include "ui/audio/AudioInstaller.h"
#include "ui/clickfilter/ClickFilterInstaller.h"
#include "ui/haptics/HapticsInstaller.h"
#include "ui/mvc/MvcInstaller.h"
#include "ui/older/OlderInstaller.h"
#include "ui/shell/OstUIInstaller.h"
#include "ui/splash/SplashInstaller.h"
#include "world/camera/CameraInstaller.h"
#include "world/camerakit/CameraKitInstaller.h"
#include "world/checkpoints/CheckpointsInstaller.h"
#include "world/crane/CranesInstaller.h"
#include "world/decorations/DecorationsInstaller.h"
#include "world/drag/DragAndDropInstaller.h"
#include "world/effects/EffectsInstaller.h"
#include "world/elementmenus/ElementMenusInstaller.h"
#include "world/exterior/ExteriorInstaller.h"
#include "world/game/GameModuleInstaller.h"
#include "world/game/GameSystem.h"
#include "world/grid/GridInstaller.h"
#include "world/input/PlayerInputInstaller.h"
#include "world/levels/LevelsInstaller.h"
#include "world/obstacles/ObstaclesInstaller.h"
#include "world/overlay/GameElementsWidget.h"
#include "world/overlay/OverlayInstaller.h"
#include "world/persistence/PersistenceInstaller.h"
#include "world/timedjobs/TimedJobsInstaller.h"

namespace Velmora {

// Each module adds its own classes, so a new class in a module that is already listed belongs in
// that module's function and not here. The functions are mostly named after the module's folder
// while the namespace may differ: Music::AddAudioTypes belongs to audio, Help::AddSupportTypes to
// support and GachaChests::AddChestsTypes to chests. The list need not match the one in
// InstallBindings: Currencies, Bonuses and Checkpoints appear only there, Store, Adverts and Mvc
// only here.
void AddGameTypes(Types& types)
{
    // Of is called for its effect alone, as its result is dropped. The names come in one fixed
    // order and before any module adds its types, so what Of sets up for them can't depend on
    // which module mentions a layer first. Keep the order when adding a name.
    for (const char* layer : {"UI", "Characters", "Gameplay", "WorldUI", "Portraits", "Ignore"}) {
        types.GetLayers().Of(layer);
    }
    // These engine classes are added by name, whereas the engine's other groups below have
    // functions of their own.
    types.Add<AudioSource, MachineState, StateMachine>();
    AddWorldTypes(types);
    AddUiTypes(types);
    AddAnimationTypes(types);
    AddParticleTypes(types);
    AddKernelTypes(types);
    AddDataTypes(types);
    Analytics::AddAnalyticsTypes(types);
    GameEvents::AddGameEventsTypes(types);
    ProgressGoals::AddProgressGoalsTypes(types);
    Errors::AddErrorsTypes(types);
    Attribution::AddAttributionTypes(types);
    Consent::AddConsentTypes(types);
    Notifications::AddNotificationsTypes(types);
    Help::AddSupportTypes(types);
    Review::AddReviewTypes(types);
    Achievements::AddAchievementsTypes(types);
    Server::AddServerTypes(types);
    Music::AddAudioTypes(types);
    Mvc::AddMvcTypes(types);
    Older::AddOlderTypes(types);
    UI::AddShellTypes(types);
    Splash::AddSplashTypes(types);
    Grid::AddGridTypes(types);
    Decorations::AddDecorationsTypes(types);
    Exterior::AddExteriorTypes(types);
    Effects::AddEffectsTypes(types);
    ElementMenus::AddElementMenusTypes(types);
    Obstacles::AddObstaclesTypes(types);
    Generators::AddGeneratorsTypes(types);
    DragAndDrop::AddDragAndDropTypes(types);
    Workers::AddWorkersTypes(types);
    Wheelbarrows::AddWheelbarrowsTypes(types);
    Cranes::AddCraneTypes(types);
    Pickups::AddPickupsTypes(types);
    OstCamera::AddCameraTypes(types);
    CameraManager::AddCameraKitTypes(types);
    Overlay::AddOverlayTypes(types);
    TimedJobs::AddTimedJobsTypes(types);
    ParticleAnimations::AddFlyingIconsTypes(types);
    InputFilter::AddInputFilterTypes(types);
    Game::AddGameSystemTypes(types);
    // Registered like any other class, so that a scene can hold the installer and Describe can
    // give it its references. It has no module function to do this, as it belongs to none of the
    // modules.
    types.Add<GameInstaller>();
    Save::AddPersistenceTypes(types);
    Levels::AddLevelsTypes(types);
    Away::AddAwayTypes(types);
    Cards::AddCardsTypes(types);
    Conversors::AddConversorsTypes(types);
    MysteryBoxes::AddMysteryBoxesTypes(types);
    GachaChests::AddChestsTypes(types);
    Offers::AddOffersTypes(types);
    Purchases::AddPurchasesTypes(types);
    Rewards::AddRewardsTypes(types);
    Shop::AddShopTypes(types);
    Store::AddStoreTypes(types);
    Adverts::AddAdvertsTypes(types);
    Videos::AddVideosTypes(types);
    TimeTravels::AddTimeTravelsTypes(types);
    BonusX2::AddBonusX2Types(types);
    SpinningWheel::AddSpinningWheelTypes(types);
    TextCommands::AddTextCommandsTypes(types);
    Tutorials::AddTutorialsTypes(types);
    Core::Tutorial::AddStateMachineTutorialTypes(types);
    Pointers::AddPointersTypes(types);
    Dialog::AddDialogTypes(types);
}

// The container's list and the content check are both filled through this function. A command
// added in only one of those places would either be reported as a mistake though it works, or pass
// the check and be missing in the game, so new groups of commands go in here. It only adds to the
// list it is given, which stays the caller's.
void AddScriptCommands(TextCommands::TxtCommandList& list)
{
    TextCommands::AddFrameworkCommands(list);
    TextCommands::AddGameCommands(list);
    Dialog::AddDialogCommands(list);
}

// The strings are the names under which the references are looked up, so changing one means
// changing the content that uses it, while a member can be renamed freely. All six are required
// because InstallBindings dereferences each of them without a test; a reference that may be absent
// would need a check there as well.
void GameInstaller::Describe(Fields& fields)
{
    fields.Required("_gameSystem", _gameSystem)
        .Required("_poolParent", _poolParent)
        .Required("_worldCamera", _worldCamera)
        .Required("_overlayCamera", _overlayCamera)
        .Required("_gameElementsWidget", _gameElementsWidget)
        .Required("_flyingIcons", _flyingIcons);
}

// Needs the references from Describe, so it can't run on an installer whose fields have not been
// filled. Objects that exist already are bound first, then come the services of the modules. A
// module left out here would still have its types registered, but whoever asks the container for
// its services would not find them.
void GameInstaller::InstallBindings(Container& container)
{
    // Binds the one object under its class and under its interface, so that both ways of asking
    // lead to the same game system and no second one is made.
    container.Instance<Game::GameSystem, Game::IGameSystem>(*_gameSystem);
    // The name tells this camera from the overlay's, which the type alone could not do. Whoever
    // asks for one has to use exactly the same string, and the compiler can't notice a misspelt
    // one.
    container.Instance(*_worldCamera, "World");
    container.Instance(*_overlayCamera, "Overlay");
    container.Instance(*_poolParent, "PoolParent");
    container.Instance<Overlay::GameElementsWidget, Overlay::IGameElementsWidget>(*_gameElementsWidget);
    Overlay::OverlayModuleInstaller::InstallBindings(container);
    container.Instance<ParticleAnimations::ParticleAnimationsSystem,
                       ParticleAnimations::IParticleAnimationsSystem>(*_flyingIcons);

    // Unlike the instances above, this object does not come from the scene: the container makes
    // it, and shares the one it has made.
    container.Single<GlobalPoolSystem, IGlobalPoolSystem>();
    Music::SceneAudioInstaller::InstallBindings(container);
    Haptics::HapticsInstaller::InstallBindings(container);
    UI::OstUIServicesInstaller::InstallBindings(container);
    Save::SaveModuleInstaller::InstallBindings(container);
    Save::PersistenceModuleInstaller::InstallBindings(container);
    // The game system itself is already bound above, as it comes from the scene; this call is for
    // the bindings of its module.
    Game::GameModuleInstaller::InstallBindings(container);
    Currencies::CurrenciesModuleInstaller::InstallBindings(container);
    Grid::GridModuleInstaller::InstallBindings(container);
    Checkpoints::CheckpointsModuleInstaller::InstallBindings(container);
    Decorations::DecorationsModuleInstaller::InstallBindings(container);
    DragAndDrop::DragAndDropModuleInstaller::InstallBindings(container);
    Generators::GeneratorsModuleInstaller::InstallBindings(container);
    Pickups::PickupsModuleInstaller::InstallBindings(container);
    Cranes::CranesModuleInstaller::InstallBindings(container);
    Effects::EffectsInstaller::InstallBindings(container);
    Workers::WorkersModuleInstaller::InstallBindings(container);
    Wheelbarrows::WheelbarrowsModuleInstaller::InstallBindings(container);
    Bonuses::BonusesModuleInstaller::InstallBindings(container);
    Cards::CardsModuleInstaller::InstallBindings(container);
    Conversors::ConversorsModuleInstaller::InstallBindings(container);
    Obstacles::ObstaclesModuleInstaller::InstallBindings(container);
    Levels::LevelsModuleInstaller::InstallBindings(container);
    PlayerInput::PlayerInputModuleInstaller::InstallBindings(container);
    Exterior::ExteriorInstaller::InstallBindings(container);
    ElementMenus::ElementMenusInstaller::InstallBindings(container);
    Away::AwayModuleInstaller::InstallBindings(container);
    GachaChests::GachaChestModuleInstaller::InstallBindings(container);
    MysteryBoxes::MysteryBoxesModuleInstaller::InstallBindings(container);
    Offers::OffersModuleInstaller::InstallBindings(container);
    Purchases::PurchasesModuleInstaller::InstallBindings(container);
    Rewards::RewardsModuleInstaller::InstallBindings(container);
    Shop::ShopModuleInstaller::InstallBindings(container);
    Videos::VideoModuleInstaller::InstallBindings(container);
    TimeTravels::TimeTravelsModuleInstaller::InstallBindings(container);
    BonusX2::BonusX2ModuleInstaller::InstallBindings(container);
    SpinningWheel::SpinningWheelModuleInstaller::InstallBindings(container);
    Tutorials::TutorialModuleInstaller::InstallBindings(container);
    // Takes a function because a list made in the plain way would be empty: the commands have to
    // be in it before anybody receives it. The container passed in has no name, as filling the
    // list needs nothing from it. The list is returned as a unique_ptr, so nobody here keeps a
    // hold on it.
    container.Single<TextCommands::TxtCommandList>([](Container&) {
        auto list = std::make_unique<TextCommands::TxtCommandList>();
        AddScriptCommands(*list);
        return list;
    });
    PointerHint::ContextualPointerHintModuleInstaller::InstallBindings(container);
    ProgressGoals::OstProgressGoalsModuleInstaller::InstallBindings(container);
    Dialog::DialogModuleInstaller::InstallBindings(container);
    Attribution::ProgressCollectorInstaller::InstallBindings(container);
}

} // namespace Velmora
