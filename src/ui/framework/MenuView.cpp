/*
 * Keeps a menu's state, which is visibility, transition and focus, and runs the hooks of concrete
 * menus around its changes. Initialize must come first, as it finds the canvas and canvas group
 * that later calls use unchecked. Show and Hide mark the transition at once, but the rest changes
 * in the first and last callbacks of the sequence they return. GainFocus and LoseFocus fill and
 * empty one list of subscriptions, apart from visibility.
 */
#include "ui/framework/MenuView.h"

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "ui/framework/Attempt.h"
#include "ui/framework/BaseButton.h"
#include "ui/framework/Refusal.h"
#include "ui/framework/SortOrders.h"
#include "ui/framework/UIAnimations.h"
#include "ui/framework/UIVisibilityAnimationBase.h"

namespace Velmora::UI {
namespace {

constexpr float fadeDuration = 0.2f;

} // namespace

void MenuView::Describe(Fields& fields)
{
    fields("_visibilityAnimation", _visibilityAnimation)("_closeButton", _closeButton);
}

void MenuView::Initialize()
{
    if (_isInitialized) {
        return;
    }
    _canvas = &Object().GetOrAdd<Canvas>();
    _canvasGroup = &Object().GetOrAdd<CanvasGroup>();
    if (!_visibilityAnimation) {
        _visibilityAnimation = Object().Get<UIVisibilityAnimationBase>();
    }
    if (_visibilityAnimation) {
        _visibilityAnimation->Initialize();
    }
    if (const SceneObject* button = _closeButton ? nullptr : Object().FindBelow("BackButton")) {
        _closeButton = button->Get<BaseButton>();
    }
    // The fields' widgets come before the hook, which may use them. Both share one attempt: if
    // adding them throws, the hook is left out, yet the view still counts as initialized.
    Attempt(*this, [this] {
        _owned.AddFields(*this);
        InitializeInternal();
    });
    // A menu whose object is active in the scene starts as visible, so Show is refused until it
    // has been hidden.
    _isVisible = Object().IsActive();
    _isInitialized = true;
}

void MenuView::Dispose()
{
    if (!_isInitialized) {
        return;
    }
    if (_visibilityAnimation) {
        _visibilityAnimation->Dispose();
    }
    // Subscriptions end before the hook and the widgets' disposal, so no event from them arrives
    // at a menu half taken down.
    _subscriptions.Clear();
    Attempt(*this, [this] { DisposeInternal(); });
    _owned.Dispose();
    _isInitialized = false;
}

// ---- seen or not

Sequence MenuView::Show()
{
    if (_isTransitioning || _isVisible) {
        return Refuse(*this, _isTransitioning ? "transitioning" : "already visible", "Show");
    }
    // Set here and not in StartShow, so that a second request is refused even before the sequence
    // plays. EndShow clears it, so the sequence has to be played to its end.
    _isTransitioning = true;
    return GetTweens()
        .Create()
        .AppendCallback({this, [this] { StartShow(); }})
        .Append(_visibilityAnimation ? _visibilityAnimation->Show()
                                     : UIAnimations::FadeIn(*_canvasGroup, fadeDuration))
        .AppendCallback({this, [this] { EndShow(); }});
}

void MenuView::StartShow()
{
    Log::Info("#UI# Trying to show element {}", Object().Name());
    Attempt(*this, [this] { PreShow(); });
    // During the animation the menu's buttons don't react, but the menu already keeps touches from
    // what lies beneath.
    _canvasGroup->SetInteractable(false);
    _canvasGroup->SetBlocksRays(true);
}

void MenuView::EndShow()
{
    Log::Info("#UI# Element {} finished showing.", Object().Name());
    // The state is settled before the hook, so PostShow already sees a visible menu that is no
    // longer in transition.
    _isVisible = true;
    _isTransitioning = false;
    _canvasGroup->SetInteractable(true);
    _visibleElapsedTime = 0;
    Attempt(*this, [this] { PostShow(); });
}

Sequence MenuView::Hide()
{
    if (_isTransitioning || !_isVisible) {
        return Refuse(*this, _isTransitioning ? "transitioning" : "already hidden", "Hide");
    }
    _isTransitioning = true;
    return GetTweens()
        .Create()
        .AppendCallback({this, [this] { StartHide(); }})
        .Append(_visibilityAnimation ? _visibilityAnimation->Hide()
                                     : UIAnimations::FadeOut(*_canvasGroup, fadeDuration))
        .AppendCallback({this, [this] { EndHide(); }});
}

void MenuView::StartHide()
{
    Log::Info("#UI# Trying to hide element {}", Object().Name());
    Attempt(*this, [this] { PreHide(); });
    _canvasGroup->SetInteractable(false);
}

void MenuView::EndHide()
{
    Log::Info("#UI# Element {} finished hidding.", Object().Name());
    _isVisible = false;
    _isTransitioning = false;
    _canvasGroup->SetInteractable(true);
    // Touches pass through the hidden menu from here on, until StartShow blocks them again.
    _canvasGroup->SetBlocksRays(false);
    Attempt(*this, [this] { PostHide(); });
}

void MenuView::ShowInstantly()
{
    Attempt(*this, [this] { PreShow(); });
    _isVisible = true;
    // Clearing this as well lets a following Hide be accepted even if a transition was under way.
    _isTransitioning = false;
    Object().SetActive(true);
    Attempt(*this, [this] { PostShow(); });
}

void MenuView::HideInstantly()
{
    Attempt(*this, [this] { PreHide(); });
    _isVisible = false;
    _isTransitioning = false;
    Object().SetActive(false);
    Attempt(*this, [this] { PostHide(); });
}

// ---- on top or not

void MenuView::GainFocus()
{
    _hasFocus = true;
    // Emptied first, so gaining focus twice without a loss in between doesn't subscribe the close
    // button twice.
    _subscriptions.Clear();
    _subscriptions(_closeButton, &BaseButton::onClick, {this, &MenuView::OnCloseClicked});
    Attempt(*this, [this] { SubscribeToEventsInternal(_subscriptions); });
    Attempt(*this, [this] { GainFocusInternal(); });
}

void MenuView::LoseFocus()
{
    _hasFocus = false;
    _subscriptions.Clear();
    Attempt(*this, [this] { LoseFocusInternal(); });
}

void MenuView::Tick(float deltaTime)
{
    // True during the hiding animation and false during the showing one, so ticks go on until
    // EndHide and begin after EndShow.
    if (_isVisible) {
        _visibleElapsedTime += deltaTime;
        Attempt(*this, [this, deltaTime] {
            TickInternal(deltaTime);
            _owned.Tick(deltaTime);
        });
    }
}

// ---- order of drawing

int MenuView::SortingOrder() const
{
    return _canvas->Order();
}

void MenuView::ChangeSortOrder(int order)
{
    // Shifts by the difference: moving a menu from order 10 to 30 adds 20, so a canvas below it at
    // 12 comes to 32.
    ShiftSortOrders(Object(), order - _canvas->Order());
    _canvas->SetHasOwnOrder(true);
}

} // namespace Velmora::UI
