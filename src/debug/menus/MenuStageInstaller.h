#pragma once

#include "debug/menus/StagedGame.h"
#include "engine/Installer.h"
#include "server/profile/UserModel.h"

namespace Velmora {
class Camera;
class GameSettings;
class Kernel;
class KernelSettings;
class Types;
struct IGlobalPoolSystem;
} // namespace Velmora
namespace Velmora::UI {
class InfoFXUseCases;
class OstUISystem;
} // namespace Velmora::UI

namespace Velmora::MenuStage {

/// Shows the game's menus without the game, in any state that a script asks for: "call Stage Huge".
class MenuStageInstaller : public Installer {
public:
    void Describe(Fields& fields) override;
    void InstallBindings(Container& container) override;
    void Offer(Operations& operations) override;
    void Inject(Container& container) override;
    void OnFirstUpdate() override;
    void OnUpdate(float deltaTime) override;

private:
    void Ordinary();
    void Empty();
    void Huge();
    void Full();
    void Loading();
    void LoadingLevel();
    void Settings();
    void Widgets();
    void Apartment();
    void Checkpoint();
    void EndLevel();
    /// What the three menus before say from now on.
    void Claimable();
    void Locked();
    void ApartmentsLeft();
    void Effects();
    void Close();
    void Show(const char* menu);
    void ShowElement(const char* menu);

    Ref<UI::OstUISystem> _uiSystem;
    Ref<Camera> _worldCamera;
    Ref<Kernel> _kernel;
    std::shared_ptr<GameSettings> _gameSettings;
    std::shared_ptr<KernelSettings> _kernelSettings;
    IGlobalPoolSystem* _globalPoolSystem = nullptr;
    UI::InfoFXUseCases* _infoFx = nullptr;
    StagedGame _game;
    StagedPlatform _platform;
    Server::UserModel _user;
};

void AddMenuStageTypes(Types& types);

} // namespace Velmora::MenuStage
