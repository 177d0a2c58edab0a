#pragma once

#include "economy/away/AwayPorts.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "monetization/bonusx2/BonusX2Ports.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/videos/VideosPorts.h"
#include "monetization/wheel/SpinningWheelPorts.h"
#include "server/account/AuthenticationPorts.h"
#include "tutorial/textcommands/TextCommandPorts.h"
#include "tutorial/tutorials/TutorialsPorts.h"
#include "ui/shell/mainmenu/MainMenuPorts.h"
#include "world/elementmenus/ElementMenuPorts.h"

namespace Velmora {
class Localization;
}

namespace Velmora::MenuStage {

/// The game service of a device that has one.
struct StagedPlatform : Server::IAuthenticationSystem, Server::IAccountLinks {
    std::string SocialNetworkName() const override { return "GooglePlay"; }
    void Authenticate(Callback<void(const std::string&)> onSucceed,
                      Callback<void(const std::string&)>) override
    {
        isAuthenticated = true;
        onSucceed("player");
    }
    bool IsAuthenticated() const override { return isAuthenticated; }
    std::string GetUserId() const override { return {}; }
    void SignOff() override { isAuthenticated = false; }
    void LinkAccount() override {}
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
                    UI::IMainMenuService {
    UI::eSpawnWorkerState state = UI::eSpawnWorkerState::AVAILABLE;
    double amount = 1234;
    int level = 3;
    int workers = 7;
    bool isUnlocked = true;
    ElementMenus::ElementMenuModel::eState element = ElementMenus::ElementMenuModel::eState::CLAIMABLE;
    Localization* localization = nullptr;

    std::string Duration(double seconds) const;

    Away::WelcomeBackMenuModel GetMenuModel(std::int32_t, double) const override;
    void ClaimRewardAmount(double, SceneObject&) override {}

    /// Asked for by the id of a menu.
    std::unique_ptr<ElementMenus::ElementMenuModel> GetMenuModel(const std::string& menu) override;
    void OnClaimButtonClicked(const std::string&) override {}

    std::unique_ptr<UI::IMainMenuModel> GetMainMenuModel() override;
    bool OnSpawnWorkerButtonClicked() override { return ++workers > 0; }

    bool IsSpinningWheelAvailable() const override { return isUnlocked; }
    bool IsX2Available() const override { return isUnlocked; }

    double GetAmount(const std::string& currency) const override;
    std::vector<std::string> CurrencyTypes() const override { return {"money", "gems", "blueprints"}; }
    bool IsPremium(const std::string& currency) const override { return currency != "money"; }
    bool HasEnough(const std::string& currency, double price) const override
    {
        return price <= GetAmount(currency);
    }
    void Add(const std::string&, double, const Currencies::Transaction&, Callback<void()>,
             Callback<void()>) override
    {}
    void Spend(const std::string&, double, const Currencies::Transaction&, Callback<void()> onSuccess,
               Callback<void()>) override
    {
        onSuccess();
    }
    void ResetToInitial(const std::string&) override {}
    Currencies::CurrenciesSystemPersistentData GeneratePersistentData() const override;
    void LoadPersistentData(const Currencies::CurrenciesSystemPersistentData&) override {}

    void SendEvent(const std::string&) override {}
    bool IsAnyTutorialRunning() const override { return false; }
    void Initialize() override {}
    void Dispose() override {}
    void Enable() override {}
    bool TryStartTutorial(const std::string&) override { return false; }
    bool TryStartAnyTutorial() override { return false; }
    bool IsTutorialCompleted(const std::string&) const override { return isUnlocked; }
    bool IsTutorialRunning(const std::string&) const override { return false; }
};

/// A server that never answers.
struct StagedAccounts : Currencies::IPremiumAccounts {
    int GetAmount(const std::string&) const override { return 0; }
    bool Change(const std::string&, int) override { return false; }
    void Purchase(const std::string&, int, const Currencies::PurchaseSaveModel&,
                  const Callback<void(bool)>& onAnswer) override
    {
        onAnswer(false);
    }
    std::vector<Currencies::PremiumChangeSaveModel> GeneratePersistentData() override;
    void LoadPersistentData(const std::vector<Currencies::PremiumChangeSaveModel>&) override {}
};

/// What waits behind the buttons of the main menu.
struct StagedChests : GachaChests::IFreeGachaChestsSystem {
    bool HasAvailableFreeGachaChests() const override { return true; }
    void Initialize() override {}
    void Dispose() override {}
    void Tick(float) override {}
    std::optional<GachaChests::FreeGachaChestsPersistentModel> GeneratePersistentData() const override;
    void LoadPersistentData(const std::optional<GachaChests::FreeGachaChestsPersistentModel>&) override {}
};

struct StagedWheel : SpinningWheel::ISpinningWheelSystem {
    bool HasDailyFreeSpin() const override { return true; }
    void Initialize() override {}
    void Dispose() override {}
    void Tick(float) override {}
    SpinningWheel::SpinningWheelPersistentModel GeneratePersistentData() const override;
    void LoadPersistentData(const SpinningWheel::SpinningWheelPersistentModel&) override {}
};

struct StagedVideos : Videos::IVideoSystem {
    bool HasNoAds() const override { return false; }
    bool IsVideoAvailable() const override { return false; }
    void ShowVideo(const std::string&, Callback<void()>, Callback<void()> onVideoCanceled) override
    {
        onVideoCanceled();
    }
    Videos::VideoPersistentModel GeneratePersistenceData() const override;
    void LoadPersistenceData(const Videos::VideoPersistentModel&) override {}
};

} // namespace Velmora::MenuStage
