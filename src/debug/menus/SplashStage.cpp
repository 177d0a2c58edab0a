/*
 * Brings up the splash screen or one of three popups on a script's request. The popups go through
 * Open, which remembers the latest one in _opened so that Close can hide it; the splash screen
 * doesn't, so Close leaves it standing.
 */
#include "debug/menus/SplashStage.h"

#include "engine/scene/Operations.h"
#include "engine/scene/SceneObject.h"
#include "server/settings/ErrorCodes.h"
#include "ui/older/LoginErrorPopup.h"
#include "ui/splash/SplashScreen.h"

namespace Velmora::MenuStage {

void SplashStage::Describe(Fields& fields)
{
    fields.Required("_splashScreen", _splashScreen)
        .Required("_errorPopup", _errorPopup)
        .Required("_newVersionPopup", _newVersionPopup)
        .Required("_progressNotLoadedPopup", _progressNotLoadedPopup);
}

void SplashStage::Offer(Operations& operations)
{
    operations("Splash", this, &SplashStage::Splash)("LoginError", this, &SplashStage::LoginError);
    operations("NewVersion", this, &SplashStage::NewVersion)("ProgressNotLoaded", this,
                                                             &SplashStage::ProgressNotLoaded);
    operations("Close", this, &SplashStage::Close);
}

void SplashStage::Splash()
{
    _splashScreen->Object().SetActive(true);
    _splashScreen->SetProgress(0.6f);
}

void SplashStage::LoginError()
{
    // The error is set before Open shows the popup.
    _errorPopup->SetData(Server::ErrorCodes::ConnectionError);
    Open(*_errorPopup);
}

void SplashStage::NewVersion()
{
    Open(*_newVersionPopup);
}

void SplashStage::ProgressNotLoaded()
{
    Open(*_progressNotLoadedPopup);
}

void SplashStage::Open(Older::Popup& popup)
{
    popup.Initialize();
    // A popup that is already up is not shown a second time, but it still becomes the one that
    // Close hides.
    if (!popup.IsVisible()) {
        popup.Show();
    }
    _opened = &popup;
}

void SplashStage::Close()
{
    // Nothing happens if no popup has been opened yet.
    if (_opened) {
        _opened->Hide();
    }
}

} // namespace Velmora::MenuStage
