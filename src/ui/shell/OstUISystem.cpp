/*
 * Adds the header, the widget over the game and the main menu's return to the general menu system.
 * The base class calls the four hooks as menus come and go; they keep the header at the right
 * depth, play sounds and inform the events emitter. When no menu is left, the header and the main
 * menu are shown again unless a level change is under way.
 */
#include "ui/shell/OstUISystem.h"

#include "engine/base/Container.h"
#include "engine/tweens/Tweens.h"
#include "ui/audio/OstSounds.h"
#include "ui/framework/BaseWidget.h"
#include "ui/framework/FrameworkPorts.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/MenuView.h"
#include "ui/framework/UIVisibilityAnimationBase.h"
#include "ui/shell/HeaderWidget.h"
#include "ui/shell/OstUIEventsEmitter.h"
#include "ui/shell/ShellPorts.h"
#include "world/levels/LevelsPorts.h"
#include "world/levels/LevelsUseCases.h"

namespace Velmora::UI {

void OstUISystem::Describe(Fields& fields)
{
    UISystem::Describe(fields);
    fields.Required("_headerWidget", _headerWidget);
    fields.Required("_loadingLevelBackground", _loadingLevelBackground);
    // Not required, so Initialize, Dispose and Tick check it before use.
    fields("_gameElementsWidget", _gameElementsWidget);
}

void OstUISystem::Inject(Container& container)
{
    UISystem::Inject(container);
    container.Fill(_soundService, _valueCacheSystem, _eventsEmitter);
    // May stay null, which OnMenuHideFinished takes as no level change.
    container.FillOptional(_levelTransition);
}

void OstUISystem::Initialize()
{
    UISystem::Initialize();
    _valueCacheSystem->Initialize();
    _loadingLevelBackground->Initialize();
    _headerWidget->Initialize();
    if (_gameElementsWidget) {
        _gameElementsWidget->Initialize();
    }
}

void OstUISystem::Dispose()
{
    UISystem::Dispose();
    _headerWidget->Dispose();
    if (_gameElementsWidget) {
        _gameElementsWidget->Dispose();
    }
    _loadingLevelBackground->Dispose();
    _valueCacheSystem->Dispose();
}

void OstUISystem::Tick(float deltaTime)
{
    UISystem::Tick(deltaTime);
    if (_gameElementsWidget) {
        _gameElementsWidget->Tick(deltaTime);
    }
    _headerWidget->Tick(deltaTime);
}

Sequence OstUISystem::ShowHeader()
{
    // Brings the counters up to date before they become visible.
    _headerWidget->Refresh();
    return _headerWidget->Show(-1);
}

Sequence OstUISystem::HideHeader()
{
    return _headerWidget->Hide();
}

Sequence OstUISystem::ShowMainMenu()
{
    // With a menu open the caller still gets a sequence, an empty one, and can chain onto it in
    // either case.
    return MenusInStack().empty() ? ShowMenu("MAIN_MENU") : GetTweens().Create();
}

Sequence OstUISystem::HideMainMenu()
{
    return HideMenu("MAIN_MENU");
}

void OstUISystem::RefreshMainMenu()
{
    if (const MenuController* menu = MainMenu()) {
        menu->View().Refresh();
    }
}

// ---- menus come and go

void OstUISystem::OnMenuShowStarted(MenuController& menu)
{
    _eventsEmitter->OnMenuShowStarted(menu);
    if (menu.ShowHeader()) {
        // One above the menu: at order 10 the header gets 11 and stays visible over it.
        _headerWidget->ChangeSortingOrder(menu.View().SortingOrder() + 1);
    }
    _soundService->Play(Music::OstSounds::OpenMenu);
}

void OstUISystem::OnMenuShowFinished(MenuController& menu)
{
    _eventsEmitter->OnMenuShowFinished(menu);
}

void OstUISystem::OnMenuHideStarted(MenuController& menu)
{
    _eventsEmitter->OnMenuHideStarted(menu);
    _soundService->Play(Music::OstSounds::CloseMenu);
}

void OstUISystem::OnMenuHideFinished(MenuController& menu)
{
    if (const MenuController* top = TopMostMenu()) {
        // The header follows the menu that is now on top. At order 10 it goes to 11 if that menu
        // shows the header, and to 9, behind it, if not.
        _headerWidget->ChangeSortingOrder(top->View().SortingOrder() + (top->ShowHeader() ? 1 : -1));
    } else {
        if (!_levelTransition || !_levelTransition->IsTransitioningToNextLevel()) {
            ShowHeader();
            ShowMainMenu();
        }
        // With no menu below to go by, the header takes the order of the one that just closed.
        _headerWidget->ChangeSortingOrder(menu.View().SortingOrder());
    }
    // Comes last, because the emitter looks at the topmost menu to decide whether a tutorial has
    // to wait, and the main menu should have been asked for by then.
    _eventsEmitter->OnMenuHideFinished(menu);
}

} // namespace Velmora::UI
