/*
 * Works out how long the game was closed, plays that time forward through the economy's systems,
 * and offers the money it earned in a greeting. The boot task drives this: it asks AwayService for
 * the time, lets it simulate, and hands the result to the welcome menu, or completes at once when
 * nothing was earned. The menu in turn takes its texts from WelcomeBackMenuService and pays
 * through it. The task switches saving on only at its end or after an early payment, so the
 * simulation has to come before that.
 */
#include <algorithm>

#include "data/save/SavePorts.h"
#include "economy/away/AwayInstaller.h"
#include "economy/away/AwayPorts.h"
#include "economy/bonuses/BonusesPorts.h"
#include "economy/currencies/CurrenciesParticleAnimationUseCases.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/generators/GeneratorsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/base/Container.h"
#include "engine/scene/Localization.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Types.h"
#include "kernel/scenes/KernelSettings.h"
#include "kernel/tasks/Task.h"
#include "kernel/texts/TimeFormatter.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/mysteryboxes/MysteryBoxesPorts.h"
#include "monetization/offers/OffersPorts.h"
#include "monetization/videos/VideosPorts.h"
#include "monetization/wheel/SpinningWheelPorts.h"
#include "server/clock/ServerClockPorts.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"
#include "ui/shell/ShellPorts.h"
#include "ui/splash/SplashScreen.h"
#include "world/checkpoints/CheckpointsUseCases.h"
#include "world/levels/LevelsPorts.h"

namespace Velmora::Away {
namespace {

class AwayService : public IAwayService {
public:
    void Inject(Container& container)
    {
        container.Fill(_serverTime, _levels, _generators, _mysteryBoxes, _workers, _bonuses, _freeChests);
        container.Fill(_offers, _spinningWheel);
    }

    // The difference is taken in 64 bits and cut off at 0 before it is narrowed. A last visit at
    // 1000 and a clock at 1600 give 600; a clock at 400 gives 0, not -600. A start of 0 or less
    // counts as no earlier visit and gives -1.
    std::int32_t CalculateTimeAway() const override
    {
        const std::int32_t start = _levels->Model().LastVisitedTimestamp;
        // A clock may be wrong by more than 32 bits hold.
        return start > 0 ? static_cast<std::int32_t>(
                               std::max<std::int64_t>(std::int64_t{_serverTime->Time()} - start, 0))
                         : -1;
    }

    /// Each system gets the whole time in one step.
    AwaySimulationResult SimulateGame() override
    {
        // Needs a known last visit: without one this is -1, and the systems would be ticked by -1.
        // TaskSimulateAway therefore asks for a positive time first.
        const std::int32_t timeElapsed = CalculateTimeAway();
        // A float holds whole seconds exactly up to 16,777,216, about 194 days. A longer step is
        // rounded, while the returned time stays exact.
        const auto step = static_cast<float>(timeElapsed);
        // The rent is worked out before this method moves workers and bonuses on by the same step.
        // The sum is only handed back here; paying it is left to the greeting.
        const double money = _generators->SimulateTick(step);
        _mysteryBoxes->Tick(step, false);
        _workers->Tick(step);
        _bonuses->Tick(step);
        _freeChests->Tick(step);
        _offers->Tick(step);
        _spinningWheel->Tick(step);
        return {timeElapsed, money};
    }

private:
    Server::ITimeProvider* _serverTime = nullptr;
    Levels::ILevelsSystem* _levels = nullptr;
    Generators::IGeneratorsSystem* _generators = nullptr;
    MysteryBoxes::IMysteryBoxesSystem* _mysteryBoxes = nullptr;
    Workers::IWorkersSystem* _workers = nullptr;
    Bonuses::IBonusesSystem* _bonuses = nullptr;
    GachaChests::IFreeGachaChestsSystem* _freeChests = nullptr;
    Offers::IOffersSystem* _offers = nullptr;
    SpinningWheel::ISpinningWheelSystem* _spinningWheel = nullptr;
};

class WelcomeBackMenuService : public IWelcomeBackMenuService {
public:
    void Inject(Container& container)
    {
        container.Fill(_currencies, _currenciesSystem, _generators, _levels, _localization, _times, _videos);
        container.Fill(_resourcesCache);
    }

    WelcomeBackMenuModel GetMenuModel(std::int32_t timeElapsed, double rewardAmount) const override
    {
        const std::string level = std::to_string(_levels->Model().CurrentLevel);
        const std::string time =
            _times->ToShortReadableTime(timeElapsed, 2, TIME_UNIT::SECOND, TIME_UNIT::DAY, true);
        // HasNoaAds asks the video system at each call instead of keeping an answer, so an open
        // menu notices when adverts are removed. It holds this service by pointer, so the model
        // must not outlive it.
        return {.Level = _localization->Format("UI_FLOOR_X", "UI", {level}),
                .TimeSimulated = _localization->Format("UI_TIME_OFFLINE_WELCOME_BACK", "UI", {time}),
                .RewardAmount = rewardAmount,
                .HasTenantWithoutKeys = HasTenantWithoutKeys(),
                .HasNoaAds = [this] { return _videos->HasNoAds(); }};
    }
    void ClaimRewardAmount(double amountGenerated) override
    {
        // The cache hears of the amount before the player gets it, so that the counter can hold it
        // back. ShowClaimedAmount has to release the same amount later, or the counter would stay
        // behind.
        _resourcesCache->AddCacheAmount("money", amountGenerated);
        _currenciesSystem->Add("money", amountGenerated, {"WELCOME_BACK", "", "WELCOME_BACK"}, {}, {});
    }
    void ShowClaimedAmount(double amount, SceneObject& source) override
    {
        _resourcesCache->ReleaseAmount("money", amount);
        _currencies->ShowCurrencyAnimation("money", amount, {.source = &source});
    }

private:
    bool HasTenantWithoutKeys() const
    {
        // Level 0 doesn't count, whatever its automation: a generator at level 3 that isn't
        // automated makes this true, one at level 0 doesn't. Without generators it is false.
        return std::ranges::any_of(_generators->Generators(), [](const auto* generator) {
            return generator->Model().Level > 0 && !generator->Model().IsAutomated;
        });
    }

