#include "ui/splash/TaskRefreshSplashScreen.h"

#include "data/save/SavePorts.h"
#include "engine/Container.h"
#include "engine/SceneObject.h"
#include "kernel/restart/RestartManager.h"
#include "kernel/scenes/Kernel.h"
#include "server/profile/ProfilePorts.h"
#include "server/settings/ErrorCodes.h"
#include "ui/older/LoginErrorPopup.h"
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
    Task::Inject(container);
    container.Fill(_messageBus, _kernel, _restartManager);
}

std::vector<Older::Menu*> TaskRefreshSplashScreen::Popups() const
{
    return {_newVersionPopup.Get(), _errorPopup.Get(), _progressNotLoadedPopup.Get()};
}

void TaskRefreshSplashScreen::OnCreated()
{
    for (Older::Menu* popup : Popups()) {
        popup->Initialize();
        popup->HideInstantly();
        popup->onCloseButtonClicked.Add({this, &TaskRefreshSplashScreen::OnTryAgainClicked});
    }
    _messageBus->Subscribe<Server::LoginErrorEvent>({this, &TaskRefreshSplashScreen::OnLoginError});
    _messageBus->Subscribe<Save::ProgressNotLoadedEvent>(
        {this, &TaskRefreshSplashScreen::OnProgressNotLoaded});
}

void TaskRefreshSplashScreen::OnDestroyed()
{
    _messageBus->UnSubscribe<Server::LoginErrorEvent>({this, &TaskRefreshSplashScreen::OnLoginError});
    _messageBus->UnSubscribe<Save::ProgressNotLoadedEvent>(
        {this, &TaskRefreshSplashScreen::OnProgressNotLoaded});
}

void TaskRefreshSplashScreen::DoStart()
{
    for (Older::Menu* popup : Popups()) {
        // The game may have been started again by other ways than the popup's button. At once, since it may
        // have to come up again in a moment.
        if (popup->IsVisible()) {
            popup->LoseFocus();
            popup->HideInstantly();
            popup->Object().SetActive(false);
        }
    }
    splashScreen->Dispose(); // by now the player is known
    splashScreen->Initialize();
    splashScreen->HideInstantly();
    splashScreen->Show();
    splashScreen->GainFocus();
    _kernel->EnterScene(SplashScreen::gameSceneId);
    Complete();
}

void TaskRefreshSplashScreen::OnLoginError(const Server::LoginErrorEvent& event)
{
    if (event.errorCode == Server::ErrorCodes::ClientVersionRequireUpdate) {
        Open(*_newVersionPopup);
    } else if (event.errorCode != Server::ErrorCodes::None) {
        _errorPopup->SetData(event.errorCode);
        Open(*_errorPopup);
    }
}

void TaskRefreshSplashScreen::OnProgressNotLoaded(const Save::ProgressNotLoadedEvent& event)
{
    if (event.needsNewerGame) {
        Open(*_newVersionPopup);
    } else {
        Open(*_progressNotLoadedPopup);
    }
}

void TaskRefreshSplashScreen::Open(Older::Menu& popup)
{
    if (!popup.HasFocus()) { // else it is open already, or just coming in
        popup.Show();
        popup.GainFocus();
    }
}

void TaskRefreshSplashScreen::OnTryAgainClicked(Older::Menu& popup)
{
    popup.LoseFocus();
    // Not before it is gone: a new start may have the same to say at once.
    popup.Hide().OnComplete({this, [this] { _restartManager->Restart(); }});
}

} // namespace Velmora::Splash
