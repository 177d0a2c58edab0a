/*
 * Runs the life of a menu: setting up, focus, subscriptions, and the change between seen and
 * hidden. `Show` and `Hide` build a sequence of three parts: a step that locks the controls, the
 * concrete menu's own animation, and a step that settles the state and raises the event.
 * `Initialize` has to come first, as it finds the canvas and the group that the others use
 * unchecked.
 */
#include "ui/older/Menu.h"

#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "ui/framework/Attempt.h"
#include "ui/framework/MenuCustomization.h"
#include "ui/framework/Refusal.h"
#include "ui/framework/SortOrders.h"

namespace Velmora::Older {

using UI::Attempt;

void Menu::Describe(Fields& fields)
{
    fields("closeButton", closeButton);
}

void Menu::Inject(Container& container)
{
    container.Fill(_device);
    container.FillOptional(_gameDynamicModel);
}

void Menu::Initialize()
{
    if (_isInitialized) {
        return;
    }
    _canvas = &Object().GetOrAdd<Canvas>();
    _canvasGroup = &Object().GetOrAdd<CanvasGroup>();
    if (_gameDynamicModel) {
        UI::CustomizeMenu(Object(), *_gameDynamicModel, _device->Facts().language);
    }
    Attempt(*this, [this] { InitializeInternal(); });
    // A menu whose object is already active counts as visible, so `Show` refuses it until it has
    // been hidden.
    _isVisible = Object().IsActive();
    _isInitialized = true;
}

void Menu::Dispose()
{
    UnSubscribeToEvents();
    Attempt(*this, [this] { DisposeInternal(); });
    _isInitialized = false;
}

// ---- used or not

void Menu::SubscribeToEvents()
{
    // Makes a repeated call harmless: the old subscriptions end first, so no button answers twice.
    UnSubscribeToEvents();
    _subscriptions(closeButton, &Button::onClick, {this, &Menu::OnCloseButtonClicked});
    Attempt(*this, [this] { SubscribeToEventsInternal(_subscriptions); });
    _isSubscribedToEvents = true;
}

void Menu::UnSubscribeToEvents()
{
    // The flag lets the hook run once for each time of use, however often focus is lost or the
    // menu is disposed of.
    if (_isSubscribedToEvents) {
        Attempt(*this, [this] { UnSubscribeToEventsInternal(); });
        _subscriptions.Clear();
        _isSubscribedToEvents = false;
    }
}

void Menu::GainFocus()
{
    _hasFocus = true;
    SubscribeToEvents();
    Attempt(*this, [this] { GainFocusInternal(); });
}

void Menu::LoseFocus()
{
    _hasFocus = false;
    UnSubscribeToEvents();
    Attempt(*this, [this] { LoseFocusInternal(); });
}

// `_isVisible` changes only at the end of a transition, so a menu that is being hidden still ticks
// and one that is being shown does not yet.
void Menu::Tick(float deltaTime)
{
    if (_isVisible) {
        _visibleElapsedTime += deltaTime;
        Attempt(*this, [this, deltaTime] { TickInternal(deltaTime); });
    }
}

// Goes through the button, so that its other listeners hear it too. The menu itself hears it only
// while subscribed; without a button the event is raised directly.
void Menu::OnAndroidBackButtonClicked()
{
    if (closeButton) {
        closeButton->onClick();
    } else {
        OnCloseButtonClicked();
    }
}

// ---- seen or not

Sequence Menu::Show()
{
    if (_isTransitioning || _isVisible) {
        return UI::Refuse(*this, _isTransitioning ? "transitioning" : "already visible", "Show");
    }
    // `ShowInternal` is called while the sequence is being built, so before `PreShow`, which waits
    // for the first step to play.
    _transition = GetTweens()
                      .Create()
                      .AppendCallback({this, [this] { StartShow(); }})
                      .Append(ShowInternal())
                      .AppendCallback({this, [this] { EndShow(); }});
    return _transition;
}

// Rays are blocked from the start, so touches don't reach what lies beneath, while the menu's own
// controls wait for `EndShow`.
void Menu::StartShow()
{
    Log::Info("#UI# Trying to show element {}", Object().Name());
    Attempt(*this, [this] { PreShow(); });
    _isTransitioning = true;
    _canvasGroup->SetInteractable(false);
    _canvasGroup->SetBlocksRays(true);
}

// The state is settled before `PostShow` and `onShow`, so a handler may call `Hide` at once
// without being refused.
void Menu::EndShow()
{
    Log::Info("#UI# Element {} finished showing.", Object().Name());
    _isVisible = true;
    _isTransitioning = false;
    _canvasGroup->SetInteractable(true);
    _visibleElapsedTime = 0;
    Attempt(*this, [this] { PostShow(); });
    onShow(*this);
}

Sequence Menu::Hide()
{
    if (_isTransitioning || !_isVisible) {
        return UI::Refuse(*this, _isTransitioning ? "transitioning" : "already hidden", "Hide");
    }
    _transition = GetTweens()
                      .Create()
                      .AppendCallback({this, [this] { StartHide(); }})
                      .Append(HideInternal())
                      .AppendCallback({this, [this] { EndHide(); }});
    return _transition;
}

void Menu::StartHide()
{
    Log::Info("#UI# Trying to hide element {}", Object().Name());
    Attempt(*this, [this] { PreHide(); });
    _isTransitioning = true;
    _canvasGroup->SetInteractable(false);
}

// The group becomes interactable again although it is hidden; letting rays through is what keeps
// touches away from it now.
void Menu::EndHide()
{
    Log::Info("#UI# Element {} finished hidding.", Object().Name());
    _isVisible = false;
    _isTransitioning = false;
    _canvasGroup->SetInteractable(true);
    _canvasGroup->SetBlocksRays(false);
    Attempt(*this, [this] { PostHide(); });
    onHide(*this);
}

// Killing the sequence drops its last step, which would have ended the transition and unlocked the
// controls, so both are made up for here.
void Menu::CutTransitionShort()
{
    _transition.Kill();
    if (_isTransitioning) {
        _isTransitioning = false;
        _canvasGroup->SetInteractable(true);
    }
}

// Asks for no particular state, so the hooks run again even for a menu that is already visible.
void Menu::ShowInstantly()
{
    CutTransitionShort();
    Attempt(*this, [this] { PreShow(); });
    _isVisible = true;
    Attempt(*this, [this] { ShowInstantlyInternal(); });
    Attempt(*this, [this] { PostShow(); });
}

void Menu::HideInstantly()
{
    CutTransitionShort();
    Attempt(*this, [this] { PreHide(); });
    _isVisible = false;
    Attempt(*this, [this] { HideInstantlyInternal(); });
    Attempt(*this, [this] { PostHide(); });
}

// ---- order of drawing

int Menu::SortingOrder() const
{
    return _canvas->Order();
}

// Shifts by the difference, not to the number: going from 10 to 25 adds 15, so a canvas inside at
// 12 moves to 27.
void Menu::ChangeSortOrder(int order)
{
    UI::ShiftSortOrders(Object(), order - _canvas->Order());
    _canvas->SetHasOwnOrder(true);
}

} // namespace Velmora::Older
