/*
 * Keeps a stack of open menus in step with their animations. ShowMenu pushes and HideMenu pops at
 * the call, while StartShow, EndShow, StartHide and EndHide sit as callbacks around the menu's own
 * animation and do the activation, focus and close button work as the sequence plays.
 * StartTransition locks the touches once a request is accepted, and the last callback unlocks
 * them, so a returned sequence has to play to its end. Inject must come before Initialize, which
 * already uses the screen and the input module.
 */
#include "ui/older/UISystem.h"

#include <algorithm>

#include "engine/Input.h"
#include "engine/base/Container.h"
#include "engine/drawing/Screen.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "ui/clickfilter/FilteredInputModule.h"
#include "ui/framework/Attempt.h"
#include "ui/framework/Refusal.h"
#include "ui/older/Menu.h"

namespace Velmora::Older {

using UI::Attempt;
using UI::Refuse;
using UI::TextForm;

void UISystem::Describe(Fields& fields)
{
    fields("_menusInitialSortOrder", _menusInitialSortOrder)("_uiContainer", _uiContainer);
    fields("_menusContainer", _menusContainer)("_topBarRect", _topBarRect)("_mainMenu", _mainMenu);
}

void UISystem::Inject(Container& container)
{
    container.Fill(_input, _screen, _inputModule);
}

void UISystem::Initialize()
{
    // Comes first: an opening that is killed doesn't reach EndShow, which would have unlocked the
    // touches, so the unlock has to follow.
    CloseAll();
    // The game may have been left in the middle of something that locked the touches.
    EndTransition();
    AdjustForNotch();
    // An override finds the stack empty and the containers in place, but the main menu not yet
    // initialized.
    Attempt(*this, [this] { InitializeInternal(); });
    if (_mainMenu) {
        _mainMenu->Initialize();
        _mainMenu->HideInstantly();
    }
}

void UISystem::Dispose()
{
    // The hook runs while the menus are still open, so an override can still look at the stack.
    Attempt(*this, [this] { DisposeInternal(); });
    CloseAll();
    // The input module is shared with the rest of the game, so it is unlocked only when a
    // transition of this system still holds it.
    if (_isTransitioning) {
        EndTransition();
    }
}

void UISystem::CloseAll()
{
    // The exchange empties the stack before the first menu is touched. Whatever a menu calls back
    // from here finds no open menu instead of a half-closed stack.
    for (const auto& [menu, opening] : std::exchange(_menusStack, {})) {
        opening.Kill();
        // One that stayed on the screen could be neither closed nor opened any more.
        if (menu) {
            menu->onCloseButtonClicked.Remove({this, &UISystem::OnMenuCloseButtonClicked});
            menu->LoseFocus();
            menu->HideInstantly();
            menu->Object().SetActive(false);
        }
    }
}

void UISystem::Tick(float deltaTime)
{
    // The top menu is looked up again further down, because the back key may close this one or
    // open another. Of the stack only the top menu is ticked; the main menu is ticked even while
    // it is covered.
    Menu* const top = TopMostMenu();
    if (top && _input->IsKeyDown(Key::Escape) && _inputModule->IsBackButtonAllowed()) {
        top->OnAndroidBackButtonClicked();
    }
    if (_mainMenu) {
        _mainMenu->Tick(deltaTime);
    }
    if (Menu* menu = TopMostMenu()) {
        menu->Tick(deltaTime);
    }
    Attempt(*this, [this, deltaTime] { TickInternal(deltaTime); });
}

bool UISystem::IsInStack(const Menu& menu) const
{
    return std::any_of(_menusStack.begin(), _menusStack.end(),
                       [&menu](const OpenMenu& open) { return open.menu == &menu; });
}

void UISystem::StartTransition()
{
    _isTransitioning = true;
    _inputModule->Lock();
}

void UISystem::EndTransition()
{
    _inputModule->Unlock();
    _isTransitioning = false;
}

// ---- show

Sequence UISystem::ShowMenu(Menu& menu)
{
    // Both checks are needed: HideMenu takes a menu off the stack at once, so one that is still
    // closing is no longer found there but can still be visible.
    if (IsInStack(menu) || menu.IsVisible()) {
        return Refuse(*this, LogLevel::Log,
                      "#UI# Menu is already somewhere in the menus stack. It can't be shown again.");
    }
    if (menu.IsTransitioning()) {
        return Refuse(*this, LogLevel::Log,
                      "#UI# Menu is transitioning. The show commands will be ignored to not break the "
                      "animations.");
    }
    // Has to be read before the push below, or the menu would find itself. With the default start
    // of 100, the first menu gets order 100, one opened over it 101 and the next 102.
    Menu* const covered = TopMostMenu();
    // At once, though nobody sees it yet: the next menu may be opened in the same call, and counts from here.
    menu.ChangeSortOrder(covered ? covered->SortingOrder() + 1 : _menusInitialSortOrder);
    if (covered) {
        covered->LoseFocus();
    }
    // menu.Show() is called right here and only the sequence it returns waits its turn. StartShow
    // therefore activates the object after that call, but before the animation's first step.
    const Sequence opening = GetTweens()
                                 .Create()
                                 .AppendCallback({this, [this, &menu] { StartShow(menu); }})
                                 .Append(menu.Show())
                                 .AppendCallback({this, [this, &menu] { EndShow(menu); }});
    // The opening is kept so that CloseAll can stop it. The entry must be there before EndShow
    // runs, which compares the menu with the top of the stack.
    _menusStack.push_back({&menu, opening});
    Log::Info("#UI# Added menu {} into the menus stack.", TextForm(menu));
    StartTransition();
    return opening;
}

void UISystem::StartShow(Menu& menu)
{
    menu.Object().SetActive(true);
    Attempt(menu, [&] { OnMenuShowStarted(menu); });
}

void UISystem::EndShow(Menu& menu)
{
    // Subscribed from here until StartHide, so the close button of a menu that is still opening
    // reaches nobody here.
    menu.onCloseButtonClicked.Add({this, &UISystem::OnMenuCloseButtonClicked});
    if (&menu == TopMostMenu()) { // else another one covers it by now
        menu.GainFocus();
    }
    // Unlocks before the hook: an override may open the next menu, and an unlock after it would
    // undo the lock of that new transition.
    EndTransition();
    Attempt(menu, [&] { OnMenuShowFinished(menu); });
}

// ---- hide

Sequence UISystem::HideMenu(Menu& menu)
{
    const auto refuse = [&](std::string_view reason) {
        return Refuse(*this, LogLevel::Error, fmt::format("#UI# Menu {} is {}", TextForm(menu), reason));
    };
    if (!IsInStack(menu)) {
        return refuse("not on the menus stack. Ignoring the hide command.");
    }
    // Before its first step an opening menu doesn't know yet that it is on its way.
    if (menu.IsTransitioning() || !menu.IsVisible()) {
        return refuse("transitioning. Ignoring hide command to avoid breaking the animations.");
    }
    if (&menu != TopMostMenu()) {
        return refuse(
            "not the top most menu. Ignoring hide command. You should close menus in order from top to "
            "bottom.");
    }
    StartTransition();
    // The last entry is this menu, as the check above made sure. From here on the menu beneath
    // counts as the top one, though it gets its focus back only in EndHide.
    _menusStack.pop_back();
    Log::Info("#UI# Removed menu {} from the menus stack", TextForm(menu));
    return GetTweens()
        .Create()
        .AppendCallback({this, [this, &menu] { StartHide(menu); }})
        .Append(menu.Hide())
        .AppendCallback({this, [this, &menu] { EndHide(menu); }});
}

void UISystem::StartHide(Menu& menu)
{
    menu.onCloseButtonClicked.Remove({this, &UISystem::OnMenuCloseButtonClicked});
    menu.LoseFocus();
    Attempt(menu, [&] { OnMenuHideStarted(menu); });
}

void UISystem::EndHide(Menu& menu)
{
    // The hook comes before the deactivation, so an override still finds the object active.
    Attempt(menu, [&] { OnMenuHideFinished(menu); });
    menu.Object().SetActive(false);
    EndTransition();
    // The top may be the menu that was covered or one opened since the hide began. If the latter
    // has finished opening, EndShow has already given it the focus, and the check for HasFocus
    // avoids a second GainFocus.
    Menu* const top = TopMostMenu();
    if (top && top->IsVisible() && !top->HasFocus()) { // else it gets the focus at the end of its own way
        top->GainFocus();
    }
}

void UISystem::HideTopMostMenu()
{
    if (Menu* menu = TopMostMenu()) {
        HideMenu(*menu);
    }
}

void UISystem::OnMenuCloseButtonClicked(Menu& menu)
{
    // A covered menu loses its focus but stays subscribed, so its click can still arrive here.
    // HideMenu would refuse it too, as only the last entry can be popped.
    if (&menu == TopMostMenu()) {
        Log::Info("#UI# Received close button event from the top most menu. Hiding it.");
        HideMenu(menu);
    } else {
        Log::Error("#UI# Received close button event from a menu that's not at the top. Ignoring it.");
    }
}

// ---- the main menu

void UISystem::ShowMainMenu(const Callback<void()>& onFinished)
{
    // With nothing to animate the callback runs within this call, so a caller that waits for it
    // goes on either way. The main menu takes neither the stack nor StartTransition, so no touches
    // are locked here.
    if (!_mainMenu || _mainMenu->IsVisible()) {
        onFinished();
        return;
    }
    // onFinished is captured by copy, because the animation outlasts this call and the reference
    // that was passed in. Focus comes first, so the callback finds the menu ready.
    _mainMenu->Show().OnComplete({this, [this, onFinished] {
                                      _mainMenu->GainFocus();
                                      onFinished();
                                  }});
}

void UISystem::HideMainMenu(const Callback<void()>& onFinished)
{
    if (_mainMenu) {
        // Focus goes at the call, not at the animation's first step as it does for menus on the
        // stack.
        _mainMenu->LoseFocus();
        _mainMenu->Hide().OnComplete(onFinished);
    } else {
        onFinished();
    }
}

// ---- the screen

void UISystem::AdjustForNotch()
{
    const bool hasNotch = HasNotch(*_screen);
    Log::Info("#UI# Adjusting {} device.", hasNotch ? "UI for notch" : "ui for non-notch");
    const Vec2 header = hasNotch ? Vec2{} : Vec2{0, 80};
    const Vec2 menus = hasNotch ? Vec2{} : Vec2{0, 40};
    if (_topBarRect) {
        Log::Info("#UI# Applying header offset ({}, {})", header.x, header.y);
        _topBarRect->Rect()->SetAnchoredPosition(header);
    }
    if (_menusContainer) {
        Log::Info("#UI# Applying menus offset ({}, {})", menus.x, menus.y);
        RectTransform& rect = *_menusContainer->Rect();
        rect.SetAnchoredPosition(menus);
        // Positions and height are set outright, not added to the old ones, so another Initialize
        // doesn't shift them further. Without a notch and with a _uiContainer height delta of 0
        // the menus get 80 + 0 = 80, with a notch 0; the width stays.
        const float added = _uiContainer ? _uiContainer->Rect()->SizeDelta().y : 0;
        rect.SetSizeDelta({rect.SizeDelta().x, header.y + added});
    }
}

bool UISystem::HasLargeSafeAreaAtTop(const Screen& screen)
{
    const Rect area = screen.SafeArea();
    Log::Info("#UI# Detected full rect as (0, 0, {}, {}). Safe area is ({}, {}, {}, {})", screen.Size().x,
              screen.Size().y, area.min.x, area.min.y, area.size.x, area.size.y);
    // On a screen 2400 high the limit is 120 pixels: a safe area of 2250 leaves out 150 and counts
    // as a notch, one of 2300 leaves out 100 and doesn't.
    return CalculateSafeResolutionVerticalDelta(screen) > static_cast<float>(screen.Size().y) * 0.05f;
}

bool UISystem::IsScreenIphoneXResolution(const Screen& screen)
{
    // The casts keep this from being a whole-number division, which would give 0 for any portrait
    // screen. 1080 x 2340 gives about 0.4615 and passes; 1080 x 1920 gives 0.5625 and doesn't.
    return static_cast<float>(screen.Size().x) / static_cast<float>(screen.Size().y) <= 0.4621;
}

float UISystem::CalculateSafeResolutionVerticalDelta(const Screen& screen)
{
    // Only the heights are compared, so where the safe area begins makes no difference.
    return static_cast<float>(screen.Size().y) - screen.SafeArea().size.y;
}

float UISystem::CalculateSafeResolutionHorizontalDelta(const Screen& screen)
{
    return static_cast<float>(screen.Size().x) - screen.SafeArea().size.x;
}

} // namespace Velmora::Older