    Currencies::CurrenciesParticleAnimationUseCases* _currencies = nullptr;
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
    Generators::IGeneratorsSystem* _generators = nullptr;
    Levels::ILevelsSystem* _levels = nullptr;
    Localization* _localization = nullptr;
    UI::IResourcesCacheService* _resourcesCache = nullptr;
    TimeFormatter* _times = nullptr;
    Videos::IVideoSystem* _videos = nullptr;
};

/// Boot task: plays the time forward in which the game was closed, and completes once the player has what it
/// earned. Nothing is saved before: each save moves the time of the last visit, and whoever leaves now shall
/// find the whole absence again.
class TaskSimulateAway : public Task {
public:
    void Inject(Container& container) override
    {
        container.Fill(_awayService, _checkpointsUseCases, _kernelSettings, _saveService, _scenes, _uiSystem,
                       _videoSystem);
    }

private:
    void DoStart() override
    {
        // Unknown for a new player; negative when the device's clock was turned back.
        if (_awayService->CalculateTimeAway() > 0) {
            const AwaySimulationResult result = _awayService->SimulateGame();
            _checkpointsUseCases->LookAtWork(); // some of what the view was chosen for is done
            if (result.MoneyGenerated > 0) {
                // The routine takes the result by value, since it may still run when this method
                // and its local are gone. From here on Welcome, not DoStart, sees to the
                // completion.
                StartRoutine(Welcome(result));
                return;
            }
        }
        GoOn();
    }

    Routine Welcome(AwaySimulationResult result)
    {
        auto* menu = _uiSystem->FindController<IWelcomeBackMenu>("WELCOME_BACK");
        if (!menu) {
            GoOn();
            co_return;
        }
        // Has to come before ShowMenu, because the menu builds its model from these values when it
        // opens. The callback completes the task once the menu has closed.
        menu->SetData(result.TimeElapsed, result.MoneyGenerated, {this, [this] { GoOn(); }});
        // So long a pause goes without a word, too.
        if (static_cast<float>(result.TimeElapsed) >= _kernelSettings->maxMinimizedDuration) {
            // The building first, then what it has earned.
            const Ref<Splash::SplashScreen> splash = _scenes->FindAny<Splash::SplashScreen>();
            // The reference is tested again in each frame, so the wait also ends when there is no
            // splash screen any more.
            while (splash && (splash->IsVisible() || splash->IsTransitioning())) {
                co_await NextFrame{};
            }
            _uiSystem->ShowMenu("WELCOME_BACK");
        }
        // One test for several cases: the absence was too short for a greeting, the menu didn't
        // open, or another one lies on top. The money is then paid without waiting for a click.
        if (_uiSystem->TopMostMenu() != _uiSystem->FindController("WELCOME_BACK")) {
            menu->Claim();
            GoOn();
            co_return;
        }
        _uiSystem->ShowHeader(); // where the coins will fly
        // Who removes the adverts from here opens a chest before he comes back to the greeting. What it shows
        // has to be saved, and so the rent has to be paid.
        const bool hadAds = !_videoSystem->HasNoAds();
        // Only somebody who still had adverts needs watching. Otherwise the routine ends here, and
        // the callback given to SetData completes the task; that completion also ends this loop.
        while (hadAds && !IsCompleted()) {
            if (_videoSystem->HasNoAds()) {
                // With the adverts gone, Claim doubles a sum that no video has doubled: 500 is
                // paid as 1000. The task stays open until the menu closes, and closing pays
                // nothing more.
                menu->Claim();
                Save();
                co_return;
            }
            co_await NextFrame{};
        }
    }

    void Save()
    {
        // Saving is held back until now, so it has to be enabled before the first save is asked
        // for.
        _saveService->EnableSave();
        _saveService->Save(nullptr);
    }
    void GoOn()
    {
        // Saves before completing, so that the boot goes on only after the new state was handed to
        // the save service.
        Save();
        Complete();
    }

    IAwayService* _awayService = nullptr;
    Checkpoints::CheckpointsUseCases* _checkpointsUseCases = nullptr;
    KernelSettings* _kernelSettings = nullptr;
    Save::ISaveService* _saveService = nullptr;
    Scenes* _scenes = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
    Videos::IVideoSystem* _videoSystem = nullptr;
};

} // namespace

void AwayModuleInstaller::InstallBindings(Container& container)
{
    container.Single<AwayService, IAwayService>();
    container.Single<WelcomeBackMenuService, IWelcomeBackMenuService>();
}

void AddAwayTypes(Types& types)
{
    types.Add<TaskSimulateAway>();
    // The menu's classes sit in an unnamed namespace of their own source file, so they can only be
    // registered through this function.
    AddWelcomeBackTypes(types);
}

} // namespace Velmora::Away
