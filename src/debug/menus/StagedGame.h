/*
 * Plays the game, its shop, its server and the device for the menus, so that a menu can be looked
 * at in a chosen state. The structs implement the ports that menus talk to and answer from public
 * fields or constants, while many commands do nothing. Callbacks are mostly answered inside the
 * call itself, but in-app purchases go through a device store that reports back to the listener
 * methods. Pointer fields start as null and have to be set before the methods that use them. The
 * wheel and the offers stay empty until Paint and Lay fill them from the tables.
 */
#pragma once

#include "data/tables/FeatureRecords.h"
#include "economy/away/AwayPorts.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/flyingicons/ParticleAnimationsPorts.h"
#include "monetization/bonusx2/BonusX2Ports.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/mysteryboxes/MysteryBoxesPorts.h"
#include "monetization/offers/OffersPorts.h"
#include "monetization/purchases/PurchasesPorts.h"
#include "monetization/timetravels/TimeTravelsPorts.h"
#include "monetization/videos/VideosPorts.h"
#include "monetization/wheel/SpinningWheelPorts.h"
#include "server/account/AuthenticationPorts.h"
#include "telemetry/support/SupportPorts.h"
#include "tutorial/textcommands/TextCommandPorts.h"
#include "tutorial/tutorials/TutorialsPorts.h"
#include "ui/shell/ShellPorts.h"
#include "ui/shell/mainmenu/MainMenuPorts.h"
#include "world/elementmenus/ElementMenuPorts.h"

namespace Velmora {
// A declaration is enough here, as the header holds only a pointer to it; the same goes for the
// static tables below, which are passed by pointer or reference.
class Localization;
}
namespace Velmora::GameData {
class OstGameStaticModel;
}

