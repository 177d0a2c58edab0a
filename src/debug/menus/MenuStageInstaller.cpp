/*
 * Puts up the game's menus on top of staged services and lets a script change what those services
 * answer. InstallBindings binds the staged members next to the game's own installers, Inject
 * fetches the services that the stage itself calls, and OnFirstUpdate starts them, hands several
 * menus their first data and lists the menus and cards. Offer turns names into calls. Many
 * operations write into a staged member such as _game or _wheel and then refresh the main menu or
 * show another one, so what one operation sets stays until a later one overwrites it.
 */
#include "debug/menus/MenuStageInstaller.h"

#include "data/assets/AssetManager.h"
#include "debug/cheats/DialogShortcuts.h"
#include "debug/menus/PosterStage.h"
#include "debug/menus/SplashStage.h"
#include "debug/menus/WidgetSheet.h"
#include "economy/bonuses/BonusesSystem.h"
#include "engine/base/Container.h"
#include "engine/scene/Operations.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/tweens/Tweens.h"
#include "engine/world/Camera.h"
#include "kernel/messaging/MessageBus.h"
#include "kernel/pools/GlobalPoolSystem.h"
#include "kernel/scenes/Kernel.h"
#include "kernel/scenes/KernelSettings.h"
#include "kernel/settings/GameSettings.h"
#include "kernel/texts/BindTexts.h"
#include "monetization/chests/ChestsInstaller.h"
#include "monetization/mysteryboxes/MysteryBoxesInstaller.h"
#include "monetization/offers/OffersInstaller.h"
#include "monetization/rewards/RewardsInstaller.h"
#include "monetization/shop/ShopInstaller.h"
#include "monetization/shop/ShopPorts.h"
#include "monetization/timetravels/TimeTravelsInstaller.h"
#include "telemetry/recorder/RecordedServices.h"
#include "telemetry/recorder/ServiceRecorder.h"
#include "tutorial/dialog/DialogInstaller.h"
#include "tutorial/dialog/DialogPorts.h"
#include "ui/audio/AudioMixerUseCases.h"
#include "ui/framework/MenuController.h"
#include "ui/haptics/HapticsInstaller.h"
#include "ui/shell/InfoFXUseCases.h"
#include "ui/shell/OstUISystem.h"

