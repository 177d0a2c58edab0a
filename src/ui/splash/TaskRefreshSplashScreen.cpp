/*
 * Hands over from the splash screen to the game scene, and turns failures of login and loading
 * into popups. OnCreated prepares three popups and subscribes to two events, so failures are heard
 * from creation until OnDestroyed, whether or not DoStart has run. DoStart sets the splash screen
 * up afresh and then enters the game scene. Whichever popup closes, OnPopupClosed restarts the
 * game.
 */
#include "ui/splash/TaskRefreshSplashScreen.h"

#include "data/save/SavePorts.h"
#include "engine/base/Container.h"
#include "kernel/restart/RestartManager.h"
#include "kernel/scenes/Kernel.h"
#include "kernel/scenes/KernelSettings.h"
#include "server/profile/ProfilePorts.h"
#include "server/settings/ErrorCodes.h"
#include "ui/clickfilter/FilteredInputModule.h"
#include "ui/older/LoginErrorPopup.h"
#include "ui/older/UISystem.h"
#include "ui/splash/SplashScreen.h"

namespace Velmora::Splash {

void TaskRefreshSplashScreen::Describe(Fields& fields)
{
    Task::Describe(fields);
    fields.Required("splashScreen", splashScreen)
        .Required("_newVersionPopup", _newVersionPopup)
        .Required("_errorPopup", _errorPopup)
        .Required("_progressNotLoadedPopup", _progressNotLoadedPopup);
}

void TaskRefreshSplashScreen::Inject(Container& container)
{
    container.Fill(_messageBus, _kernel, _kernelSettings, _restartManager, _uiSystem, _inputModule);
}

std::vector<Older::Menu*> TaskRefreshSplashScreen::Popups() const
{
    return {_newVersionPopup.Get(), _errorPopup.Get(), _progressNotLoadedPopup.Get()};
}

void TaskRefreshSplashScreen::OnCreated()
{
    for (Older::Menu* popup : Popups()) {
        popup->Initialize();
        // Hidden before the handler is added, so this first hiding can't reach OnPopupClosed and
        // cause a restart.
        popup->HideInstantly();
        // Not before it is gone: a new start may have the same to say at once.
        popup->onHide.Add({this, &TaskRefreshSplashScreen::OnPopupClosed});
    }
    _messageBus->Subscribe<Server::LoginErrorEvent>({this, &TaskRefreshSplashScreen::OnLoginError});
    _messageBus->Subscribe<Save::ProgressNotLoadedEvent>(
        {this, &TaskRefreshSplashScreen::OnProgressNotLoaded});
}

void TaskRefreshSplashScreen::OnUpdate(float deltaTime)
{
    const Older::Menu* popup = _uiSystem->TopMostMenu();
    if (popup && popup->HasFocus()) {
        // The game below goes on, and may lock the touches for long: there would be no way out.
        _inputModule->Unlock();
    }
    _uiSystem->Tick(deltaTime);
}

void TaskRefreshSplashScreen::OnDestroyed()
{
    // Object and method must be the same pair as in OnCreated for the subscription to be found.
    _messageBus->UnSubscribe<Server::LoginErrorEvent>({this, &TaskRefreshSplashScreen::OnLoginError});
    _messageBus->UnSubscribe<Save::ProgressNotLoadedEvent>(
        {this, &TaskRefreshSplashScreen::OnProgressNotLoaded});
}

void TaskRefreshSplashScreen::DoStart()
{
    // Initialize has run once already, when the screen was created. Disposing first lets it run
    // again and write the player's id.
    splashScreen->Dispose(); // by now the player is known
    splashScreen->Initialize();
    // Show starts from the hidden state, so the bar and the version come in anew over a background
    // that stays.
    splashScreen->HideInstantly();
    splashScreen->Show();
    splashScreen->GainFocus();
    _kernel->EnterScene(_kernelSettings->gameSceneId);
    Complete();
}

void TaskRefreshSplashScreen::OnLoginError(const Server::LoginErrorEvent& event)
{
    // A required update has its own popup and needs no data. Any other code but None is handed to
    // the error popup before it is shown, and None shows nothing.
    if (event.errorCode == Server::ErrorCodes::ClientVersionRequireUpdate) {
        _uiSystem->ShowMenu(*_newVersionPopup);
    } else if (event.errorCode != Server::ErrorCodes::None) {
        _errorPopup->SetData(event.errorCode);
        _uiSystem->ShowMenu(*_errorPopup);
    }
}

void TaskRefreshSplashScreen::OnProgressNotLoaded(const Save::ProgressNotLoadedEvent& event)
{
    if (event.needsNewerGame) {
        _uiSystem->ShowMenu(*_newVersionPopup);
    } else {
        _uiSystem->ShowMenu(*_progressNotLoadedPopup);
    }
}

void TaskRefreshSplashScreen::OnPopupClosed(Older::Menu&)
{
    _restartManager->Restart();
}

} // namespace Velmora::Splash