namespace Velmora::MenuStage {

/// The game service and the customer support of a device that has both.
struct StagedPlatform : Server::IAuthenticationSystem, Server::IAccountLinks, Help::IHelpSystem {
    std::string SocialNetworkName() const override { return "GooglePlay"; }
    void Authenticate(Callback<void(const std::string&)> onSucceed,
                      Callback<void(const std::string&)>) override
    {
        // Set before the callback runs, so that a menu which redraws itself there already finds
        // the player signed in. The failure callback is not used.
        isAuthenticated = true;
        onSucceed("player");
    }
    bool IsAuthenticated() const override { return isAuthenticated; }
    // Stays empty even after signing in: the id "player" goes to the callback of Authenticate and
    // is not kept.
    std::string GetUserId() const override { return {}; }
    void SignOff() override { isAuthenticated = false; }
    void LinkAccount() override {}
    void ShowConversation() override {}
    void ShowFAQS() override {}
    bool isAuthenticated = false;
};

/// A game in whatever state the menus are to be looked at.
struct StagedGame : Away::IWelcomeBackMenuService,
                    BonusX2::IBonusX2UseCases,
                    Currencies::ICurrenciesSystem,
                    SpinningWheel::ISpinningWheelUseCases,
                    TextCommands::ITxtEventService,
                    Tutorials::ITutorialsSystem,
                    ElementMenus::IElementMenuService,
                    ParticleAnimations::IParticleAnimationsSystem,
                    UI::IMainMenuService {
    // MAX_REACHED also brings up the text that there is no room. The state is set by hand and does
    // not follow the number of workers.
    UI::eSpawnWorkerState state = UI::eSpawnWorkerState::AVAILABLE;
    // The money itself and the base of other figures: the spawn cost is 0.4 of it, other
    // currencies get about a tenth, and the welcome-back reward is the whole of it.
    double amount = 1234;
    // Serves as the level, as the spawn level of workers and as the floor number in titles.
    int level = 3;
    int workers = 7;
    // Seconds left of the doubled income. Nothing counts them down, so the value stays until it is
    // set again.
    int boostTime = 0;
    // One switch for the shop, cards, bonus, wheel and no-ads buttons, and for whether tutorials
    // count as completed.
    bool isUnlocked = true;
    ElementMenus::ElementMenuModel::eState element = ElementMenus::ElementMenuModel::eState::CLAIMABLE;
    // Needed by Duration and by both GetMenuModel methods; the main menu model does without it.
    Localization* localization = nullptr;
    UI::IResourcesCacheService* counters = nullptr;
    // Needed by the GetMenuModel that takes a menu id, which asks it for the chest shown there.
    GachaChests::IGachaChestsUIService* chestsUI = nullptr;

    std::string Duration(double seconds) const;

    // The two GetMenuModel methods answer different ports and are told apart by their parameters
    // alone: this one is for the welcome-back menu, the one that takes a string for element menus.
    Away::WelcomeBackMenuModel GetMenuModel(std::int32_t, double) const override;
    void ClaimRewardAmount(double) override {}
    void ShowClaimedAmount(double, SceneObject&) override {}

    /// Asked for by the id of a menu.
    std::unique_ptr<ElementMenus::ElementMenuModel> GetMenuModel(const std::string& menu) override;
    void OnClaimButtonClicked(const std::string&) override {}

    std::unique_ptr<UI::IMainMenuModel> GetMainMenuModel() override;
    // Counts the worker first and then compares, so 7 becomes 8 and the answer is true. The
    // maximum of 12 in the main menu model is not enforced here.
    bool OnSpawnWorkerButtonClicked() override { return ++workers > 0; }

    void ShowCurrencyReward(const ParticleAnimations::ParticleAnimationCreateInfo& createInfo) override
    {
        // An amount whose appearance was delayed is released before the animation is reported as
        // finished, so the callback runs after the counter has been told. Without a delay counters
        // is not touched and may be null.
        if (createInfo.IsAppearanceDelayed) {
            counters->ReleaseAmount(createInfo.Id, createInfo.Amount);
        }
        // No icons fly: the end is reported within the call, and whatever waits for the animation
        // goes on at once.
        createInfo.OnAnimationFinished();
    }

    bool IsSpinningWheelAvailable() const override { return isUnlocked; }
    bool IsX2Available() const override { return isUnlocked; }
    // Three hours in seconds. A second call sets the same value again and does not add to it.
    void AddTimedBonus() override { boostTime = 10800; }
    void AddPermanentBonus() override {}
    int GetTimeLeft() const override { return boostTime; }

    double GetAmount(const std::string& currency) const override;
    std::vector<std::string> CurrencyTypes() const override { return {"money", "gems", "blueprints"}; }
    bool IsPremium(const std::string& currency) const override { return currency != "money"; }
    bool HasEnough(const std::string& currency, double price) const override
    {
        // A price equal to the amount is still affordable. With 1234 money there are 123 gems, so
        // a price of 123 passes and 124 does not.
        return price <= GetAmount(currency);
    }
    void Add(const std::string&, double, const Currencies::Transaction&, Callback<void()>,
             Callback<void()>) override
    {}
    void Spend(const std::string&, double, const Currencies::Transaction&, Callback<void()> onSuccess,
               Callback<void()>) override
    {
        // Succeeds without looking at the price and without lowering the amount, so the same
        // purchase can be repeated and the balance on show stays as it was set.
        onSuccess();
    }
    void ResetToInitial(const std::string&) override {}
    Currencies::CurrencySaveModel GetAmounts(const std::string& currency) const override;
    void SetAmountPending(const std::string&, double) override {}
    void SetAmount(const std::string&, double, const std::string&) override {}
    void ResetCurrency(const std::string&) override {}
    Currencies::CurrenciesSystemPersistentData GeneratePersistentData() const override;
    void LoadPersistentData(const Currencies::CurrenciesSystemPersistentData&) override {}

    void AddListener(TextCommands::ITxtEventReceiver&) override {}
    void RemoveListener(TextCommands::ITxtEventReceiver&) override {}
    void SendEvent(const std::string&) override {}
    bool HasBeenFired(const std::string&) const override { return false; }
    Tutorials::TutorialController* ActiveTutorial() const override { return nullptr; }
    bool IsAnyTutorialRunning() const override { return false; }
    bool AreTutorialsEditorDisabled() const override { return false; }
    void Initialize() override {}
    void Dispose() override {}
    void Enable() override {}
    bool TryStartTutorial(const std::vector<std::string>&) override { return false; }
    bool TryStartTutorial(const std::string&) override { return false; }
    bool TryStartAnyTutorial() override { return false; }
    // Follows the same switch as the buttons, so that a menu which asks for a tutorial agrees with
    // what the main menu shows as unlocked.
    bool IsTutorialCompleted(const std::string&) const override { return isUnlocked; }
    bool IsTutorialRunning(const std::string&) const override { return false; }
    void CompleteActiveTutorial() override {}
    void GiveUpActiveTutorial() override {}
    int GetTutorialIndex(const std::string&) const override { return 0; }
};

/// A server that never answers.
struct StagedAccounts : Currencies::IPremiumAccounts {
    int GetAmount(const std::string&) const override { return 0; }
    bool Change(const std::string&, int) override { return false; }
    void Purchase(const std::string&, int, const Currencies::PurchaseSaveModel&,
                  const Callback<void(bool)>& onAnswer) override
    {
        // The refusal comes before Purchase returns, so a menu sees its purchase turned down
        // without a wait.
        onAnswer(false);
    }
    // No change is ever pending here, so whatever waits for the accounts to settle may go on at
    // once.
    void Settle(const Callback<void()>& onSettled) override { onSettled(); }
    std::vector<Currencies::PremiumChangeSaveModel> GeneratePersistentData() override;
    void LoadPersistentData(const std::vector<Currencies::PremiumChangeSaveModel>&) override {}
};

/// The same in every chest. None opens.
struct StagedChests : GachaChests::IGachaChestSystem, GachaChests::IGachaChestsOpening {
    std::optional<OrderedMap<GachaChests::RewardRange>> GetGachaChestRewardsAmounts(
        const std::string&) const override;
    std::string GetIcon(const std::string& chest) const override
    {
        // Names are compared in full, and any other chest gets the blue icon, COMMON_CHEST among
        // them.
        return chest == "RARE_CHEST"             ? "icon_chest_golden"
               : chest == "GACHA_CHEST_MYTHICAL" ? "icon_chest_mythical"
                                                 : "icon_chest_blue";
    }
    std::vector<GachaChests::GachaRewardModel> LaunchGachaChest(const std::string&) override { return {}; }
    void LaunchGachaChest(const GachaChests::ChestOpening&, Callback<void()>, Callback<void()>) override {}
    void LaunchFreeGachaChest(Callback<void()>) override {}
    bool IsOpened(const std::string&) const override { return false; }
    std::vector<std::string> GeneratePersistentData() const override { return {}; }
    void LoadPersistentData(const std::vector<std::string>&) override {}
};

/// Free chests that wait, or the wait for the next one.
struct StagedFreeChests : GachaChests::IFreeGachaChestsSystem {
    // Set it to 0 to see the wait instead of a chest. It is separate from the list of chests,
    // which keeps its entry whatever the count is.
    int waiting = 1;
    bool canBeSkipped = true;

