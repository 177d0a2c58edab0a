#pragma once

#include "kernel/tasks/Task.h"

namespace Velmora {
class IMessageBus;
class Kernel;
class KernelSettings;
class RestartManager;
} // namespace Velmora
namespace Velmora::InputFilter {
class FilteredInputModule;
}
namespace Velmora::Older {
class LoginErrorPopup;
class Menu;
class UISystem;
} // namespace Velmora::Older
namespace Velmora::Save {
struct ProgressNotLoadedEvent;
}
namespace Velmora::Server {
struct LoginErrorEvent;
}

namespace Velmora::Splash {

class SplashScreen;

/// Leads from the splash screen into the game. Where there is no way in, or no way on, it tells the player
/// why and what to do, also while the game is running.
class TaskRefreshSplashScreen : public Task {
public:
    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnCreated() override;
    void OnUpdate(float deltaTime) override;
    void OnDestroyed() override;

private:
    void DoStart() override;
    void OnLoginError(const Server::LoginErrorEvent& event);
    void OnProgressNotLoaded(const Save::ProgressNotLoadedEvent& event);
    void OnPopupClosed(Older::Menu& popup);
    std::vector<Older::Menu*> Popups() const;

    Ref<SplashScreen> splashScreen;
    Ref<Older::Menu> _newVersionPopup;
    Ref<Older::LoginErrorPopup> _errorPopup;
    Ref<Older::Menu> _progressNotLoadedPopup;
    IMessageBus* _messageBus = nullptr;
    Kernel* _kernel = nullptr;
    KernelSettings* _kernelSettings = nullptr;
    RestartManager* _restartManager = nullptr;
    Older::UISystem* _uiSystem = nullptr;
    InputFilter::FilteredInputModule* _inputModule = nullptr;
};

} // namespace Velmora::Splash
