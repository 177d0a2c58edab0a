#pragma once

#include <string>
#include <vector>

#include "debug/menus/StagedCards.h"
#include "debug/menus/StagedGame.h"
#include "engine/scene/Installer.h"
#include "server/profile/UserModel.h"

namespace Velmora {
class Camera;
class GameSettings;
class Kernel;
class KernelSettings;
class Types;
struct IGlobalPoolSystem;
} // namespace Velmora
namespace Velmora::Dialog {
struct IDialogService;
}
namespace Velmora::UI {
class InfoFXUseCases;
class OstUISystem;
} // namespace Velmora::UI

namespace Velmora::MenuStage {

/// Shows the game's menus without the game. A script asks for a state, "call Stage Huge", and opens any menu
/// by its id, "call Stage SETTINGS".
class MenuStageInstaller : public Installer {
public:
    void Describe(Fields& fields) override;
    void InstallBindings(Container& container) override;
    void Offer(Operations& operations) override;
    void Inject(Container& container) override;
    void OnFirstUpdate() override;
    void OnUpdate(float deltaTime) override;

private:
    /// A script opens it by its id.
    struct Menu {
        UI::OstUISystem* uiSystem;
        std::string id;
        void Open();
    };

    void Ordinary();
    void Empty();
    void Huge();
    void Full();
    /// What the menus of apartment, checkpoint and lift say from now on.
    void Claimable();
    void Locked();
    void ApartmentsLeft();
    void ComingSoon();
    void Effects();
    // "TENANTS" in its later states.
    void HomeCanRunItself();
    void HomeRunsItself();
    /// What is in the box of "MYSTERY_BOXES", which holds money at first.
    void BoxWithWorker();
    // "REWARDS" with so much in it.
    void OneReward();
    void EachReward();
    void ManyRewards();
    void ShowRewards(const Rewards::RewardSet& rewards, const std::string& chest);
    void OpenTenants(bool onlyMainCard);
    // "PURCHASE_CHEST" in its states; at first one free chest waits.
    void TwoFreeChests();
    void FreeChestForVideo();
    void NoFreeChest();
    void OpenFreeChest(int waiting, bool canBeSkipped);
    /// "OFFER" with more in it.
    void LargeOffer();
    // "BONUS_X2" in its later states; the last one stays.
    void BoostRuns();
    void BoostForGood();
    // "SPINNING_WHEEL" once the free turn is taken, and once all are.
    void WheelForVideos();
    void WheelRests();
    void Close();

    Ref<UI::OstUISystem> _uiSystem;
    Ref<Camera> _worldCamera;
    Ref<Kernel> _kernel;
    Ref<SceneObject> _store;
    std::shared_ptr<GameSettings> _gameSettings;
    std::shared_ptr<KernelSettings> _kernelSettings;
    Cards::ICardsSystem* _cardsSystem = nullptr;
    Dialog::IDialogService* _dialogService = nullptr;
    IGlobalPoolSystem* _globalPoolSystem = nullptr;
    UI::InfoFXUseCases* _infoFx = nullptr;
    /// Opens the page of the card with its name.
    struct Card {
        UI::OstUISystem* uiSystem;
        std::string id;
        void Open();
    };

    std::vector<Menu> _menus;
    std::vector<Card> _cardPages;
    StagedGame _game;
    StagedCards _cards;
    StagedBox _box;
    StagedFreeChests _freeChests;
    StagedOffers _offers;
    StagedPlatform _platform;
    StagedStore _storeOfDevice;
    StagedVideos _videos;
    StagedWheel _wheel;
    Server::UserModel _user;
};

void AddMenuStageTypes(Types& types);

} // namespace Velmora::MenuStage