    const std::deque<std::string>& AvailableFreeGachaChests() const override { return chests; }
    bool CanBeSkipped() const override { return canBeSkipped; }
    // Both times are constants and Tick does nothing, so a countdown made from them stands still:
    // the difference between 10400 and 4000 is 6400 at each look.
    float TimeElapsed() const override { return 4000; }
    float NextTime() const override { return 10400; }
    int AvailableDequeues() const override { return waiting; }
    int MaxDequeueStack() const override { return 2; }
    void GenerateChest() override {}
    // Hands out no chest and leaves both the count and the list alone, so the menu still shows the
    // same state afterwards.
    std::optional<std::string> DequeueFreeGachaChest() override { return {}; }
    void SkipCooldown() override {}
    bool HasAvailableFreeGachaChests() const override { return waiting > 0; }
    bool WasAnyOpened() const override { return true; }
    void Initialize() override {}
    void Dispose() override {}
    void Tick(float) override {}
    std::optional<GachaChests::FreeGachaChestsPersistentModel> GeneratePersistentData() const override;
    void LoadPersistentData(const std::optional<GachaChests::FreeGachaChestsPersistentModel>&) override {}
    // Kept as a field because AvailableFreeGachaChests returns a reference, which needs a list
    // that lives as long as the struct.
    std::deque<std::string> chests{"COMMON_CHEST"};
};

/// A box that needs a video.
struct StagedBox : MysteryBoxes::IMysteryBoxesSystem, MysteryBoxes::IMysteryBoxController {
    // The reward type belongs to the static record and the amount to the model, so the two are
    // written to different places. The model was given the address of that record, which ties them
    // together.
    void SetContent(eMysteryBoxReward reward, double amount)
    {
        kind.reward = reward;
        box.Amount = amount;
    }
    const MysteryBoxes::MysteryBoxModel& Model() const override { return box; }
    void SetGridPosition(Vec2Int) override {}
    // The box is its own controller. The method is const while the port wants a pointer that
    // allows changes, hence the cast; it is sound as long as the StagedBox itself is not declared
    // const.
    MysteryBoxes::IMysteryBoxController* MysteryBox() const override { return const_cast<StagedBox*>(this); }
    bool HasMysteryBox() const override { return true; }
    void Initialize() override {}
    void Dispose() override {}
    void Tick(float, bool) override {}
    void SetCurrentLevel(int) override {}
    bool Claim(const std::string&) override { return false; }
    MysteryBoxes::MysteryBoxesSystemPersistentData GeneratePersistentData() const override;
    void LoadPersistentData(const MysteryBoxes::MysteryBoxesSystemPersistentData&) override {}
    void CreateMysteryBox(const GameData::GameMysteryBoxStaticModel&) override {}
    void ResetMysteryBox(const GameData::GameMysteryBoxStaticModel&) override {}
    GameData::GameMysteryBoxStaticModel kind{{}, eMysteryBoxReward::MONEY, {}, true, 0, 0};
    // Is given the address of kind in this same object. A copied StagedBox would hand on the
    // address of the first one's record, so pass it by reference.
    MysteryBoxes::MysteryBoxModel box{"", &kind, 61500, {}};
};

/// Whoever turns it wins the last field's prize.
struct StagedWheel : SpinningWheel::ISpinningWheelSystem {
    bool HasDailyFreeSpin() const override { return hasFreeSpin; }
    int AvailableAdSpins() const override { return adSpins; }
    int MaxAdSpins() const override { return 3; }
    const std::vector<SpinningWheel::SpinningWheelRewardModel>& Rewards() const override { return rewards; }
    int NextAdTimeElapsed() const override { return 3154; }
    // The 3 has to match MaxAdSpins. With all three spins there is no cooldown; set adSpins to 2
    // to see one.
    bool HasCooldown() const override { return adSpins < 3; }
    // The same constant as NextAdTimeElapsed, 52 minutes and 34 seconds, and it does not run down.
    int GetSecondsUntilNextAdSpin() const override { return NextAdTimeElapsed(); }
    void LaunchSpinningWheel(Callback<void(const SpinningWheel::SpinningWheelRewardModel&)> onComplete,
                             Callback<void()>) override
    {
        // The free spin is used up before the result is told, so a menu that redraws in the
        // callback no longer offers it. The number of ad spins does not change.
        hasFreeSpin = false;
        // Needs at least one reward, so Paint has to come before the first spin.
        onComplete(rewards.back());
    }
    void Initialize() override {}
    void Dispose() override {}
    void Tick(float) override {}
    SpinningWheel::SpinningWheelPersistentModel GeneratePersistentData() const override;
    void LoadPersistentData(const SpinningWheel::SpinningWheelPersistentModel&) override {}
    void PrepareRewards() override {}
    /// As the game's own tables describe them.
    void Paint(const GameData::OstGameStaticModel& tables);
    std::vector<SpinningWheel::SpinningWheelRewardModel> rewards;
    bool hasFreeSpin = true;
    int adSpins = 3;
};

/// The device's store with its prices and its sheet. Whatever is bought there is forgotten.
struct StagedStore : Purchases::IPurchasesSystem, Store::INativeInAppSystem, Store::IDeviceStoreListener {
    void PurchaseInApp(const std::string& inAppId, const Callback<void()>& onPurchaseSuccess,
                       const Callback<void()>& onPurchaseError) override;
    void PurchaseInGame(const std::string&, const Callback<void()>& onPurchaseSuccess,
                        const Callback<void()>&) override
    {
        // Needs neither the device nor the tables, unlike PurchaseInApp, and reports success
        // before returning.
        onPurchaseSuccess();
    }
    void SubscribeToLatePurchases(const Delegate<void(const std::string&)>&) override {}
    void UnsubscribeFromLatePurchases(const Delegate<void(const std::string&)>&) override {}
    void GrantOwedPurchases() override {}

