/*
 * Turns paid purchases into rewards and shows them once the menus allow it. Payments are counted
 * in the player's statistics and grants in the saved data; the difference is what is still owed,
 * so a purchase cut short by a closed game is made up for later. The emitter passes results on to
 * the granting class, which gathers one bundle, queues it for the reveal, gives the rewards and
 * saves. A tick after the finished save confirms the purchases to the store. The saved grants must
 * be loaded before the first GrantOwed, which also lets the ticks begin their work.
 */
#include <fmt/format.h>

#include <cmath>
#include <deque>
#include <set>

#include "data/player/GameDynamicModel.h"
#include "data/save/SavePorts.h"
#include "data/tables/OstGameStaticModel.h"
#include "economy/currencies/CurrenciesParticleAnimationUseCases.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "kernel/enums/Enums.h"
#include "kernel/tasks/Task.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/purchases/PurchaseContent.h"
#include "monetization/purchases/PurchasesInstaller.h"
#include "monetization/purchases/PurchasesPersistence.h"
#include "monetization/purchases/PurchasesPorts.h"
#include "monetization/rewards/RewardsUseCases.h"
#include "server/profile/PublicId.h"
#include "server/profile/UserModel.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"
#include "ui/shell/ShellPorts.h"
#include "world/levels/LevelsUseCases.h"

namespace Velmora::Purchases {
namespace {

using Rewards::RewardSet;

/// What comes out of one or more purchases that are granted together.
struct Bundle {
    RewardSet granted;
    /// By currency: the server has added it to the player's account.
    RewardSet addedByServer;
    /// Leaps through time, one of each purchase.
    std::vector<std::string> usedAtOnce;
    // What the player gets to see: granted and addedByServer together, but not the leaps that are
    // used at once.
    RewardSet shown;
    std::string chest;
    bool showsMenu = false;
    // Set once an owed purchase was collected, even if its content came to nothing; GrantOwed
    // saves because of it.
    bool isFull = false;
};

/// Shows what was bought once the menus let it: "LOADING" must have gone, or it would stay for ever.
class PurchasesReveal : public Tracked, public ITickable {
public:
    void Inject(Container& container) { container.Fill(_resourcesCacheService, _currencies, _uiSystem); }
    /// The counters wait for it from now on.
    void Show(const Bundle& bundle)
    {
        // Held now and not when the reveal starts, so the counters stay behind from before the
        // amounts are given until Tick releases them.
        Hold(bundle.shown);
        _waiting.push_back(bundle);
    }
    /// A menu that only has something to say.
    void Say(const char* menuId) { _word = menuId; }
    void Tick(float) override;

    /// Keeps currencies from the counters.
    void Hold(const RewardSet& rewards) { Change(rewards, &UI::IResourcesCacheService::AddCacheAmount); }
    void Release(const RewardSet& rewards) { Change(rewards, &UI::IResourcesCacheService::ReleaseAmount); }

private:
    // Ids that are no resource are passed over. Hold and Release go through the same filter and
    // the same key, so a set that is held once and released once cancels out.
    void Change(const RewardSet& rewards,
                void (UI::IResourcesCacheService::*change)(const std::string& resource, double amount))
    {
        for (const auto& [reward, amount] : rewards) {
            if (IsResource(reward)) {
                (_resourcesCacheService->*change)(ToStaticId(ToResource(reward)), amount);
            }
        }
    }
    void Reveal(const Bundle& bundle);

