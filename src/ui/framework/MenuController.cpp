/*
 * Wraps a menu's opening and closing in hooks and drives its view from the stack's requests.
 * Initialize has to succeed first, because the other methods use the view unchecked. ShowMenu and
 * HideMenu return a sequence with the view's own sequence in the middle: data, focus and the Pre
 * hook are handled before it, the Post hook after it. The instant variants run the hooks too, but
 * leave the view's connection and focus alone.
 */
#include "ui/framework/MenuController.h"

#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/scene/Operations.h"
#include "engine/tweens/Tweens.h"
#include "ui/framework/Attempt.h"
#include "ui/framework/MenuCustomization.h"
#include "ui/framework/MenuView.h"
#include "ui/framework/UISystem.h"

namespace Velmora::UI {

void MenuController::Describe(Fields& fields)
{
    fields.Required("_identifier", _identifier)("_view", _view);
    fields("_allowCloseByBackButton", _allowCloseByBackButton)("_showHeader", _showHeader);
    fields("_muteScene", _muteScene);
}

void MenuController::Offer(Operations& operations)
{
    operations("Close", this, &MenuController::OnCloseButtonClicked);
}

void MenuController::Inject(Container& container)
{
    container.Fill(_menus, _device);
    container.FillOptional(_gameDynamicModel);
}

bool MenuController::Initialize()
{
    if (!_view) {
        _view = Object().Get<MenuView>();
    }
    if (!_view) {
        Log::Error("Menu {} has no view", TextForm(*this));
        return false;
    }
    // Before the buttons note their colours at rest.
    if (_gameDynamicModel) {
        CustomizeMenu(_view->Object(), *_gameDynamicModel, _device->Facts().language);
    }
    _view->Initialize();
    _view->onCloseButtonClicked.Add({this, &MenuController::OnCloseButtonClicked});
    Attempt(*this, [this] { InitializeInternal(); });
    return true;
}

void MenuController::Dispose()
{
    // Takes down in the reverse order: the hook still finds a connected view, and the view is
    // disconnected before it is disposed.
    Attempt(*this, [this] { DisposeInternal(); });
    _view->onCloseButtonClicked.Remove({this, &MenuController::OnCloseButtonClicked});
    DisconnectView();
    _view->Dispose();
}

Sequence MenuController::ShowMenu()
{
    const auto start = [this] {
        // Connecting comes first because GainFocus refreshes the view from its model. When
        // ConnectView throws, the flag stays false and that refresh is left out.
        _isConnected = Attempt(*this, [this] { ConnectView(); });
        Attempt(*this, [this] { PreShow(); });
        GainFocus();
    };
    return GetTweens()
        .Create()
        .AppendCallback({this, start})
        .Append(_view->Show())
        .AppendCallback({this, [this] { Attempt(*this, [this] { PostShow(); }); }});
}

Sequence MenuController::HideMenu()
{
    const auto start = [this] {
        // Focus goes first, so the view's subscriptions have ended before the hook runs and the
        // view is disconnected.
        LoseFocus();
        Attempt(*this, [this] { PreHide(); });
        DisconnectView();
    };
    return GetTweens()
        .Create()
        .AppendCallback({this, start})
        .Append(_view->Hide())
        .AppendCallback({this, [this] { Attempt(*this, [this] { PostHide(); }); }});
}

void MenuController::ShowMenuInstantly()
{
    Attempt(*this, [this] { PreShow(); });
    _view->ShowInstantly();
    Attempt(*this, [this] { PostShow(); });
}

void MenuController::HideMenuInstantly()
{
    Attempt(*this, [this] { PreHide(); });
    _view->HideInstantly();
    Attempt(*this, [this] { PostHide(); });
}

void MenuController::GainFocus()
{
    // Focus comes a frame after the request: by then another menu may have been opened above.
    if (_menus->TopMostMenu() != this) {
        return;
    }
    if (_isConnected) {
        Attempt(*this, [this] { _view->Refresh(); });
    }
    // Reached even when connecting failed, since this subscribes the close button and the player
    // can still leave the menu.
    _view->GainFocus();
}

void MenuController::LoseFocus()
{
    _view->LoseFocus();
}

void MenuController::Tick(float deltaTime)
{
    _view->Tick(deltaTime);
}

void MenuController::OnCloseButtonClicked()
{
    // Asks the stack instead of calling HideMenu, so the menu that closes is whichever lies on top
    // at that moment.
    _menus->HideTopMostMenu();
}

} // namespace Velmora::UI