    // The port wants a reference and there are no settings to refer to, so it throws. Menus on
    // this stage must not ask for them.
    const Store::InAppSettings& Settings() const override { throw std::logic_error("the stage has none"); }
    const OrderedMap<Store::NativeInApp>& NativeInApps() const override { return products; }
    // Turns true with the first product delivered, so a store that sells nothing counts as not
    // loaded.
    bool AreNativeInAppsLoaded() const override { return !products.empty(); }
    Store::PURCHASE_RESULT LastPurchaseResult() const override { return Store::PURCHASE_RESULT::SUCCESS; }
    // Hands itself to the device as listener; the products then arrive through OnStoreInitialized.
    // The device must be set by now.
    void Initialize() override { device->Open(*this); }
    void RequestInAppsData() override {}
    // The callback passed in is ignored. The outcome comes back through OnPurchaseProcessed or
    // OnPurchaseFailed, which use the callbacks stored by PurchaseInApp.
    void Purchase(const std::string& sku, const Store::OnPurchase&) override { device->Buy(sku); }
    std::vector<std::string> Skus() const override { return {}; }
    const std::string& Receipt() const override { return nothing; }
    const std::string& Signature() const override { return nothing; }
    const std::vector<Store::PaidPurchase>& UnconfirmedPurchases() const override { return unconfirmed; }
    void Confirm(const std::string&) override {}

