/*
 * Shows a loading menu, runs an action once it stands and hides it after the action answers. An
 * answer sets a flag and tries to hide at once; Tick repeats the try until the menu is on top and
 * at rest.
 */
#include "ui/shell/LoadingUseCases.h"

#include "ui/framework/MenuController.h"
#include "ui/framework/MenuView.h"
#include "ui/framework/UISystem.h"

namespace Velmora::UI {
namespace {

constexpr const char* loadingMenu = "LOADING";

} // namespace

void LoadingUseCases::Inject(Container& container)
{
    container.Fill(_uiSystem);
}

void LoadingUseCases::ActBehindLoading(const Callback<void(const Answer& answer)>& action,
                                       const Answer& onAnswer)
{
    const Answer hideAndAnswer(this, [this, onAnswer](bool hasSucceeded) {
        _isOver = true;
        Tick(0);
        onAnswer(hasSucceeded);
    });
    // Drops a hide still pending from an earlier call, which would otherwise close this one.
    _isOver = false;
    _uiSystem->ShowMenu(loadingMenu).OnComplete({this, [action, hideAndAnswer] { action(hideAndAnswer); }});
}

void LoadingUseCases::Tick(float)
{
    MenuController* top = _isOver ? _uiSystem->TopMostMenu() : nullptr;
    if (top && top->Id() == loadingMenu && !top->View().IsTransitioning()) {
        _isOver = false;
        _uiSystem->HideMenu(*top);
    }
}

} // namespace Velmora::UI
