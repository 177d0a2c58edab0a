/*
 * Keeps the registered menus and a stack of the shown ones, and builds the sequences that open and
 * close them. ShowMenu and HideMenu change the stack as soon as they accept a request, while
 * switching objects on or off and raising events wait for callbacks in the sequence. Between the
 * two, touches are locked, with _transitions counting the moves still under way. HideAll goes its
 * own way and changes the stack from within its sequence.
 */
#include "ui/framework/UISystem.h"

#include <algorithm>

#include "engine/Input.h"
#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "ui/framework/Attempt.h"
#include "ui/framework/FrameworkPorts.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/MenuView.h"
#include "ui/framework/Refusal.h"

namespace Velmora::UI {

void UISystem::Describe(Fields& fields)
{
    fields("_menusInitialSortOrder", _menusInitialSortOrder)
        .Required("_uiContainer", _uiContainer)
        .Required("_menusContainer", _menusContainer);
}

void UISystem::Inject(Container& container)
{
    container.Fill(_input, _filterInputService);
}

void UISystem::Initialize()
{
    for (MenuController* menu : _menusContainer->GetAllBelow<MenuController>(Include::Inactive)) {
        // Off first: menus count as visible when they are initialized while active.
        menu->Object().SetActive(false);
        // A menu that fails to initialize stays switched off and can't be found by its id.
        if (menu->Initialize()) {
            Register(*menu);
        }
    }
}

void UISystem::Register(MenuController& menu)
{
    // The first menu keeps the id, as a search stops at the first match and would never reach a
    // second.
    if (FindController(menu.Id())) {
        Log::Error("#UI# Tried to add menu with id already existing {}", menu.Id());
    } else {
        _menus.push_back(&menu);
    }
}

void UISystem::Dispose()
{
    // The list is emptied before any menu is disposed, so a step wrapped by While does nothing if
    // it is reached meanwhile.
    for (MenuController* menu : std::exchange(_menus, {})) {
        menu->Dispose();
    }
    _menusStack.clear();
    if (std::exchange(_transitions, 0) > 0) {
        // The end that would have freed the touches never comes.
        _filterInputService->Unlock();
    }
}

void UISystem::Tick(float deltaTime)
{
    const MenuController* top = TopMostMenu();
    if (_input->IsKeyDown(Key::Escape) && _filterInputService->IsBackButtonAllowed() && top &&
        top->AllowCloseByBackButton()) {
        HideTopMostMenu();
    }
    // Asked for again, because a menu closed just above has already left the stack and the one
    // beneath gets this tick.
    if (MenuController* menu = TopMostMenu()) {
        menu->Tick(deltaTime);
    }
}

MenuController* UISystem::FindController(std::string_view menuIdentifier) const
{
    const auto found =
        std::find_if(_menus.begin(), _menus.end(),
                     [menuIdentifier](const MenuController* menu) { return menu->Id() == menuIdentifier; });
    return found == _menus.end() ? nullptr : *found;
}

bool UISystem::IsInStack(const MenuController& menu) const
{
    return std::find(_menusStack.begin(), _menusStack.end(), &menu) != _menusStack.end();
}

void UISystem::StartTransition()
{
    ++_transitions;
    _filterInputService->Lock();
}

void UISystem::EndTransition()
{
    // The end of one menu may just have opened the next, which still moves; and it may come after `Dispose`.
    _transitions = std::max(0, _transitions - 1);
    // With two moves under way, the first end leaves the count at 1 and the touches locked; the
    // second frees them.
    if (_transitions == 0) {
        _filterInputService->Unlock();
    }
}

// Wraps a step so that it is skipped once no menus are registered, as after Dispose. The step is
// copied into the callback, but the menus it refers to are not.
template <class Step>
Callback<void()> UISystem::While(const Step& step)
{
    return {this, [this, step] {
                if (!_menus.empty()) {
                    step();
                }
            }};
}

// ---- show

Sequence UISystem::ShowMenu(std::string_view menuIdentifier)
{
    MenuController* menu = FindController(menuIdentifier);
    // An unknown id gives an empty sequence, which callers can append like any other. HideMenu and
    // HideTo do the same.
    return menu ? ShowMenu(*menu) : GetTweens().Create();
}

Sequence UISystem::ShowMenu(MenuController& menu)
{
    if (IsInStack(menu) || menu.View().IsVisible()) {
        return Refuse(*this, LogLevel::Log,
                      fmt::format("#UI# Menu {} is already somewhere in the menus stack. It can't "
                                  "be shown again.",
                                  TextForm(menu)));
    }
    // A menu on its way out has already left the stack, so the check above may let it through.
    if (menu.View().IsTransitioning()) {
        return Refuse(*this, LogLevel::Log,
                      fmt::format("#UI# Menu {} is transitioning. The show commands will be ignored "
                                  "to not break the animations.",
                                  TextForm(menu)));
    }
    // Locking has to come after the refusals: a refused request has no closing callback to unlock
    // again.
    StartTransition();
    if (MenuController* covered = TopMostMenu()) {
        covered->LoseFocus();
    }
    // Every other order is left to the header, which lies just above or just below the top menu.
    const int order = _menusInitialSortOrder + 2 * static_cast<int>(_menusStack.size());
    // Pushed after the order was taken: from an initial order of 10, the first three menus get 10,
    // 12 and 14. Being on the stack at once also makes a second request for the same menu fail.
    _menusStack.push_back(&menu);
    Log::Info("#UI# Added menu {} into the menus stack.", TextForm(menu));
    return GetTweens()
        .Create()
        .AppendCallback(While([this, &menu, order] { StartShow(menu, order); }))
        .Append(menu.ShowMenu())
        .AppendCallback(While([this, &menu] { EndShow(menu); }));
}

void UISystem::StartShow(MenuController& menu, int order)
{
    menu.Object().SetActive(true);
    menu.View().ChangeSortOrder(order);
    Attempt(menu, [&] { OnMenuShowStarted(menu); });
}

void UISystem::EndShow(MenuController& menu)
{
    // The move ends before the event, so a listener that shows another menu starts a lock of its
    // own.
    EndTransition();
    Attempt(menu, [&] { OnMenuShowFinished(menu); });
}

// ---- hide

Sequence UISystem::HideMenu(std::string_view menuIdentifier)
{
    MenuController* menu = FindController(menuIdentifier);
    return menu ? HideMenu(*menu) : GetTweens().Create();
}

Sequence UISystem::HideMenu(MenuController& menu)
{
    const auto refuse = [&](std::string_view reason) {
        return Refuse(*this, LogLevel::Error, fmt::format("#UI# Menu {} is {}", TextForm(menu), reason));
    };
    if (!IsInStack(menu)) {
        return refuse("not on the menus stack. Ignoring the hide command.");
    }
    if (menu.View().IsTransitioning()) {
        return refuse("transitioning. Ignoring hide command to avoid breaking the animations.");
    }
    // The stack is shortened by pop_back below, which would take off the wrong menu otherwise.
    if (&menu != TopMostMenu()) {
        return refuse(
            "not the top most menu. Ignoring hide command. You should close menus in order from top to "
            "bottom.");
    }
    StartTransition();
    _menusStack.pop_back();
    Log::Info("#UI# Removed menu {} from the menus stack", TextForm(menu));
    // The menu beneath is looked up now, after the pop, and kept for the callback; by the time it
    // runs, another may be on top. It is null when the last menu closes.
    return GetTweens()
        .Create()
        .AppendCallback(While([this, &menu, previous = TopMostMenu()] { StartHide(menu, previous); }))
        .Append(menu.HideMenu())
        .AppendCallback(While([this, &menu] { EndHide(menu); }));
}

void UISystem::StartHide(MenuController& menu, MenuController* previous)
{
    Attempt(menu, [&] { OnMenuHideStarted(menu); });
    // Focus returns at the start of the hiding, while the upper menu is still moving away.
    if (previous) {
        previous->GainFocus();
    }
}

void UISystem::EndHide(MenuController& menu)
{
    menu.Object().SetActive(false);
    EndTransition();
    Attempt(menu, [&] { OnMenuHideFinished(menu); });
}

void UISystem::HideTopMostMenu()
{
    if (MenuController* menu = TopMostMenu()) {
        HideMenu(*menu);
    }
}

Sequence UISystem::HideTo(std::string_view menuIdentifier)
{
    MenuController* menu = FindController(menuIdentifier);
    return menu ? HideTo(*menu) : GetTweens().Create();
}

Sequence UISystem::HideTo(MenuController& menu)
{
    const Sequence sequence = GetTweens().Create();
    if (IsInStack(menu)) {
        // A copy, because each HideMenu shortens the stack being walked.
        const std::vector<MenuController*> menus = _menusStack;
        // IsInStack guarantees that the walk meets the menu, so no end is checked. With A, B and C
        // stacked, going to A appends C, then B. Both leave the stack right away, though they play
        // one after the other.
        for (auto above = menus.rbegin(); *above != &menu; ++above) {
            sequence.Append(HideMenu(**above));
        }
    }
    return sequence;
}

Sequence UISystem::HideAll(bool instantly)
{
    const Sequence sequence = GetTweens().Create();
    // The stack itself can be walked, since removals wait in callbacks until the sequence plays.
    for (auto next = _menusStack.rbegin(); next != _menusStack.rend(); ++next) {
        MenuController* menu = *next;
        // Stops at the first moving menu from the top: with A, B and C stacked and B moving, just
        // C is hidden.
        if (menu->View().IsTransitioning()) {
            break;
        }
        // Erased by value, because other menus may have been pushed on top by then.
        sequence.AppendCallback({this, [this, menu] { std::erase(_menusStack, menu); }});
        if (instantly) {
            sequence.AppendCallback({menu, [menu] { menu->HideMenuInstantly(); }});
        } else {
            sequence.Append(menu->HideMenu());
        }
    }
    return sequence;
}

void UISystem::EnableUI()
{
    _uiContainer->SetActive(true);
}

void UISystem::DisableUI()
{
    // The stack is left alone, so EnableUI brings back the same menus.
    _uiContainer->SetActive(false);
}

} // namespace Velmora::UI