    void OnStoreInitialized(const std::vector<Store::NativeInApp>& sold) override
    {
        for (const Store::NativeInApp& product : sold) {
            // Keyed by sku, so a product reported again replaces its earlier entry instead of
            // appearing twice.
            products[product.sku] = product;
        }
    }
    void OnStoreInitializeFailed(Store::eStoreFailure) override {}
    void OnPurchaseProcessed(const Store::PaidPurchase& purchase) override
    {
        // The device gets its confirmation first, so the purchase is closed there before the menu
        // reacts to the success.
        device->Confirm(purchase.number);
        // The callback is taken out of its field before it runs. It can therefore start another
        // purchase and store new callbacks without overwriting the one that is running.
        std::exchange(onSuccess, {})();
    }
    void OnPurchaseFailed(const std::string&, Store::eStoreFailure) override { std::exchange(onError, {})(); }

    // Needed from Initialize on, and for each purchase made through the device; tables is needed
    // once PurchaseInApp looks up the sku.
    Store::IDeviceStore* device = nullptr;
    GameData::OstGameStaticModel* tables = nullptr;
    OrderedMap<Store::NativeInApp> products;
    Callback<void()> onSuccess, onError;
    std::vector<Store::PaidPurchase> unconfirmed;
    // Receipt and Signature return references, so they need a string that outlives the call.
    std::string nothing;
};

/// Some of the middle ones.
struct StagedLeaps : TimeTravels::ITimeTravelsSystem {
    void Initialize() override {}
    void Dispose() override {}
    void Add(const std::string&, int) override {}
    // True for TIME_TRAVEL_1H alone, as the other ids have an amount of 0. Menus can thus show
    // leaps in stock beside ones that are used up.
    bool CanUse(const std::string& id) const override { return GetAmount(id) > 0; }
    // Reports success for any id and takes nothing away, so the stock of 3 remains.
    bool Use(const std::string&, SceneObject*) override { return true; }
    double GetAmountEarned(const std::string&) const override { return 1234567; }
    int GetTimeAmount(const std::string& id) const override
    {
        // Seconds: 5 minutes, 1 hour and 4 hours. An id that is not listed gives 0.
        return id == "TIME_TRAVEL_5M"   ? 300
               : id == "TIME_TRAVEL_1H" ? 3600
               : id == "TIME_TRAVEL_4H" ? 14400
                                        : 0;
    }
    int GetAmount(const std::string& id) const override { return id == "TIME_TRAVEL_1H" ? 3 : 0; }
    TimeTravels::TimeTravelsSystemPersistentModel GeneratePersistentData() const override;
    void LoadPersistentData(const TimeTravels::TimeTravelsSystemPersistentModel&) override {}
};

/// All of them are there, and none ends.
struct StagedOffers : Offers::IOffersSystem {
    struct Offer : Offers::IOfferController {
        // Copies the record into the model and then starts the offer with four fifths of its time
        // left: a duration of 1000 leaves 800. Tick does nothing, so the rest does not shrink.
        explicit Offer(const GameData::GameOfferStaticModel& record) : model(record)
        {
            model.IsActive = true;
            model.RemainingDuration = 0.8 * record.duration;
        }
        const Offers::OfferModel& Model() const override { return model; }
        void Tick(float) override {}
        // Keeps the offer buyable to look at, although Purchase on the system below answers false.
        bool CanPurchase() const override { return true; }
        Offers::OfferModel model;
    };
    const std::vector<Offers::IOfferController*>& Offers() const override { return shown; }
    void Initialize() override {}
    void Dispose() override {}
    void Tick(float) override {}
    bool Purchase(const std::string&) override { return false; }
    Offers::IOfferController* Find(const std::string& offerId) const override;
    Offers::OffersSystemPersistentData GeneratePersistentData() const override;
    void LoadPersistentData(const Offers::OffersSystemPersistentData&) override {}
    /// As the game's own table describes them.
    void Lay(const GameData::OstGameStaticModel& tables);
    // Owns the controllers, while shown gives the port the list of plain pointers it asks for. Lay
    // fills both in the same order, and they have to be changed together.
    std::vector<std::unique_ptr<Offer>> offers;
    std::vector<Offers::IOfferController*> shown;
};

// Answers for videos without playing any. The two ways to ask for one end differently: WatchVideo
// reports the video as watched, ShowVideo as cancelled, so both outcomes can be seen in menus.
struct StagedVideos : Videos::IVideoSystem, Videos::IVideoUIService {
    // Setting it also hides the no-ads offer, since IsNoAdsVisible is its opposite.
    bool hasNoAds = false;
    bool hasVideo = true;

    bool HasNoAds() const override { return hasNoAds; }
    int TotalVideosWatched() const override { return 0; }
    bool IsVideoAvailable() const override { return hasVideo; }
    bool IsNoAdsVisible() const override { return !hasNoAds; }
    void WatchVideo(const std::string&, Callback<void()> onVideoWatched, Callback<void()>) override
    {
        // Does not look at hasVideo: that flag tells menus what to show and does not hold back the
        // reward.
        onVideoWatched();
    }
    void EnableNoAds() override {}
    void ShowVideo(const std::string&, Callback<void()>, Callback<void()> onVideoCanceled) override
    {
        onVideoCanceled();
    }
    Videos::VideoPersistentModel GeneratePersistenceData() const override;
    void LoadPersistenceData(const Videos::VideoPersistentModel&) override {}
};

} // namespace Velmora::MenuStage