    UI::IResourcesCacheService* _resourcesCacheService = nullptr;
    Currencies::CurrenciesParticleAnimationUseCases* _currencies = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
    std::deque<Bundle> _waiting;
    // Only the pointer is kept until a tick can show the menu, so the text has to live that long,
    // as a literal does. A second word replaces one that still waits.
    const char* _word = nullptr;
};

void PurchasesReveal::Tick(float)
{
    if ((_waiting.empty() && !_word) || _uiSystem->IsTransitioning()) {
        return;
    }
    const UI::MenuController* top = _uiSystem->TopMostMenu();
    if (top && top->Id() == "LOADING") {
        return;
    }
    if (_word) {
        _uiSystem->ShowMenu(std::exchange(_word, nullptr));
        return;
    }
    const Bundle bundle = std::move(_waiting.front());
    _waiting.pop_front();
    // In the same frame the reveal itself holds back what it lets fly.
    Release(bundle.shown);
    Reveal(bundle);
}

void PurchasesReveal::Reveal(const Bundle& bundle)
{
    auto* menu = _uiSystem->FindController<Rewards::IRewardsMenu>("REWARDS");
    // ShowRewards returns false when it has nothing to show. Then, as without a menu, the
    // currencies fly by themselves and other rewards get no picture.
    if (bundle.showsMenu && menu &&
        menu->ShowRewards(bundle.shown, Rewards::eRewardsMenuType::CHEST_BACKGROUND, bundle.chest, {})) {
        return;
    }
    for (const auto& [reward, amount] : bundle.shown) {
        if (IsResource(reward)) {
            _currencies->ShowCurrencyAnimation(ToStaticId(ToResource(reward)), amount, {.showsAmount = true});
        }
    }
}

class PaidContents : public Tracked,
                     public IPaidContents,
                     public ITickable,
                     public Save::ISaveDataEventListener {
public:
    void Inject(Container& container);
    void OnInjected()
    {
        _messageBus->Subscribe<Store::LatePaymentEvent>({this, &PaidContents::OnLatePayment});
    }
    void Tick(float deltaTime) override;

    void GrantOwed(const std::string& awaitedPurchase) override;
    void Grant(const GameData::OstInGameStaticModel& inGame) override;
    Event<const std::string&>& OnGrantedLate() override { return _onGrantedLate; }
    PurchasesPersistentModel GeneratePersistentData() const override { return _data; }
    void LoadPersistentData(const PurchasesPersistentModel& data) override;

    void OnSaveDataLoadFinished(Save::GamePersistentModelBase&) override {}
    void OnSaveDataLoadFailed() override {}
    void OnSaveDataSaveFinished() override { _isSaved = true; }
    void OnSaveDataSaveFailed() override {}

private:
    void OnLatePayment(const Store::LatePaymentEvent&);
    std::string Account() const;
    int CountOwed(const std::string& purchase) const;
    bool IsAddedByServer(const PurchasedReward& reward) const;
    /// Before the first look at what is owed: the counters tell of it only once it has been revealed.
    void HoldOwed();
    template <class Record>
    void Collect(const GameData::Table<Record>& table, const std::string& awaitedPurchase, Bundle& bundle);
    void Add(const GameData::OstInAppStaticModel& inApp, Bundle& bundle);
    void Add(const GameData::OstInGameStaticModel& inGame, Bundle& bundle);
    void AddReward(const PurchasedReward& reward, Bundle& bundle);
    void Give(const Bundle& bundle);
    /// The store forgets what was granted as soon as that is on the disk.
    void SaveToConfirm();
    void Confirm();

    GameData::GameDynamicModel* _dynamicModel = nullptr;
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
    Currencies::ICurrencyEventListener* _currencyListener = nullptr;
    GachaChests::IGachaChestSystem* _gachaChestSystem = nullptr;
    IMessageBus* _messageBus = nullptr;
    Levels::LevelsUseCases* _levelsUseCases = nullptr;
    Store::IInAppSystem* _inAppSystem = nullptr;
    Store::INativeInAppSystem* _nativeInAppSystem = nullptr;
    PurchasesReveal* _reveal = nullptr;
    Rewards::RewardsUseCases* _rewardsUseCases = nullptr;
    Save::ISaveService* _saveService = nullptr;
    Server::UserModel* _player = nullptr;

    PurchasesPersistentModel _data;
    // What HoldOwed withholds at present, kept so that exactly this can be released again even if
    // what is owed has changed since.
    RewardSet _heldFromStart;
    Event<const std::string&> _onGrantedLate;
    /// Before the first look at what is owed, the game has not read its save.
    bool _isOpen = false;
    bool _isPaymentLate = false;
    /// Numbers of what is granted and on its way to the disk.
    std::vector<std::string> _unconfirmed;
    bool _isSaved = false;
    float _nextTry = 0;
};

void PaidContents::Inject(Container& container)
{
    container.Fill(_dynamicModel, _gameStaticModel, _currenciesSystem, _currencyListener, _gachaChestSystem);
    container.Fill(_messageBus, _levelsUseCases, _inAppSystem, _nativeInAppSystem, _reveal, _rewardsUseCases);
    container.Fill(_saveService, _player);
}

void PaidContents::OnLatePayment(const Store::LatePaymentEvent&)
{
    _isPaymentLate = true;
    // The gems are there already: the counter must not tell before they fly.
    if (_isOpen) {
        // Tries to grant within this call. Zero time leaves the retry clock alone, and during a
        // level change the mark stays for a later tick.
        Tick(0);
    } else {
        HoldOwed();
    }
}

void PaidContents::Tick(float deltaTime)
{
    constexpr float pauseBetweenTries = 30;
    if (!_isOpen) {
        return;
    }
    if (_isPaymentLate && !_levelsUseCases->IsTransitioningToNextLevel()) {
        _isPaymentLate = false;
        GrantOwed("");
    }
    if (std::exchange(_isSaved, false)) {
        Confirm();
    }
    // A failed save triggers nothing by itself; instead the store's counted purchases are saved
    // again each time the pause of 30 has run out. This is put off while a late payment waits, so
    // that it isn't confirmed before it is granted.
    _nextTry -= deltaTime;
    if (_nextTry <= 0 && !_isPaymentLate) { // the disk may have been full
        _nextTry = pauseBetweenTries;
        SaveToConfirm();
    }
}

// ---- what is owed

std::string PaidContents::Account() const
{
    // Grants are counted for each account, so a save that is used with another account doesn't set
    // its grants against that one's payments.
    return fmt::format("{}/{}", Server::PublicId(_player->id_user), _player->first_session);
}

// Payments minus grants: a purchase paid 3 times and granted 2 times is owed once. Without a
// statistic nothing is owed; without an entry for the account or the purchase, all payments are.
// The result is negative when the statistic lags behind the grants, so callers act only on more
// than zero.
int PaidContents::CountOwed(const std::string& purchase) const
{
    const auto* paid = _dynamicModel->statistics.Find("PAID_" + purchase);
    const auto account = _data.granted.find(Account());
    if (!paid || account == _data.granted.end()) {
        return paid ? paid->int_value : 0;
    }
    const auto granted = account->second.find(purchase);
    return paid->int_value - (granted == account->second.end() ? 0 : granted->second);
}

void PaidContents::LoadPersistentData(const PurchasesPersistentModel& data)
{
    _data = data;
    HoldOwed();
}

void PaidContents::HoldOwed()
{
    // The former hold goes first, so that a second call, after a load or a late payment, replaces
    // it instead of adding to it.
    _reveal->Release(std::exchange(_heldFromStart, {}));
    for (const auto& [id, inApp] : _gameStaticModel->inApps) {
        // Only inApps are looked at: premium currency in them is already on the account, while the
        // contents of inGames are given by GiveRewards.
        for (const PurchasedReward& reward :
             CountOwed(id) > 0 ? ContentOf(*inApp) : std::vector<PurchasedReward>()) {
            if (IsAddedByServer(reward)) {
                _heldFromStart[reward.id] += reward.amount * CountOwed(id);
            }
        }
    }
    _reveal->Hold(_heldFromStart);
}

void PaidContents::GrantOwed(const std::string& awaitedPurchase)
{
    _isOpen = true;
    const Save::SaveScope deed(*_saveService);
    Bundle bundle;
    Collect(_gameStaticModel->inApps, awaitedPurchase, bundle);
    Collect(_gameStaticModel->inGames, awaitedPurchase, bundle);
    // Give holds the shown amounts before the hold from the start is released. The other way round
    // the counters would tell of the currencies too early.
    Give(bundle);
    _reveal->Release(std::exchange(_heldFromStart, {}));
    SaveToConfirm();
    // SaveToConfirm saves only when there are numbers to confirm; grants without any have to be
    // saved as well.
    if (bundle.isFull) {
        _saveService->Save(this);
    }
}

bool PaidContents::IsAddedByServer(const PurchasedReward& reward) const
{
    return IsResource(reward.id) && _currenciesSystem->IsPremium(ToStaticId(ToResource(reward.id)));
}

// Adds each owed purchase of one table to the bundle, once for each time it is owed, and counts it
// as granted right there, so a further call finds it no longer owed.
template <class Record>
void PaidContents::Collect(const GameData::Table<Record>& table, const std::string& awaitedPurchase,
                           Bundle& bundle)
{
    for (const auto& [id, record] : table) {
        // An older answer of the server may know of fewer payments: then nothing is owed.
        const int owed = CountOwed(id);
        for (int i = 0; i < owed; ++i) {
            Log::Info("#PURCHASES# Granting {}", id);
            Add(*record, bundle);
            bundle.isFull = true;
            ++_data.granted[Account()][id];
            // The first one of the awaited purchase is what the caller expects and isn't
            // announced. With 2 owed of the awaited id only the second is announced; with an empty
            // awaited id both are.
            if (i > 0 || id != awaitedPurchase) {
                _onGrantedLate(id);
            }
        }
    }
}

void PaidContents::Add(const GameData::OstInAppStaticModel& inApp, Bundle& bundle)
{
    bundle.showsMenu |= inApp.show_rewards_menu;
    for (const PurchasedReward& reward : ContentOf(inApp)) {
        if (IsAddedByServer(reward)) {
            bundle.addedByServer[ToStaticId(ToResource(reward.id))] += reward.amount;
            bundle.shown[reward.id] += reward.amount;
        } else {
            AddReward(reward, bundle);
        }
    }
}

void PaidContents::Add(const GameData::OstInGameStaticModel& inGame, Bundle& bundle)
{
    bundle.showsMenu |= inGame.show_rewards_menu;
    std::set<std::string> leaps; // one of each is used, however often the purchase names it
    for (PurchasedReward reward : ContentOf(inGame)) {
        // The insert comes last, so an id is marked only if it is a leap with something to use. Of
        // 3 leaps 1 is used at once and 2 are granted; of 1 none is left, and AddReward drops the
        // zero.
        if (inGame.use_instant && reward.amount > 0 && _gameStaticModel->timeTravels.Has(reward.id) &&
            leaps.insert(reward.id).second) {
            bundle.usedAtOnce.push_back(reward.id);
            --reward.amount;
        }
        AddReward(reward, bundle);
    }
}

void PaidContents::AddReward(const PurchasedReward& reward, Bundle& bundle)
{
    const auto add = [&](const std::string& id, double amount) {
        if (amount >= 1) {
            bundle.granted[id] += amount;
            bundle.shown[id] += amount;
        }
    };
    if (!_gameStaticModel->gachaChests.Has(reward.id)) {
        add(reward.id, reward.amount);
        return;
    }
    bundle.chest = reward.id;
    for (const GachaChests::GachaRewardModel& drawn : _gachaChestSystem->LaunchGachaChest(reward.id)) {
        // Draws are cut to whole numbers before the test in add: 2.7 gives 2, while 0.6 becomes 0
        // and is left out.
        add(drawn.Reward, std::trunc(drawn.Value));
    }
}

// For purchases outside the count of payments: no grant is recorded, so each call gives the
// content again. The save reports to no listener, as there is nothing to confirm.
void PaidContents::Grant(const GameData::OstInGameStaticModel& inGame)
{
    const Save::SaveScope deed(*_saveService);
    Bundle bundle;
    Add(inGame, bundle);
    Give(bundle);
    _saveService->Save(nullptr);
}

void PaidContents::Give(const Bundle& bundle)
{
    constexpr const char* source = "IN_APP";
    // Queued before anything is given, so the counters are already held when the amounts arrive.
    // An empty set has nothing to reveal.
    if (!bundle.shown.empty()) {
        _reveal->Show(bundle);
    }
    for (const auto& [currency, amount] : bundle.addedByServer) {
        // The amount is on the account already, so it is only reported, together with the total,
        // and not given.
        _currencyListener->OnAmountAdded(amount, _currenciesSystem->GetAmount(currency), currency, source);
    }
    _rewardsUseCases->GiveRewards(bundle.granted, source, false);
    for (const std::string& leap : bundle.usedAtOnce) {
        _rewardsUseCases->GiveReward(leap, 1, source, true);
    }
}

// ---- what the store may forget

void PaidContents::SaveToConfirm()
{
    _unconfirmed = _inAppSystem->CountedPurchases();
    if (!_unconfirmed.empty()) {
        _saveService->Save(this);
    }
}

void PaidContents::Confirm()
{
    if (!_unconfirmed.empty()) {
        // Comes before the store is told: once a number is confirmed the store forgets it, and a
        // lost grant could not be made up from there.
        _saveService->SaveForGood();
    }
    // Emptied while it is read, so a later finished save doesn't confirm the same numbers again.
    for (const std::string& number : std::exchange(_unconfirmed, {})) {
        _nativeInAppSystem->Confirm(number);
    }
}

class PurchasesEventsEmitter : public IPurchasesEventsEmitter {
public:
    void Inject(Container& container)
    {
        container.Fill(_currenciesSystem, _inAppSystem, _paidContents, _reveal);
    }
    void OnPurchaseInAppCancel(const GameData::OstInAppStaticModel&) override {}
    void OnPurchaseInAppError(const GameData::OstInAppStaticModel&) override
    {
        if (_inAppSystem->IsPaymentWaiting()) {
            _reveal->Say("PURCHASE_WAITS");
        }
    }
    void OnPurchaseInAppSuccess(const GameData::OstInAppStaticModel& inApp) override
    {
        _paidContents->GrantOwed(inApp.id);
    }
    void OnPurchaseInGameCancel(const GameData::OstInGameStaticModel&) override {}
    void OnPurchaseInGameError(const GameData::OstInGameStaticModel& inGame) override
    {
        if (_currenciesSystem->IsPremium(inGame.resource)) {
            _reveal->Say("PURCHASE_OFFLINE");
        }
    }
    void OnPurchaseInGameSuccess(const GameData::OstInGameStaticModel& inGame) override
    {
        // Purchases paid with premium currency are granted through what is owed, where a repeated
        // event finds nothing left to grant. The others have no such count and are granted
        // directly.
        if (_currenciesSystem->IsPremium(inGame.resource)) {
            _paidContents->GrantOwed(inGame.id);
        } else {
            _paidContents->Grant(inGame);
        }
    }

private:
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
    Store::IInAppSystem* _inAppSystem = nullptr;
    IPaidContents* _paidContents = nullptr;
    PurchasesReveal* _reveal = nullptr;
};

/// At the start: grants what was paid before the game was closed, or while it was.
class TaskGrantOwedPurchases : public Task {
public:
    void Inject(Container& container) override { container.Fill(_purchasesSystem); }

private:
    void DoStart() override
    {
        _purchasesSystem->GrantOwedPurchases();
        Complete();
    }

    IPurchasesSystem* _purchasesSystem = nullptr;
};

} // namespace

void PurchasesServicesInstaller::InstallBindings(Container& container)
{
    // Bound once, because the granting class and the emitter have to share one queue and one
    // pending word.
    container.Single<PurchasesReveal>();
    container.Single<PaidContents, IPaidContents>();
    container.Single<PurchasesEventsEmitter, IPurchasesEventsEmitter>();
}

void AddPurchasesTypes(Types& types)
{
    types.Add<TaskGrantOwedPurchases>();
}

} // namespace Velmora::Purchases