namespace Velmora::MenuStage {

void MenuStageInstaller::Describe(Fields& fields)
{
    // All four are dereferenced below without a null check, which is why they are required.
    fields.Required("_uiSystem", _uiSystem)
        .Required("_worldCamera", _worldCamera)
        .Required("_kernel", _kernel)
        .Required("_store", _store);
}

void MenuStageInstaller::InstallBindings(Container& container)
{
    // The staged members are bound here but changed later, below and by the operations, so what a
    // menu reads through the container has to be the member itself and not a copy of it.
    container.Instance<StagedGame, Away::IWelcomeBackMenuService, Currencies::ICurrenciesSystem,
                       TextCommands::ITxtEventService, Tutorials::ITutorialsSystem,
                       ElementMenus::IElementMenuService, UI::IMainMenuService, BonusX2::IBonusX2UseCases,
                       ParticleAnimations::IParticleAnimationsSystem, SpinningWheel::ISpinningWheelUseCases>(
        _game);
    container.Single<Bonuses::BonusesSystem, Bonuses::IBonusesSystem>();
    // Reads the game tables and binds them, so it has to come before the three calls below that
    // get OstGameStaticModel for the store, the wheel and the offers.
    _cards.InstallBindings(container);
    container.Single<StagedAccounts, Currencies::IPremiumAccounts>();
    container.Instance<StagedFreeChests, GachaChests::IFreeGachaChestsSystem>(_freeChests);
    container.Single<StagedChests, GachaChests::IGachaChestSystem, GachaChests::IGachaChestsOpening>();
    GachaChests::ChestMenusInstaller::InstallBindings(container);
    container.Single<StagedLeaps, TimeTravels::ITimeTravelsSystem>();
    TimeTravels::TimeTravelsUIInstaller::InstallBindings(container);
    container.Instance<StagedStore, Purchases::IPurchasesSystem, Store::INativeInAppSystem>(_storeOfDevice);
    // The object behind _store has to carry the IDeviceStore. Both fields are set here because
    // OnFirstUpdate initializes _storeOfDevice later.
    _storeOfDevice.device = _store->Get<Store::IDeviceStore>();
    _storeOfDevice.tables = &container.Get<GameData::OstGameStaticModel>();
    Shop::ShopModuleInstaller::InstallBindings(container);
    container.Instance<StagedBox, MysteryBoxes::IMysteryBoxesSystem>(_box);
    MysteryBoxes::MysteryBoxesMenuInstaller::InstallBindings(container);
    container.Instance<StagedVideos, Videos::IVideoSystem, Videos::IVideoUIService>(_videos);
    Rewards::RewardsModuleInstaller::InstallBindings(container);
    container.Instance<StagedWheel, SpinningWheel::ISpinningWheelSystem>(_wheel);
    _wheel.Paint(container.Get<GameData::OstGameStaticModel>());
    container.Instance<StagedOffers, Offers::IOffersSystem>(_offers);
    _offers.Lay(container.Get<GameData::OstGameStaticModel>());
    Offers::OffersUIInstaller::InstallBindings(container);
    _user.id_user = "index6b44e701bbdd38fc31e2116d10b54b4d";
    container.Instance(_user);
    container
        .Instance<StagedPlatform, Server::IAuthenticationSystem, Server::IAccountLinks, Help::IHelpSystem>(
            _platform);
    container.Instance(*_kernel);
    BindSettings(container, _gameSettings);
    BindSettings(container, _kernelSettings);
    container.Instance(*_worldCamera, "World");
    container.Instance(Object(), "PoolParent");
    container.Single<MessageBus, IMessageBus>();
    Telemetry::RecordedServicesInstaller::InstallBindings(container);
    // Has to follow the installer of the recorded services, since the loop gets the
    // ServiceRecorder from the container.
    for (const char* service : {"account", "support"}) {
        container.Get<Telemetry::ServiceRecorder>().SetAnswer(service, "isThere", "yes");
    }
    container.Single<AssetManager, IAssetProvider>();
    container.Single<GlobalPoolSystem, IGlobalPoolSystem>();
    container.Single<Music::AudioMixerUseCases>();
    Haptics::HapticsInstaller::InstallBindings(container);
    BindTexts(container);
    Dialog::DialogModuleInstaller::InstallBindings(container);
}

void MenuStageInstaller::Inject(Container& container)
{
    // OpenFreeChest goes through _game.chestsUI, so the free chest operations work only after
    // this.
    container.Fill(_game.chestsUI, _game.counters);
    container.Fill(_cardsSystem, _dialogService, _globalPoolSystem, _infoFx, _game.localization);
}

void MenuStageInstaller::Offer(Operations& operations)
{
    using Stage = MenuStageInstaller;
    operations("Ordinary", this, &Stage::Ordinary)("Empty", this, &Stage::Empty);
    operations("Huge", this, &Stage::Huge)("Full", this, &Stage::Full)("Effects", this, &Stage::Effects);
    operations("Claimable", this, &Stage::Claimable)("Locked", this, &Stage::Locked);
    operations("ApartmentsLeft", this, &Stage::ApartmentsLeft)("ComingSoon", this, &Stage::ComingSoon);
    operations("Close", this, &Stage::Close);
    // Each operation keeps the address of an element of _menus, so the vector has to be full by
    // now and must not grow afterwards, as growing may move its elements. OnFirstUpdate is where
    // it is filled; before that the loop adds nothing.
    for (Menu& menu : _menus) {
        operations(menu.id, &menu, &Menu::Open);
    }
    operations("OneReward", this, &Stage::OneReward)("EachReward", this, &Stage::EachReward);
    operations("ManyRewards", this, &Stage::ManyRewards);
    operations("HomeCanRunItself", this, &Stage::HomeCanRunItself);
    operations("HomeRunsItself", this, &Stage::HomeRunsItself);
    operations("BoostRuns", this, &Stage::BoostRuns)("BoostForGood", this, &Stage::BoostForGood);
    operations("LargeOffer", this, &Stage::LargeOffer);
    operations("BoxWithWorker", this, &Stage::BoxWithWorker);
    operations("TwoFreeChests", this, &Stage::TwoFreeChests);
    operations("FreeChestForVideo", this, &Stage::FreeChestForVideo);
    operations("NoFreeChest", this, &Stage::NoFreeChest);
    operations("WheelForVideos", this, &Stage::WheelForVideos)("WheelRests", this, &Stage::WheelRests);
    // The same rule about addresses holds for _cardPages. The bare id is the operation's name,
    // such as BANKER, so cards, menus and the fixed operations above share one set of names.
    for (Card& card : _cardPages) {
        operations(card.id, &card, &Card::Open);
    }
}

void MenuStageInstaller::OnFirstUpdate()
{
    // These four are started before anything below looks for a controller or shows a menu.
    _globalPoolSystem->Initialize();
    _storeOfDevice.Initialize();
    _uiSystem->Initialize();
    _dialogService->Initialize();
    // Inactive objects are included, as a menu that is switched off would otherwise get no
    // operation to open it.
    for (const auto* menu : _uiSystem->Object().GetAllBelow<UI::MenuController>(Include::Inactive)) {
        _menus.push_back({_uiSystem.Get(), menu->Id()});
    }
    // Deal also loads the state of the cards, so it comes before the card menus below are given
    // TEACHER and TECHNICIAN.
    for (const std::string& card : StagedCards::Deal(*_cardsSystem)) {
        _cardPages.push_back({_uiSystem.Get(), card});
    }
    // Menu::Open passes data only to element, welcome back and rewards menus and shows the others
    // as they are. Those that need a card, a home, a chest, an offer or an item therefore get one
    // here.
    _uiSystem->FindController<Cards::ICardInfoMenu>()->SetData("TEACHER", true);
    _uiSystem->FindController<Cards::ITenantsMenu>()->SetData(StagedCards::home, false);
    _uiSystem->FindController<Cards::INotEnoughtResourcesMenu>()->SetData("TECHNICIAN");
    _uiSystem->FindController<TimeTravels::ITimeTravelUseMenu>()->SetData("TIME_TRAVEL_1H");
    _uiSystem->FindController<GachaChests::IChestInfoMenu>()->SetChestId("RARE_CHEST");
    _uiSystem->FindController<Offers::IOfferMenu>("OFFER")->SetData("STARTER_PACK", {});
    _uiSystem->FindController<Offers::IOfferMenu>("PURCHASE_OFFER_INGAME")->SetData("DAILY_DEAL", {});
    _uiSystem->FindController<Shop::IPurchaseInGameMenu>()->SetInGame("TIME_TRAVEL_4H");
    _uiSystem->ShowMainMenu();
    _uiSystem->ShowHeader();
}

void MenuStageInstaller::OnUpdate(float deltaTime)
{
    _uiSystem->Tick(deltaTime);
}

// Sets the five values together, so the result doesn't depend on the state before. Huge and Full
// start from it and change only what differs. The element state, the boost, the wheel and the
// videos are left alone.
void MenuStageInstaller::Ordinary()
{
    _game.state = UI::eSpawnWorkerState::AVAILABLE;
    _game.amount = 1234;
    _game.level = 3;
    _game.workers = 7;
    _game.isUnlocked = true;
    _uiSystem->RefreshMainMenu();
}

// Writes the same five values as Ordinary, so nothing of Huge or Full is left over.
void MenuStageInstaller::Empty()
{
    _game.state = UI::eSpawnWorkerState::NO_RESOURCES;
    _game.amount = 0;
    _game.level = 1;
    _game.workers = 0;
    _game.isUnlocked = false;
    _uiSystem->RefreshMainMenu();
}

// Ordinary first sets the state to AVAILABLE with 7 workers and unlocked; then only the amount,
// 8.8888e35, and the level, 188, are raised. The second refresh is needed because Ordinary has
// refreshed the menu with its own values.
void MenuStageInstaller::Huge()
{
    Ordinary();
    _game.amount = 888.88e33;
    _game.level = 188;
    _uiSystem->RefreshMainMenu();
}

// Keeps Ordinary's amount of 1234 and level 3, but takes the workers from 7 to 12 together with
// the state MAX_REACHED.
void MenuStageInstaller::Full()
{
    Ordinary();
    _game.state = UI::eSpawnWorkerState::MAX_REACHED;
    _game.workers = 12;
    _uiSystem->RefreshMainMenu();
}

// Finds out what kind of menu this is by asking for its controller under one interface after the
// other; null means that it is not of that kind. Element and welcome back menus get their data and
// go on to ShowMenu, while a menu of no special kind goes straight there.
void MenuStageInstaller::Menu::Open()
{
    if (auto* elementMenu = uiSystem->FindController<ElementMenus::IElementMenu>(id)) {
        elementMenu->SetData(id);
    }
    if (auto* welcome = uiSystem->FindController<Away::IWelcomeBackMenu>(id)) {
        welcome->SetData(86340, 1234, {});
    }
    // A rewards menu takes its content and opens through ShowRewards, so ShowMenu is left to the
    // other branch.
    if (auto* rewards = uiSystem->FindController<Rewards::IRewardsMenu>(id)) {
        rewards->ShowRewards({{"MONEY", 70}, {"TEACHER", 1}}, Rewards::eRewardsMenuType::CHEST_BACKGROUND,
                             "APARTMENT_1_CHEST", {});
    } else {
        uiSystem->ShowMenu(id);
    }
}

// The data has to be set before the menu is shown. It replaces the TEACHER page set in
// OnFirstUpdate, and nothing puts that back, so CARD_INFO opened by its own id afterwards has been
// given this card last.
void MenuStageInstaller::Card::Open()
{
    uiSystem->FindController<Cards::ICardInfoMenu>()->SetData(id, false);
    uiSystem->ShowMenu("CARD_INFO");
}

void MenuStageInstaller::HomeCanRunItself()
{
    // Changes the home before OpenTenants hands it to the menu. The automation level goes from the
    // 3 set at the start to 1, and no operation raises it again.
    _cards.SetHome(1, false);
    OpenTenants(true);
}

void MenuStageInstaller::HomeRunsItself()
{
    _cards.SetHome(1, true);
    OpenTenants(false);
}

// Gives the same OFFER menu another pack. STARTER_PACK is set only in OnFirstUpdate, so it doesn't
// return while the stage runs.
void MenuStageInstaller::LargeOffer()
{
    _uiSystem->FindController<Offers::IOfferMenu>("OFFER")->SetData("WEEKEND_PACK", {});
    _uiSystem->ShowMenu("OFFER");
}

void MenuStageInstaller::BoxWithWorker()
{
    _box.SetContent(eMysteryBoxReward::WORKER, 4);
    _uiSystem->ShowMenu("MYSTERY_BOXES");
}

void MenuStageInstaller::TwoFreeChests()
{
    OpenFreeChest(2, true);
}

void MenuStageInstaller::FreeChestForVideo()
{
    OpenFreeChest(0, true);
}

void MenuStageInstaller::NoFreeChest()
{
    OpenFreeChest(0, false);
}

// Writes the whole state of the free chests before the menu opens, so the three operations can be
// called in any order. The list holds one chest whatever the count: waiting 2 gives RARE_CHEST,
// while waiting 0 gives COMMON_CHEST.
void MenuStageInstaller::OpenFreeChest(int waiting, bool canBeSkipped)
{
    _freeChests.chests = {waiting > 1 ? "RARE_CHEST" : "COMMON_CHEST"};
    _freeChests.waiting = waiting;
    _freeChests.canBeSkipped = canBeSkipped;
    _game.chestsUI->ShowPurchaseChestsMenu("", "");
}

// Passes the home by its id again each time, so the menu is given the values that SetHome has just
// written.
void MenuStageInstaller::OpenTenants(bool onlyMainCard)
{
    _uiSystem->FindController<Cards::ITenantsMenu>()->SetData(StagedCards::home, onlyMainCard);
    _uiSystem->ShowMenu("TENANTS");
}

void MenuStageInstaller::BoostRuns()
{
    _game.boostTime = 30000;
    _uiSystem->ShowMenu("BONUS_X2");
}

// No operation sets hasNoAds back to false, so it also holds for a BoostRuns called later and for
// other menus that ask _videos.
void MenuStageInstaller::BoostForGood()
{
    _game.boostTime = 0;
    _videos.hasNoAds = true;
    _uiSystem->ShowMenu("BONUS_X2");
}

// Both values are set before the menu opens: no free spin is left, and two spins for videos are.
void MenuStageInstaller::WheelForVideos()
{
    _wheel.hasFreeSpin = false;
    _wheel.adSpins = 2;
    _uiSystem->ShowMenu("SPINNING_WHEEL");
}

void MenuStageInstaller::WheelRests()
{
    _wheel.adSpins = 0;
    _uiSystem->ShowMenu("SPINNING_WHEEL");
}

void MenuStageInstaller::OneReward()
{
    ShowRewards({{"TEACHER", 4}}, "APARTMENT_1_CHEST");
}

void MenuStageInstaller::EachReward()
{
    ShowRewards({{"MONEY", 350000},
                 {"GEMS", 25},
                 {"BLUEPRINTS", 12},
                 {"WORKER", 4},
                 {"NO_ADS", 1},
                 {"RARE_CHEST", 1},
                 {"BANKER", 3},
                 {"DETECTIVE", 2},
                 {"TECHNICIAN", 1}},
                "RARE_CHEST");
}

// Starts with twelve fixed entries and adds one for each card the system knows. With six cards
// whose ids are not among the twelve, that makes eighteen rewards.
void MenuStageInstaller::ManyRewards()
{
    Rewards::RewardSet rewards{{"MONEY", 1200},         {"BLUEPRINTS", 40},    {"GEMS", 5},
                               {"WORKER", 3},           {"NO_ADS", 1},         {"TIME_TRAVEL_5M", 3},
                               {"TIME_TRAVEL_1H", 2},   {"TIME_TRAVEL_4H", 1}, {"COMMON_CHEST", 2},
                               {"CHECKPOINT_CHEST", 1}, {"RARE_CHEST", 1},     {"BUILDING_CHEST", 1}};
    for (const Cards::ICardController* card : _cardsSystem->Cards()) {
        // Assigns rather than inserts, so a card whose id is already in the set ends up with 5 and
        // not with two entries.
        rewards[card->Model().Id()] = 5;
    }
    ShowRewards(rewards, "GACHA_CHEST_MYTHICAL");
}

// Goes to the controller of REWARDS directly, so a menu with that id has to be below the UI
// system. The chest's id is passed along with the rewards.
void MenuStageInstaller::ShowRewards(const Rewards::RewardSet& rewards, const std::string& chest)
{
    _uiSystem->FindController<Rewards::IRewardsMenu>("REWARDS")->ShowRewards(
        rewards, Rewards::eRewardsMenuType::CHEST_BACKGROUND, chest, {});
}

// Like the three operations after it, this only changes _game.element and neither opens nor
// refreshes a menu, so a script opens the menu itself afterwards. Ordinary and Empty don't reset
// it.
void MenuStageInstaller::Claimable()
{
    _game.element = ElementMenus::ElementMenuModel::eState::CLAIMABLE;
}

void MenuStageInstaller::Locked()
{
    _game.element = ElementMenus::ElementMenuModel::eState::LOCKED;
}

void MenuStageInstaller::ApartmentsLeft()
{
    _game.element = ElementMenus::ElementMenuModel::eState::APARTMENTS_LEFT;
}

void MenuStageInstaller::ComingSoon()
{
    _game.element = ElementMenus::ElementMenuModel::eState::COMING_SOON;
}

void MenuStageInstaller::Effects()
{
    // The three differ in their first coordinate, -2, 0 and 2, so they appear apart although they
    // are started together.
    _infoFx->ShowInfoFx("level", "icon_star", "4", {-2, 0, -3}, false);
    _infoFx->ShowInfoFx("bonus", "", "X2", {0, 0, -2}, true);
    _infoFx->ShowInfoFx("money", "icon_money", "1.25 M", {2, 0, -4}, false);
}

// Hides one menu for each call, so a script with several open has to call it repeatedly.
void MenuStageInstaller::Close()
{
    _uiSystem->HideTopMostMenu();
}

// Adds the other stages and the widget sheet too. Of Placeholders.h only the two classes are
// listed, not the models.
void AddMenuStageTypes(Types& types)
{
    types.Add<MenuStageInstaller, PosterStage, SplashStage, TestDraggableElement, TestVisibilityCondition,
              WidgetSheet>();
}

} // namespace Velmora::MenuStage
