#include "ui/shell/LoadingUseCases.h"

#include "engine/base/Container.h"
#include "ui/framework/UISystem.h"

namespace Velmora::UI {

void LoadingUseCases::Inject(Container& container)
{
    container.Fill(_uiSystem);
}

void LoadingUseCases::ActBehindLoading(const Callback<void(const Answer& answer)>& action,
                                       const Answer& onAnswer)
{
    constexpr const char* menu = "LOADING";
    const Answer hideAndAnswer(this, [this, onAnswer](bool hasSucceeded) {
        _uiSystem->HideMenu(menu);
        onAnswer(hasSucceeded);
    });
    _uiSystem->ShowMenu(menu).OnComplete({this, [action, hideAndAnswer] { action(hideAndAnswer); }});
}

} // namespace Velmora::UI
